namespace Larkmoor;

/// <summary>How a round changes its scene and shows its list. The order in the lists is the order in which a round applies them.</summary>
public sealed class SceneAndGUIModifier : ICloneable
{
    // The members' names also stand in icon names, achievements and analytics.
    public enum SceneModifier
    {
        HOClassicGame = 0, HOMirrorGame = 1, HODiffGame = 2, HONightGame = 3, HOWanderingFogGame = 5, HOMorphGame = 6, HOPairGame = 7,
        HOVerticalMirrorGame = 8,
    }

    public enum GUIModifier
    {
        PictureMode = 0, TextMode = 1, TextMixMode = 2, TextDiffMode = 3, TextCrazyLetterMode = 4, TextUpDown = 5, TextRightLeft = 6,
        TextMorphMode = 7, TextOneWord = 8, RedReward = 9, TextHOPairMode = 10, PictureHOPairMode = 11, PictureOneWord = 12,
    }

    public List<SceneModifier> sceneModifiers = [];
    public List<GUIModifier> guiModifiers = [];

    public SceneAndGUIModifier() { }
    public SceneAndGUIModifier(SceneAndGUIModifier other) => (sceneModifiers, guiModifiers) = ([.. other.sceneModifiers], [.. other.guiModifiers]);

    public List<SceneModifier> SceneModifiers => sceneModifiers;
    public List<GUIModifier> GUIModifiers => guiModifiers;
    public bool IsEmpty => sceneModifiers.Count == 0 && guiModifiers.Count == 0;
    public object Clone() => new SceneAndGUIModifier(this);
}

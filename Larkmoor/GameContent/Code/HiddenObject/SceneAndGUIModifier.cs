namespace Larkmoor.HiddenObject;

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
    public SceneAndGUIModifier(SceneModifier modifier) => Add(modifier);
    public SceneAndGUIModifier(GUIModifier modifier) => Add(modifier);

    // Saves hold these, too; only the fields are read back.
    public List<SceneModifier> SceneModifiers => sceneModifiers;
    public List<GUIModifier> GUIModifiers => guiModifiers;
    public bool IsEmpty => sceneModifiers.Count == 0 && guiModifiers.Count == 0;

    public SceneAndGUIModifier Add(SceneModifier modifier) => Add(sceneModifiers, modifier, "This addittion already here!");
    public SceneAndGUIModifier Add(GUIModifier modifier) => Add(guiModifiers, modifier, "This guiMode already here!");

    private SceneAndGUIModifier Add<T>(List<T> list, T modifier, string refusal)
    {
        if (list.Contains(modifier)) Log.Error(refusal);
        else list.Add(modifier);
        return this;
    }

    public SceneAndGUIModifier Remove(SceneModifier modifier)
    {
        sceneModifiers.Remove(modifier);
        return this;
    }

    public SceneAndGUIModifier Remove(GUIModifier modifier)
    {
        guiModifiers.Remove(modifier);
        return this;
    }

    public object Clone() => new SceneAndGUIModifier(this);

    public override string ToString() =>
        $"SceneModifiers:{string.Concat(sceneModifiers.Select(static m => $"{m} "))}GUIModifiers:{string.Concat(guiModifiers.Select(static m => $"{m} "))}";
}

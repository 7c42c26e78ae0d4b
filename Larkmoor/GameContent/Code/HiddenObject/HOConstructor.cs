namespace Larkmoor;

/// <summary>Puts the modes of hidden-object rounds together. So far there are classic rounds only.</summary>
public static class HOConstructor
{
    /// <summary>What can be odd about a round; each stands for one modifier.</summary>
    public enum Anomaly
    {
        None = 0, Night = 1, Mirror = 2, TextMix = 3, TextCrazy = 4, WanderingFog = 5, TextUpDown = 6, TextRightLeft = 7, TextOneWord = 8,
        RedReward = 9, PictureOneWord = 10, VerticalMirror = 11,
    }

    /// <summary>Edits the mode that it holds.</summary>
    public class Game
    {
        public SceneAndGUIModifier SceneAndGUIModifiers { get; set; } = new();

        /// <summary>Mends the mode where it can; false when it was not sound.</summary>
        public virtual bool Validate() => true;
    }

    public static Game CreateClassicGame() => new()
    {
        SceneAndGUIModifiers =
        {
            sceneModifiers = [SceneAndGUIModifier.SceneModifier.HOClassicGame],
            guiModifiers = [SceneAndGUIModifier.GUIModifier.TextMode],
        },
    };

    /// <summary>The game that a mode belongs to, holding that very mode; none when there is no such game.</summary>
    public static Game? Parse(SceneAndGUIModifier? mode) =>
        mode?.sceneModifiers.Contains(SceneAndGUIModifier.SceneModifier.HOClassicGame) == true ? new Game { SceneAndGUIModifiers = mode } : null;
}

/*
 * Makes two kinds of lines for TownData: one for each skill level, telling how often each mode
 * comes up in 1000 draws, and one for each modifier, which goes in or out of a shared trial mode.
 * Judge describes that trial mode under each modifier line. The entries hold functions that
 * TownData calls again at each refresh, so a click shows without building the page anew. The trial
 * mode, the drawn texts and the choice of weights are static and outlast the window.
 */
using System.Globalization;
using System.Text;
using Larkmoor.HiddenObject;
using GUIModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.GUIModifier;
using SceneModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.SceneModifier;

namespace Larkmoor.Utilities;

/// <summary>The page on which modes of rounds are drawn and tried out.</summary>
internal static class ModePages
{
    private const int Draws = 1000;

    /// <summary>What the modifiers below are put into.</summary>
    private static readonly SceneAndGUIModifier trial = HOConstructor.CreateClassicGame().SceneAndGUIModifiers;
    /// <summary>
    /// The drawn texts by number of stars. TownData asks for the text at each refresh, about four
    /// times a second, and without this store each time would cost 1000 draws and show other
    /// numbers.
    /// </summary>
    private static readonly Dictionary<int, string> shares = [];
    /// <summary>
    /// Null means that the town's own settings draw the modes. Otherwise it is a new settings
    /// object in which nothing but settingsModel is set.
    /// </summary>
    private static HOSettingsModel.HOModeConstructionSettings? weights;

    private static HOSettingsModel Settings => UniversalController.Instance.HOSettings;

    public static IEnumerable<TownEntry> All() =>
    [
        .. Settings.SkillLevels.Select(SharesOf),
        .. Enum.GetValues<SceneModifier>().Select(static m => ModifierOf(m, "changes the room", trial.sceneModifiers)),
        .. Enum.GetValues<GUIModifier>().Select(static m => ModifierOf(m, "changes the list", trial.guiModifiers)),
    ];

    private static TownEntry SharesOf(HOSettingsModel.HOSkillLevel level) =>
        new($"{level.Stars} stars", static () => $"{Draws} modes, {(weights is null ? "drawn as in the town" : "drawn from all there are")}", () => $"{level.ItemsCount} things")
        {
            Sprite = "magnifying-glass",
            Text = () => shares.TryGetValue(level.Stars, out var text) ? text : shares[level.Stars] = Draw(level),
            Actions =
            [
                ("Draw again", () => shares.Remove(level.Stars)),
                ("Town / all", () =>
                {
                    // The stored texts were drawn with the other weights, so those of all levels
                    // must go with the switch, not just this one's.
                    weights = weights is null ? new() { settingsModel = Settings } : null;
                    shares.Clear();
                }),
            ],
        };

    private static string Draw(HOSettingsModel.HOSkillLevel level)
    {
        var counts = new Dictionary<string, int>();
        for (var i = 0; i < Draws; i++)
        {
            var mode = (weights ?? Settings.ModeConstructorSettings).GenerateHO(level);
            // The name follows the order of the lists, so the same modifiers in another order
            // count as another mode. A mode without modifiers is counted under an empty name.
            var name = string.Join(" ", mode.sceneModifiers.Select(static m => m.ToString()).Concat(mode.guiModifiers.Select(static m => m.ToString())));
            counts[name] = counts.GetValueOrDefault(name) + 1;
        }
        var text = new StringBuilder();
        // The most frequent come first. A mode drawn 125 times gives 125 * 100 / 1000, shown as
        // 12.5 %.
        foreach (var (name, count) in counts.OrderByDescending(static pair => pair.Value))
            text.Append(CultureInfo.InvariantCulture, $"{count * 100f / Draws,5:0.0} %  {name}\n");
        return text.ToString();
    }

    /// <summary>
    /// The list is one of the trial mode's own, so value, mark and action of this line work on what
    /// Judge reads.
    /// </summary>
    private static TownEntry ModifierOf<T>(T modifier, string note, List<T> list) where T : struct, Enum => new(modifier.ToString(), () => note, () => list.Contains(modifier) ? "in" : "")
    {
        Sprite = "gear",
        Marked = () => list.Contains(modifier),
        Text = Judge,
        Actions =
        [
            ("In or out", () =>
            {
                // Remove returns false if the modifier was not in, and just then it is added. One
                // button thus does both.
                if (!list.Remove(modifier)) list.Add(modifier);
            }),
        ],
    };

    /// <summary>What becomes of the trial mode.</summary>
    private static string Judge()
    {
        // Parse gets an object of its own, which is printed after the call. The text thus shows
        // the mode as it was put together and, below, as Parse leaves it.
        var mended = new SceneAndGUIModifier(trial);
        var text = new StringBuilder().Append(CultureInfo.InvariantCulture, $"{trial}\n\n");
        text.Append(HOConstructor.Parse(mended) is { } game ? $"{game.GetType().Name}, {(game.Validate() ? "sound" : "not sound")}: {mended}\n" : "No game has such a mode.\n");
        // Each level starts from a new object made from the trial mode, not from what ModifyHO
        // returned for the level before.
        foreach (var level in Settings.SkillLevels)
            text.Append(CultureInfo.InvariantCulture, $"\n{level.Stars} stars: {Settings.ModeConstructorSettings.ModifyHO(new SceneAndGUIModifier(trial), Settings, level)}");
        return text.ToString();
    }
}

using Engine;
using System.Globalization;
using Newtonsoft.Json.Linq;
using YamlDotNet.RepresentationModel;

namespace ContentBuilder;

/// <summary>The words for kinds of searches, and the numbers that the game knows them by.</summary>
static class SearchKinds
{
    // In the game: SceneAndGUIModifier.SceneModifier and GUIModifier. Rule: what says from which stars on a room plays it.
    sealed record Kind(int? Room, int? Scene, int? List, string Rule);

    const int Classic = 0, PlainList = 1;

    static readonly Dictionary<string, Kind> kinds = new()
    {
        ["Names"] = new(null, null, PlainList, ""),
        ["Silhouettes"] = new(null, null, 0, "PictureModeRestriction"),
        ["Jumbled"] = new(null, null, 2, "TextMix"),
        ["Backwards"] = new(null, null, 6, "TextRightLeft"),
        ["FallingLetters"] = new(null, null, 4, "TextCrazy"),
        ["UpsideDown"] = new(null, null, 5, "TextUpDown"),
        ["OneAtATime"] = new(null, null, 8, "TextOneWord"),
        ["Mirror"] = new(null, 1, null, "Mirror"),
        ["RoomUpsideDown"] = new(null, 8, null, "VerticalMirror"),
        ["Night"] = new(null, 3, null, "Night"),
        ["Fog"] = new(null, 5, null, "WanderingFog"),
        ["Differences"] = new(2, null, 3, "DiffModeRestriction"),
        ["Pairs"] = new(7, null, 10, "HOPairModeRestriction"),
        ["Changing"] = new(null, 6, null, ""),
    };

    /// <summary>The mode that some words stand for; none, with the wrong word, when one of them is unknown.</summary>
    public static JObject? ModeOf(string words, out string wrong)
    {
        wrong = words.Split(' ').FirstOrDefault(word => !kinds.ContainsKey(word)) ?? "";
        if (wrong != "") return null;
        var all = words.Split(' ').Select(word => kinds[word]).ToList();
        return new()
        {
            ["sceneModifiers"] = new JArray(all.Select(kind => kind.Scene).Where(scene => scene is not null).Prepend(all.Find(kind => kind.Room is not null)?.Room ?? Classic)),
            ["guiModifiers"] = new JArray(all.Select(kind => kind.List).Where(list => list is not null).DefaultIfEmpty(PlainList)),
        };
    }

    public static string Hint(string word) => Nearest.Hint(word, kinds.Keys);

    /// <summary>The stars that a room must have, or the kind is dropped.</summary>
    public static int StarsFor(string words, Thing? settings) => words.Split(' ').Max(word => kinds.TryGetValue(word, out var kind) ? Stars(kind.Rule, settings) : 0);

    static int Stars(string rule, Thing? settings) =>
        int.TryParse(settings?.Text(rule) ?? ((settings?.Find("AnomaliesRestrictions")?.Value as YamlMappingNode)?.Children.FirstOrDefault(pair => pair.Key is YamlScalarNode { Value: var key } && key == rule).Value as YamlScalarNode)?.Value,
            CultureInfo.InvariantCulture, out var stars) ? stars : 0;
}

using System.Text.RegularExpressions;

namespace Larkmoor.Tests;

/// <summary>Reads what is on the screen as a fussy player would, and notes what is not whole.</summary>
public sealed partial class Proofreader
{
    private const float SmallestReadable = 13;

    /// <summary>All that the language's texts are made of. A word from elsewhere is an id, or was never translated.</summary>
    private readonly HashSet<string> vocabulary = new(Texts.Values.SelectMany(static text => Word().Matches(text)).Select(static word => word.Value), StringComparer.OrdinalIgnoreCase);

    public SortedSet<string> Faults { get; } = [];

    /// <summary>By their ids, in the game's language.</summary>
    public static Dictionary<string, string> Texts => InstancesManager.LocalizationManager!.CurLocalization!.LocalizedItems
        .Where(static item => item.Value is LocalizedString).ToDictionary(static item => item.Key, static item => ((LocalizedString)item.Value).text);

    [GeneratedRegex(@"[\p{L}_]{3,}|\{\d\}")]
    private static partial Regex Word();

    /// <summary>For names that people have given themselves, and codes.</summary>
    public void Learn(params string[] texts) => vocabulary.UnionWith(texts.SelectMany(static text => Word().Matches(text)).Select(static word => word.Value));

    public void ReadWindows()
    {
        foreach (var window in InstancesManager.WindowsManager.VisibleViews)
        {
            using var widgets = Pooled<UIWidget>.Take();
            window.AllBelow(widgets.List);
            foreach (var widget in widgets.List)
                if (widget is { Enabled: true, FinalAlpha: > 0 }) Read(widget);
        }
    }

    public void Read(UIWidget widget)
    {
        if (FaultOf(widget) is { } fault) Faults.Add($"{widget.SceneObject.ViewController()?.SceneObject.Name}, {widget.SceneObject.Name}: {fault}");
    }

    private string? FaultOf(UIWidget widget) => widget switch
    {
        UISprite sprite when !(sprite.Atlas?.Find(sprite.SpriteName) >= 0) => $"'{sprite.SpriteName}' is no picture of {sprite.Atlas?.CollectionName ?? "any atlas"}",
        UILabel label when !label.Text.Any(char.IsLetterOrDigit) => null,
        UILabel { IsWhole: false } label => $"'{label.Text}' is cut",
        UILabel label when SizeOf(label) is < SmallestReadable and > 0 and var size => $"'{label.Text}' has shrunk to {size:0.#}",
        UILabel label when Word().Matches(label.ProcessedText).FirstOrDefault(word => !vocabulary.Contains(word.Value)) is { } foreign => $"'{foreign.Value}' is in none of the texts",
        _ when (widget is UILabel || widget.Get<Button>() is not null) && LeavesScreen(widget) => "is not wholly on the screen",
        _ => null,
    };

    /// <summary>What it stands on may be scaled, too.</summary>
    private static float SizeOf(UILabel label)
    {
        var size = label.ShownSize;
        for (var place = label.Transform; place.SceneObject.Get<ViewController>() is null; place = place.Parent!) size *= MathF.Abs(place.LocalScale.Y);
        return size;
    }

    /// <summary>Of what is meant to be read at once: lists scroll, and panels around the scene slide away.</summary>
    private static bool LeavesScreen(UIWidget widget) =>
        widget.SceneObject.ViewController() is { InputBlockNeeded: true } && widget.GetUpwards<ScrollView>() is null
        && Array.Exists(widget.WorldCorners, corner => widget.SceneObject.SceneLayer()!.mainCamera!.WorldToViewport(corner) is not { X: >= 0 and <= 1, Y: >= 0 and <= 1 });
}

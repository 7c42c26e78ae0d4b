/*
 * Guards the names by which windows find their templates, and a few rules that those templates
 * keep. Starters finds the concrete starter classes of the game's assembly by reflection and makes
 * one of each, apart from those in byContent. PathOf and TemplateOf turn a starter into its
 * template, and the tests look for a missing template, a wrong window class, a part at or below
 * the backdrop's depth, or a text field without a limit. Names that come from the design data
 * instead of from starters are checked separately.
 */
using System.Reflection;
using System.Runtime.CompilerServices;
using Larkmoor.Events;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Tutorials;

namespace Larkmoor.Tests;

/// <summary>Templates are named by text, which no compiler reads.</summary>
public sealed class StarterTests : GameTest
{
    /// <summary>These look at what they show at once, or take the template's name from it.</summary>
    private static readonly Type[] byContent = [typeof(HOMainWindowStarter), typeof(MGMainWindowStarter), typeof(SmartOfferWindowStarter), typeof(RoadStartWindowStarter), typeof(TutorialMessageStarter)];

    public StarterTests() => Load();

    /// <summary>
    /// Mistakes are gathered first and joined into one message, so a single run names them
    /// together. ToDictionary throws if two starters share a class name.
    /// </summary>
    [Fact]
    public void EveryStarterNamesATemplateOfItsWindow()
    {
        var starters = Starters.ToDictionary(static starter => starter.GetType().Name);
        // Fails if the search by reflection finds nothing, when the check below would pass with no
        // starters to look at.
        Assert.True(starters.ContainsKey(nameof(OptionsWindowStarter)));
        var mistakes = starters.Values.Select(MistakeOf).OfType<string>().ToList();
        Assert.True(mistakes.Count == 0, string.Join('\n', mistakes));
    }

    /// <summary>The soft picture of what lies behind would cover it.</summary>
    [Fact]
    public void NoPartOfAWindowLiesBehindItsBackdrop()
    {
        var backdrop = Assets.Load<SceneObject>("GUI/WindowBackground")!.Get<UIWidget>()!.Depth;
        // A part at the same depth as the backdrop counts as behind it too. A starter without a
        // template has no parts here and is reported by the test above.
        Assert.Empty(Starters.Where(starter => PartsOf(starter).Exists(part => part.Depth <= backdrop)).Select(static starter => starter.GetType().Name));
    }

    /// <summary>Somebody pastes a book by mistake, and each letter is laid out.</summary>
    [Fact]
    public void EveryFieldOfAWindowHasALimit()
    {
        List<TextInput> fields = [];
        // Inactive fields are included, since a window may switch them on later.
        foreach (var starter in Starters) TemplateOf(starter)?.AllBelow(fields, inactive: true);
        Assert.NotEmpty(fields);
        Assert.Empty(fields.Where(static field => field.CharacterLimit == 0).Select(static field => field.SceneObject.Name));
    }

    [Fact]
    public void TheDesignNamesTemplates()
    {
        var state = CurrentGameState.Instance;
        var models = state.StaticDataRoot!.NestedData.Keys.SelectMany(state.GetAllModelsInGroup).ToList();
        // Roads bring their own group and name, while offers share the folder "SmartOffers".
        string[] named = [.. models.OfType<RoadCampaignModel>().Select(static road => $"GUI/{road.StartWindowGroup}/{road.StartWindowName}"),
            .. models.OfType<SmartOffersModel>().SelectMany(static offers => offers.SmartOffers).Select(static offer => $"GUI/SmartOffers/{offer.ViewName}")];
        Assert.NotEmpty(named);
        Assert.DoesNotContain(named, static path => !Assets.Has(path));
    }

    /// <summary>
    /// Evaluated anew at each use, so two passes see different instances. Make passes default
    /// values or null to the first public constructor; without one, or for an EngineObject, no
    /// constructor runs at all.
    /// </summary>
    private static IEnumerable<IWindowStarter> Starters =>
        typeof(GameEntry).Assembly.GetTypes().Where(static type => type is { IsClass: true, IsAbstract: false } && type.IsAssignableTo(typeof(IWindowStarter))).Except(byContent).Select(Make);

    private static string PathOf(IWindowStarter starter) => $"GUI/{starter.GetFolder()}/{starter.GetName()}";
    /// <summary>
    /// A template may be stored under its full path or under the starter's name alone; the path
    /// goes first.
    /// </summary>
    private static SceneObject? TemplateOf(IWindowStarter starter) => Assets.Load<SceneObject>(PathOf(starter)) ?? Assets.Load<SceneObject>(starter.GetName());

    private static List<UIWidget> PartsOf(IWindowStarter starter)
    {
        List<UIWidget> parts = [];
        TemplateOf(starter)?.AllBelow(parts, inactive: true);
        return parts;
    }

    /// <summary>
    /// Null means that nothing is wrong, and OfType in the caller drops it.
    /// </summary>
    private static string? MistakeOf(IWindowStarter starter)
    {
        var (name, path) = (starter.GetType().Name, PathOf(starter));
        if (TemplateOf(starter) is not { } template) return $"{name}: there is no template '{path}'{Nearest.Hint(path, Assets.Names)}";
        var kind = starter.GetType();
        while (kind is not null && !(kind.IsGenericType && kind.GetGenericTypeDefinition() == typeof(WindowStarter<>))) kind = kind.BaseType;
        // The loop stops at WindowStarter<T>, whose T is the window class to expect. A starter not
        // derived from it only needs its template; a template without a ViewController fails, as
        // null is an instance of nothing.
        return kind is null || kind.GenericTypeArguments[0].IsInstanceOfType(template.Get<ViewController>()) ? null : $"{name}: the window of '{path}' is no {kind.GenericTypeArguments[0].Name}";
    }

    /// <summary>With nothing to show, on which these names do not depend.</summary>
    private static IWindowStarter Make(Type type) => !type.IsAssignableTo(typeof(EngineObject)) && type.GetConstructors() is [var constructor, ..]
        ? (IWindowStarter)constructor.Invoke([.. constructor.GetParameters().Select(static p => p.HasDefaultValue ? p.DefaultValue : null)])  // structures come as zeros
        : (IWindowStarter)RuntimeHelpers.GetUninitializedObject(type);
}

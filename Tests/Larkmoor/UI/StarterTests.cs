using System.Reflection;
using System.Runtime.CompilerServices;
using Larkmoor.Events;
using Larkmoor.HiddenObjectUI;
using Larkmoor.MiniGames.ScratchCard;
using Larkmoor.Tutorials;

namespace Larkmoor.Tests;

public sealed class StarterTests : GameTest
{
    /// <summary>These take the template's name from what they show.</summary>
    private static readonly Type[] byContent = [typeof(MGMainWindowStarter), typeof(SmartOfferWindowStarter), typeof(RoadStartWindowStarter), typeof(TutorialMessageStarter)];

    public StarterTests() => Load();

    /// <summary>Templates are named by text, which no compiler reads.</summary>
    [Fact]
    public void EveryStarterNamesATemplate()
    {
        var starters = typeof(GameEntry).Assembly.GetTypes().Where(static type => type is { IsClass: true, IsAbstract: false } && type.IsAssignableTo(typeof(IWindowStarter)))
            .Except(byContent).Select(Make).Select(static starter => (Name: starter.GetType().Name, Path: $"{starter.GetFolder()}/{starter.GetName()}")).ToList();
        Assert.Contains((nameof(OptionsWindowStarter), "Options/OptionsWindow"), starters);

        var state = CurrentGameState.Instance;
        var models = state.StaticDataRoot!.NestedData.Keys.SelectMany(state.GetAllModelsInGroup).ToList();
        starters.AddRange(models.OfType<RoadCampaignModel>().Select(static road => (road.StartWindowName, $"{road.StartWindowGroup}/{road.StartWindowName}")));
        starters.AddRange(models.OfType<SmartOffersModel>().SelectMany(static offers => offers.SmartOffers).Select(static offer => (offer.Name, $"SmartOffers/{offer.ViewName}")));
        Assert.DoesNotContain(starters, static starter => !Assets.Has(starter.Name == nameof(ScratchCardStarter) ? "ScratchCardView" : $"GUI/{starter.Path}"));
    }

    /// <summary>With nothing to show, on which these names do not depend.</summary>
    private static IWindowStarter Make(Type type)
    {
        if (!type.IsAssignableTo(typeof(EngineObject)) && type.GetConstructors() is [var constructor, ..])
            try { return (IWindowStarter)constructor.Invoke(new object?[constructor.GetParameters().Length]); }  // structures come as zeros
            catch (TargetInvocationException) { }  // it looks at what it shows at once
        return (IWindowStarter)RuntimeHelpers.GetUninitializedObject(type);
    }
}

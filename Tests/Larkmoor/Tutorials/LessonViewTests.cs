/*
 * Runs the check of LessonView on lessons in booths, in a battle and in the town, for a player of
 * level 22. Each test enters, brings a lesson up, waits for Speaks and hands over the scene
 * objects that must stay uncovered. These are passed as functions, so they are collected again at
 * each window size.
 */
using Larkmoor.MiniGames.Flasks;
using Larkmoor.MiniGames.Flow;
using Larkmoor.MiniGames.Mahjong;
using Larkmoor.MiniGames.Pairs;
using Larkmoor.MiniGames.Words;

namespace Larkmoor.Tests;

/// <summary>What the opening and the lessons at home do not show.</summary>
public sealed class LessonViewTests() : BattleTest(new() { Level = 22, Lessons = true, Monsters = [Fairy] })
{
    // A bubble that is destroyed or hidden does not count.
    private static bool Speaks => TutorialMessage.CurrentWindow is LessonBubble { Exists: true, IsVisible: true };

    // Chosen by the type of the running game. A game without a case of its own, here that of
    // Words, gives the Letter components below the current activator.
    private static IEnumerable<SceneObject> Pieces => UniversalController.Instance.Game switch
    {
        MahjongGame game => game.Layout.Tiles.Select(static tile => tile.Vision!.SceneObject),
        FlasksGame game => game.FlaskVisions.Select(static flask => flask.SceneObject),
        FlowGame game => game.Board.Cells.Cast<SceneComponent>().Select(static cell => cell.SceneObject),
        PairsGame game => game.Items.Select(static item => item.SceneObject),
        _ => Below<Letter>(MiniGameControllerFactory.Current!.BaseActivator!),
    };

    private static IEnumerable<SceneObject> Below<T>(SceneComponent tree) where T : SceneComponent
    {
        // The components are gathered at the call, but their scene objects are read as the result
        // is enumerated.
        List<T> parts = [];
        tree.AllBelow(parts);
        return parts.Select(static part => part.SceneObject);
    }

    [Theory]
    [InlineData(MiniGameType.Mahjong)]
    [InlineData(MiniGameType.Flasks)]
    [InlineData(MiniGameType.Flow)]
    [InlineData(MiniGameType.Pairs)]
    [InlineData(MiniGameType.Words)]
    public void WhoExplainsABoothLeavesItsBoardFree(MiniGameType booth)
    {
        Enter();
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(Map.Locations.First(place => place.MiniGameType == booth));
        Assert.True(UniversalController.Instance.LaunchScene(false));
        Assert.True(Host.StepUntil(static () => Speaks, 3000));
        Host.Step(30);
        // With no pieces the next check would pass without comparing anything.
        Assert.NotEmpty(Pieces);
        LessonView.AssertNothingIsHidden(Host, static () => Pieces);
    }

    [Fact]
    public void WhoExplainsTheToolsOfBattlesLeavesThemFree()
    {
        Enter();
        Fight();
        Assert.True(Host.StepUntil(static () => Speaks, 600));
        // First throws if the main panel is not visible, so the battle's interface has to be up by
        // now.
        LessonView.AssertNothingIsHidden(Host, static () => Board.Cards.Select(static card => card.SceneObject)
            .Concat(InstancesManager.WindowsManager.VisibleViews.OfType<HOMainPanelViewController>().First().HintElements.Select(static tool => tool.SceneObject)));
    }

    /// <summary>Explore, the haircut, the options. While the portrait is pointed out, only the cottage beside it takes no click.</summary>
    [Fact]
    public void TheTownIsExplainedWithoutHidingItsButtons()
    {
        Enter();
        var town = MainInterfaceViewController.Instance!;
        // The order matters: each round waits for the next bubble and expects it to belong to this
        // stage.
        foreach (var stage in (string[])["PlayButtonTutorial", "TargetTutorialAvatarCustomization", "OptionsTutorial"])
        {
            Assert.True(Host.StepUntil(static () => Speaks, 3000), $"{stage} does not come");
            // Speaks is true for any bubble, so the message id is what proves which stage is
            // speaking.
            Assert.Equal(TutorialController.FindByName(stage)!.MessageID, TutorialMessage.CurrentWindow!.StringID);
            // True for the first and third stage, where the room must take clicks, and false for
            // the second, where its collider must be off.
            Assert.Equal(stage != "TargetTutorialAvatarCustomization", MapPlayerRoomSector.Inst!.Get<Collider>()!.Enabled);
            Assert.True(Map.Castle!.Get<Collider>()!.Enabled);
            LessonView.AssertNothingIsHidden(Host, () => Below<Button>(town));
            // No input is sent, so the stage ends by itself. Waiting for it keeps the next round
            // from meeting this bubble again.
            Assert.True(Host.StepUntil(() => TutorialController.IsComplete(stage), 1200), $"{stage} does not end");
        }
    }
}

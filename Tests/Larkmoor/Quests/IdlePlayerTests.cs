/*
 * Lets the player rest until the arrow appears, checks that it stands at the last new quest, or at
 * the first quest if none is new, and then taps that quest.
 */
namespace Larkmoor.Tests;

public sealed class IdlePlayerTests() : VisitTest(player: new() { Level = 6, Quest = "Gerald" })
{
    /// <summary>Once at rest, and until the player touches something.</summary>
    [Fact]
    public void WhoeverRestsIsShownTheNewestQuest()
    {
        InstancesManager.LevelsManager!.useFading = true;  // nobody rests behind a cover
        Enter();
        var watcher = MainInterfaceViewController.Instance!.GetBelow<QuestAppearWatcher>()!;
        Assert.True(Host.StepUntil(() => watcher.IsLaunchArrow, 7 * 60));
        var quests = watcher.questsList!.QuestAliases;
        var wanted = quests.FindLast(static quest => quest.IsNew) ?? quests[0];
        Assert.Equal(wanted.Transform.Position, watcher.Transform.Position);
        Host.Tap(wanted.SceneObject);
        // The time after the tap nearly equals the longest wait before it, and the arrow must
        // still be off.
        Host.Step(6 * 60);
        Assert.False(watcher.IsLaunchArrow);
    }
}

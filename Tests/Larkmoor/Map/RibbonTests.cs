/*
 * Plays the chain of ribbon quests from the first wonder to the final reward. For each name the
 * test waits for the quest, supplies the materials, taps the wonder on the map and presses build,
 * which must lead to the next quest. Listen carries the story between these steps by closing the
 * windows that would hold it up.
 */
namespace Larkmoor.Tests;

/// <summary>The mayor's ribbons, as the story tells of them.</summary>
public sealed class RibbonTests() : VisitTest(player: new PreparedPlayer { Level = 30 })
{
    private static T? Window<T>() where T : ViewController => InstancesManager.WindowsManager.VisibleViews.OfType<T>().FirstOrDefault(static w => w.State == ViewController.WindowState.Visible);

    /// <summary>Each wonder ends its quest, and with the last comes the Freedom of the Town.</summary>
    [Fact]
    public void EveryWonderCutsItsRibbon()
    {
        Enter();
        Assert.True(GameController.Instance.ResetQuestState("RibbonGlassGarden", includeChildrens: true));
        foreach (var name in (string[])["GlassGarden", "MarketRow", "LarkFountain", "BrambleMill", "GullLight", "HollyhockManor"])
        {
            Listen(() => GameController.Instance.QuestsInProgress.Exists(quest => quest.Name == $"Ribbon{name}"), name);
            Host.Step(120);
            CloseWindows();
            var wonder = Map.GetMiracle(name)!;
            // The model's own list of needs is handed over, so the build button can be paid
            // whatever the wonder costs.
            foreach (var item in wonder.Model!.ItemsNeeded) PlayerController.Instance.Inventory.AddInventoryItem(item.ItemName, item.Count, false);
            Camera.MoveToPoint(wonder.Transform.Position.ToVector2());
            Host.Step(2);
            Host.Tap(wonder.effect!);
            Assert.True(Host.StepUntil(static () => Window<BuildMiracleViewController>() is not null, 200));
            Host.Tap(Window<BuildMiracleViewController>()!.buildButton!);
        }
        Listen(static () => PlayerController.Instance.CountOf("Items.Others.FreedomOfTheTown") == 1, "the Freedom of the Town");
    }

    /// <summary>Answers whoever speaks.</summary>
    private void Listen(Func<bool> until, string what) => Assert.True(Host.StepUntil(() =>
    {
        // This runs at each check, before the condition is asked, so a window that appears during
        // the wait is answered too. The failure text is built after the wait and therefore names
        // the windows left at its end.
        Window<QuestViewController>()?.OnDoneClicked();
        Window<BoughtWindowViewController>()?.Close();
        return until();
    }, 2400), $"In vain the mayor waits for {what}, under {string.Join(' ', InstancesManager.WindowsManager.VisibleViews.Select(static window => window.SceneObject.Name))}");
}

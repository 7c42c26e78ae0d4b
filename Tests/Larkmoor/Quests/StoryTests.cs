/*
 * Checks where the story hides the things its quests ask for, and plays its opening. Two tests
 * read the quests straight from storage without entering the town: they execute the tasks that put
 * an item into a place, mount that place as a search would, look for the item among the reward
 * slots and take it out again, so that the next case starts without it. The third enters the town
 * and follows the first quest through its windows until the next quest is in progress. They share
 * the game's singletons, so what one step places stays there until it is removed.
 */
namespace Larkmoor.Tests;

/// <summary>The story as it is told, played in the town.</summary>
public sealed class StoryTests() : VisitTest(player: new() { Quest = "Meeting_PineCharm" })
{
    private static GameController Game => GameController.Instance;
    // A window that is still opening or closing does not count, so waiting for null also waits for
    // the closing to end.
    private static QuestViewController? Window => InstancesManager.WindowsManager.VisibleViews.OfType<QuestViewController>().FirstOrDefault(static w => w.State == ViewController.WindowState.Visible);

    /// <summary>In the first chapter at once, later in the second search at the latest. Until then whoever asked for it says that it is still there.</summary>
    [Fact]
    public void WhatIsSoughtTurnsUpInTime()
    {
        var (session, late) = (UniversalController.Instance, new List<string>());
        foreach (var quest in Game.QuestsStorage.QuestsTable.Keys.ToList().ConvertAll(name => Game.QuestsStorage.GetQuest(name, temporary: true)!))
            foreach (var task in quest.StartTasks.OfType<AddItemTask>())
            {
                // Only a visible quest that puts a positive number of a known item into a location
                // is checked; tasks with other destinations are passed over.
                if (!quest.Visible || task.InvItem is not { Count: > 0, Model: { } item } || CurrentGameState.Instance.GetModel(task.Destination) is not LocationModel place) continue;
                // The text's key is built from the name of whoever gives the quest, so a new giver
                // of such a quest needs a text of its own.
                LocalizationManager.TryGetLocalizedString($"ID_Text_StillHidden_{quest.SourceNPC!.Model!.Name}", out var speaks, false);
                Assert.True(speaks, quest.SourceNPCID);
                task.Execute();
                item.ContainsInHistory = true;
                // IsFound is asked before the body runs, so a find ends the loop without an entry.
                // With 2 searches the first miss only counts down, and the second, at searches ==
                // 1, records the quest.
                for (var searches = Game.GetChain("Arrival")!.Contains(quest.Name) ? 1 : 2; searches > 0 && !IsFound(); searches--)
                    if (searches == 1) late.Add(quest.Name);
                place.LocationData.RemoveContainingItem(task.InvItem);

                // Each call is one search: mounting the place again draws its rewards anew, so
                // calling this once more would use up a chance.
                bool IsFound()
                {
                    session.MountLocationModel(place);
                    place.LocationData.ApplyCloneItems();
                    return session.GetRewardSlotItems().Exists(found => found.Model == item);
                }
            }
        // The names are gathered first, so that a failure lists all the late quests at once.
        Assert.Empty(late);
    }

    /// <summary>An errand may be open beside a chapter's quest, for somebody who has no star there yet.</summary>
    [Fact]
    public void NeitherOfTwoErrandsInOneRoomWaitsForTheOther()
    {
        var hidden = Game.QuestsStorage.QuestsTable.Keys.Select(name => Game.QuestsStorage.GetQuest(name, temporary: true)!).Where(static quest => quest.Visible)
            .SelectMany(static quest => quest.StartTasks.OfType<AddItemTask>().Where(static task => task.InvItem.Count > 0 && task.Destination.StartsWith("Locations.", StringComparison.Ordinal)).Select(task => (quest.Name, task))).ToList();
        // The ordinal comparison keeps a pair once, as (a, b) but not (b, a), and drops a quest
        // paired with itself. Pairs in which one quest comes before the other are left out, since
        // they follow each other.
        var meetings = hidden.SelectMany(a => hidden.Where(b => string.CompareOrdinal(a.Name, b.Name) < 0 && a.task.Destination == b.task.Destination && !Before(a.Name).Contains(b.Name) && !Before(b.Name).Contains(a.Name)).Select(b => (a, b))).ToList();
        // Without a single pair the loop below would pass without checking anything.
        Assert.NotEmpty(meetings);
        foreach (var (a, b) in meetings)
        {
            var (place, missing) = (CurrentGameState.Instance.GetModel<LocationModel>(a.task.Destination)!, new HashSet<string> { a.task.InvItem.ItemName, b.task.InvItem.ItemName });
            foreach (var task in (AddItemTask[])[a.task, b.task])
            {
                task.Execute();
                task.InvItem.Model!.ContainsInHistory = true;
            }
            // Both items lie in the place before the first search. They may turn up together or
            // one by one, but after the second search neither may be missing.
            for (var search = 0; search < 2; search++)
            {
                UniversalController.Instance.MountLocationModel(place);
                place.LocationData.ApplyCloneItems();
                missing.ExceptWith(UniversalController.Instance.GetRewardSlotItems().Select(static item => item.ItemName));
            }
            Assert.True(missing.Count == 0, $"{a.Name} and {b.Name}: {string.Join(' ', missing)} is late");
            foreach (var task in (AddItemTask[])[a.task, b.task]) place.LocationData.RemoveContainingItem(task.InvItem);
        }

        // Gathers all the ancestors of a quest, not the quest itself. A parent is pushed only when
        // it is new to the set, so branches that meet again are walked once.
        static HashSet<string> Before(string quest)
        {
            var (before, left) = (new HashSet<string>(), new Stack<string>([quest]));
            while (left.TryPop(out var name))
                foreach (var parent in Game.StorylineData.GetQuestData(name)!.Parents)
                    if (before.Add(parent.Name)) left.Push(parent.Name);
            return before;
        }
    }

    [Fact]
    public void ANewcomerIsGreetedAndSentToTheStation()
    {
        Enter();
        Assert.Equal(["Meeting_PineCharm"], Game.QuestsInProgress.Where(static q => q.IsVisible).Select(static q => q.Name));
        MainInterfaceViewController.Instance!.OnPlayButtonClick();
        Assert.True(Host.StepUntil(static () => Window is not null, 600));
        Assert.Equal("A Town at the Edge of the Moor", Window!.CaptionLabel!.Text);
        var line = Window.GetBelow<FindItemConditionGUI>()!;
        line.FindClick();
        Assert.True(Host.StepUntil(static () => Preview?.LocationModel?.Name == "ArrivalHall", 900));
        CloseWindows();
        // The charm is handed over instead of being searched for; the quest's window must then
        // open by itself.
        PlayerController.Instance.Inventory.AddInventoryItem("Items.Collection.TravelKit.PineCharm", 1, false);
        Assert.True(Host.StepUntil(static () => Window is not null, 900));
        Window!.OnDoneClicked();
        Assert.True(Host.StepUntil(static () => Window is null && Game.QuestsInProgress.Exists(static q => q.Name == "Meeting_jerrycan"), 900));
    }
}

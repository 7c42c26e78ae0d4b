using Engine;
using Larkmoor.DailyQuests;
using Larkmoor.MiniGames.Puzzle;

namespace Tour;

/// <content>From a place's preview through its round, and back into the town.</content>
internal sealed partial class Visit
{
    private const int Closer = 4;

    /// <summary>What the preview has said about the round under way.</summary>
    private (LocationModel Place, int Points, int Coins, int Experience) promise;

    private static HOGame Round => Sight.Round ?? throw new Stuck("The round is gone.");

    /// <summary>Keeps all daily tasks from being completed, since the diary would open in between.</summary>
    internal static void LeaveTasksUndone()
    {
        foreach (var task in DailyQuestController.Instance.Quests) task.DailyQuestData.Counter = -100;
    }

    internal void Enter(LocationModel place)
    {
        var preview = GoTo(place);
        if (place.LocationData.GetItemsNeeded().Count > 0) Unlock(preview);
        See($"before {NameOf(place)}");
        promise = (place, place.HOData.Points, Sight.Number(preview.Coins), Sight.Number(preview.XP));
        var price = Sight.Number(preview.energyCost);
        Afford(Ledger.Energy, price);
        ledger.Enter($"into {place.Name}", (Ledger.Energy, -price));
        player.Press(preview, nameof(preview.StartScene));
        player.Until("the round", static () => !LevelsManager.IsLevelLoading && UniversalController.Instance.Game is { Playable: true } or PuzzleGame { View.startButton.Active: true });
        Reached?.Invoke(Moment.Round);
        Answer(until: static () => true);
        See(NameOf(place));
    }

    /// <summary>Buys what the place asks for, and hands it in.</summary>
    private void Unlock(HOPreviewWindowController preview)
    {
        See("a locked place");
        var (panel, needed) = (preview.unlockLocationWindow!, preview.LocationData!.GetItemsNeeded());
        foreach (var key in needed)
            while (Held(key.ItemName) < key.Count)
            {
                player.Click(key.ItemName, () => panel.requirementsPanel!.ItemPanels.Find(row => row.Item == key.Model) is NPCNeededItemPanel row ? row.ItemSpriteDisable!.SceneObject : null, static () => Sight.Front is ItemInfoWindowViewController);
                Buy(player.Await<ItemInfoWindowViewController>(), key.ItemName);
                Answer(until: static () => true, above: preview);
            }
        Deal("keys handed in", [.. needed.Select(static key => (key.ItemName, -key.Count))], () => player.Press(preview, nameof(panel.OnBuyAllClick)));
        player.Until("the open place", () => !panel.SceneObject.Active);
    }

    /// <summary>Buys the tool first if there is none left.</summary>
    internal void UseTool(string tool)
    {
        var button = player.Await<HOMainPanelViewController>().GetHitElement(tool)!.SceneObject;
        if (Held(tool) == 0)
        {
            player.Click(tool, () => button, static () => Sight.Front is not null);
            See("tools for sale");
            Buy(Sight.Front!, tool);
            Answer(until: static () => true);
        }
        var before = Held(tool);
        ledger.Enter("a tool is used", (tool, -1));
        player.Click(tool, () => button, () => Held(tool) < before);
        player.Until("the end of the tool's work", static () => !Round.HintManager!.IsProcess);
    }

    /// <summary>Uses up what there is of a tool, so that one more has to be bought.</summary>
    internal void UseUp(string tool)
    {
        for (var left = Held(tool); left >= 0; left--) UseTool(tool);
    }

    internal void Pause()
    {
        player.Press<HOMainPanelViewController>(nameof(HOMainPanelViewController.OnPauseButtonClick));
        Dismiss(player.Await<HOPauseTapWindowController>(), "pause");
    }

    internal void Win()
    {
        while (!Round.IsComplete) Find();
        TakeReward();
    }

    /// <summary>Any game is won: counts what it brings, and goes back to the town.</summary>
    internal void TakeReward()
    {
        player.Until("the end of the round", static () => UniversalController.Instance.CompleteWindow.Exists);
        ledger.Seal();
        var window = player.Await<HOCompleteWindowViewController>();
        var shown = window.itemsListLink!.Items.Select(static cell => cell.Model!.GetFullPath());
        if (window.model.Rewards.Select(static item => item.ItemName).Except(shown).Any()) throw new Stuck("The round brings something that it does not show.");
        Answer(until: () => UniversalController.Instance.Game!.ScoreLayer!.Score == 0 && !window.inputBlocker!.Active, above: window);
        Dismiss(window, "won");
        Arrive();
    }

    private void EnterWin(HOCompleteWindowViewController.DataModel result)
    {
        if (promise.Place is null) return;  // a chapter found its own way into the round
        var (from, to) = (promise.Place.GetSkillLevel(promise.Points).Stars, promise.Place.GetSkillLevel(promise.Points + result.Points).Stars);
        var gifts = Enumerable.Range(from, to - from).SelectMany(UniversalController.Instance.GetRewardsForLevel);
        ledger.Enter("a round is won",
        [
            (Ledger.Coins, promise.Coins), (Ledger.Experience, promise.Experience), (Ledger.PointsIn(promise.Place), result.Points),
            .. result.Rewards.Select(static item => (item.ItemName, 1)), .. result.AdditionalRewards.Concat(gifts).Select(static item => (item.ItemName, item.Count)),
        ]);
        Reached?.Invoke(Moment.Win);
    }

    /// <summary>Leaves in the middle, which counts as lost.</summary>
    internal void Lose()
    {
        Find();
        player.Press<HOMainPanelViewController>(nameof(HOMainPanelViewController.OnCloseButtonClick));
        var question = player.Await<MessageBoxViewController>();
        See("leave");
        player.Press("the way out", () => question.ButtonRight);
        var window = player.Await<HOFailWindowViewController>();
        See("lost");
        player.Press(window, nameof(window.OnExitClick));
        Arrive();
    }

    /// <summary>Closes whatever explains the round.</summary>
    internal void Read() => Answer(until: static () => true);

    internal void FindOne() => Find();

    /// <summary>Takes one of the things on the list. What lies too close to the interface is looked at from nearer.</summary>
    private void Find()
    {
        static List<HOVisualObject> Sought() => Round.HOActiveObjects.FindAll(static thing => !thing.ObjectInPickUpProcess);
        player.Until("a name on the list", static () => Sight.Calm && Sought().Count > 0 || Round.IsComplete);
        if (Round.IsComplete || Sought().Exists(Take)) return;
        // What flies and what falls out of the room can be in the way, and so can a thing whose name is still to come.
        player.Until("all to land", static () => !Round.InAnimation && !DropController.Instance.AreDropsExist() || Round.IsComplete);
        if (Round.IsComplete || Sought().Exists(Take)) return;
        foreach (var thing in Sought())
        {
            player.Zoom(Closer);
            player.Approach(thing.SceneObject);
            var taken = Take(thing);
            player.Zoom(-2 * Closer);
            if (taken) return;
        }
        throw new Stuck($"Nobody can click on {string.Join(", ", Sought().Select(static t => t.SceneObject.Name))}.");
    }

    private bool Take(HOVisualObject thing)
    {
        if (!thing.Exists || Sight.Reach(thing.SceneObject) is not { } place) return false;
        var before = Round.HOVisualObjects.FindAll(static t => !t.ObjectInPickUpProcess);
        if (thing.Get<HOVisualObjectPair>()?.PairItem is { } twin)
        {
            if (Sight.Reach(twin.SceneObject) is not { } there) return false;
            player.Click(there);
        }
        player.Click(place);
        return player.Wait(RestSeconds, () => before.Exists(static t => !t.Exists || t.ObjectInPickUpProcess));
    }
}

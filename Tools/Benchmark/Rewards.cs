using System.Numerics;
using Engine;

namespace Benchmark;

/// <summary>Events, prices, and rewards that fly.</summary>
internal static class Rewards
{
    private const string Reward = "Items.HOTools.Magnet";
    private const int Quests = 60, Listeners = 20, Stored = 20, Flying = 40, Prices = 300;

    internal static void Measure(Host host)
    {
        Places.Go(host, "Map");
        while (InterfaceActivator.WindowSequenceStarted)  // rewards wait for the player to close the windows that greet
        {
            host.Step(60);
            InstancesManager.WindowsManager.VisibleViews[0].Close();
        }

        var (game, heard) = (GameController.Instance, 0);
        var key = new InventoryModel.Item("Items.Keys.GoldenKey", 1);
        for (var i = 0; i < Quests; i++) new QuestModel.QuestData(new QuestModel($"Quest {i}") { Visible = false, CompleteConditions = [new FindItemCondition(key)] }) { State = QuestModel.QuestState.WaitingForFirstRegistration }.Register();
        for (var i = 0; i < Listeners; i++) game.OnNotify += (_, _) => heard++;
        void Notify() => game.Notify(key, GameController.EventType.GiftSent);
        Table.Write($"an event for {Quests} quests and {Listeners} listeners", Timing.Of(Notify), 0.02);
        Table.Write("… managed allocation", Timing.Garbage(Notify), 0, "bytes");

        var goods = CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items").Take(Prices).Select(static item => new InventoryModel.Item(item, 1)).ToList();
        Table.Write($"{goods.Count} prices", Timing.Of(() =>
        {
            foreach (var item in goods) PlayerController.Instance.GetShopModelItem(item);
        }), 0.5);

        Earn();  // the first of their kind load their pictures
        if (!host.StepUntil(static () => DropController.Instance.DropGUIItems.Count > 0, 60)) throw new InvalidOperationException("No reward flies in the town.");
        host.Step(300);
        Table.Write($"{Stored} stored drops appear: the frame", Timing.Once(() =>
        {
            Earn();
            host.Step();
        }), 16);
        host.Step(300);
        for (var i = 0; i < Flying; i++) DropController.Instance.ShowRuntimeDrop(Reward, 1, new Vector3(i * 10 - 200, 0, 0));
        host.Step(100);
        Table.Write($"{DropController.Instance.DropGUIItems.Count} icons in flight: garbage in 2 frames", Timing.Garbage(() => host.Step(2)), 0, "bytes");
        host.Step(300);
    }

    /// <summary>Drops rewards, so far from each other that none is added to another.</summary>
    private static void Earn()
    {
        var drops = DropController.Instance;
        for (var i = 0; i < Stored; i++)
            if (drops.AddDrop(Reward, 1, new Vector3(i % 5 * 110 - 220, i / 5 * 110 - 165, 0), Vector3.Zero, out _) is { } drop) drops.ShowDrop(drop, drop.SourcePosition, false);
    }
}

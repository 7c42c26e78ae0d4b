/*
 * Quest conditions for slain monsters, a built wonder, an opened furniture slot, a followed link
 * and a shown picture. The answer is kept in Completed: Init works it out at the start where there
 * is something to look up, OnNotify does so again when an event of the right type with a fitting
 * source arrives, and other events get the old answer back. Simulate plays a condition through
 * without a player, by fighting, finding, paying or unlocking what is asked, or by simply
 * completing. Kills, wonder and slot are judged by state that lies outside the conditions, in
 * counters, models and slot data.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Cottage;
using Larkmoor.Map;
using Larkmoor.Models;
using Newtonsoft.Json;

namespace Larkmoor.Quests;

/// <summary>Met by so many victories over a kind of monster. The map offers as many as are still needed.</summary>
[TypeTag(nameof(KillMonsterCondition))]
[WrittenAs(@"(?<NPCPath>[\w.]+)(?: x(?<Count>\d+))?", "NPC.Enemies.Imps.Snicker x2")]
public sealed class KillMonsterCondition : BasicQuestCondition
{
    [PathTo(typeof(NPCModel))] public string NPCPath = "";
    public int Count = 1;

    [JsonIgnore] public NPCModel? Monster => State.GetModel<NPCModel>(NPCPath);
    /// <summary>
    /// Kills are kept for each monster path, and within that in a counter under HostName, so hosts
    /// with different names count apart.
    /// </summary>
    private NPCData.KillStat Kills => NPCGenerator.Instance.npcData.GetMonsterKillCount(NPCPath);
    protected override IEnumerable<string> Words => [NPCPath];

    /// <summary>
    /// TryAdd leaves a running counter alone, so this can be called again without losing kills.
    /// </summary>
    public override void Register() => Kills.CustomCounters.TryAdd(HostName, 0);
    public override string GetGUIType() => "KillMonster";

    /// <summary>
    /// Living monsters of the same kind count towards what is needed: with Count 3, one killed and
    /// one alive, left is 2 and one more is made. A path that leads to no model makes none, and
    /// returns the false that Check has just stored.
    /// </summary>
    public override bool Init()
    {
        if (Check(out var left) || Monster is not { } model) return Completed;
        for (var alive = NPCGenerator.Instance.npcData.NPCList.Count(state => state.IsAlive && state.NPCPath == NPCPath); alive < left; alive++)
            NPCGenerator.Instance.CreateNewMonster(model, "", null);
        return false;
    }

    /// <summary>
    /// The kill is not counted here. Check reads the counter again, so the counter must have been
    /// raised before this event arrives.
    /// </summary>
    public override bool OnNotify(object? source, GameController.EventType etype) =>
        etype == GameController.EventType.MonsterKilled && (source as NPCModel)?.GetFullPath() == NPCPath ? Check(out _) : Completed;

    private bool Check(out int left)
    {
        // Comes first because the indexer below needs the key, which is missing before the first
        // registration and again after OnQuestCompleted has removed it.
        Register();
        left = Count - Kills.CustomCounters[HostName];
        return Completed = left <= 0;
    }

    public override void OnQuestCompleted(bool completed) => Kills.CustomCounters.Remove(HostName);

    public override bool Simulate(SimulationContext context)
    {
        // Count caps the tries, so the loop ends even if the counter does not move; Completed ends
        // it sooner when earlier kills already count.
        for (var i = 0; i < Count && !Completed; i++)
        {
            if (Monster is not { } model || !new ItemSearch(context).SimulateMonsterKill(model)) break;
            OnNotify(model, GameController.EventType.MonsterKilled);
        }
        return Completed;
    }
}

/// <summary>Met when a wonder stands, or as long as it does not.</summary>
[TypeTag(nameof(MiracleOfTheWorldBuildCondition))]
[WrittenAs(@"(?<MiraclePath>[\w.]+)", "Miracles.LarkFountain")]
public sealed class MiracleOfTheWorldBuildCondition : BasicQuestCondition, IModelLink
{
    [PathTo(typeof(MiracleOfTheWorldModel))] public string MiraclePath = "";
    public bool Inverted;

    [JsonIgnore] public MiracleOfTheWorldModel? Miracle;

    protected override IEnumerable<string> Words => [MiraclePath];
    public string GetLinkPath() => MiraclePath;
    public void SetLinkedModel(DataNode? model) => Miracle = model as MiracleOfTheWorldModel;
    public override string GetGUIType() => "MiracleOfTheWorldBuild";

    /// <summary>
    /// In a simulation the wonder is looked up by its path; otherwise it is the one handed to
    /// SetLinkedModel.
    /// </summary>
    public override bool Init()
    {
        if (GameController.IsSimulation) Miracle = State.GetModel<MiracleOfTheWorldModel>(MiraclePath);
        return Check();
    }

    /// <summary>
    /// The pattern binds tighter than !=, so this asks whether "it stands" differs from Inverted. A
    /// missing model counts as not standing: false normally, true when Inverted.
    /// </summary>
    private bool Check() => Completed = Miracle is { WasBuild: true } != Inverted;

    public override bool OnNotify(object? source, GameController.EventType etype) =>
        etype == GameController.EventType.MiracleOfTheWorldBuild && (source as MiracleOfTheWorldModel)?.GetFullPath() == MiraclePath ? Check() : Completed;

    public override bool Simulate(SimulationContext context)
    {
        // Nothing is built when the wonder must not stand, is unknown or stands already; the
        // answer is then just read.
        if (Inverted || Miracle is not { WasBuild: false }) return Check();
        var search = new ItemSearch(context);
        foreach (var item in Miracle.ItemsNeeded)
        {
            if (PlayerController.Instance.Inventory.IsEnough(item)) continue;
            context.Note($"Not enough item {item} to build miracle {MiraclePath}");
            // The first item that cannot be found ends the attempt before Take is reached, so the
            // price is paid whole or not at all.
            if (!search.SimulateFindItem(item)) return false;
        }
        search.Take(Miracle.ItemsNeeded, ResourceAnalytics.ItemSpentType.Unknown);
        Miracle.GetSafeDynamicModelData(MiracleOfTheWorldData.DataTypeName, static () => new MiracleOfTheWorldData());
        return Check();
    }
}

/// <summary>Met when a place for furniture is paid for and delivered.</summary>
[TypeTag(nameof(OpenPlayerRoomSlotCondition))]
[WrittenAs(@"(?<SlotLink>.+)", "PlayerRooms.Parlour.Fireplace")]
public sealed class OpenPlayerRoomSlotCondition : BasicQuestCondition, IPlayerRoomSlot
{
    public SlotLink SlotLink = new();

    private PlayerRoomSlotModel? Slot => PlayerRoomController.Instance.GetSlotInRoom(SlotLink.RoomPath, SlotLink.SlotName);
    protected override IEnumerable<string> Words => [SlotLink.RoomPath, SlotLink.SlotName];
    public SlotLink GetSlotLink() => SlotLink;
    public override string GetGUIType() => "OpenPlayerRoomSlot";
    /// <summary>
    /// Without a slot or its data there is nothing to judge by, and the old answer stands.
    /// </summary>
    public override bool Init() => Slot?.Data is { } data ? Completed = data.IsUnlocked : Completed;

    public override bool OnNotify(object? source, GameController.EventType etype) =>
        etype == GameController.EventType.PlayerRoomSlotWasOpened && source is PlayerRoomSlotModel slot
            ? Completed = slot.GetRoom()?.GetFullPath() == SlotLink.RoomPath && slot.Name == SlotLink.SlotName : Completed;

    public override bool Simulate(SimulationContext context)
    {
        if (Slot is not { Data: { } data } slot)
        {
            context.Note($"Trying to unlock non existing slot: {SlotLink.SlotName} in {SlotLink.RoomPath}");
            return false;
        }
        // Counted before the payment is tried, so that the note can tell what the player had.
        var coupons = PlayerController.Instance.CountOf(slot.PriceResource);
        if (!PlayerController.Instance.RemoveResourceByItem(slot.PriceResource, slot.Price))
        {
            context.Note($"Failed to unlock slot {SlotLink.SlotName} in {SlotLink.RoomPath}, price:{slot.Price}, player:{coupons}");
            return false;
        }
        data.IsUnlocked = true;
        // The event is handed straight to this condition, which compares room and slot name and
        // does not read IsUnlocked; that is why the data is set separately above.
        return OnNotify(slot, GameController.EventType.PlayerRoomSlotWasOpened);
    }

    /// <summary>
    /// The copy gets a link from SlotLink.Clone, so that pointing one condition at another slot
    /// does not move the other.
    /// </summary>
    public override object Clone()
    {
        var clone = (OpenPlayerRoomSlotCondition)base.Clone();
        clone.SlotLink = SlotLink.Clone();
        return clone;
    }
}

/// <summary>Met by following a link out of the game.</summary>
[TypeTag(nameof(OpenWebLinkCondition))]
[WrittenAs(@"(?<Link>https?://\S+)", "https://example.org")]
public sealed class OpenWebLinkCondition : DeedCondition
{
    public string SpriteCollectionName = "", SpriteName = "", Link = "";

    [JsonIgnore] public SpriteCollection? SpriteCollection => DynamicResourcesManager.Instance.LoadCollectionByName(SpriteCollectionName);
    [JsonIgnore] public SpriteCollection? Atlas => SpriteCollection;
    [JsonIgnore] public bool HasImage => SpriteCollectionName.Length > 0 && SpriteName.Length > 0;
    protected override string FlagName => "WebLinkCondition";
    protected override IEnumerable<string> Words => [Link];
    public override string GetGUIType() => "OpenWebLink";

    /// <summary>
    /// The address must match exactly, letter case and closing slash included.
    /// </summary>
    public override bool OnNotify(object? source, GameController.EventType etype) =>
        etype == GameController.EventType.WebLinkOpened && source is string link ? Note(link == Link) : Completed;

    public override bool Simulate(SimulationContext context) => Completed = true;
}

/// <summary>Shows a picture, and holds.</summary>
[TypeTag(nameof(ShowImageCondition))]
[WrittenAs(@"(?<SpriteName>[\w-]+)", "chalk-warm")]
public sealed class ShowImageCondition : BasicQuestCondition
{
    public string SpriteCollectionName = "story", SpriteName = "";

    [JsonIgnore] public SpriteCollection? SpriteCollection => DynamicResourcesManager.Instance.LoadCollectionByName(SpriteCollectionName);
    [JsonIgnore] public SpriteCollection? Atlas => SpriteCollection;
    protected override IEnumerable<string> Words => [SpriteName];
    public override string GetGUIType() => "ShowImage";
    /// <summary>
    /// Complete from the start, so a quest does not have to wait for it.
    /// </summary>
    public override bool Init() => Completed = true;
}

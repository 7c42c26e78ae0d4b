using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>A room that the player furnishes. Its slots are its children.</summary>
[Shown(Picture = false)]
[TypeTag("Room")]
public sealed class PlayerRoomModel : DataNode, IModelLink
{
    public const string DataPath = "Data";

    /// <summary>The rating at which it counts as finished.</summary>
    [JsonProperty] public int MaxRating = 1000;
    [JsonProperty, PathTo(typeof(LocationModel))] public string? Location;

    // For having something delivered at once, per hour that is left.
    [JsonProperty] public int UnlockPrice = 1;
    [JsonProperty] public ItemModel.PriceType UnlockPriceType = ItemModel.PriceType.Crystals;

    /// <summary>What its door asks for, once it is next.</summary>
    [JsonProperty] public List<InventoryModel.Item> Materials = [];

    public LocationModel? LocationModel { get; private set; }

    public PlayerRoomData Data => GetSafeDynamicModelData(DataPath, static () => new PlayerRoomData())!;
    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => [this, .. Materials];
    public string GetLinkPath() => Location ?? "";
    public void SetLinkedModel(DataNode? model) => LocationModel = model as LocationModel;
}

/// <summary>The state of a player's room.</summary>
[JsonObject(MemberSerialization.OptIn)]
[TypeTag("RoomData")]
public sealed class PlayerRoomData
{
    public enum StateType { Disabled = 0, Locked = 1, Unlocked = 2 }

    [JsonProperty] private StateType state;

    /// <summary>The points of all that stands in it.</summary>
    [JsonProperty] public int Rating;

    /// <summary>The player's slots, by their names.</summary>
    [JsonProperty] public Dictionary<string, PlayerRoomSlotData> Slots = [];

    public event Action? OnStateChanged;

    public StateType State
    {
        get => state;
        set
        {
            if (value == state) return;
            state = value;
            OnStateChanged?.Invoke();
        }
    }
}

/// <summary>A place in a room for one of several things. It is paid for, then delivered.</summary>
[Shown(About = false, Picture = false)]
[TypeTag("Slot")]
public sealed class PlayerRoomSlotModel : DataNode
{
    [JsonProperty, PathTo(typeof(PlayerRoomItemModel))] public List<string> Items = [];
    [JsonProperty] public int Price = 1;

    /// <summary>The item to pay with.</summary>
    [JsonProperty, PathTo(typeof(ItemModel))] public string PriceResource = "Items.Resources.Coupons";

    /// <summary>The first item stands there from the start and is none to choose.</summary>
    [JsonProperty] public bool IsFirstItemActive;
    [JsonProperty] public string? SpriteName;
    [JsonProperty] public float DelayHours = 24;

    /// <summary>Pictures of all slots.</summary>
    public SpriteCollection? Atlas => DynamicResourcesManager.Instance.LoadCollectionByName("GUI_PlayerRooms");

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    public override IEnumerable<(string, string)> FindMistakes() => Items.Count == 0 ? [(nameof(Items), "there is nothing to put here")] : [];

    public PlayerRoomModel? GetRoom()
    {
        var node = Parent;
        while (node is not null and not PlayerRoomModel) node = node.Parent;
        return (PlayerRoomModel?)node;
    }

    /// <summary>None for a slot outside a room.</summary>
    public PlayerRoomSlotData? Data
    {
        get
        {
            // The room as the game state hands it out: only that one has attachments.
            if (GetRoom() is not { } room || CurrentGameState.Instance.GetModel<PlayerRoomModel>(room.GetFullPath()) is not { } model) return null;
            var slots = model.Data.Slots;
            if (!slots.TryGetValue(Name, out var data)) slots[Name] = data = new PlayerRoomSlotData();
            return data;
        }
    }

    /// <summary>What stands there; empty for nothing.</summary>
    public string ActiveItemPath => Data?.ActiveItem is { Length: > 0 } chosen ? chosen : IsFirstItemActive && Items.Count > 0 ? Items[0] : "";

    /// <summary>How many there are to choose from.</summary>
    public int ItemsCount => IsFirstItemActive ? Items.Count - 1 : Items.Count;
    public string TimerName => GetFullPath() + "_SlotTimer";
}

/// <summary>The player's choice for a slot.</summary>
public sealed class PlayerRoomSlotData
{
    public bool IsUnlocked;
    public string ActiveItem = "";

    /// <summary>When the slot was paid for, in UTC; 0 when it was not.</summary>
    public long UnlockTime;

    [JsonIgnore] public bool IsInUnlockTime => !IsUnlocked && UnlockTime != 0;
}

/// <summary>A thing for the player's room.</summary>
[TypeTag("Furniture")]
public sealed class PlayerRoomItemModel : ItemModel
{
    /// <summary>What it adds to the room's rating.</summary>
    [JsonProperty] public int RatingPoints = 1;

    public PlayerRoomItemModel() { }
    public PlayerRoomItemModel(string nodeName) : base(nodeName) { }

    public PlayerRoomItemData Data => GetSafeDynamicModelData("Data", static () => new PlayerRoomItemData())!;
    public bool IsAviable => Data.IsPurchased || PriceResource == PriceType.Free;
}

[TypeTag("FurnitureData")]
public sealed class PlayerRoomItemData
{
    public bool IsPurchased;
}

/// <summary>Every day, the player's rating brings something.</summary>
[TypeTag("RoomBonus")]
public sealed class PlayerRoomDailyBonusSettings() : DataNode("PlayerRoomDailyBonusSettings")
{
    public const string Path = "Settings.PlayerRoomDailyBonusSettings";

    [JsonProperty, PathTo(typeof(ItemModel))] public string Reward = "";

    /// <summary>How much of the reward each point of the rating brings.</summary>
    [JsonProperty] public float ConversionRate = 0.1f;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
}

namespace Larkmoor;

/// <summary>The player's means: what comes in and what is spent.</summary>
public sealed class PlayerController : BaseLogicController
{
    public const string XPResource = "Items.Resources.XP", CoinsResource = "Items.Resources.Coins", CrystalsResource = "Items.Resources.Crystals",
        EnergyResource = "Items.Resources.Energy", CouponsResource = "Items.Resources.Coupons";

    /// <summary>Comes with each <see cref="GameController.EventType.PlayerParameterChanged"/>.</summary>
    public sealed record PlayerParameterDiff(PlayerInfoModel.ParameterType Parameter, int Diff);

    private static PlayerController? instance;
    private bool initialized;

    public static PlayerController Instance => instance ??= new PlayerController();
    public static bool IsExists => instance is not null;

    public InventoryModel Inventory { get; } = CurrentGameState.Instance.GetModel<InventoryModel>(InventoryModel.Path)!;
    public PlayerInfoModel PlayerInfo { get; } = CurrentGameState.Instance.GetModel<PlayerInfoModel>(PlayerInfoModel.Path)!;
    public PlayerInfoModifiers Modifiers { get; }

    private PlayerController()
    {
        Modifiers = PlayerInfo.GetSafeDynamicModelData(PlayerInfoModifiers.DataTypeName, static () => new PlayerInfoModifiers())!;
        Modifiers.Init(PlayerInfo);
        PlayerInfo.OnParameterChanged += OnParameterChanged;
    }

    /// <summary>Once, when saved countdowns run again.</summary>
    public void Init()
    {
        if (initialized) return;
        initialized = true;
        Modifiers.StartTimers();
    }

    /// <summary>Whether the path stands for a balance and not for something to hold.</summary>
    public static bool IsItemResource(string path) => path is XPResource or CoinsResource or CrystalsResource or EnergyResource or CouponsResource;

    public int GetResourceValueByItem(string path) => path switch
    {
        XPResource => PlayerInfo.Experience,
        CoinsResource => PlayerInfo.Coins,
        CrystalsResource => PlayerInfo.Crystals,
        EnergyResource => PlayerInfo.Energy,
        CouponsResource => PlayerInfo.Coupons,
        _ => 0,
    };

    public void AddResourceByItem(InventoryModel.Item item) => AddResource(item.ItemName, item.Count);

    /// <summary>False, and nothing is taken, when there is not enough.</summary>
    public bool RemoveResourceByItem(string path, int count)
    {
        if (!IsItemResource(path) || GetResourceValueByItem(path) < count) return false;
        AddResource(path, -count);
        return true;
    }

    public bool UseAmulet(AmuletItemModel amulet)
    {
        if (!Modifiers.UseAmulet(amulet)) return false;
        GameController.Instance.Notify(amulet, GameController.EventType.ItemWasUsed);
        return true;
    }

    public bool UseEnergyItem(EnergyItemModel item)
    {
        PlayerInfo.Energy += item.Energy;
        Inventory.RemoveInventoryItem(item, 1, ResourceAnalytics.ItemSpentType.Use);
        GameController.Instance.Notify(item, GameController.EventType.ItemWasUsed);
        return true;
    }

    private void AddResource(string path, int count)
    {
        switch (path)
        {
            case XPResource: PlayerInfo.Experience += count; break;
            case CoinsResource: PlayerInfo.Coins += count; break;
            case CrystalsResource: PlayerInfo.Crystals += count; break;
            case EnergyResource: PlayerInfo.Energy += count; break;
            case CouponsResource: PlayerInfo.Coupons += count; break;
        }
    }

    private static void OnParameterChanged(PlayerInfoModel.ParameterType parameter, int change) =>
        GameController.Instance.Notify(new PlayerParameterDiff(parameter, change), GameController.EventType.PlayerParameterChanged);

    protected override void InternalDispose()
    {
        Inventory.ClearEvents();
        PlayerInfo.ClearEvents();
        Modifiers.ClearEvents();
        Modifiers.Reset();
        instance = null;
    }
}

using Larkmoor.BackEnd;
using Larkmoor.Frame;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.State;
using Larkmoor.UI;

namespace Larkmoor.Economy;

/// <summary>Things are made of others, which takes time, also while the game is closed. Prices, limits and the handing over of results are the window's.</summary>
/// <remarks>The instance takes up saved work: the first use must not come before the town's timers run.</remarks>
public sealed class CraftController : BaseLogicController
{
    public const string DataTypeName = "CraftData";

    private static CraftController? instance;

    public event Action<CraftModel>? OnCraftStarted, OnCraftDone, OnCraftItemTaken;

    private readonly List<CraftModel> recipes = Recipes;
    private readonly Dictionary<string, CraftData> saved = CurrentGameState.Instance.GenericDataStorage.GetSafeData(DataTypeName, static () => new Dictionary<string, CraftData>());
    private readonly Dictionary<string, CraftData> ready = [];

    public static CraftController Instance => instance ??= new CraftController();
    public static bool IsExists => instance is not null;
    public static int RequiredPlayerLevel => GameController.Instance.GameSettings!.CraftPlayerLevel;
    public static bool IsCraftAvailable => PlayerController.Instance.PlayerInfo.Level >= RequiredPlayerLevel;
    private static List<CraftModel> Recipes => CurrentGameState.Instance.GetAllModelsInGroup<CraftModel>("Craft");

    private CraftController()
    {
        foreach (var data in saved.Values.ToArray()) Restore(data);
    }

    /// <summary>Goes on with saved work. If its timer is gone, it ended while nobody looked.</summary>
    private void Restore(CraftData data)
    {
        if (data.State == CraftData.StateType.Ready || CurrentGameState.Instance.GetModel<CraftModel>(data.Path) is not { } recipe)
        {
            Log.Info($"Craft dropped: {data.Path}");
            saved.Remove(data.Path);
        }
        else if (recipe.GetLinkedTimer(recipe.TimerName) is { } timer) timer.OnTimerFinished += _ => CraftDone(recipe);
        else CraftDone(recipe);
    }

    public IReadOnlyList<CraftModel> GetCraftModels() => recipes;

    public CraftData GetData(string path)
    {
        if (saved.TryGetValue(path, out var data) || ready.TryGetValue(path, out data)) return data;
        return ready[path] = new CraftData(path);
    }

    /// <summary>Takes the ingredients. Whoever calls it has seen to it that they are there, and that a hand is free.</summary>
    public void StartCraftProgress(CraftModel model)
    {
        var data = GetData(model.GetFullPath());
        foreach (var item in model.ItemsNeeded) SpendItem(item);
        var timer = new Timer(model.TimerName, model.Time);
        timer.OnTimerFinished += _ => CraftDone(model);
        model.AddLinkedTimer(timer.Start());
        data.State = CraftData.StateType.InProgress;
        ready.Remove(data.Path);
        saved[data.Path] = data;
        InstancesManager.SaveSoon();
        Log.Info($"Craft started: {data.Path}");
        OnCraftStarted?.Invoke(model);
    }

    public static void SpendItem(InventoryModel.Item item)
    {
        if (PlayerController.IsItemResource(item.ItemName)) PlayerController.Instance.RemoveResourceByItem(item.ItemName, item.Count);
        else PlayerController.Instance.Inventory.RemoveInventoryItem(item.ItemName, item.Count, ResourceAnalytics.ItemSpentType.Craft);
    }

    public void CraftDone(CraftModel model)
    {
        var data = GetData(model.GetFullPath());
        data.State = CraftData.StateType.Done;
        Log.Info($"Craft done: {data.Path}");
        OnCraftDone?.Invoke(model);
    }

    /// <summary>Ends the work at once. The caller has charged for it.</summary>
    public static void SpeedUp(CraftModel model)
    {
        Log.Info("Craft speedup");
        model.GetLinkedTimer(model.TimerName)?.Stop(true);
        InstancesManager.SaveSoon();
    }

    /// <summary>Makes the recipe ready again once the result has been handed out.</summary>
    public void TakeCraftItem(CraftModel model)
    {
        var data = GetData(model.GetFullPath());
        data.State = CraftData.StateType.Ready;
        saved.Remove(data.Path);
        InstancesManager.SaveSoon();
        GameController.Instance.Notify(model, GameController.EventType.ItemWasCrafted);
        OnCraftItemTaken?.Invoke(model);
    }

    private CraftModel RecipeOf(CraftData data) => recipes.Find(recipe => recipe.GetFullPath() == data.Path)!;
    private IEnumerable<CraftData> In(CraftData.StateType state) => saved.Values.Where(data => data.State == state);

    /// <summary>What the first running craft makes.</summary>
    public InventoryModel.Item? GetCraftingItem() => In(CraftData.StateType.InProgress).Select(RecipeOf).FirstOrDefault()?.ItemReward;

    /// <summary>What is worth a look: something done, or else what takes longest.</summary>
    public InventoryModel.Item? GetCraftingOrDoneItem() => (In(CraftData.StateType.Done).Select(RecipeOf).FirstOrDefault()
        ?? In(CraftData.StateType.InProgress).Select(RecipeOf).MaxBy(static recipe => recipe.GetLinkedTimer(recipe.TimerName)?.Progress ?? 0))?.ItemReward;

    public int CraftInProgressCount => In(CraftData.StateType.InProgress).Count();
    public bool IsAnyDone => In(CraftData.StateType.Done).Any();

    public static CraftModel? FindCraftItem(string itemName) => Recipes.Find(recipe => recipe.ItemReward.ItemName == itemName);
    public static bool CanCraftItem(string itemName) => IsCraftAvailable && FindCraftItem(itemName) is not null;

    /// <summary>Opens the workshop at the recipe that makes an item, and brings the player there.</summary>
    public static void ShowRecipe(InventoryModel.Item item)
    {
        InstancesManager.WindowsManager.CreateWindow(new CraftStarter(item, true))?.View?.Show();
        if (MapCraftButton.Instance is { } workshop) workshop.Focus();
    }

    public static void ShowUnavailableMessage() => MessageBox.ShowNotice(null, "ID_Text_MessageNotEnoughLevel", RequiredPlayerLevel);

    protected override void InternalDispose()
    {
        OnCraftStarted = OnCraftDone = OnCraftItemTaken = null;
        instance = null;
    }
}

namespace Larkmoor;

public sealed class ItemsChangeWindowStarter(InventoryModel.Item target) : IWindowStarter
{
    public string GetGroup() => "Shop";
    public string GetName() => "ItemsChangeWindow";
    public void SetupModels(ViewController view) => ((ItemsChangeViewController)view).ChangeTarget = target;
}

/// <summary>Asks before one item is given for another.</summary>
public sealed class ItemsChangeViewController : LMViewController, IItemInfoBuy
{
    public ItemsListTemplate? Given, Received;

    /// <summary>Held and needed.</summary>
    public UILabel? Count;

    [NotAuthored] public InventoryModel.Item ChangeTarget = new();

    /// <summary>The player agrees and has enough. Who hears it takes the items.</summary>
    public event Action? OnChanged;

    private string Needed => ChangeTarget.GetRealItemToChange() ?? "";

    public override void Init()
    {
        base.Init();
        Given!.Init(null, CurrentGameState.Instance.GetModel<ItemModel>(Needed), 1, true, this, null, true, true, true);
        Received!.Init(null, ChangeTarget.Model, ChangeTarget.Count, false, this, null, true, false, false);
        ShowCount();
    }

    private void ShowCount() => Count!.Text = $"{PlayerController.Instance.CountOf(Needed).ToText()} / {ChangeTarget.GetRealPrice().ToText()}";

    /// <summary>What is missing was bought on its card.</summary>
    public void BuyItem(ItemModel item) => ShowCount();

    public void OnChangeButtonClick()
    {
        if (PlayerController.Instance.IsEnoughMoney(ChangeTarget))
        {
            OnChanged?.Invoke();
            Close();
        }
        else Flourish.Refuse(Given!.SceneObject);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        OnChanged = null;
    }
}

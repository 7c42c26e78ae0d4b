namespace Larkmoor;

public sealed class ItemsChangeWindowStarter(InventoryModel.Item target) : IWindowStarter
{
    public string GetGroup() => "Shop";
    public string GetName() => "ItemsChangeWindow";
    public void SetupModels(ViewController view) => ((ItemsChangeViewController)view).ChangeTarget = target;
}

/// <summary>Asks before one item is given for another.</summary>
public sealed class ItemsChangeViewController : LMViewController
{
    private const float Bounce = 1.25f, BounceTime = 0.12f;

    public UISprite? Picture;
    public UILabel? Count;

    [NotAuthored] public InventoryModel.Item ChangeTarget = new();

    /// <summary>The player agrees and has enough. Who hears it takes the items.</summary>
    public event Action? OnChanged;

    private string Needed => ChangeTarget.GetRealItemToChange() ?? "";

    public override void Init()
    {
        base.Init();
        if (CurrentGameState.Instance.GetModel<ItemModel>(Needed) is { } model) (Picture!.Atlas, Picture.SpriteName) = (model.Atlas, model.SpriteName);
        var player = PlayerController.Instance;
        var held = PlayerController.IsItemResource(Needed) ? player.GetResourceValueByItem(Needed) : player.Inventory.GetInventoryItem(Needed)?.Count ?? 0;
        Count!.Text = $"{held.ToText()} / {ChangeTarget.GetRealPrice().ToText()}";
    }

    public void OnChangeButtonClick()
    {
        if (PlayerController.Instance.IsEnoughMoney(ChangeTarget))
        {
            OnChanged?.Invoke();
            Close();
        }
        else Tweens.Scale(Count!.SceneObject, new Vector3(Bounce, Bounce, 1), BounceTime).PingPong(1);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        OnChanged = null;
    }
}

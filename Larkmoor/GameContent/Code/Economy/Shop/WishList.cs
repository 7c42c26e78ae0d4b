using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>What the player wishes for.</summary>
[TypeTag("Wishes")]
public sealed class WishListData
{
    public const string DataTypeName = "WishListData";

    /// <summary>The items' paths, the oldest wish first.</summary>
    public List<string> ItemIDs = [];
}

/// <summary>A strip of slots for the things that the player wishes for. They are dropped there, and stay until they are crossed out.</summary>
public sealed class WishList : MonoBehaviourEx
{
    public List<WishItem> Items = [];

    /// <summary>Tells how to wish, while nothing is wished for.</summary>
    public SceneObject? hint;

    private WishListData data = new();

    /// <summary>The one that can be seen.</summary>
    public static WishList? Inst { get; private set; }

    /// <summary>Further wishes would be kept, but not shown.</summary>
    public bool IsFull => data.ItemIDs.Count >= Items.Count;

    protected override void WhenStarted()
    {
        Inst = this;
        data = CurrentGameState.Instance.GenericDataStorage.GetSafeData(WishListData.DataTypeName, static () => new WishListData());
        UpdateList();
    }

    protected override void WhenDestroyed()
    {
        if (Inst == this) Inst = null;
        base.WhenDestroyed();
    }

    public void AddItem(ItemModel item)
    {
        if (data.ItemIDs.Contains(item.GetFullPath())) return;
        data.ItemIDs.Add(item.GetFullPath());
        Changed();
    }

    public void RemoveItem(ItemModel item)
    {
        if (data.ItemIDs.Remove(item.GetFullPath())) Changed();
    }

    private void Changed()
    {
        InstancesManager.SaveSoon();
        UpdateList();
    }

    /// <summary>A wish whose item is no more leaves its slot empty.</summary>
    public void UpdateList()
    {
        for (var i = 0; i < Items.Count; i++) Items[i].Item = i < data.ItemIDs.Count ? CurrentGameState.Instance.GetModel<ItemModel>(data.ItemIDs[i]) : null;
        hint?.Active = data.ItemIDs.Count == 0;
    }
}

public sealed class WishItem : MonoBehaviourEx
{
    /// <summary>Opens the item's card.</summary>
    public UISprite? ItemSprite;
    public Button? DeleteButton;

    private ItemModel? item;

    public ItemModel? Item
    {
        get => item;
        set
        {
            item = value;
            ItemSprite!.SceneObject.Active = DeleteButton!.SceneObject.Active = value is not null;
            if (value is null) return;
            (ItemSprite.Atlas, ItemSprite.SpriteName) = (value.Atlas, value.SpriteName);
            ItemSprite.SceneObject.Need<InventoryWindowLauncher>().Init(value, ViewController, null, 0, false);
        }
    }

    public void OnDeleteButtonPressed()
    {
        if (item is not null) WishList.Inst?.RemoveItem(item);
    }
}

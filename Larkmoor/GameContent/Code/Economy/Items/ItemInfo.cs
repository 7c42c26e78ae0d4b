using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>Something that opens item cards. What it implements besides says what the card offers, and it hears what the player does there.</summary>
public interface IItemInfo;

/// <summary>Knows how the item is used.</summary>
public interface IItemInfoUse : IItemInfo
{
    void UseItem(ItemModel item);
}

/// <summary>Lets the card sell the item.</summary>
public interface IItemInfoBuy : IItemInfo
{
    /// <summary>False for what has a price, but is not for sale here now.</summary>
    bool Sells(ItemModel item) => true;

    /// <summary>Called after the card has sold the item.</summary>
    void BuyItem(ItemModel item);
}

/// <summary>Lets the card lead the player to where the item can be won.</summary>
public interface IItemInfoFind : IItemInfo
{
    /// <summary>Called when the player leaves the card to look for the item: windows in the way close.</summary>
    void FindItem(ItemModel item);
}

/// <summary>Dresses the player's figure.</summary>
public interface IItemInfoEquip : IItemInfo
{
    /// <summary>Puts it on, or takes it off.</summary>
    void ChangeEquip(ItemModel item);
    bool IsEquip(ItemModel item);
    bool IsOwned(ItemModel item);

    /// <summary>What is worn when nothing else is; it cannot be taken off.</summary>
    bool IsDefault(ItemModel item);
}

/// <summary>Sends the item to a friend.</summary>
public interface IItemInfoSend : IItemInfo
{
    void SendItem(ItemModel item);
}

/// <summary>Lets the card lead to the item's album, and say how long an amulet works.</summary>
public interface IItemInfoToCollection : IItemInfo
{
    /// <summary>Called when the player goes from the card to the item's album.</summary>
    void FindItemInCollection(ItemModel item);
}

/// <summary>Wants no way to the workbench on its cards.</summary>
public interface IItemInfoWithoutCraft : IItemInfo;

namespace Larkmoor.Models;

/// <summary>A price in a currency, or in another item.</summary>
public sealed class PriceContainer
{
    public int Price;
    public ItemModel.PriceType PriceResource;
    [PathTo(typeof(ItemModel))] public string ItemToChange = "";
}

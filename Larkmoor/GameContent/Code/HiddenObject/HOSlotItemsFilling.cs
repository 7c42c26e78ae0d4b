using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.HiddenObject;

/// <summary>Chooses which of a location's items a round can bring.</summary>
public static class HOSlotItemsFilling
{
    /// <summary>Collection items first, then weapons, then all others. What quests want comes before what merely lies about.</summary>
    /// <param name="guaranteed">Quests' items come without a draw.</param>
    public static List<InventoryModel.Item> GetSlotItems(List<InventoryModel.Item> candidates, HOSettingsModel.LocationLevel level, bool guaranteed)
    {
        var left = candidates.ToList();
        Randomizer.RandomizeList(left);
        var kinds = new[] { new Kind(IsCollection, level.CollectionSlots), new Kind(IsWeapon, level.WeaponSlots), new Kind(IsOther, level.OtherSlots) };
        guaranteed |= GlobalModifiers.GuarantiedHORewardFromQuestMode;
        foreach (var kind in kinds)
            kind.Fill(left, static item => item.Prioritized, item => guaranteed || ProcessItemWithPercentage(item, global: false), dropsLosers: true);
        left.RemoveAll(static item => item.Model is { MaxCountInInventory: not -1 and var most } &&
            PlayerController.Instance.Inventory.GetInventoryItem(item.ItemName)?.Count >= most);
        foreach (var kind in kinds) kind.Fill(left, static _ => true, static item => ProcessItemWithPercentage(item, global: true), dropsLosers: false);
        return [.. kinds.SelectMany(static kind => kind.Items)];
    }

    private static bool IsCollection(InventoryModel.Item item) => item.Model?.Type == ItemModel.ItemType.Collection;
    private static bool IsWeapon(InventoryModel.Item item) => item.Model?.Type == ItemModel.ItemType.Weapon;
    private static bool IsOther(InventoryModel.Item item) => !IsCollection(item) && !IsWeapon(item);

    private sealed record Kind(Predicate<InventoryModel.Item> Holds, int Slots)
    {
        public List<InventoryModel.Item> Items { get; } = [];

        public void Fill(List<InventoryModel.Item> left, Predicate<InventoryModel.Item> qualifies, Predicate<InventoryModel.Item> wins, bool dropsLosers)
        {
            for (var i = 0; i < left.Count && Items.Count < Slots; i++)
            {
                var item = left[i];
                if (!Holds(item) || item.TriesPercentage == 0 || !qualifies(item)) continue;
                var won = wins(item);
                if (won) Items.Add(item);
                if (won || dropsLosers) left.RemoveAt(i--);
            }
        }
    }

    /// <summary>
    /// Draws the next card of the item's own deck, which holds one winning card and as many blanks as its chance asks for. So nobody waits
    /// longer than a deck. The winning card ends it.
    /// </summary>
    /// <param name="global">A new deck follows the chance that the item has everywhere, not its chance in this place.</param>
    private static bool ProcessItemWithPercentage(InventoryModel.Item item, bool global)
    {
        var chance = global ? item.Model?.GlobalHORewardProbability ?? 0 : item.TriesPercentage;
        var deck = item.TriesList;
        if (deck.Count == 0)
        {
            if (chance <= 0) return false;
            var cards = Math.Max((int)MathF.Round(1 / chance), 1);
            for (var i = 0; i < cards; i++) deck.Add(i == 0);
            Randomizer.RandomizeList(deck);
        }
        var won = deck[^1];
        if (won) deck.Clear();
        else deck.RemoveAt(deck.Count - 1);
        return won;
    }
}

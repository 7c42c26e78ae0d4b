/*
 * Checks how a collection counts its hand-ins and raises its demands, and how the daily bonus lays
 * out its days. The models are loaded by Begin from small definitions. The stored state behind
 * them is read directly in the first test and carried through a reload in the last.
 */
namespace Larkmoor.Tests;

/// <summary>Collections and the daily bonus.</summary>
public sealed class CollectionTests : EconomyTest
{
    private static CollectionModel Collection => Get<CollectionModel>("Collections.Camp");

    /// <summary>
    /// The count is kept from 0 to one below the limit, so a limit of 5 turns 7 into 4, and limits
    /// of 1 and 0 allow only 0.
    /// </summary>
    [Theory]
    [InlineData(5, 7, 4)]
    [InlineData(5, 0, 0)]
    [InlineData(1, 3, 0)]
    [InlineData(0, 3, 0)]
    public void HandInsCountUpToALimit(int limit, int set, int count)
    {
        Begin(("Collections.Camp", $$"""{ "$type": "Collection", "IncrementLimit": {{limit}} }"""));
        // Stores a count above the limit, as if the limit had been lowered since.
        Collection.GetSafeDynamicModelData(CollectionData.DataTypeName, () => new CollectionData { CollectCount = 9 });
        Assert.Equal(Math.Max(limit - 1, 0), Collection.CollectCount);
        // Depends on the read above, which corrects the stored count or, where only 0 is allowed,
        // removes the data.
        Assert.Equal(limit > 1 ? limit - 1 : null, Collection.GetDynamicModelData<CollectionData>(CollectionData.DataTypeName)?.CollectCount);
        Collection.CollectCount = set;
        Assert.Equal(count, Collection.CollectCount);
        Assert.Equal(count > 0, Collection.GetDynamicModelData<CollectionData>(CollectionData.DataTypeName) is not null);
    }

    [Fact]
    public void EachHandInAsksForMore()
    {
        Begin(("Collections.Camp", """
            { "$type": "Collection", "itemsNeeded": [{ "ItemName": "Items.Rope", "Count": 2 }], "additionalItemsNeeded": [{ "ItemName": "Items.Lamp" }] }
            """));
        Inventory.AddInventoryItem("Items.Rope", 4, false);
        Assert.Equal((true, false), (Collection.IsItemsReady(), Collection.IsReady()));
        Collection.CollectCount = 3;
        // Each earlier hand-in asks for one more of everything: 2 + 3 ropes and, with a count of 1
        // by default, 1 + 3 lamps.
        Assert.Equal([("Rope", 5), ("Lamp", 4)], Counts([.. Collection.ItemsNeeded, .. Collection.AdditionalItemsNeeded]));
        Assert.Equal([("Rope", 2)], Counts(Collection.RawItemsNeeded));
        // The 4 ropes were enough for the first time but not for 5.
        Assert.False(Collection.IsItemsReady());
        Assert.True(Collection.Contains("Items.Lamp"));
    }

    [Fact]
    public void ADayInTheCalendarKeepsItsReward()
    {
        // Day i gives i ropes, so the count tells which reward a day has got.
        Begin((DailyBonusModel.Path, $$"""
            { "$type": "DailyBonus", "Descriptions": [{{string.Join(',', Enumerable.Range(1, 7).Select(i => $$"""{ "Item": { "ItemName": "Items.Rope", "Count": {{i}} } }"""))}}] }
            """));
        static int[] Page(int number, int size) => [.. Get<DailyBonusModel>(DailyBonusModel.Path).GetDaysList(number, size).Select(day => day.Item.Count)];
        // Asked for before the earlier pages, so the order of asking must not matter.
        var third = Page(2, 7);
        Assert.Equal([1, 2, 3, 4, 5, 6, 7], Page(0, 7));
        // Day numbers start at 1, so page 2 with 7 days begins at 2 * 7 + 1 = 15.
        Assert.Equal([15, 16, 17, 18, 19, 20, 21], Get<DailyBonusModel>(DailyBonusModel.Path).GetDaysList(2, 7).Select(day => day.Day));
        Assert.Equal(Enumerable.Range(1, 7).SelectMany(i => new[] { i, i }), Page(1, 7).Concat(third).Order());  // shuffled together
        var all = Page(0, 21);
        Close();
        // The days keep their rewards after a reload, even when read in pages of another size.
        Assert.Equal(all, Page(0, 28)[..21]);
        Assert.Equal(third, Page(2, 7));
        Assert.Empty(new DailyBonusModel().GetDaysList(0, 7));
    }
}

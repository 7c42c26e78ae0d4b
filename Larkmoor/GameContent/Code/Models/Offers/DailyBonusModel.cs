using System.ComponentModel.DataAnnotations;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>The calendar of rewards for coming back each day. A day that was listed once keeps its reward.</summary>
[TypeTag("DailyBonus")]
public sealed class DailyBonusModel() : DataNode("DailyBonus")
{
    public const string Path = "Settings.DailyBonus";

    /// <summary>The name under which the player's order of the rewards is attached.</summary>
    public const string OrderDataPath = "OrderData";

    [JsonProperty] public List<BonusDescription> Descriptions = [];
    private List<int> orderData = [];

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => Descriptions.ConvertAll(static bonus => bonus.Item);

    /// <summary>Finds or makes the player's order of the rewards, which is that of the design at first.</summary>
    public void MakeOrderData() =>
        orderData = GetSafeDynamicModelData(OrderDataPath, () => Enumerable.Range(0, Descriptions.Count).ToList()) ?? [];

    /// <summary>One page of days. Where the calendar ends, all rewards come again in an order drawn by lot.</summary>
    public List<BonusDescription> GetDaysList(int pageNumber, int pageSize)
    {
        if (Descriptions.Count == 0 || pageSize <= 0) return [];
        var (start, end) = (pageNumber * pageSize, pageNumber * pageSize + pageSize);
        if (orderData.Count < end)
        {
            var known = orderData.Count;
            orderData.AddRange(Randomizer.CreateRandomOrder(0, end - known).Select(i => (known + i) % Descriptions.Count));
        }
        var days = new List<BonusDescription>(pageSize);
        for (var day = start; day < end; day++)
        {
            // A later version of the game may have fewer rewards.
            var bonus = Descriptions[orderData[day] % Descriptions.Count].Clone();
            bonus.Day = day + 1;
            days.Add(bonus);
        }
        return days;
    }

    public override void OnClonedModelCreated()
    {
        MakeOrderData();
        base.OnClonedModelCreated();
    }

    public sealed class BonusDescription
    {
        [Range(1, int.MaxValue)] public int Day = 1;
        public InventoryModel.Item Item = new();

        public BonusDescription Clone() => new() { Day = Day, Item = Item };
        public static BonusDescription CreateBonusDescription() => new();
    }
}

using System.ComponentModel.DataAnnotations;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>Something that an avatar can wear. While it is charged, it changes rewards and the price of energy.</summary>
[TypeTag("Clothing")]
public sealed class ClothingItemModel : ItemModel
{
    public enum DressMode
    {
        None = 0,

        /// <summary>May stay on in the same slot.</summary>
        Compatibilities = 1,

        /// <summary>Comes off, in whatever slot.</summary>
        NotCompatibilities = 2,
    }

    [JsonProperty, PathTo(typeof(ClothingItemModel))] public Dictionary<DressMode, List<string>> DressSets =
        new() { [DressMode.None] = [], [DressMode.Compatibilities] = [], [DressMode.NotCompatibilities] = [] };

    // Shares by which coins and experience rise and energy gets cheaper.
    [JsonProperty, Range(0, 1)] public float MoneyInc, ExpInc, EnergyDec;

    private GenericData<long>? previousRecharge, interval;

    public ClothingItemModel() { }
    public ClothingItemModel(string nodeName) : base(nodeName) { }

    public Dictionary<DressMode, List<SimpleModelLink<ClothingItemModel>>> DressSetsModels { get; private set; } = [];

    /// <summary>The clothes of a mode; none when the design names no such mode.</summary>
    public IReadOnlyList<string> PathsOf(DressMode mode) => DressSets.GetValueOrDefault(mode) ?? [];

    /// <summary>Milliseconds of the game's clock; 0 when it was never charged.</summary>
    public long PreviousRechargeTime { get => PreviousRecharge.Data; set => PreviousRecharge.Data = value; }

    /// <summary>How long the charge lasts, in milliseconds.</summary>
    public long RechargeInterval { get => Interval.Data; set => Interval.Data = value; }

    private GenericData<long> PreviousRecharge => Attached(ref previousRecharge, "previousRechargeTime");
    private GenericData<long> Interval => Attached(ref interval, "rechargeInterval");

    /// <summary>Milliseconds; negative once the charge is over.</summary>
    public long TimeTillChargeEnd => RechargeInterval - Moments.Since(ref PreviousRecharge.Data);
    public bool Charged => TimeTillChargeEnd > 0;
    public bool HasEffect => MoneyInc != 0 || ExpInc != 0 || EnergyDec != 0;

    public bool Compare(DataNode? otherNode) => otherNode is ClothingItemModel other &&
        (Visible, SpriteCollectionName, SpriteName, Type, Price, PriceResource, DescriptionID) ==
        (other.Visible, other.SpriteCollectionName, other.SpriteName, other.Type, other.Price, other.PriceResource, other.DescriptionID) &&
        (Usable, CollectionReward, NeededLevel, AskItem, MoneyInc, ExpInc, EnergyDec) ==
        (other.Usable, other.CollectionReward, other.NeededLevel, other.AskItem, other.MoneyInc, other.ExpInc, other.EnergyDec) &&
        DressSets.Count == other.DressSets.Count &&
        DressSets.All(set => other.DressSets.TryGetValue(set.Key, out var paths) && set.Value.SequenceEqual(paths));

    protected override void InitClone(DataNode clone)
    {
        base.InitClone(clone);
        ((ClothingItemModel)clone).DressSetsModels = DressSetsModels.ToDictionary(set => set.Key, set => set.Value.ToList());
    }

    protected override void Deserialized()
    {
        DressSetsModels = DressSets.ToDictionary(set => set.Key, set => set.Value.ConvertAll(SimpleModelLinkCache.Create<ClothingItemModel>));
        base.Deserialized();
    }

    private GenericData<long> Attached(ref GenericData<long>? record, string name) =>
        record ??= GetSafeDynamicModelData(GetFullPath() + name, static () => new GenericData<long>())!;
}

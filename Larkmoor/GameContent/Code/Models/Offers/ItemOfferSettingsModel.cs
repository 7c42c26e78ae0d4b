/*
 * Decides whether an item is offered for sale before a round. An ItemOffer passes only when it has
 * conditions and the Check of each one agrees; Show then tells them that the offer was seen. The
 * conditions read player, place and round modifiers from the controllers at the moment of the
 * call, so an answer can change with the next one. Only FrequencyCondition keeps a record, in the
 * game state's generic storage, and without the call to Show its count does not grow.
 */
using System.ComponentModel.DataAnnotations;
using System.Runtime.InteropServices;
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.MiniGames;
using Newtonsoft.Json;
using GUIModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.GUIModifier;
using SceneModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.SceneModifier;

namespace Larkmoor.Models;

/// <summary>What is offered for sale before a round, and when.</summary>
[TypeTag("RoundOffers")]
public sealed class ItemOfferSettingsModel() : DataNode("ItemOfferSettingsModel")
{
    public const string Path = "Settings.ItemOfferSettingsModel";

    [JsonProperty] private List<ItemOffer> itemOffers = [];

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public List<ItemOffer> ItemOffers => itemOffers;

    public override IEnumerable<(string, string)> FindMistakes()
    {
        for (var i = 0; i < itemOffers.Count; i++)
            if (itemOffers[i].Conditions.Count == 0) yield return ($"{nameof(itemOffers)}[{i}]", $"{itemOffers[i].ItemPath} has no conditions, so it is never offered");
    }

    public sealed class ItemOffer
    {
        [PathTo(typeof(ItemModel))] public string ItemPath = "";
        public List<ItemOfferCondition> Conditions = [];

        /// <summary>An offer without conditions is never shown.</summary>
        public bool CheckConditions() => Conditions.Count > 0 && Conditions.TrueForAll(static condition => condition.Check());

        /// <summary>Lets the conditions know that it is shown.</summary>
        public void Show() => Conditions.ForEach(static condition => condition.Show());
    }
}

/// <summary>A condition about the player or the place that is about to be played.</summary>
public class ItemOfferCondition
{
    protected static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    protected static LocationModel? Location => UniversalController.Instance.CurrentLocationModel;
    protected static bool IsHOLocation => Location?.GameType == GameType.HO;

    public virtual void Show() { }
    /// <summary>
    /// Refuses by default, so a condition that does not override this blocks its whole offer.
    /// </summary>
    public virtual bool Check() => false;

    protected static bool HasAny(params ReadOnlySpan<SceneModifier> modifiers) => HasAny(UniversalController.Instance.HOSceneAndGUIModifier?.sceneModifiers, modifiers);
    protected static bool HasAny(params ReadOnlySpan<GUIModifier> modifiers) => HasAny(UniversalController.Instance.HOSceneAndGUIModifier?.guiModifiers, modifiers);

    /// <summary>
    /// One match is enough. Nothing to look for, or a mode without a list, gives false.
    /// </summary>
    private static bool HasAny<T>(List<T>? mode, ReadOnlySpan<T> modifiers)
    {
        foreach (var modifier in modifiers)
            if (mode?.Contains(modifier) == true) return true;
        return false;
    }
}

/// <summary>The energy is about to run out.</summary>
[TypeTag("LowEnergy")]
public sealed class EnergyCondition : ItemOfferCondition
{
    public float coef = 2;

    /// <summary>
    /// With coef 2 and a cost of 10 this holds at 19 energy and no longer at 20. Without a location
    /// it fails.
    /// </summary>
    public override bool Check() => Location is { } location && coef * UniversalController.GetLocationEnergyCost(location) > Player.Energy;
}

/// <summary>So often within a day, or once in several days.</summary>
[TypeTag("Frequency")]
public sealed class FrequencyCondition : ItemOfferCondition
{
    private const float DayMs = 86_400_000;

    /// <summary>
    /// Above 1 it is the number of shows in 24 hours; from 1 down, the share of a show per day, so
    /// 0.5 is one in two days. 0 forbids the offer.
    /// </summary>
    [Range(0, float.MaxValue)] public float frequency;

    /// <summary>Conditions with the same name count together.</summary>
    public string? uniqConditionName;

    private FrequencyConditionGenericData? data;

    /// <summary>
    /// Looked up at first use and then kept in data. Conditions without a name share one key and so
    /// count together.
    /// </summary>
    [JsonIgnore] public FrequencyConditionGenericData frequencyConditionGenericData =>
        data ??= CurrentGameState.Instance.GenericDataStorage.GetSafeData(uniqConditionName ?? "", static () => new FrequencyConditionGenericData());

    public override void Show()
    {
        var shows = frequencyConditionGenericData.PreviousShows;
        shows.Add(TimeService.CurSystemTimeUTC);
        // At 3, a fourth show pushes out the oldest. The test for more than one protects the new
        // show when frequency is below 1: at 0.5 it would be removed at once, and Check would find
        // no show to wait for.
        if (shows.Count > frequency && shows.Count > 1) shows.RemoveAt(0);
    }

    /// <summary>
    /// Passes while the limit has room, and after that once the oldest kept show is old enough. At
    /// 3, a fourth show waits until the first of the last three is 24 hours back.
    /// </summary>
    public override bool Check()
    {
        var shows = frequencyConditionGenericData.PreviousShows;
        if (frequency > shows.Count) return true;
        if (frequency <= 0 || shows.Count == 0) return false;  // never
        var sinceFirst = 0L;
        // The span refers to the list's own storage, so whatever SinceUTC writes to a moment stays
        // in the record. The list must not grow or shrink meanwhile.
        foreach (ref var show in CollectionsMarshal.AsSpan(shows)) sinceFirst = Math.Max(Moments.SinceUTC(ref show), sinceFirst);
        // At 0.5 the wait is 86,400,000 / 0.5 = 172,800,000 ms, which is two days.
        return sinceFirst >= (frequency > 1 ? DayMs : DayMs / frequency);
    }

    [TypeTag("Shows")]
    public sealed class FrequencyConditionGenericData
    {
        /// <summary>Milliseconds, the oldest first.</summary>
        public List<long> PreviousShows = [];
    }
}

[TypeTag("RoundMode")]
public sealed class HOModeCondition : ItemOfferCondition
{
    public enum HOGameMode { All = 0, Text = 1, Picture = 2, Diff = 3 }

    public HOGameMode hoGameMode;

    /// <summary>
    /// Outside hidden-object places this is false before the mode is looked at. A new mode needs
    /// its own arm here, or Check throws.
    /// </summary>
    public override bool Check() => IsHOLocation && hoGameMode switch
    {
        HOGameMode.All => true,
        HOGameMode.Text => HasAny(GUIModifier.TextMode),
        HOGameMode.Picture => HasAny(GUIModifier.PictureMode),
        HOGameMode.Diff => HasAny(SceneModifier.HODiffGame),
        _ => throw new ArgumentOutOfRangeException(nameof(hoGameMode), hoGameMode, null),
    };
}

/// <summary>The round changes its room or its list in this way.</summary>
[TypeTag("Plays")]
public sealed class ModifierCondition : ItemOfferCondition
{
    public SceneModifier? scene;
    public GUIModifier? list;

    /// <summary>
    /// A field left null asks for nothing: with both null any hidden-object round passes, with both
    /// set the round needs both.
    /// </summary>
    public override bool Check() => IsHOLocation && (scene is not { } room || HasAny(room)) && (list is not { } names || HasAny(names));
}

[TypeTag("MinLevel")]
public sealed class LevelCondition : ItemOfferCondition
{
    public int minLevel;

    public override bool Check() => Player.Level >= minLevel;
}

[TypeTag("InPlace")]
public sealed class LocationCondition : ItemOfferCondition
{
    /// <summary>Its name, not its path.</summary>
    public string? locationName;

    /// <summary>
    /// The test for a location matters when locationName is null: without it, having no location
    /// would count as a match.
    /// </summary>
    public override bool Check() => Location is { } location && location.Name == locationName;
}

/// <summary>One of the mini-games; none stands for hidden objects.</summary>
[TypeTag("InMiniGame")]
public sealed class MiniGameTypeCondition : ItemOfferCondition
{
    public MiniGameType miniGameType;

    /// <summary>
    /// None asks for a hidden-object place, not just for the lack of a mini-game, so a place with
    /// neither fails.
    /// </summary>
    public override bool Check() => miniGameType == MiniGameType.None ? IsHOLocation : UniversalController.Instance.MiniGameType == miniGameType;
}

[TypeTag("Money")]
public sealed class MoneyCondition : ItemOfferCondition
{
    public enum ComparisonEnum { MoreOrEqual = 0, LessOrEqual = 1 }
    public enum MoneyConditionEnum { Crystals = 0, Coins = 1 }

    public ComparisonEnum comparison;
    public MoneyConditionEnum moneyCondition;
    public int value;

    /// <summary>
    /// Both comparisons include the value itself: LessOrEqual with 100 passes at exactly 100. A
    /// range, say 50 to 100, takes two conditions in one offer.
    /// </summary>
    public override bool Check()
    {
        var held = moneyCondition switch
        {
            MoneyConditionEnum.Crystals => Player.Crystals,
            MoneyConditionEnum.Coins => Player.Coins,
            _ => throw new ArgumentOutOfRangeException(nameof(moneyCondition), moneyCondition, null),
        };
        return comparison switch
        {
            ComparisonEnum.MoreOrEqual => held >= value,
            ComparisonEnum.LessOrEqual => held <= value,
            _ => throw new ArgumentOutOfRangeException(nameof(comparison), comparison, null),
        };
    }
}

[TypeTag("OddScene")]
public sealed class SceneAnomaliesCondition : ItemOfferCondition
{
    public bool withAnomalies = true;

    /// <summary>
    /// True asks for at least one of these, false for none of them; outside hidden-object places
    /// both fail. HODiffGame is not listed, so on its own it does not count as an anomaly.
    /// </summary>
    public override bool Check() => IsHOLocation && withAnomalies == HasAny(SceneModifier.HOMirrorGame, SceneModifier.HOMorphGame, SceneModifier.HONightGame,
        SceneModifier.HOWanderingFogGame, SceneModifier.HOPairGame, SceneModifier.HOVerticalMirrorGame);
}

[TypeTag("OddTexts")]
public sealed class TextAnomaliesCondition : ItemOfferCondition
{
    public bool withAnomalies = true;

    /// <summary>
    /// TextMode and PictureMode are not listed, so a round with only those passes when
    /// withAnomalies is false.
    /// </summary>
    public override bool Check() => IsHOLocation && withAnomalies == HasAny(GUIModifier.TextMixMode, GUIModifier.TextMorphMode, GUIModifier.TextOneWord,
        GUIModifier.TextUpDown, GUIModifier.TextCrazyLetterMode, GUIModifier.TextHOPairMode);
}

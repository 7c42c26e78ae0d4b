/*
 * Runs one scenario over a table of cases. A visit takes place at a device time a year ahead and
 * does something that has to end or come back later. The game is then closed and opened with the
 * clock put back, when the thing must not be due, and again 25 hours later, when it must be. The
 * cases look their objects up at each call, because Close loads the game anew and older references
 * would show the old visit.
 */
using Larkmoor.DailyQuests;

namespace Larkmoor.Tests;

/// <summary>Somebody plays once with a clock that is a year ahead, and goes on by the right one.</summary>
public sealed class ClockPutBackTests : EconomyTest
{
    private const string Coat = "Items.Clothes.Female.Top.Coat";
    private static readonly TimeSpan year = TimeSpan.FromDays(365);

    private static FrequencyCondition Frequency => (FrequencyCondition)Get<ItemOfferSettingsModel>(ItemOfferSettingsModel.Path).ItemOffers[0].Conditions[0];
    private static List<GiftsData.GiftsDataRequest> Asks => CurrentGameState.Instance.GenericDataStorage.GetSafeData(GiftsData.DataTypeName, static () => new GiftsData()).GiftsDataRequests;

    /// <summary>What is done in the visit that is ahead, and what has come back or ended some days later.</summary>
    private static readonly Dictionary<string, (Action Do, Func<bool> IsDue)> cases = new()
    {
        ["energy"] = (static () => GameController.Instance.GameStats.EnergyRestoredTime = TimeService.CurSystemTime, static () => Player.IsMaxEnergy),
        ["present"] = (static () => { }, static () => DailyBonusWindowStarter.HasToGreet()),
        ["tasks"] = (static () => { }, static () => DailyQuestController.Instance.DailyQuestListChanged),
        ["pass"] = (static () => DailyQuestController.Instance.Settings.SetVip(), static () => !DailyQuestController.Instance.Settings.IsVip),
        ["clothes"] = (static () => ClothRechargeController.Recharge(Get<ClothingItemModel>(Coat), 3_600_000, false), static () => !Get<ClothingItemModel>(Coat).Charged),
        ["offer"] = (static () => Frequency.Show(), static () => Frequency.Check()),
        ["ask"] = (static () => Asks.Add(new() { ItemPath = "Items.Rope", TimeStamp = TimeService.CurSystemTimeUTC }), static () => Asks[0].IsOver),
    };

    /// <summary>
    /// Only the names are handed to the theory; the test finds the two delegates by them.
    /// </summary>
    public static TheoryData<string> Cases => [.. cases.Keys];

    /// <summary>It counts as done on the day on which the clock is right again, and not on the days after.</summary>
    [Theory]
    [MemberData(nameof(Cases))]
    public void AYearAheadCountsAsToday(string what)
    {
        var (act, isDue) = cases[what];
        // This is the time that is ahead. Put back by 365 days it is 4 May 2026, 11:00, and 25
        // hours more lead to noon on the next day.
        Host.DeviceTime = new DateTime(2027, 5, 4, 11, 0, 0);
        // The same data for all cases, so that they differ only in what is done.
        Begin(
            (Coat, """{ "$type": "Clothing" }"""),
            ("Settings.GameSettingsModel", """{ "$type": "GameSettings", "DailyQuestsButtonMinLevel": 1 }"""),
            (DailyQuestSettings.DataPath, """{ "$type": "DailyQuestSettings", "DailyQuestNum": 1, "Duration": 1 }"""),
            ("DailyQuests.Albums", """{ "$type": "DailyQuest", "MiniQuest": { "$type": "CollectionsMiniQuest", "Target": 3 } }"""),
            (DailyBonusModel.Path, """{ "$type": "DailyBonus", "Descriptions": [{ "Item": { "ItemName": "Items.Rope" } }] }"""),
            (ItemOfferSettingsModel.Path, """{ "$type": "RoundOffers", "itemOffers": [{ "ItemPath": "Items.Rope", "Conditions": [{ "$type": "Frequency", "frequency": 1, "uniqConditionName": "rope" }] }] }"""));
        act();
        // Called before Close, while the clock still shows the time of the visit that ends.
        GameController.Instance.GameStats.OnSessionEnd();
        Close(-year);
        // Loading may have raised the flag; only a change of the list after this may count.
        DailyQuestController.Instance.DailyQuestListChanged = false;
        // Energy that was full from the start would be due at once.
        if (what == "energy") Player.Energy = 1;
        Assert.False(isDue());
        GameController.Instance.GameStats.OnSessionEnd();
        // More than 24 hours and past a midnight, so both ways of counting a day are met.
        Close(TimeSpan.FromHours(25));
        Assert.True(isDue());
    }
}

/*
 * Tests the saved records of campaigns, the slots and state of the player's room, hint packs, and
 * the hours at which reminders may be sent. Tests that need design data load a few JSON models
 * through Begin and fetch them by path; the room state and the reminders work on objects created
 * directly. The campaign test also reloads the game, so what it reads afterwards comes from the
 * saved attachments.
 */
namespace Larkmoor.Tests;

/// <summary>Campaigns, the player's room, and settings with a rule of their own.</summary>
public sealed class EventTests : ModelTest
{
    /// <summary>
    /// Writes through three kinds of campaign model and expects each to hold exactly one
    /// attachment, under its own path with the same suffix. A changed suffix would lose the records
    /// of games already saved.
    /// </summary>
    [Fact]
    public void EachCampaignKeepsItsRecord()
    {
        const string road = "Campaigns.Harvest", other = "Campaigns.Frost";
        Begin((SnowballCampaignModel.Path, """{ "$type": "SnowballCampaign" }"""), (OwlSettingsModel.Path, """{ "$type": "OwlTower" }"""),
            (road, """{ "$type": "RoadCampaign" }"""), (other, """{ "$type": "RoadCampaign" }"""));
        Get<CampaignModel>(SnowballCampaignModel.Path).CampaignModelData.RewardReceived.Add(2);
        Get<RoadCampaignModel>(road).RoadSettingsData.IsVip = true;
        Get<OwlSettingsModel>(OwlSettingsModel.Path).OwlSettingsData.Level = 5;
        var attached = CurrentGameState.Instance.DynamicAttachmentsStorage;
        Assert.All([SnowballCampaignModel.Path, OwlSettingsModel.Path, road],
            path => Assert.Equal([path + "_CampaignModelData"], attached.GetAttachmentForModel(path)!.Data.Keys));
        Reload();
        Assert.Equal([2], Get<CampaignModel>(SnowballCampaignModel.Path).CampaignModelData.RewardReceived);
        // Both roads have the same type, so the untouched one shows that records belong to a path
        // and not to a type.
        Assert.Equal((true, false), (Get<RoadCampaignModel>(road).RoadSettingsData.IsVip, Get<RoadCampaignModel>(other).RoadSettingsData.IsVip));
        Assert.Equal(5, Get<OwlSettingsModel>(OwlSettingsModel.Path).OwlSettingsData.Level);
    }

    /// <summary>
    /// With no choice stored, IsFirstItemActive decides between the first item and none. ItemsCount
    /// leaves out the item on show: of two items, 1 remains when one is shown and 2 when none is.
    /// </summary>
    [Theory]
    [InlineData("", true, "Items.Chair", 1)]
    [InlineData("", false, "", 2)]
    [InlineData("Items.Bench", true, "Items.Bench", 1)]
    public void ASlotShowsTheChoiceOrItsFirstItem(string chosen, bool first, string shown, int count)
    {
        Begin(("PlayerRooms.Parlour", """{ "$type": "Room" }"""),
            ("PlayerRooms.Parlour.Fireplace", $$"""
            { "$type": "Slot", "Items": ["Items.Chair", "Items.Bench"], "IsFirstItemActive": {{(first ? "true" : "false")}} }
            """));
        var slot = Get<PlayerRoomSlotModel>("PlayerRooms.Parlour.Fireplace");
        slot.Data!.ActiveItem = chosen;
        Assert.Equal((shown, count), (slot.ActiveItemPath, slot.ItemsCount));
        // The room keeps the slot's data under the last part of its path, and it must be the same
        // object, or a choice made through the slot would not reach the room.
        Assert.Same(slot.Data, Get<PlayerRoomModel>("PlayerRooms.Parlour").Data.Slots["Fireplace"]);
    }

    [Fact]
    public void ARoomTellsOnlyWhenItsStateChanges()
    {
        // New data already counts as Disabled, so the first assignment is silent, the change to
        // Unlocked is told once, and repeating it adds nothing.
        var (room, told) = (new PlayerRoomData(), 0);
        room.OnStateChanged += () => told++;
        room.State = PlayerRoomData.StateType.Disabled;
        room.State = PlayerRoomData.StateType.Unlocked;
        room.State = PlayerRoomData.StateType.Unlocked;
        Assert.Equal(1, told);
    }

    /// <summary>
    /// A lookup compares only the first offer of each pack and returns the whole pack. The empty
    /// pack in front must be passed over, and Items.Map finds nothing because it stands second.
    /// </summary>
    [Fact]
    public void HintPacksAreFoundByTheFirstOnly()
    {
        Begin((HintBankSettingsModel.Path, """
            { "$type": "HintPacks", "hintPacks": [[], [{ "ItemPath": "Items.Lamp", "Count": 3 }, { "ItemPath": "Items.Map", "Count": 10 }]] }
            """));
        var packs = Get<HintBankSettingsModel>(HintBankSettingsModel.Path);
        Assert.Equal([3, 10], packs.GetHintOffers("Items.Lamp")!.Select(o => o.Count));
        Assert.Null(packs.GetHintOffers("Items.Map"));
    }

    /// <summary>
    /// Times count from the coming midnight, and "1." means a day later. A reminder due at night
    /// moves to 9:00 of that morning plus half an hour per index, so that several do not arrive
    /// together: index 2 gives 10:00. At 22:59 and at 9:00 sharp it is not night, and the index has
    /// no effect.
    /// </summary>
    [Theory]
    [InlineData("14:00", 0, "14:00")]
    [InlineData("22:59", 1, "22:59")]
    [InlineData("23:30", 0, "1.09:00")]
    [InlineData("23:30", 2, "1.10:00")]
    [InlineData("1.03:00", 1, "1.09:30")]
    [InlineData("1.09:00", 1, "1.09:00")]
    public void RemindersWaitForTheMorning(string due, int index, string sent)
    {
        // The clock is read once for both the due and the expected time. Starting from the next
        // midnight keeps the delays positive at whatever hour the test runs.
        var now = TimeService.CurSystemTimeDT;
        var midnight = now.Date.AddDays(1);
        var reminders = new PushSettingsModel();
        var delta = (midnight + TimeSpan.Parse(due) - now).TotalSeconds;
        Assert.Equal((midnight + TimeSpan.Parse(sent) - now).TotalSeconds, reminders.Correct(delta, index), 1.0);
        Assert.Equal(due != sent, reminders.IsNight(delta));
    }
}

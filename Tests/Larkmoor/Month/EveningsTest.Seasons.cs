/*
 * Lets the simulated player join the events of the calendar and found a guild. OpenAChest spends
 * collected items on a chest, PlaySeason goes to the tower or the road and plays what is offered
 * there, and FoundAGuild acts once its level is reached. The first two report whether something
 * came of it. They rely on windows being awaited before they are used, and on Rest to finish up.
 */
using Larkmoor.Events;
using Larkmoor.Guilds;

namespace Larkmoor.Tests;

/// <content>What the calendar brings, and a guild of one's own.</content>
public abstract partial class EveningsTest
{
    private const int SeasonRoundsADay = 3;
    private const string Heart = "Items.Others.Heart";

    private int seasonRounds;

    private bool OpenAChest()
    {
        foreach (var season in (CampaignController[])[SquirrelCampaignController.Instance, SnowballCampaignController.Instance])
        {
            if (season is not { CampaignActive: true, campaignModel: { } chests }) continue;
            // The first chest that is neither received nor dearer than the items in the bag, or
            // -1. If chest 0 is taken and chest 1 can be paid, the number is 1, which also picks
            // the row to tap below.
            var number = chests.Rewards.FindIndex(chest => !chests.CampaignModelData.RewardReceived.Contains(chests.Rewards.IndexOf(chest)) && chest.Model!.Price <= PlayerController.Instance.CountOf(chests.Item.ItemName));
            if (number < 0) continue;
            season.CreateWindow(false);
            Assert.True(Host.StepUntil(static () => Open<CampaignViewController>() is { State: ViewController.WindowState.Visible }, 600), $"No chests under {Windows}");
            Host.Tap(Open<CampaignViewController>()!.templateCampaignChestLine[number].openButton!);
            Wait(ReadingSeconds);
            Rest();
            return chests.CampaignModelData.RewardReceived.Contains(number);
        }
        return false;
    }

    /// <summary>A floor of the tower, or a stone of the road.</summary>
    private bool PlaySeason()
    {
        var tower = OwlController.Instance.CampaignActive;
        var road = RoadCampaignOrchestra.Instance.currentCampaign is { CampaignActive: true, IsFinished: false } && PlayerController.Instance.CountOf(Heart) > 0;
        // The counter rises only when there is something to play, as the left side is decided
        // first. Rounds 1 to 3 pass and the fourth is refused.
        if (!tower && !road || ++seasonRounds > SeasonRoundsADay) return false;
        wish = "the season";
        // The tower goes first when both are open.
        Assert.True(tower ? OwlController.GoToOwl() : RoadCampaignOrchestra.GoToRoad());
        Host.StepUntil(static () => Scenes.ActiveName != "Map" && HasArrived, 2000);
        Wait(ReadingSeconds);
        for (var i = 0; i < 5 && Open<BoughtWindowViewController>() is { } present; i++)
        {
            present.Close();
            LookAround();
        }
        Open<OwlViewController>()?.BeginClick();
        Open<RoadViewController>()?.OnPlayClick();
        Host.StepUntil(static () => Preview?.State == ViewController.WindowState.Visible || Open<NPCWindowView>() is { State: ViewController.WindowState.Visible }, 600);
        if (Preview is not null) return Enter(Host.DeviceTime.AddSeconds(ReadingSeconds));
        var fights = Open<NPCWindowView>() is { NPC: { } monster } && monster.ItemsNeeded.TrueForAll(weapon => Has(weapon) || Buy(weapon)) && HasEnergy(monster.NeededEnergy);
        if (fights) Attack(Open<NPCWindowView>()!);
        else Rest();
        return fights;
    }

    private void FoundAGuild()
    {
        var guilds = GuildsController.Instance;
        // The mark is set last, so a level that is still too low doesn't use up the one attempt.
        if (Player.Level < Town.GameSettings!.GuildsButtonMinLevel || guilds.CurrentGuildName.Length > 0 || !useless.Add("guild")) return;
        // "Finders " has 8 characters, so 12 digits of the identifier fit into the 20.
        guilds.CreateGuild($"Finders {Guid.NewGuid():N}"[..20], "", "", "English", false, null, null);
        Host.StepUntil(() => guilds.CurrentGuildName.Length > 0, 600);
        Rest();
    }
}

/*
 * Plays one stop of the first road in full and then only looks at three later ones. Days runs Play
 * once and SeeRoad three times, with Pause as the time between them. Both paths start with Invite,
 * which needs a current campaign, and go through the invitation's begin button to the road. Play
 * goes on into a round, wins it, closes the windows that pay for it and leaves by the back button.
 */
using Larkmoor.Events;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>Each season has a road of its own; the marker hops on with every win.</summary>
internal sealed class Roads : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 14, Date = new(2026, 3, 11, 9, 0, 0, DateTimeKind.Utc), HasSeasons = true };
    internal override IReadOnlyList<Action> Days => [Play, SeeRoad, SeeRoad, SeeRoad];
    /// <summary>
    /// A step of 92 days from a start in March lands in June, September and December, so the four
    /// days meet four seasons.
    /// </summary>
    internal override TimeSpan Pause => TimeSpan.FromDays(92);

    protected override void Play()
    {
        Invite();
        See<RoadStartViewController>("a road opens");
        Press<RoadStartViewController>(nameof(RoadStartViewController.OnBeginClick));
        Await<RoadViewController>();
        Hurry(3);
        See("the blossom road");
        Press<RoadViewController>(nameof(RoadViewController.OnHeartItemClick));
        See<ItemInfoWindowViewController>("hearts are sold here");
        Close<ItemInfoWindowViewController>();
        Press<RoadViewController>(nameof(RoadViewController.OnPlayClick));
        See<HOPreviewWindowController>("its first stop");
        Press<HOPreviewWindowController>(nameof(HOPreviewWindowController.StartScene));
        Until("the round", static () => Sight.Round is { Playable: true });
        Visit.Read();
        while (Sight.Round is { IsComplete: false }) Visit.FindOne();
        // The loop above ends when the round is complete, and also when there is no round any
        // more, since the pattern does not match null.
        Await<HOCompleteWindowViewController>();
        Hurry(6);
        if (Sight.Front is BoughtWindowViewController) Close<BoughtWindowViewController>();  // for the first star
        See("won, and back to the road");
        Close<HOCompleteWindowViewController>();
        See<BoughtWindowViewController>("what the first stone pays");
        Close<BoughtWindowViewController>();
        Hurry(2);
        See<RoadViewController>("one stone on");
        Press<RoadViewController>(nameof(RoadViewController.OnBackButton));
        Until("the town", static () => Sight.InTown);
    }

    /// <summary>
    /// Takes no part in a round: it accepts the invitation, lets the road settle for three seconds
    /// of hurried time and pictures it.
    /// </summary>
    private void SeeRoad()
    {
        Invite();
        Press<RoadStartViewController>(nameof(RoadStartViewController.OnBeginClick));
        Await<RoadViewController>();
        Hurry(3);
        See("the next season's road");
    }

    /// <summary>Shows the season's invitation once more, since it was closed on the way into the town.</summary>
    private static void Invite() => InstancesManager.WindowsManager.CreateWindow(new RoadStartWindowStarter(RoadCampaignOrchestra.Instance.currentCampaign!))!.View!.Show();
}

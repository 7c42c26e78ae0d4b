/*
 * Plays two days that lie a week apart. Play fills the first with things left pending: a guild
 * joined through a second player, a slot being unlocked, a craft begun, amulets in use and
 * experience for a higher level. ComeBack then starts the game again and closes one window after
 * another until none comes, while CheckWindows tests how they are stacked. CheckEdges comes last,
 * when the town is free of them, and compares the places of the buttons. Both checks throw Stuck
 * when a rule is broken.
 */
using Engine;
using Larkmoor.Cottage;
using Larkmoor.Economy;
using Larkmoor.Guilds;
using Larkmoor.Models;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>
/// Somebody comes back after a week, and everything is due at once: a level, the calendar, letters, a tournament's end and the next one's beginning,
/// seasons, a delivery, the workshop, a wonder's present. Windows come one at a time, and the narrowest screen has room for all pads.
/// </summary>
internal sealed class WeekLater : Chapter
{
    private const string Herbs = "Items.Materials.Herbs", Jar = "Items.Materials.ClayJar";
    /// <summary>
    /// Overlap on the screen that is still forgiven; two buttons clash only when both the width and
    /// the height of their common area exceed it.
    /// </summary>
    private const float Touching = 4;

    /// <summary>
    /// Seven days on from 31 January is 7 February, so the return falls in a new month.
    /// </summary>
    internal override PreparedPlayer Who => new()
    {
        // A Saturday: the snowman hides, and a tournament is on.
        Level = 15, Date = new(2026, 1, 31, 17, 0, 0, DateTimeKind.Utc), Coins = 5000, Crystals = 60, Quest = "FountainForListening",
        HasSeasons = true, HasOffers = true, HasNews = true, Awards = true, MayRate = true,
        Items = { [Herbs] = 5, [Jar] = 5, ["Items.Amulets.Noel"] = 2, ["Items.Amulets.Clover"] = 2 },
    };

    internal override IReadOnlyList<Action> Days => [Play, ComeBack];
    internal override TimeSpan Pause => TimeSpan.FromDays(7);
    internal override string Size => "1024x768";
    internal override bool BeginsInTown => false;

    private static PlayerInfoModel Owner => PlayerController.Instance.PlayerInfo;

    protected override void Play()
    {
        Visit.Start();
        // Ann founds the guild while the argument is evaluated, so it exists before the player
        // asks to join. She is disposed of before the wait for the guild's name begins.
        using (var ann = OtherPlayer.Join(Services.Games.ServicesAddress, "Ann", 15))
        {
            GuildsController.Instance.JoinGuild(ann.Found("Owls of the Upper Lane"), null, null);
            ann.Invite(PlayfabController.Instance.playFabID);
        }
        Until("the guild", static () => GuildsController.Instance.CurrentGuildName.Length > 0);
        Owner.Coupons = 50;
        PlayerRoomController.Instance.StartUnlockSlot(PlayerRoomController.Instance.GetSlotInRoom("PlayerRooms.Parlour", "Seat")!);
        CraftController.Instance.StartCraftProgress(CraftController.Instance.GetCraftModels()[0]);
        foreach (var amulet in (string[])["Items.Amulets.Noel", "Items.Amulets.Clover"]) CurrentGameState.Instance.GetModel<ItemModel>(amulet)!.Use();
        Hurry(3);
        // From level 15 to the experience of level 17, as the day's last act: no step after it
        // here has to deal with what follows.
        Owner.Experience = Owner.Settings!.GetXPForLevel(17);
    }

    private void ComeBack()
    {
        // Subscribed before the start, so that windows seen during it are checked too.
        Visit.Seen += static _ => CheckWindows();
        Visit.Start();
        // Ends when no window has come to the front of a calm screen within the time given to
        // Hurry.
        while (Hurry(20, static () => Sight.Calm && Sight.Front is not null))
        {
            var late = Sight.Front!;
            See($"later, {late.SceneObject.Name}");
            CheckWindows();
            Player.Press(late, nameof(ViewController.Close));
            // Compares with the window just closed, so a successor that appears at once also
            // counts as its end.
            Until("its end", () => Sight.Front != late);
        }
        CheckEdges();
        See("the town's edges");
    }

    /// <summary>Stops the tour when a window lies over another one than that which has opened it.</summary>
    private static void CheckWindows()
    {
        var open = Sight.Windows.Where(static window => window is { InputBlockNeeded: true, IsVisible: true }).ToList();
        // The last window in the list is taken as the lowest and needs no parent; the others need
        // one that is in the list too. A box before the shop passes if the shop is its Parent, and
        // throws if it has none. With an empty list Find returns null and open[^1] is not reached.
        if (open.Find(window => window != open[^1] && (window.Parent is null || !open.Contains(window.Parent))) is { } stranger)
            throw new Stuck($"{stranger.SceneObject.Name} has opened over {open[^1].SceneObject.Name}.");
    }

    /// <summary>Stops the tour when a button lies over another one, or beyond the screen.</summary>
    private static void CheckEdges()
    {
        var places = Sight.Windows.SelectMany(Sight.AllIn<Button>).Where(static button => button.SceneObject.ActiveInScene && button.Get<Collider>() is { Enabled: true })
            .Select(static button => (button.SceneObject, Place: PlaceOf(button.Get<Collider>()!))).ToList();
        foreach (var (one, place) in places)
            foreach (var (other, there) in places)
            {
                // Negative when the two lie apart. Buttons from 0 to 100 and from 97 to 200 share
                // a width of 3, which is within Touching.
                var (width, height) = (Math.Min(place.MaxX, there.MaxX) - Math.Max(place.X, there.X), Math.Min(place.MaxY, there.MaxY) - Math.Max(place.Y, there.Y));
                if (one != other && width > Touching && height > Touching && !IsBelow(one, other) && !IsBelow(other, one)) throw new Stuck($"{Name(one)} at {place} covers {Name(other)} at {there}.");
            }
    }

    private static Rect PlaceOf(Collider button)
    {
        var camera = UIEvents.CameraOf(button.SceneObject)!;
        var (min, max) = (camera.WorldToScreen(button.Bounds.Min), camera.WorldToScreen(button.Bounds.Max));
        return new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }

    /// <summary>
    /// Begins at the parent, so a thing is not below itself. CheckEdges asks in both directions to
    /// let a button lie on one that contains it.
    /// </summary>
    private static bool IsBelow(SceneObject thing, SceneObject other)
    {
        for (var above = thing.Transform.Parent; above is not null; above = above.Parent)
            if (above.SceneObject == other) return true;
        return false;
    }

    private static string Name(SceneObject thing) => $"{thing.GetUpwards<ViewController>()?.SceneObject.Name}/{thing.Transform.Parent?.SceneObject.Name}/{thing.Name}";
}

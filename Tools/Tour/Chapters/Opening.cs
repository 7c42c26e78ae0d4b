/*
 * Plays the lessons by clicking what the tutorial arrow points at. FollowUntil goes round once a
 * second, pictures a new message, handles zooming, and clicks the shown thing; when no arrow has
 * been seen for a while, Next proposes what a player would do alone. Opening and FirstBattle
 * differ in their prepared player and first clicks, and both hand over to FollowUntil with the
 * name of the lesson that ends them.
 */
using System.Numerics;
using Engine;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.MiniGames.MemoryCards;
using Larkmoor.Quests;
using Larkmoor.Tutorials;

namespace Tour.Chapters;

/// <summary>Somebody who clicks on what the golden pointer shows. Each lesson is pictured once.</summary>
internal abstract class Led : Chapter
{
    /// <summary>
    /// The first bounds the turns of the loop, including those that click nothing. The second is
    /// how many calm turns without an arrow are let pass, and the third how far a zoom lesson turns
    /// the wheel.
    /// </summary>
    private const int MostClicks = 300, Patience = 3, Notches = 6;

    /// <summary>
    /// Holds the ids of messages already seen, so a message that stays open is pictured once; the
    /// ids also go into the text of Stuck.
    /// </summary>
    private readonly HashSet<string> pictured = [];
    private int alone;
    /// <summary>
    /// Lets the click beside the pointer happen once in a chapter.
    /// </summary>
    private bool wasDark;

    /// <summary>
    /// Things that were destroyed or hidden can still be keys, so they are passed over.
    /// </summary>
    private static SceneObject? Shown => TutorialArrow.Windows.Keys.FirstOrDefault(static thing => thing is { Exists: true, ActiveInScene: true });

    protected void FollowUntil(string last)
    {
        for (var i = 0; i < MostClicks && !TutorialController.IsComplete(last); i++)
        {
            Player.Wait(1);
            if (!Sight.Calm) continue;
            if (TutorialMessage.CurrentWindow is { Exists: true, IsVisible: true } message && pictured.Add(message.StringID))
            {
                // Keeps what follows the first dot and drops ".Message": "Lesson.Map.Message"
                // becomes "Map". Without a dot IndexOf gives -1, so the cut starts at 0 and keeps
                // the whole id.
                See(message.StringID[(message.StringID.IndexOf('.', StringComparison.Ordinal) + 1)..].Replace(".Message", "", StringComparison.Ordinal));
                // Only an arrow that blocks and darkens the rest is tried with a click beside it,
                // near the corner at nine tenths of width and height.
                if (!wasDark && TutorialArrow.Windows.Values.Any(static arrow => arrow.ArrowProxy is { nonBlocking: false, useDarkHole: true }))
                {
                    wasDark = true;
                    Player.Click(new Vector2(Screen.Width * 0.9f, Screen.Height * 0.9f));
                    See("a click beside it");
                }
                // A click cannot finish a zoom lesson. A name ending in "In" zooms by 6 notches,
                // any other by -6, and the lesson's end is awaited.
                if (TutorialController.FirstUncompleted() is { MessageWindow: "LessonZoom" } zoom)
                {
                    Player.Zoom(zoom.Name.EndsWith("In", StringComparison.Ordinal) ? Notches : -Notches);
                    Until("the end of the lesson", () => zoom.IsComplete);
                }
            }
            // Any visible arrow sets the count back to zero. With a patience of 3, Next is first
            // asked on the fourth calm turn in a row without one.
            alone = Shown is null ? alone + 1 : 0;
            var thing = Shown ?? (alone > Patience ? Next() : null);
            // A thing out of reach is left for a later turn. If there is neither an arrow nor a
            // proposal, the front window is closed, except for the quest and search preview
            // windows, which are left open.
            if (Sight.Reach(thing) is { } place) Player.Click(place);
            else if (thing is null && alone > Patience && Sight.Front is { } window and not (QuestViewController or HOPreviewWindowController) && Sight.ButtonOf(window, nameof(ViewController.Close)) is { } close) Player.Click(Sight.Reach(close.SceneObject)!.Value);
        }
        // The loop also ends when its turns are used up, so the lesson is checked once more.
        if (!TutorialController.IsComplete(last)) throw new Stuck($"The lessons do not go on after {string.Join(", ", pictured)}.");
        See("free");
    }

    /// <summary>
    /// The order matters: a window in front covers the rest, so only a quest's done button is
    /// offered there, and any other window gives null, which lets FollowUntil close it. After that
    /// come the hinted place of an open menu, an object of the running search, and the cards. With
    /// a card open its partner of the same Id is chosen, otherwise the first closed card.
    /// </summary>
    private static SceneObject? Next()
    {
        if (Sight.Front is QuestViewController { doneButton: { SceneObject.ActiveInScene: true } done }) return done.SceneObject;
        if (Sight.Front is not null) return null;
        if (MapSector.OpenMenu is { HintedLocation: >= 0 and var hinted } menu) return menu.Buttons[hinted].Button!.SceneObject;
        if (Sight.Round is { } round) return round.HOActiveObjects.FirstOrDefault()?.SceneObject;
        return UniversalController.Instance.Game is MemoryCardsGame { Playable: true, Board: { } board }
            ? (board.SelectedCard is { } open ? board.Cards.First(card => card != open && card.Id == open.Id) : board.Cards.First(static card => card.State == Card.StateType.Closed)).SceneObject : null;
    }
}

/// <summary>From the player's name into the second search.</summary>
internal sealed class Opening : Led
{
    internal override PreparedPlayer Who => new() { Welcomed = false, Lessons = true, Quest = "Meeting_PineCharm" };
    internal override bool BeginsInTown => false;

    protected override void Play()
    {
        Press<PlayButtonViewController>(nameof(PlayButtonViewController.OnPlayButtonClicked));
        Press<AvatarSelectorViewController>(nameof(AvatarSelectorViewController.OnFemaleClick));
        FollowUntil("TargetTutorialZoomOut");
    }
}

/// <summary>An album is handed in, the fairy comes and is beaten, and Explore is the last lesson.</summary>
internal sealed class FirstBattle : Led
{
    /// <summary>
    /// The four names become keys such as "Items.Collection.Arrival.Suitcase", one piece of each.
    /// </summary>
    internal override PreparedPlayer Who => new()
    {
        Lessons = true, Quest = "Meeting_Compass", Coins = 500,
        Items = new[] { "Suitcase", "Newspaper", "LuggageTag", "PlatformClock" }.ToDictionary(static piece => $"Items.Collection.Arrival.{piece}", static _ => 1),
    };
    internal override bool BeginsInTown => false;

    protected override void Play()
    {
        Press<PlayButtonViewController>(nameof(PlayButtonViewController.OnPlayButtonClicked));
        Until("the town", static () => Sight.InTown);
        var player = PlayerController.Instance.PlayerInfo;
        player.Experience = player.Settings!.GetXPForLevel(2);  // the searches between were not played
        FollowUntil("PlayButtonTutorial");
    }
}

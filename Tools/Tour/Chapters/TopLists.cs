/*
 * Looks at the leaderboards first with nobody else on the host and then with thirty joined players
 * whose scores rise in even steps. In the book, Turn changes the page and Read pulls the list to a
 * wanted place. Afterwards the chapter opens the preview of one room, enters it and wins, and a
 * handler on Visit.Seen pictures the list on the winning screen. The others' scores are written
 * for that same room before it is opened, and the others stay joined until the win is over.
 */
using System.Numerics;
using Engine;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>The best of the town: alone, then among thirty others. A round is won past one of them, a prize taken, a star earned.</summary>
internal sealed class TopLists : Chapter
{
    private const int Others = 30;

    internal override PreparedPlayer Who => new() { Level = 12, Coins = 2000, Awards = true, Items = { ["Items.HOTools.LightBulb"] = 5 } };

    private LeaderboardWindow Book => Await<LeaderboardWindow>();

    protected override void Play()
    {
        AchievementButton.ShowLeaderboards(false);
        // The pattern fails both without a window and while the loading sign is on, so one wait
        // covers both.
        Until("the list", static () => Sight.Window<LeaderboardWindow>()?.leaderboard is { loadingObject.Active: false });
        See("alone on a host");
        Turn(1);
        See("the wise");
        Press<LeaderboardWindow>(nameof(LeaderboardPresent.OnGetButtonClick));
        See<BoughtWindowViewController>("the prize of the first place");
        Close<BoughtWindowViewController>();
        Close<LeaderboardWindow>();

        // The room is settled before the others join, because its name is the start of the boards
        // they score on and it is the one won at the end.
        var place = Visit.OpenPlaces[0];
        var room = place.Name;
        List<OtherPlayer> others = [];
        for (var i = 0; i < Others; i++)
        {
            // The fourth player gets a very wide name, to show how the list's rows deal with it.
            var other = OtherPlayer.Join(Services.Games.ServicesAddress, i == 3 ? "WWWWWWWWWWWWWWWWWWWWWWWWW" : $"Neighbour {i + 1}", 3 + i);
            foreach (var board in (string[])["Experience", "RoomRating", "Monsters", "Collections"]) other.Score(board, 500 * (i + 1));
            // Three boards for the room: the plain one, the daily and the weekly. The scores go
            // from 9 to 270 in steps of nine, close enough for one won round to pass somebody.
            foreach (var board in (string[])["", LeaderboardController.Daily, LeaderboardController.Weekly]) other.Score($"{room}{LeaderboardController.Leaderboard}{board}", 9 * (i + 1));
            others.Add(other);
        }
        Press<MainInterfaceViewController>(nameof(AchievementButton.OnAchievementsClick));
        Until("the list", static () => Sight.Window<LeaderboardWindow>()?.leaderboard is { loadingObject.Active: false });
        Turn(0);
        See("among thirty");
        Turn(1);
        Press<LeaderboardWindow>(nameof(LeaderboardScroll.OnMyPositionClick));
        See("the own place");
        Read("those above", 0, 1);
        // Places count from 0, and the player stands in the list too, so place 30 is the last of
        // 31.
        Read("those below", Others, -1);
        Turn(4);
        See("awards");
        // The reward's button may be missing, and then these pictures are left out.
        if (Sight.ButtonOf(Book, nameof(AchieveItem.OnGetRewardButtonClick)) is not null)
        {
            Press<LeaderboardWindow>(nameof(AchieveItem.OnGetRewardButtonClick));
            Player.Wait(0.8f);
            Player.Snap("a reward, and perhaps the next star");
            Close<BoughtWindowViewController>();
            See("the next star's turn");
        }
        Close<LeaderboardWindow>();

        HOPreviewWindowController.ShowPreviewWindow(null, place);
        Until("the town's lists", static () => Sight.Window<HOPreviewWindowController>()?.topListChooser is { board.Active: true });
        // The opener is pressed only while it shows; the list may be open already.
        if (Sight.Window<HOPreviewWindowController>()!.topListChooser!.opener!.Active) Press<HOPreviewWindowController>(nameof(HOTopListChooser.OnOpenerClick));
        See("who is best here");
        Player.Click("the best", static () => Sight.Window<HOPreviewWindowController>()!.topListChooser!.topListItem!.SceneObject, static () => Sight.Window<HOPreviewWindowController>()!.topListChooser!.topList!.SceneObject.Active);
        See("the ten best");
        Close<HOPreviewWindowController>();
        Visit.Enter(place);
        // Subscribed before Win, which passes through the screens and reports them by name; the
        // other screens are ignored.
        Visit.Seen += screen =>
        {
            if (screen != "won") return;
            var board = Sight.Window<HOCompleteWindowViewController>()!.topListChooser!;
            if (board.opener!.Active) Press<HOCompleteWindowViewController>(nameof(HOTopListChooser.OnOpenerClick));
            Until("the list with the new points", () => board.topList!.SceneObject.ActiveInScene);
            See("somebody was passed");
        };
        Visit.Win();
        foreach (var other in others) other.Dispose();
    }

    /// <summary>Pulls the list until a place has come.</summary>
    private void Read(string name, int place, int direction)
    {
        var (list, pull) = (Book.leaderboard!, new Vector2(0, direction * 120));
        // Drags across the middle of the screen, at most thirty times, until the place is known
        // and its row is drawn. A direction of 1 pulls from +120 to -120, and -1 the other way.
        for (var i = 0; i < Others && (!list.Positions.ContainsKey(place) || list.rows![place] is null); i++) Player.DragAlong([Sight.Middle + pull, Sight.Middle, Sight.Middle - pull]);
        if (!list.Positions.ContainsKey(place)) throw new InvalidOperationException($"Place {place + 1} does not come.");
        See(name);
    }

    /// <summary>
    /// A tab's button is found by its object's name, which is the number itself.
    /// </summary>
    private void Turn(int tab)
    {
        Player.Press($"tab {tab}", () => Sight.AllIn<Button>(Book).Find(button => button.SceneObject.Name == $"{tab}"));
        // A page without a list, such as the awards, is ready as soon as the list is hidden;
        // otherwise its loading has to end.
        Until("the page", () => !Book.leaderboard!.SceneObject.Active || !Book.leaderboard.loadingObject!.Active);
    }
}

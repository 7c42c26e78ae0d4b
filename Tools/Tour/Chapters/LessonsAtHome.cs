/*
 * Follows lessons that point at things, clicking on each target until its stage is complete. Play
 * first resets the stages, then brings about the situation each one needs: a gift alert, a
 * tournament prize, and the cottage's parlour. Follow does the rest for each stage, by waiting for
 * the bubble, taking a picture and clicking where the arrow points.
 */
using Engine;
using Larkmoor.BackEnd;
using Larkmoor.Cottage;
using Larkmoor.Guilds;
using Larkmoor.Map;
using Larkmoor.Social;
using Larkmoor.Tutorials;

namespace Tour.Chapters;

/// <summary>A friend's gift, the first prize of a tournament and the cottage's fireplace explain themselves. The player clicks on what is pointed at.</summary>
internal sealed class LessonsAtHome : Chapter
{
    /// <summary>
    /// The order matters: the entries from index 2 on are the cottage's steps, followed one after
    /// another.
    /// </summary>
    private static readonly string[] stages = ["NewGiftTutorial", "TargetTutorialBattlePassReward", "TargetTutorialPlayerRoom1", "TargetTutorialPlayerRoom2", "TargetTutorialPlayerRoom3", "TargetTutorialPlayerRoom4"];

    // A Thursday.
    internal override PreparedPlayer Who => new() { Level = 22, Date = new(2026, 1, 8, 9, 0, 0, DateTimeKind.Utc) };

    private static QuestSetController Tournaments => QuestSetController.Instance;

    protected override void Play()
    {
        // Follow ends a click when its stage is complete, so the stages are reset before any is
        // followed.
        foreach (var stage in stages) LessonBook.Repeat(stage);
        Until("the friends", static () => PlayfabController.Instance.Logged && GiftsController.IsExists);
        // No gift is sent; raising the alert is what brings up the lesson.
        GiftsController.Instance.FriendRequestGiftsData.ShowMyGiftRequestAlert = true;
        Follow("a gift", "NewGiftTutorial");
        Player.Press(Sight.Front!, nameof(ViewController.Close));

        // Another participant founds the guild and is disposed of once the player's joining has
        // been started.
        using (var head = OtherPlayer.Join(Services.Games.ServicesAddress, "Ann", 15)) GuildsController.Instance.JoinGuild(head.Found("Owls of the Upper Lane"), null, null);
        // Cups can be added only when the guild is known and the tournament is active with its
        // tasks loaded.
        Until("the tasks", static () => GuildsController.Instance.CurrentGuildName.Length > 0 && Tournaments is { IsTournamentActive: true, Quests.Count: > 0 });
        for (var i = 0; i < 3; i++) Tournaments.AddCheatCups();
        // The prize can be pointed at only when the cups reach the first reward level.
        Until("cups", static () => Tournaments.PersonalCups >= Tournaments.CurrentQuestSet!.RewardLevels[0].Points);
        GuildStarter.ShowWindow(startTab: GuildView.GuildCategories.Quests);
        Follow("a prize", "TargetTutorialBattlePassReward");
        Close<BoughtWindowViewController>();
        Close<GuildView>();

        PlayerController.Instance.PlayerInfo.Coupons = 9;  // or there would be nothing to choose
        Player.Approach(MapPlayerRoomSector.Inst!.SceneObject);
        Player.Click("the cottage", static () => MapPlayerRoomSector.Inst!.SceneObject, static () => Sight.Front is PlayerRoomMenuView);
        Player.Press("the parlour", static () => Sight.Window<PlayerRoomMenuView>()!.buttons[0].GetBelow<Button>());
        Await<PlayerRoomView>();
        // The picture's name is the stage without its first 14 letters:
        // "TargetTutorialPlayerRoom1" gives "PlayerRoom1".
        foreach (var stage in stages[2..]) Follow(stage["TargetTutorial".Length..], stage);
        Until("the town", static () => Sight.InTown);
    }

    private void Follow(string name, string stage)
    {
        Until(name, static () => TutorialMessage.CurrentWindow is LessonBubble { Exists: true, IsVisible: true });
        See(name);
        // The click goes to the button below the thing pointed at, or to the thing itself if it
        // has none. While no arrow points at an existing thing, the target is null.
        Player.Click(name, static () => TutorialArrow.Windows.Keys.FirstOrDefault(static thing => thing.Exists) is { } thing ? thing.GetBelow<Button>()?.SceneObject ?? thing : null, () => TutorialController.IsComplete(stage));
    }
}

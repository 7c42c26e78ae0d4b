/*
 * Takes a player through a guild tournament from the invitation to the final prize. Another player
 * founds a guild, which this one joins, since the rest happens in the guild's book. Progress is
 * not played: a task's counter and the cups are set directly, and the clock is put forward to the
 * end. The start and end windows are created by hand, and Tournaments is the shared controller
 * whose quests and cups the waits watch.
 */
using Engine;
using Larkmoor.Guilds;
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Tour.Chapters;

/// <summary>A tournament begins, a task brings cups, cups bring prizes and badges, badges a chest; at the end the guild has its place.</summary>
internal sealed class Tournament : Chapter
{
    // A Thursday.
    internal override PreparedPlayer Who => new() { Level = 14, Crystals = 60, Date = new(2026, 1, 8, 9, 0, 0, DateTimeKind.Utc), Items = { ["Items.Others.Badge"] = 13 } };

    private static QuestSetController Tournaments => QuestSetController.Instance;

    protected override void Play()
    {
        var address = Services.Games.ServicesAddress;
        // The founder is needed only until the guild exists and the join is asked for, so the
        // connection is closed at once. The join is answered later, which the next wait allows
        // for.
        using (var head = OtherPlayer.Join(address, "Ann", 15)) GuildsController.Instance.JoinGuild(head.Found("Owls of the Upper Lane"), null, null);
        Until("the guild", static () => GuildsController.Instance.CurrentGuildName.Length > 0);
        InstancesManager.WindowsManager.CreateWindow(new TournamentStartWindowStarter())!.View!.Show();
        See<TournamentStartViewController>("a tournament");
        Press<TournamentStartViewController>(nameof(TournamentStartViewController.OnJoinClick));
        Await<GuildView>();
        See<GuildView>("badges are enough for a chest");
        // The chest is found by its click handler, and the search gives null until there is such a
        // button. The click counts when the prize window is in front or something has begun to
        // move.
        Player.Click("the first chest", () => Sight.AllIn<Button>(Await<GuildView>()).Find(static button => button.Clicks.Any(static click => click.Method.Name == nameof(BadgeLevel.OnRewardClick)))?.SceneObject, static () => Sight.Front is BoughtWindowViewController || !Sight.Calm);
        See<BoughtWindowViewController>("what was in it");
        Close<BoughtWindowViewController>();
        Close<GuildView>();
        // The tasks arrive after the start, and the next line needs at least one.
        Until("the tasks", static () => Tournaments.Quests.Count > 0);
        var task = Tournaments.Quests[0].Task;
        // The counter is raised to the target as if the task had been done, and Changed tells the
        // controller to look again.
        task.DailyQuestData.Counter = task.Target;
        Tournaments.Changed = true;
        See<GuildView>("a task is done, and its page opens");
        Press<GuildView>(nameof(QuestSetItemRow.OnCollectClick));
        Hurry(2);
        See("cups for the guild");
        for (var i = 0; i < 2; i++) Tournaments.AddCheatCups();
        // The prizes pictured next need the personal cups at 300 or more, so the wait is for the
        // sum and not for the two calls.
        Until("more cups", static () => Tournaments.PersonalCups >= 300);
        Hurry(1);
        See("prizes to be taken");
        Press<GuildView>(nameof(StandardPrizeElement.OnReceiveClick));
        See<BoughtWindowViewController>("the first prize");
        Close<BoughtWindowViewController>();
        Press<GuildView>(nameof(QuestSetItemRow.OnReplaceClick));
        See<UpdateGuildQuestWindow>("another task");
        Close<UpdateGuildQuestWindow>();
        Close<GuildView>();
        // Four days after a Thursday is a Monday, when the tournament is the previous one; that is
        // why the next line asks for the previous set's rewards.
        PutForward(TimeSpan.FromDays(4));
        InstancesManager.WindowsManager.CreateWindow(new TournamentEndWindowStarter(Tournaments.GetPreviousQuestSetRewards(TimeService.CurSystemTimeUTC), true))!.View!.Show();
        Await<TournamentEndViewController>();
        Hurry(3);
        See("the guild's place");
        Press<TournamentEndViewController>(nameof(TournamentEndPrizeView.OnOkClick));
        See<BoughtWindowViewController>("what it pays");
    }
}

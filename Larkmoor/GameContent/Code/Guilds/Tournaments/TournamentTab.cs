using System.Globalization;

namespace Larkmoor.Guilds;

/// <summary>The page of the guild's book about its tournament.</summary>
/// <remarks>Stand-in: tasks and prizes are not there yet; it says when the next tournament begins, or how long this one runs.</remarks>
public sealed class TournamentTab : GuildTab
{
    public UILabel? timeLabel;

    private Timer? timer;

    public override void Init()
    {
        DeInit(false);
        var tournaments = QuestSetController.Instance;
        timer = tournaments.CurrentTournamentTimer ?? tournaments.NextTournamentTimer;
        timeLabel!.Text = "";
        if (timer is null) return;
        timer.OnTick += Show;
        Show(timer);
    }

    private void Show(Timer of) => timeLabel!.Text = string.Format(CultureInfo.InvariantCulture,
        LocalizationManager.GetLocalizedString(QuestSetController.Instance.IsTournamentActive ? "ID_Text_Tournament_Ends" : "ID_Text_Tournament_Begins", true), LMHelper.GetRemainingTimeStringDays(of));

    public override void DeInit(bool destroy)
    {
        if (timer is not null) timer.OnTick -= Show;
        timer = null;
    }
}

using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Services;

namespace Larkmoor.Guilds;

/// <summary>Takes the player into a guild, or asks a closed one, with all questions and answers on the way.</summary>
public static class GuildJoiner
{
    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;

    /// <param name="showClosedMessage">Asks before a closed guild is asked.</param>
    /// <param name="onSuccess">The player has joined an open guild.</param>
    /// <param name="onSuccessClosed">A closed guild was asked, or joined at once.</param>
    /// <param name="onFail">Gets the code; without it the player is told.</param>
    /// <param name="immediately">By an invitation from the guild's head.</param>
    public static void Join(ViewController? parent, string groupID, bool inviteOnly, bool showClosedMessage, Action<GuildRow?> onSuccess, Action<GuildRow?> onSuccessClosed, Action<int>? onFail, bool immediately)
    {
        var waiting = new object();
        if (inviteOnly && !showClosedMessage) Ask();
        else
        {
            AskToGo(parent, inviteOnly ? "ID_Text_GuildJoin_JoinMessage" : "ID_Text_GuildJoin_AreYouSure", () =>
            {
                if (inviteOnly) Ask();
                else
                {
                    InputHelper.ShowActivityView(waiting);
                    GuildsController.Instance.JoinGuild(groupID, guild => Done(onSuccess, guild), Fail);
                }
            });
        }

        void Ask()
        {
            InputHelper.ShowActivityView(waiting);
            GuildsController.Instance.JoinCloseGuild(groupID, immediately, guild => Done(onSuccessClosed, guild), Fail);
        }

        void Done(Action<GuildRow?> then, GuildRow? guild)
        {
            InputHelper.HideActivityView(waiting);
            then(guild);
        }

        void Fail(int errorCode)
        {
            if (inviteOnly || errorCode != GuildsController.Response.Failed) Tell();
            else GuildsController.Instance.GetGuildInfo(groupID, guild =>
            {
                if (!guild.IsInviteOnly) Tell();
                else
                {
                    // It has been closed since it was listed, and can still be asked.
                    InputHelper.HideActivityView(waiting);
                    if (CheckClosedGuildRequestAvailability(parent.Exists ? parent : null)) Join(parent.Exists ? parent : null, groupID, inviteOnly: true, showClosedMessage: true, onSuccess, onSuccessClosed, onFail, immediately);
                }
            }, Tell);

            void Tell()
            {
                InputHelper.HideActivityView(waiting);
                (onFail ?? OnFail)(errorCode);
            }
        }
    }

    /// <summary>Asks about something that takes the player out of the present guild. Whoever is alone there learns that it ends.</summary>
    internal static MessageBoxViewController AskToGo(ViewController? parent, string question, Action go, bool forGood = false) =>
        MessageBox.ShowMessageBox(parent, new MessageBoxViewController.MessageBoxInformation(question, bag =>
        {
            bag.MessageBox.Close();
            go();
        }, "ID_Text_Yes", static bag => bag.MessageBox.Close(), "ID_Text_No", MessageBoxViewController.BackButtonActionSource.Second, useRedColorForLeft: forGood)
        {
            messageText = GuildsController.Instance.IsAlone
                ? $"{LocalizationManager.GetLocalizedString(question, true)}\n{LocalizationManager.GetLocalizedString("ID_Text_Guild_EndsWithoutYou", true)}" : null,
        });

    public static void OnFail(int errorCode)
    {
        Log.Info($"Fail join guild with error code {errorCode}");
        if (errorCode == GuildsController.Response.Failed) MessageBox.ShowMessageBox(null, "ID_Text_GuildView_FailJoin");
        if (errorCode == GuildsController.Response.Full) MessageBox.ShowMessageBox(null, "ID_Text_GuildView_GuildIsFull");
    }

    /// <summary>Counts a request to join, of which there is one a day, and tells the player that it is on its way.</summary>
    public static void OnAsked(ViewController? parent)
    {
        CountAnewEachDay();
        Player.TodayJoinRequestsCount++;
        InstancesManager.SaveSoon();
        MessageBox.ShowMessageBox(parent, "ID_Text_GuildJoin_Asked");
    }

    /// <summary>Requests of earlier days do not count. Whoever asks looks at the day, since not every player's game does so by itself.</summary>
    internal static void CountAnewEachDay()
    {
        if (TimeService.DateTimeFromMillisecondsUTC(Player.LastJoinRequestsCountReset).Date == TimeService.CurSystemTimeDTUTC.Date) return;
        (Player.TodayJoinRequestsCount, Player.LastJoinRequestsCountReset) = (0, TimeService.CurSystemTimeUTC);
    }

    /// <summary>One closed guild may be asked a day. A box counts down to the next, and closes when it has come.</summary>
    public static bool CheckClosedGuildRequestAvailability(ViewController? parent)
    {
        CountAnewEachDay();
        if (Player.TodayJoinRequestsCount < PlayerInfoModel.TodayJoinRequestsCountMax) return true;
        var box = MessageBox.ShowMessageBox(parent, new MessageBoxViewController.MessageBoxInformation("ID_Text_GuildJoin_Limit")
        {
            messageText = TimeLeft(), OnCloseButtonAction = static bag => bag.MessageBox.Close(), BackButtonAction = MessageBoxViewController.BackButtonActionSource.Close,
        });
        box.StartRoutine(CountDown());
        return false;

        IEnumerator<Wait> CountDown()
        {
            while (Player.TodayJoinRequestsCount > 0)
            {
                box.messageLabel.UILabel!.Text = TimeLeft();
                yield return Wait.RealSeconds(1);
                CountAnewEachDay();
            }
            box.Close();
        }
    }

    private static string TimeLeft()
    {
        var now = TimeService.CurSystemTimeDTUTC;
        return LocalizationManager.Fill("ID_Text_GuildJoin_Limit", (now.Date.AddDays(1) - now).ToString(@"hh\:mm\:ss", TimeService.DefaultCulture));
    }
}

/// <summary>The facts of a guild that lines, card and page show alike.</summary>
internal static class GuildFacts
{
    /// <summary>A guild without an emblem gets the plainest.</summary>
    internal static void ShowEmblem(this GuildRow guild, GuildEmblem emblem) => emblem.LoadFromJson(guild.Emblem.Length > 0 ? guild.Emblem : "{}");

    internal static string About(this GuildRow guild) => guild.Description.Length > 0 ? guild.Description : LocalizationManager.GetLocalizedString("ID_Text_GuildPopup.NoDescription", true);
    internal static int Members(this GuildRow guild) => GuildsController.Instance.MaxGuildCapacity - guild.Fillness;
    internal static int Days(this GuildRow guild) => (int)Math.Round((TimeService.CurSystemTimeDTUTC - guild.Created).TotalDays);
    internal static string LanguageName(this GuildRow guild) => Enum.TryParse<LocalizationManager.Locale>(guild.Language, out var language) ? LocalizationManager.GetLocalizedLanguage(language) : guild.Language;
}

/*
 * Draws one row in one of several states: loading, empty, a message, a countdown or a player's
 * entry. Each state goes through ShowPart, which first calls DeInit to let go of the avatar and
 * the timer and to hide the prize of the former use, so a row can be reused without cleaning it
 * first. Init then fills the entry and asks for the avatar, whose picture arrives through a
 * callback. WhenDestroyed runs the same DeInit.
 */
using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Info = Larkmoor.Social.TopListsController.LeaderboardPositionInfo;

namespace Larkmoor.Social;

/// <summary>A row of any top list: place, face, name and points.</summary>
public sealed class HOCompleteWindowTopListItem : MonoBehaviourEx
{
    public static readonly Color First = new(1, 0.8423f, 0.2594f, 0.5529f), Second = new(0.3925f, 0.5178f, 0.566f, 0.651f), Third = new(0.7264f, 0.4856f, 0.161f, 0.651f),
        Player = new(0, 0.7264f, 0.0575f, 0.3608f), Default = new(0, 0, 0, 0), Transparent = new(0, 0, 0, 0), PlayerColor = new(0.1221f, 0.5198f, 0.5283f, 0.2588f);

    private static readonly string[] medals = ["first", "second", "third"];

    public UILabel? Number, Points, Name, GuildName, WaitForResultsLabel;
    public PictureWidget? Picture;
    public UIWidget? PlayerFill;

    /// <summary>What the points are, and the medal in place of the first three numbers.</summary>
    public UISprite? Icon, medal;
    public LeaderboardPresent? leaderboardPresent;
    public SceneObject? loading, content;
    public bool LimitPositionNumbers = true;

    private Info? positionInfo;
    private object? avatarHandle;
    private Timer? waits;
    /// <summary>
    /// The name's height as laid out, remembered at the first ShowGuild before the name is moved.
    /// </summary>
    private float? nameHeight;

    public Info? PositionInfo => positionInfo;

    public void ShowLoading() => ShowPart(loading);

    /// <summary>Leaves the row empty, since the host did not tell.</summary>
    public void ShowNothing() => ShowPart(null);

    /// <summary>Says that the place is still to be had.</summary>
    public void ShowNobody()
    {
        ShowPart(WaitForResultsLabel?.SceneObject);
        WaitForResultsLabel?.Text = LocalizationManager.GetLocalizedString("ID_Text_TopLists_Nobody", true);
    }

    public void ShowWaitingForResult(Timer timer)
    {
        ShowPart(WaitForResultsLabel?.SceneObject);
        waits = timer;
        // ShowPart has already removed the former timer's handler, so the row listens to one timer
        // at a time.
        timer.OnTick += ShowTime;
        ShowTime(timer);
    }

    private void ShowTime(Timer timer) =>
        WaitForResultsLabel!.Text = LocalizationManager.Fill("ID_Text_Leaderboard_WaitForResults", timer.GetRemainingTimeStringWithDaysOrHours());

    private void ShowPart(SceneObject? part)
    {
        DeInit();
        loading?.Active = part == loading;
        content?.Active = part == content;
        WaitForResultsLabel?.SceneObject.Active = part == WaitForResultsLabel.SceneObject;
    }

    /// <param name="pos">From 1 on.</param>
    public void Init(Info? info, int pos, Color color)
    {
        // Also clears positionInfo through DeInit, so it has to come before the assignment.
        ShowPart(content);
        positionInfo = info;
        if (info is null) return;
        PlayerFill?.Color = color;
        // The player may stand far below the tenth row that shows the own place.
        if (info.PlayFabId == PlayfabController.Instance.playFabID && pos == LeaderboardController.LeaderboardSize && info.Pos > pos) pos = info.Pos;
        medal?.SceneObject.Active = pos <= medals.Length;
        if (pos <= medals.Length) medal?.SpriteName = medals[pos - 1];
        // A row without a medal sprite prints 1 to 3 as numbers. With the limit on, 99 is still
        // printed and 100 is the first to be capped.
        Number!.Text = medal is not null && pos <= medals.Length ? "" : LimitPositionNumbers && pos >= 100 ? ">99" : $"{pos}";
        Points!.Text = info.Points.ToText();
        Name!.Text = Markup.Escape(info.Name.Length > 0 ? info.Name : info.PlayFabId);
        if (GuildName is not null) ShowGuild(info.GuildName ?? "");
        // A reused row would otherwise keep the former player's face until the new one arrives.
        Picture!.Texture = null;
        avatarHandle = AvatarsController.Instance.GetAvatar(info, Picture.SceneObject, picture =>
        {
            if (Picture.Exists) Picture.Texture = picture;
        });
    }

    /// <summary>Shows the player's guild below the name. Without a guild the name stands in the row's middle.</summary>
    private void ShowGuild(string guild)
    {
        GuildName!.Text = Markup.Escape(guild);
        // Taken only once: a later call could find the name at 0 and lose its height.
        nameHeight ??= Name!.Transform.LocalPosition.Y;
        Name!.Transform.LocalPosition = Name.Transform.LocalPosition with { Y = guild.Length > 0 ? nameHeight.Value : 0 };
    }

    public void DeInit()
    {
        GlobalHandles.CloseHandle(avatarHandle);
        if (waits is not null) waits.OnTick -= ShowTime;
        (waits, positionInfo) = (null, null);
        // Runs on destruction too, when the avatar controller may be gone already; hence the check
        // before Instance is used.
        if (Picture.Exists && AvatarsController.IsExists) AvatarsController.Instance.ReleaseAvatarImage(Picture.SceneObject);
        leaderboardPresent?.DeInit();
    }

    public void OnProfileClick()
    {
        // DeInit empties this, so rows that load, wait or stand empty open no profile.
        if (positionInfo is not { } info) return;
        var friend = new FriendsController.Friend { ID = info.PlayFabId, DisplayName = info.Name };
        InstancesManager.WindowsManager.CreateWindow(ViewController, new ProfileWindowStarter(friend, Picture?.Texture, null, null, false, false))?.View?.ShowImmediate();
    }

    protected override void WhenDestroyed()
    {
        // Without it a running timer would go on calling ShowTime on a destroyed row.
        DeInit();
        base.WhenDestroyed();
    }
}

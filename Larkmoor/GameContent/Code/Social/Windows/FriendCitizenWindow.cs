/*
 * Shows a small window about one friend, in one of two forms. With a monster it offers to save the
 * friend, and the click is passed on to the monster; otherwise it shows the time left on a timer,
 * and closes when that runs out. The starter sets all four values before Init, which subscribes to
 * the timer, and WhenDestroyed undoes that.
 */
using Larkmoor.Avatars;
using Larkmoor.Map;
using Friend = Larkmoor.Social.FriendsController.Friend;

namespace Larkmoor.Social;

/// <summary>A friend in the streets who has no present just now.</summary>
/// <param name="timer">Until the present is there.</param>
/// <param name="monster">Holds the friend.</param>
public sealed class FriendCitizenWindowStarter(Friend friend, Texture? avaTexture, Timer? timer, Monster? monster)
    : WindowStarter<FriendCitizenWindowView>("FriendCitizenWindow", "FriendCitizenWindow")
{
    protected override void SetUp(FriendCitizenWindowView window) => (window.Friend, window.AvaTexture, window.Timer, window.Monster) = (friend, avaTexture, timer, monster);
}

/// <summary>Says how long a friend still needs, or asks the player for help.</summary>
public sealed class FriendCitizenWindowView : LMViewController
{
    public PictureWidget? avaTexture;
    public UILabel? titleLabel, messageLabel;
    public SceneObject? saveFriendPanel;

    [NotAuthored] public Friend Friend = new();
    [NotAuthored] public Texture? AvaTexture;
    [NotAuthored] public Timer? Timer;
    [NotAuthored] public Monster? Monster;

    private object? avatarHandle;

    public override void Init()
    {
        base.Init();
        titleLabel!.Text = Markup.Escape(Friend.NameToShow);
        // A portrait handed over is used as it is. Only without one is it requested, and the
        // handle is kept so the request can be closed with the window.
        if (AvaTexture.Exists) avaTexture!.Texture = AvaTexture;
        else avatarHandle = AvatarsController.Instance.GetAvatar(Friend, avaTexture!.SceneObject, picture => avaTexture.Texture = picture);
        messageLabel!.SceneObject.Active = !Monster.Exists;
        saveFriendPanel!.Active = Monster.Exists;
        if (Timer is null) return;
        Timer.OnTick += ShowWait;
        Timer.OnTimerFinished += OnTimeIsUp;
        // Fills the label at once, as it would otherwise keep its old text until the first tick.
        ShowWait(Timer);
    }

    private void ShowWait(Timer timer) => messageLabel!.Text = LocalizationManager.Fill("ID_Text_FriendCitizen_WaitForBonus", timer.GetRemainingTimeString(false, true));
    private void OnTimeIsUp(Timer timer) => Close();

    public void OnSaveFriendClick()
    {
        Close();
        if (Monster.Exists) Monster.Tap(Monster.SceneObject);
    }

    protected override void WhenDestroyed()
    {
        GlobalHandles.CloseHandle(avatarHandle);
        if (Timer is not null)
        {
            // The timer was handed in and may run on after the window, so both handlers have to
            // come off.
            Timer.OnTick -= ShowWait;
            Timer.OnTimerFinished -= OnTimeIsUp;
        }
        base.WhenDestroyed();
    }
}

/*
 * Shows the start menu and keeps its account buttons in step with the back end. Init draws the
 * buttons once through Refresh and then listens to six link and unlink events, each of which leads
 * back to Refresh. The click handlers ask the player first, through AskToLink or AskToLeave, or
 * hand over to PlayFabLinks. The play button only raises OnPlayButtonClick, so whoever opened the
 * window decides what follows.
 */
using Larkmoor.BackEnd;
using Larkmoor.Options;

namespace Larkmoor.StartUp;

public sealed class PlayButtonStarter() : WindowStarter<PlayButtonViewController>("StartUp", "PlayButtonView_android");

/// <summary>The way into the game, and beside it the accounts that can carry the game to other devices.</summary>
public sealed class PlayButtonViewController : ViewController
{
    public SceneObject playfabButton = null!, playfabLogoutButton = null!, googleButton = null!, googleLogoutButton = null!;

    /// <summary>Missing where nobody can have such an account.</summary>
    public SceneObject? appleButton, appleLogoutButton;
    public Grid grid = null!;

    public event Action? OnPlayButtonClick;

    private static PlayfabController BackEnd => PlayfabController.Instance;

    public override void Init()
    {
        base.Init();
        Refresh();
        // The controller behind these events is shared and can outlive this view, so a handler
        // added here needs its counterpart in WhenDestroyed.
        BackEnd.OnPlayfabCredentialsLinked += OnEventToRefresh;
        BackEnd.OnAppleAccountLinked += OnEventToRefresh;
        BackEnd.OnGoogleAccountLinked += OnEventToRefresh;
        BackEnd.OnAppleAccountUnLinked += OnEventToRefresh;
        BackEnd.OnGoogleAccountUnLinked += OnEventToRefresh;
        BackEnd.OnPlayfabCredentialsUnLinked += OnEventToRefresh;
    }

    public override void Show()
    {
        base.Show();
        BringToBack();
    }

    public override void OnBackButton() => QuitGameWindowStarter.CreateWindow();

    /// <summary>
    /// Reads the state anew instead of tracking changes, so it can be called at any time. While
    /// BackEnd.Logged is false both Google buttons are hidden; once it is true, exactly one shows.
    /// The grid is repositioned last because it has to lay out the buttons that are active by then.
    /// </summary>
    public void Refresh()
    {
        var hasEmail = BackEnd.PlayfabLogin.Logged;
        playfabButton.Active = !hasEmail;
        playfabLogoutButton.Active = hasEmail;
        googleButton.Active = BackEnd.Logged && !BackEnd.IsGoogleLinked;
        googleLogoutButton.Active = BackEnd.Logged && BackEnd.IsGoogleLinked;
        grid.Reposition();
    }

    public void OnPlayButtonClicked() => OnPlayButtonClick?.Invoke();
    public void OnOptionsClicked() => InstancesManager.WindowsManager.CreateWindow(new OptionsWindowStarter())?.View?.Show();

    public void OnPlayfabButtonClicked()
    {
        Analytics.SendEvent("StartUp:Playfab");
        PlayFabLinks.LoginPlayfab(this);
    }

    /// <summary>
    /// Does no Swap of its own: these two buttons change when an event calls Refresh.
    /// </summary>
    public void OnPlayfabLogoutButtonClicked() => AskToLeave("StartUp:PlayfabLogout", BackEnd.PlayfabLogin.Unlink);

    public void OnAppleButtonClicked() => AskToLink("ID_Text_Accounts_AppleLogin", "StartUp:Apple", BackEnd.AppleLogin, appleButton, appleLogoutButton);

    public void OnAppleLogoutButtonClicked() => AskToLeave("StartUp:AppleLogout", () =>
    {
        BackEnd.AppleLogin.UnlinkApple();
        Swap(appleButton, appleLogoutButton);
    });

    public void OnGoogleButtonClicked() => AskToLink("ID_Text_Accounts_GoogleLogin", "StartUp:Google", BackEnd.GooglePlayLogin, googleButton, googleLogoutButton);

    public void OnGoogleLogoutButtonClicked() => AskToLeave("StartUp:GoogleLogout", () =>
    {
        BackEnd.GooglePlayLogin.UnlinkGoogle();
        Swap(googleButton, googleLogoutButton);
    });

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        // Without the controller there is nothing to unsubscribe from, and BackEnd must not be
        // used.
        if (!PlayfabController.IsExists) return;
        BackEnd.OnPlayfabCredentialsLinked -= OnEventToRefresh;
        BackEnd.OnAppleAccountLinked -= OnEventToRefresh;
        BackEnd.OnGoogleAccountLinked -= OnEventToRefresh;
        BackEnd.OnAppleAccountUnLinked -= OnEventToRefresh;
        BackEnd.OnGoogleAccountUnLinked -= OnEventToRefresh;
        BackEnd.OnPlayfabCredentialsUnLinked -= OnEventToRefresh;
    }

    /// <summary>
    /// The result is ignored because Refresh asks the back end what is true now, whether the
    /// attempt succeeded or failed.
    /// </summary>
    private void OnEventToRefresh(bool result) => Refresh();

    /// <summary>
    /// Both buttons of the pair go dark before Link starts, so neither can be pressed while it
    /// runs. A missing button is skipped. Declining only closes the box, with no report sent.
    /// </summary>
    private void AskToLink(string question, string report, BaseLogin login, params SceneObject?[] buttons) => MessageBox.ShowAreYouSure(this, question, bag =>
    {
        bag.MessageBox.Close();
        foreach (var button in buttons) button?.Active = false;
        login.Link();
        Analytics.SendEvent(report);
    }, static bag => bag.MessageBox.Close());

    /// <summary>
    /// The report and the leaving both sit in the callback given to AskToUnlink, so neither happens
    /// by the click alone.
    /// </summary>
    private void AskToLeave(string report, Action leave) => PlayFabLinks.AskToUnlink(this, () =>
    {
        Analytics.SendEvent(report);
        leave();
    });

    /// <summary>
    /// Turns a pair over at once, without waiting for an event; either button may be missing.
    /// </summary>
    private static void Swap(SceneObject? shown, SceneObject? hidden)
    {
        shown?.Active = true;
        hidden?.Active = false;
    }
}

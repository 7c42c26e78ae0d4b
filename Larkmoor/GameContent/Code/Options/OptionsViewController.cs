/*
 * Runs the options window. Init brings the controls in line with the stored options, the screen
 * and the configured pages, and the Change methods write straight into the shared OptionsData,
 * which OnHidden then saves. Codes, mail, links and the deletion of the account are handled by
 * other classes. Answers to codes and to the deletion can arrive after the window has closed, so
 * their callbacks check that it still exists before they use it as a parent or close it.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.StartUp;

namespace Larkmoor.Options;

public sealed class OptionsWindowStarter() : WindowStarter<OptionsViewController>("Options", "OptionsWindow");

/// <summary>A book of three pages: how the game sounds and looks, the player's account, and help.</summary>
public sealed class OptionsViewController : LMViewController
{
    private const float Dimmed = 0.4f;

    /// <summary>How much lower help stands when nothing comes below it.</summary>
    private const float HelpWithoutCommunity = 70;

    public Slider MusicSlider = null!, SoundSlider = null!;
    public Toggle SilenceToggle = null!, FullScreenToggle = null!, PushNotificationToggle = null!;
    public SceneObject PushSettingsButton = null!, PromoCode = null!, processCodeButton = null!;
    public TextInput PromoInput = null!;
    public PlayFabLinks loginController = null!;
    public UITabs tabs = null!;

    /// <summary>Where players meet is a part of the page for help.</summary>
    public SceneObject HelpPage = null!, Community = null!, FacebookButton = null!, InstagramButton = null!, TwitterButton = null!, WikiButton = null!;
    public Grid CommunityGrid = null!;

    private readonly OptionsData optionsData = OptionsData.Instance;

    private static ServiceSettings Pages => ServiceSettings.Current;

    public override void Init()
    {
        base.Init();
        // On only when both are off: with music off and sound on, the switch shows that the game
        // is not silent.
        SilenceToggle.Set(!optionsData.MusicEnabled && !optionsData.SoundEnabled, notify: false);
        PushNotificationToggle.Set(optionsData.NotificationEnabled, notify: false);
        ShowScreen();
        // Screen outlives this window, so WhenDestroyed has to take the handler off again, or it
        // would be called for a destroyed window.
        Screen.Resized += ShowScreen;
        ShowVolumes();
        PromoCode.Active = CurrentGameState.IsExist && !LarkmoorGameSettings.Loading;  // before, there is nobody to get anything
        // Run once by hand so that the button fits the field before anything is typed.
        OnPromocodeInputChanged();
        ShowCommunity();
        loginController.Init(this);
        tabs.Init();
        // The first tab waits for the window's actual size, and SelectFirstTab removes itself so
        // that this happens only once.
        OnActualSizeInit += SelectFirstTab;
    }

    private void SelectFirstTab(ViewController window)
    {
        OnActualSizeInit -= SelectFirstTab;
        tabs.SelectTab(0);
    }

    /// <summary>Saves the options at once, since the program may end without time for that.</summary>
    public override void OnHidden()
    {
        base.OnHidden();
        Preferences.Save();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        Screen.Resized -= ShowScreen;
    }

    /// <summary>Brings the switch for the full screen up to date, since keys and the system's buttons change that as well.</summary>
    private void ShowScreen() => FullScreenToggle.Set(Screen.FullScreen, notify: false);

    private void ShowVolumes()
    {
        Show(MusicSlider, optionsData.MusicEnabled, optionsData.MusicVolume);
        Show(SoundSlider, optionsData.SoundEnabled, optionsData.SoundVolume);

        // What is switched off stands at 0 and keeps its volume for later.
        static void Show(Slider slider, bool on, float volume)
        {
            // Without notice, since a reported 0 could be stored as the volume. Music at 0.6 that
            // is switched off shows 0, and shows 0.6 again when it is switched on.
            slider.Set(on ? volume : 0, notify: false);
            // Without its collider the slider cannot be dragged while its sound is off.
            slider.Get<BoxCollider>()!.Enabled = on;
            slider.Get<UIWidget>()!.Alpha = on ? 1 : Dimmed;
        }
    }

    public void ChangeMusic(float value) => optionsData.MusicVolume = value;
    public void ChangeSound(float value) => optionsData.SoundVolume = value;
    public void ChangeFullScreen(bool on) => optionsData.FullScreen = on;
    public void ChangeNotifications(bool on) => optionsData.NotificationEnabled = on;

    /// <summary>
    /// Sets music and sound together, so a state where only one was on is not restored: after
    /// silence is switched on and off, both are on. The sliders follow through ShowVolumes.
    /// </summary>
    public void ChangeSilence(bool on)
    {
        optionsData.MusicEnabled = optionsData.SoundEnabled = !on;
        ShowVolumes();
    }

    /// <summary>Opens the game's own settings for notices, since a desktop has none for single programs.</summary>
    public void OnPushSettingsClick() => Open(new NotificationChannelsStarter());

    // Codes that give something

    public void OnPromocodeInputChanged() => processCodeButton.Active = PromoInput.Text.Length > 0;

    public void OnEnterPromoClick()
    {
        if (PromoInput.Text.Length == 0 || !NoInternetMessageBox.CheckInternet(this)) return;
        InputHelper.ShowActivityView(this);
        var processor = new PromoCodeProcessor();
        processor.ProcessPromoCode(PromoInput.Text, (code, data) =>
        {
            InputHelper.HideActivityView(this);
            if (data is null)
            {
                // The window may have been closed while the code was checked; the explanation then
                // appears without a parent.
                processor.Explain(this.Exists ? this : null);
                return;
            }
            // Done before the check for the window, so that an accepted code takes effect even if
            // the player has closed the options meanwhile.
            GameController.Instance.ProcessPromoCode(code, data, isManual: true, silent: false);
            if (this.Exists) Close();
        });
    }

    public void OpenPromoWindow() => InstancesManager.WindowsManager.CreateWindow(this, new PromocodeWindowStarter())?.View?.Show();

    // Help

    public void OnReportClick() => Open(new UserReportWindowStarter());
    /// <summary>
    /// With both texts empty the mail holds only the facts about player and device and the closing
    /// text, besides the packed log and save.
    /// </summary>
    public void OnSupportClick() => Mail.SendMailWithLogs("", "", save: true);
    public void OnFacebookClick() => Visit(Pages.FacebookPage, "Facebook");
    public void OnInstagramClick() => Visit(Pages.InstagramPage, "Instagram");
    public void OnTwitterClick() => Visit(Pages.TwitterPage, "Twitter");
    public void OnWikiClick() => Visit(Pages.WikiPage, "Wiki");

    private static void Visit(string page, string target)
    {
        Extensions.OpenURL(page);
        ResourceAnalytics.NewDesignEvent("Community", null, new Dictionary<string, string> { ["Target"] = target });
    }

    /// <summary>
    /// A page with an empty address gets no button, and without a single button the whole block
    /// goes. Help then moves to a height of -70. The grid is laid out after the buttons are
    /// switched, so that it works with their final state.
    /// </summary>
    private void ShowCommunity()
    {
        FacebookButton.Active = Pages.FacebookPage.Length > 0;
        InstagramButton.Active = Pages.InstagramPage.Length > 0;
        TwitterButton.Active = Pages.TwitterPage.Length > 0;
        WikiButton.Active = Pages.WikiPage.Length > 0;
        Community.Active = FacebookButton.Active || InstagramButton.Active || TwitterButton.Active || WikiButton.Active;
        CommunityGrid.Reposition();
        if (!Community.Active) HelpPage.Transform.LocalPosition = new Vector3(0, -HelpWithoutCommunity, 0);
    }

    // The end

    public void OnQuitClick() => QuitGameWindowStarter.CreateWindow();

    /// <summary>
    /// Does nothing without a login, as there is no session whose profile could be deleted.
    /// Otherwise the player has to confirm first; the other answer only closes the question.
    /// </summary>
    public void OnDeleteProfileClick()
    {
        if (!PlayfabController.Instance.Logged) return;
        MessageBox.ShowAreYouSure(this, "ID_Text_Message_DeleteProfile", bag =>
        {
            bag.MessageBox.Close();
            InputHelper.ShowActivityView(this);
            PlayfabController.Instance.DeleteProfile(deleted =>
            {
                InputHelper.HideActivityView(this);
                // Looked up when the answer arrives, not when the question was asked, because the
                // window may have gone in between.
                var parent = this.Exists ? this : null;
                // However that box goes, nobody may play on without an account.
                if (deleted) MessageBox.ShowMessageBox(parent, "ID_Text_Message_ProfileDeleted").OnWindowClosed += static _ => LarkmoorGameSettings.ReloadGame();
                else MessageBox.ShowMessageBox(parent, "ID_Text_Message_ProfileDeleteFailed");
            });
        }, static bag => bag.MessageBox.Close(), useRedColorForLeft: true);
    }

    /// <summary>
    /// Nothing is shown when the manager returns no window or the window has no view.
    /// </summary>
    private void Open(IWindowStarter starter) => InstancesManager.WindowsManager.CreateWindow(this, starter)?.View?.Show();
}

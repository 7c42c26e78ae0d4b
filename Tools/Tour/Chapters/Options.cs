/*
 * Changes the player's name, then goes through the options page by page, registering and logging
 * out on the second and sending a report on the third. Rating and leaving follow from the town.
 * One options window stays open through the three pages, and its instance serves both the login
 * checks and the local Turn, so it must not be closed before the report is sent.
 */
using Larkmoor.Options;

namespace Tour.Chapters;

/// <summary>The options' three pages, an e-mail login that comes and goes, another name, a report, a rating, and the way out.</summary>
internal sealed class Options : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 16, Crystals = 60, MayRate = true };

    protected override void Play()
    {
        Player.Click("the name", static () => MainInterfaceViewController.Instance!.playerName!.SceneObject, done: static () => Sight.Front is PlayerNameViewController);
        var name = See<PlayerNameViewController>("another name");
        name.Input!.Text = "Wren of the Quay";
        Press<PlayerNameViewController>(nameof(PlayerNameViewController.SavePlayerName));
        // The window hides itself once the name is saved, and the options button is pressed only
        // after that.
        Player.Until("the name", () => !name.IsVisible);

        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnOptionsClick));
        var options = See<OptionsViewController>("options");
        Press<OptionsViewController>(nameof(OptionsViewController.OnPushSettingsClick));
        See<NotificationChannelsViewController>("kinds of reminders");
        Close<NotificationChannelsViewController>();
        Turn(1);
        See<OptionsViewController>("account");
        // The login handler sits in PlayFabLinks, whose button is part of the options window, so
        // the window's type is given with another class's method.
        Press<OptionsViewController>(nameof(PlayFabLinks.OnPlayfabLoginClicked));
        // The left button of the question leads on to the registration form.
        Press<MessageBoxViewController>(nameof(MessageBoxViewController.OnButtonLeftClicked));
        var login = See<PlayFabRegistrationViewController>("register");
        (login.email.Text, login.password.Text, login.repeatPassword.Text) = ("wren@example.org", "sevenKeys", "sevenKeys");
        Press<PlayFabRegistrationViewController>(nameof(PlayFabRegistrationViewController.OnRegisterClicked));
        // Both conditions are needed: the logout button tells that the login went through, and the
        // options in front that the form and any message have gone. The logout below is checked in
        // the same way with the login button.
        Player.Until("the login", () => options.loginController.playfabLogoutButton!.ActiveInScene && Sight.Front == options);
        See<OptionsViewController>("logged in");
        Press<OptionsViewController>(nameof(PlayFabLinks.OnPlayfabLogoutClicked));
        Press<MessageBoxViewController>(nameof(MessageBoxViewController.OnButtonLeftClicked));
        Player.Until("the logout", () => options.loginController.playfabButton!.ActiveInScene && Sight.Front == options);

        // Pages count from zero, so 2 is the third tab.
        Turn(2);
        See<OptionsViewController>("help");
        Press<OptionsViewController>(nameof(OptionsViewController.OnReportClick));
        var report = See<UserReportViewController>("a report");
        report.message!.Text = "The clock has stopped.";
        Press<UserReportViewController>(nameof(UserReportViewController.OnSendClicked));
        See<MessageBoxViewController>("thanks");
        Press<MessageBoxViewController>(nameof(MessageBoxViewController.OnButtonCloseClicked));
        Close<OptionsViewController>();

        // Asks for the rating directly. It relies on MayRate in the prepared player, and the next
        // line waits for the window.
        RateMeStarter.ShowIfWanted();
        var rating = See<RateMeViewController>("stars");
        // Stars count from zero, so 4 is the fifth. The rate button becoming enabled shows that
        // the click was taken.
        Player.Click("the fifth star", () => rating.Stars[4].SceneObject, done: () => rating.RateMeButton!.Enabled);
        Player.Wait(1);
        See<RateMeViewController>("five stars");
        Press<RateMeViewController>(nameof(RateMeViewController.OnRateNowClick));

        // The options were closed after the report and are opened anew, as the quit button is on
        // them.
        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnOptionsClick));
        Press<OptionsViewController>(nameof(OptionsViewController.OnQuitClick));
        See<QuitGameWindowController>("leaving");
        // Closing the question instead of confirming it keeps the game running; the options
        // underneath are closed after it.
        Close<QuitGameWindowController>();
        Close<OptionsViewController>();

        // Uses the options variable from the enclosing method, so it can be called only after that
        // has been assigned. The click is done when the tab reports itself active.
        void Turn(int page) => Player.Click("a tab", () => options.tabs.tabs[page].SceneObject, done: () => options.tabs.tabs[page].IsActive);
    }
}

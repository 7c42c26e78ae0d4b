namespace Larkmoor.Tests;

/// <summary>A test with what players do at the start to reach their game by an e-mail address.</summary>
public abstract class AccountTest : GameTest
{
    protected const string Password = "sevenBrassKeys";

    /// <summary>Whose address it is, if nobody else is named.</summary>
    protected const string Ada = "ada";

    private readonly string domain = $"{Guid.NewGuid():N}.org";

    protected static PlayfabController Facade => PlayfabController.Instance;

    protected static PlayButtonViewController? Start => Window<PlayButtonViewController>();

    protected static T? Window<T>() where T : ViewController => !InstancesManager.Initialized ? null : InstancesManager.WindowsManager.VisibleViews.OfType<T>().FirstOrDefault(static w => w.State == ViewController.WindowState.Visible);

    protected T WaitFor<T>() where T : ViewController
    {
        Assert.True(Host.StepUntil(() => Window<T>() is not null, 1000), $"There is no {typeof(T).Name}.");
        return Window<T>()!;
    }

    protected void WaitForMessage(string id) => Assert.True(Host.StepUntil(() => Message == id, 100_000), $"{id} was awaited, {Message} is there.");

    /// <summary>An address that nobody else has on the host.</summary>
    protected string AddressOf(string name) => $"{name}@{domain}";

    protected PlayFabRegistrationViewController SendRegistration(string name = Ada)
    {
        Click(WaitFor<PlayButtonViewController>(), nameof(PlayButtonViewController.OnPlayfabButtonClicked));
        PressLeft();
        var window = WaitFor<PlayFabRegistrationViewController>();
        (window.email.Text, window.password.Text, window.repeatPassword.Text) = (AddressOf(name), Password, Password);
        Host.Step();
        Host.Tap(window.registerButton.SceneObject);
        return window;
    }

    protected void Register(string name = Ada)
    {
        var window = SendRegistration(name);
        Assert.True(Host.StepUntil(() => Facade.playfabLogin.Logged && !window.IsVisible, 1000));
        Host.Step(60);
    }

    /// <summary>Logs in. Whose game has an e-mail login already is not asked whether to make one.</summary>
    protected void LogIn(string name = Ada, string password = Password)
    {
        Click(WaitFor<PlayButtonViewController>(), nameof(PlayButtonViewController.OnPlayfabButtonClicked));
        Host.Step(40);
        if (Message is not null) PressRight();
        LogInByWindow(name, password);
    }

    protected void LogInByWindow(string name = Ada, string password = Password)
    {
        var window = WaitFor<PlayFabLoginViewController>();
        (window.email.Text, window.password.Text) = (AddressOf(name), password);
        Host.Step();
        Host.Tap(window.loginButton.SceneObject);
    }
}

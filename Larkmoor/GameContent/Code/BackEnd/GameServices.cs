using Larkmoor.Services;

namespace Larkmoor;

/// <summary>The platform's game services. A desktop has none: the player picks one of a few accounts that the local services know.</summary>
public static class GameServices
{
    private const string ChosenKey = "GameServicesAccount";

    public static readonly IReadOnlyList<ServicesIdentity> Accounts =
    [
        new("gs-1001", "Robin Fernsby", "robin@players.localhost"),
        new("gs-1002", "Mabel Thistle", "mabel@players.localhost"),
        new("gs-1003", "Otis Wren", "otis@players.localhost"),
    ];

    private static AccountPickerViewController? picker;

    /// <summary>Who is signed in; lasts until signed out, as on a phone.</summary>
    public static ServicesIdentity? Player
    {
        get => Accounts.FirstOrDefault(static a => a.Id == Preferences.Get(ChosenKey, ""));
        private set
        {
            Preferences.Set(ChosenKey, value?.Id ?? "");
            Preferences.Save();
        }
    }

    /// <summary>Makes them ready. Here nothing has to be fetched for that.</summary>
    internal static void Init(Action onComplete) => MainThread.Post(onComplete);

    /// <summary>Lets the player choose an account, unless one is signed in; false when the player would rather not.</summary>
    public static void SignIn(Action<bool> onComplete)
    {
        if (Player is not null)
        {
            MainThread.Post(() => onComplete(true));
            return;
        }
        picker = InstancesManager.WindowsManager.CreateWindow<AccountPickerViewController>(new AccountPickerStarter())?.View;
        if (picker is not { } window)
        {
            onComplete(false);
            return;
        }
        window.OnWindowClosed += _ =>
        {
            picker = null;
            Player = window.Chosen;
            onComplete(window.Chosen is not null);
        };
        window.Show();
    }

    public static void SignOut() => Player = null;

    /// <summary>Takes back an open question, whose answer nobody wants any more.</summary>
    internal static void Leave()
    {
        if (picker.Exists) picker.DestroyWindow(immediate: false);
        picker = null;
    }
}

public sealed class AccountPickerStarter : IWindowStarter
{
    public string GetGroup() => "GameServices";
    public string GetName() => "AccountPicker";
    public void SetupModels(ViewController view) { }
}

/// <summary>Asks which account of the game services is to play. Closing the window chooses none.</summary>
public sealed class AccountPickerViewController : LMViewController
{
    /// <summary>One button for each account.</summary>
    public Button[] Rows = [];

    internal ServicesIdentity? Chosen { get; private set; }

    public override void Init()
    {
        base.Init();
        for (var i = 0; i < Rows.Length; i++)
        {
            var account = GameServices.Accounts[i];
            var texts = new List<UILabel>();
            Rows[i].SceneObject.AllBelow(texts);
            (texts[0].Text, texts[1].Text) = (account.Name, account.Email);
            Rows[i].Clicks.Add(() =>
            {
                Chosen = account;
                Close();
            });
        }
    }
}

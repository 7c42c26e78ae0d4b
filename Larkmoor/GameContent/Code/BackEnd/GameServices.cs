using System.Text;
using Larkmoor.Services;

namespace Larkmoor.BackEnd;

/// <summary>
/// The platform's game services. A desktop has none: each installation has an account of its own, and takes those of other computers by their codes.
/// </summary>
public static class GameServices
{
    private const string FormerKey = "GameServicesAccount";

    private static AccountPickerViewController? picker;

    private static string ChosenKey => ServiceClient.KeyOfHost("GameServicesPlayer");
    private static string AccountsPath => Path.Combine(App.PersistentFolder, "game-accounts");

    /// <summary>Who is signed in at this host; another one may sign the player out meanwhile. Older versions had one note for all, with which each host begins.</summary>
    private static string Chosen
    {
        get => Preferences.Get(ChosenKey, Preferences.Get(FormerKey, ""));
        set
        {
            Preferences.Set(ChosenKey, value);
            Preferences.Save();
        }
    }

    /// <summary>Who is signed in; lasts until signed out, as on a phone.</summary>
    public static GameAccount? Player
    {
        get => Chosen is not { Length: > 0 } chosen ? null
            : FormerIdentity.Ids.Contains(chosen) ? GetAccounts()[0] : GetAccounts().Find(account => account.Email == chosen);
        private set => Chosen = value?.Email ?? "";
    }

    /// <summary>Who was signed in here when all games offered the same three accounts, until that one's game has been found.</summary>
    internal static FormerIdentity? Former => Chosen is var id && FormerIdentity.Ids.Contains(id)
        ? new FormerIdentity(id, LMHelper.GetFirstDeviceID(), LarkmoorSyncAlgorithm.LastServerSaveTime) : null;

    /// <summary>Whether an account's identity is the player who is signed in here.</summary>
    internal static bool IsSignedIn(ServicesIdentity identity) => identity.Id == Former?.Id || identity.Email.Length > 0 && identity.Email == Player?.Email;

    internal static void ForgetFormer()
    {
        if (Former is not null) Player = GetAccounts()[0];
    }

    /// <summary>This installation's own first, made when it is first needed.</summary>
    public static List<GameAccount> GetAccounts()
    {
        var accounts = File.Exists(AccountsPath) ? File.ReadLines(AccountsPath).Select(GameAccount.Read).OfType<GameAccount>().ToList() : [];
        if (accounts.Count > 0) return accounts;
        accounts.Add(GameAccount.Make());
        Save(accounts);
        return accounts;
    }

    /// <summary>Lets another computer's account be chosen here.</summary>
    public static void Add(GameAccount account)
    {
        var accounts = GetAccounts();
        if (accounts.Exists(known => known.Code == account.Code)) return;
        accounts.Add(account);
        Save(accounts);
    }

    private static void Save(List<GameAccount> accounts) =>
        Files.Replace(AccountsPath, file => file.Write(Encoding.ASCII.GetBytes(string.Join('\n', accounts.Select(static a => a.Code)))), ownerOnly: true);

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

public sealed class AccountPickerStarter() : WindowStarter<AccountPickerViewController>("GameServices", "AccountPicker");

/// <summary>
/// Asks which account of the game services is to play. It shows the own one's code, which lets the same account in on another computer, and takes
/// another computer's. Closing the window chooses none.
/// </summary>
public sealed class AccountPickerViewController : LMViewController
{
    public Grid accounts = null!;
    public SceneObject row = null!;
    public TextInput ownCode = null!, otherCode = null!;
    public Button useCode = null!;

    internal GameAccount? Chosen { get; private set; }

    public override void Init()
    {
        base.Init();
        row.Active = false;
        var known = GameServices.GetAccounts();
        known.ForEach(AddRow);
        ownCode.Text = known[0].Code;
        OnCodeChanged();
    }

    private void AddRow(GameAccount account)
    {
        var made = SceneObject.Copy(row, accounts.SceneObject);
        made.Active = true;
        var texts = new List<UILabel>();
        made.AllBelow(texts);
        (texts[0].Text, texts[1].Text) = (account.Name, account.Email);
        made.Get<Button>()!.Clicks.Add(() => Choose(account));
        accounts.Reposition();
    }

    private void Choose(GameAccount account)
    {
        Chosen = account;
        Close();
    }

    /// <summary>Keeps the own code in its field, from which it can be copied, whatever is typed there.</summary>
    public void KeepOwnCode() => ownCode.Text = GameServices.GetAccounts()[0].Code;

    public void OnCodeChanged() => useCode.Enabled = GameAccount.Read(otherCode.Text) is not null;

    public void OnUseCode()
    {
        if (GameAccount.Read(otherCode.Text) is not { } account) return;
        GameServices.Add(account);
        Choose(account);
    }
}

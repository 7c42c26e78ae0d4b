/*
 * Opens the guild's book and runs its pages. GuildStarter checks the connection and picks the
 * first page; GuildView then waits for its size and for the player's guild before InitAfterShow
 * opens that page. From there on TabSwitch closes one GuildTab with DeInit and opens the next with
 * Init, whether a button was pressed or OnGuildChanged reports that the player got or lost a
 * guild. CurrentTab is an index into tabs, and the closing step relies on it.
 */
using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Larkmoor.Social;

namespace Larkmoor.Guilds;

/// <summary>The guild's book.</summary>
public sealed class GuildStarter(GuildView.GuildCategories startTab = GuildView.GuildCategories.Start) : WindowStarter<GuildView>("Guild", "GuildWindow")
{
    protected override void SetUp(GuildView view) => view.CurrentTab = (int)startTab;

    /// <summary>Opens the book; none, and a message instead, while the host cannot be reached.</summary>
    public static GuildView? ShowWindow(GuildView.GuildCategories startTab = GuildView.GuildCategories.Start) => ShowWindow(null, startTab: startTab);

    /// <param name="ignoreWndQueue">At once, whatever waits to be shown.</param>
    public static GuildView? ShowWindow(ViewController? parent, bool ignoreWndQueue = false, GuildView.GuildCategories startTab = GuildView.GuildCategories.Start)
    {
        if (!NoInternetMessageBox.CheckInternet(null) || !PlayfabController.Instance.Logged) return null;
        // An unopened chest moves the default start to the own guild's page, while another page
        // that was asked for is kept. InitAfterShow still goes back to the start if the player has
        // no guild.
        if (startTab == GuildView.GuildCategories.Start && GuildInitTab.UnOpenedBadgesChestsExist()) startTab = GuildView.GuildCategories.MyGuild;
        var window = InstancesManager.WindowsManager.CreateWindow<GuildView>(parent, new GuildStarter(startTab))?.View;
        if (ignoreWndQueue) window?.ShowImpl();
        else window?.Show();
        return window;
    }
}

/// <summary>A page of the guild's book.</summary>
public abstract class GuildTab : MonoBehaviourEx, IInitable
{
    protected static GuildsController Guilds => GuildsController.Instance;
    protected GuildView? Book => this.GetUpwards<GuildView>();

    public virtual void Init() { }

    /// <param name="destroy">The page goes for good; otherwise another one is opened.</param>
    public virtual void DeInit(bool destroy) { }

    /// <summary>
    /// DeInit(true) can follow an earlier DeInit(false) or come for a page that was not opened, so
    /// overrides must bear both.
    /// </summary>
    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        DeInit(true);
    }
}

/// <summary>Everything about guilds, page by page. Who has none sees fewer pages, and where to find or found one.</summary>
public sealed class GuildView : LMViewController
{
    /// <summary>
    /// The numbers are positions in tabs and, but for Start, in buttons, and OnTabClick reads them
    /// from the names of the button objects. Changing one means changing the scene as well.
    /// </summary>
    public enum GuildCategories { Quests = 0, Rating = 1, Members = 2, MyGuild = 3, Chat = 4, Start = 5 }

    private const float SelectorSeconds = 0.25f, PatienceSeconds = 15;

    /// <summary>In the order of <see cref="GuildCategories"/>. The start has no button: it lies behind that of the own guild.</summary>
    public List<SceneObject> tabs = [], buttons = [];
    public SceneObject? selector, joinTab, chatAlert, page;
    public Grid? buttonsGrid;

    /// <summary>What explains the book.</summary>
    public SceneObject? guildsTutorial;

    [NotAuthored] public int CurrentTab = (int)GuildCategories.Start;

    private GuildsTutorial? tutorial;
    /// <summary>
    /// Id of the timer that ends the wait for the guild; -1 while none has been started.
    /// </summary>
    private int patience = -1;

    private static GuildsController Guilds => GuildsController.Instance;
    private static bool HasGuild => Guilds.CurrentGuildData is not null;

    public override void Init()
    {
        base.Init();
        CloseAllChainOnClose = true;
        foreach (var tab in tabs) tab.Active = false;
        joinTab!.Active = false;
        if (!HasGuild) HideButtons();
        UpdateChatAlert();
        OnActualSizeInit += OnSizeKnown;
        Analytics.SendEvent("GuildWindow:Open");
    }

    /// <summary>Opens the first page once the player's guild is known, which all pages need.</summary>
    private void OnSizeKnown(ViewController window)
    {
        OnActualSizeInit -= OnSizeKnown;
        if (Guilds.Inited)
        {
            InitAfterShow();
            return;
        }
        InputHelper.ShowActivityView(this);
        // Attached before the question is sent, so that the answer is not missed. Whichever comes
        // first, the answer or the timer after 15 seconds, calls off the other.
        Guilds.OnGuildsInit += InitAfterShow;
        Guilds.GetMyGuild(null, null);
        patience = Tweens.AfterSeconds(SceneObject, PatienceSeconds, GiveUp).Id;
    }

    private void InitAfterShow()
    {
        Guilds.OnGuildsInit -= InitAfterShow;
        StopTween(ref patience, callOnComplete: false);
        InputHelper.HideActivityView(this);
        if (HasGuild) ShowAllButtons();
        else if (NeedsGuild) CurrentTab = (int)GuildCategories.Start;
        selector!.Transform.LocalPosition = PlaceOf(CurrentTab);
        ShowTab(CurrentTab);
        // Followed from here on, since OnGuildChanged may close the current page and so needs one
        // that is open.
        Guilds.OnGuildChanged += OnGuildChanged;
    }

    /// <summary>Turns the page when the player was dismissed or let in while the book lies open.</summary>
    private void OnGuildChanged()
    {
        ShowButtons(HasGuild);
        // The grid has just placed the buttons anew, so the selector's place is read after
        // ShowButtons.
        selector!.Transform.LocalPosition = PlaceOf(CurrentTab);
        // A player dismissed on Members (2) lands on Start (5). With a guild at hand the same page
        // is closed and opened anew, so that it shows the present guild. Rating and Chat stay as
        // they are.
        if (NeedsGuild) TabSwitch(HasGuild ? CurrentTab : (int)GuildCategories.Start);
        else if (HasGuild && CurrentTab == (int)GuildCategories.Start) ShowOwnGuild();
    }

    /// <summary>Turns to what there is to do, or to a chest that can be opened.</summary>
    public void ShowOwnGuild() => TabSwitch((int)(QuestSetController.Instance.CurrentQuestSet is null || GuildInitTab.UnOpenedBadgesChestsExist() ? GuildCategories.MyGuild : GuildCategories.Quests));

    private bool NeedsGuild => (GuildCategories)CurrentTab is GuildCategories.Quests or GuildCategories.Members or GuildCategories.MyGuild;

    private void GiveUp()
    {
        // A late answer would otherwise open a page behind the message.
        Guilds.OnGuildsInit -= InitAfterShow;
        InputHelper.HideActivityView(this);
        Fail(this);
    }

    /// <summary>Says that the host did not answer, and closes the window.</summary>
    internal static void Fail(ViewController window) => MessageBox.ShowMessageBox(window, "ID_Text_Guild_NoAnswer", bag =>
    {
        bag.MessageBox.Close();
        if (window.Exists) window.Close();
    }, "ID_Text_MessageBox_OK", MessageBoxViewController.BackButtonActionSource.First);

    public override void OnShown()
    {
        base.OnShown();
        if (Guilds.HasUnseenMessages) InstancesManager.WindowsManager.CreateWindow(this, new MessagesWindowStarter(Guilds.GetMessages()))?.View?.Show();
    }

    /// <summary>
    /// Start (5) has no button of its own and gives that of MyGuild (3), so highlight and selector
    /// both land there.
    /// </summary>
    private SceneObject ButtonOf(int numTab) => buttons[numTab == (int)GuildCategories.Start ? (int)GuildCategories.MyGuild : numTab];
    private Vector3 PlaceOf(int numTab) => ButtonOf(numTab).Transform.LocalPosition;

    public void ShowTab(int numTab)
    {
        foreach (var button in buttons) TabName.Show(button.GetBelow<UILabel>(inactive: true)!, button == ButtonOf(numTab));
        tabs[numTab].Active = true;
        tabs[numTab].Get<GuildTab>()!.Init();
        Analytics.SendEvent("GuildWindow:Select", ("section_name", tabs[numTab].Name));
    }

    public void TabSwitch(int numTab)
    {
        // HideTab works on CurrentTab, so it has to run before the new number is set. Giving the
        // current number closes the page and opens it afresh.
        HideTab();
        CurrentTab = numTab;
        MoveSelector(numTab);
        ShowTab(numTab);
    }

    public void ShowInitialTab() => TabSwitch((int)GuildCategories.Start);

    private void HideTab()
    {
        tabs[CurrentTab].Active = false;
        tabs[CurrentTab].Get<GuildTab>()!.DeInit(false);
    }

    public void MoveSelector(int numTab) => Tweens.MoveLocal(selector!, PlaceOf(numTab), SelectorSeconds);

    /// <summary>Hides the tabs that only members of a guild have.</summary>
    public void HideButtons()
    {
        ShowButtons(false);
        selector!.Transform.LocalPosition = PlaceOf((int)GuildCategories.MyGuild);
    }

    public void ShowAllButtons() => ShowButtons(true);

    private void ShowButtons(bool all)
    {
        buttons[(int)GuildCategories.Quests].Active = buttons[(int)GuildCategories.Members].Active = all;
        buttonsGrid!.Reposition();
    }

    public void UpdateChatAlert() => chatAlert!.Active = RealtimeChatController.Instance.HasNewMessages;

    public void OnTabClick(Button button)
    {
        var numTab = int.Parse(button.SceneObject.Name);
        if (!HasGuild && numTab is (int)GuildCategories.Quests or (int)GuildCategories.Members) return;
        // Turned into Start before the comparison below, so that pressing this button on the start
        // page does nothing.
        if (!HasGuild && numTab == (int)GuildCategories.MyGuild) numTab = (int)GuildCategories.Start;
        if (numTab == CurrentTab) return;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "page");
        TabSwitch(numTab);
    }

    public void OnTutorialClick()
    {
        tutorial = SceneObject.Copy(guildsTutorial!, SceneObject).Get<GuildsTutorial>()!;
        tutorial.OnHide += () => tutorial = null;
        tutorial.Show(page);
    }

    public override void OnBackButton()
    {
        // The first press puts the tutorial away and leaves the book open; the next one goes to
        // the window itself.
        if (tutorial.Exists) tutorial.Hide();
        else base.OnBackButton();
    }

    public override void CloseSingle()
    {
        if (tutorial.Exists) tutorial.Hide();
        base.CloseSingle();
    }

    protected override void WhenDestroyed()
    {
        // The controller can be gone before the window, for instance when the game ends, and
        // Instance is not touched then.
        if (GuildsController.IsExists)
        {
            Guilds.OnGuildsInit -= InitAfterShow;
            Guilds.OnGuildChanged -= OnGuildChanged;
        }
        if (AvatarsController.IsExists) AvatarsController.Instance.CleanUpDelayed();
        base.WhenDestroyed();
    }
}

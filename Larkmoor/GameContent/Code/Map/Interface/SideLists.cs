/*
 * Fills the lists of things that run out, and runs the amulets' pads from start to end.
 * TimerItemsList passes Init and Show on to the lists it has. AmuletsList copies a template for
 * each modifier and remembers which pad belongs to which. From then on an AmuletPadItem follows
 * its modifier's timer events; when the time is over it fades, reports itself through
 * OnAmuletPadDestroyed, and the list forgets it.
 */
using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.Models;
using Larkmoor.Quests;

namespace Larkmoor.Map;

/// <summary>Something that ends with time. Names sort the pads: the most urgent stand first.</summary>
public abstract class MainInterfaceScrollPadItem : MonoBehaviourEx
{
    /// <summary>
    /// Compared as text at the start of a name, these decide the order before the rest does:
    /// "0_Zeal" comes before "1_Apple".
    /// </summary>
    protected const string TopMost = "0", Normal = "1", Low = "2";

    public virtual string Priority => Normal;
    public string NamePrefix => $"{Priority}_";

    public void SetName(string newName) => SceneObject.Name = NamePrefix + newName;

    /// <param name="atStart">The town has just been entered.</param>
    public virtual bool Show(bool atStart) => false;
    public virtual void Hide(Action? onHidden) { }
}

/// <summary>Everything at the right edge that runs out.</summary>
public sealed class TimerItemsList : MonoBehaviourEx
{
    public ScrollView? scroll;
    public Grid? grid;
    public AmuletsList? amuletsList;
    public QuestsList? questsList;
    public CampaignQuestsList? squirrelQuestsList, snowballQuestsList;
    public OwlQuestsList? owlQuestsList;
    public RoadQuestsList? roadQuestsList;
    public OffersList? offersList;

    /// <summary>
    /// The amulets are left out, since Show sets them up through InitAmulets.
    /// </summary>
    public void Init()
    {
        questsList?.Init();
        squirrelQuestsList?.Init();
        snowballQuestsList?.Init();
        owlQuestsList?.Init();
        roadQuestsList?.Init();
        offersList?.Init();
    }

    public void Show()
    {
        amuletsList?.InitAmulets();
        questsList?.Show();
        squirrelQuestsList?.Show();
        snowballQuestsList?.Show();
        owlQuestsList?.Show();
        roadQuestsList?.Show();
        offersList?.Show();
    }

    public void ShowQuestWindows() => questsList?.ShowQuestWindows();
}

/// <summary>The amulets that work, with their times.</summary>
public sealed class AmuletsList : MonoBehaviourEx
{
    public ScrollView? scroll;
    public Grid? grid;
    public UIWidget? amuletTemplate;

    /// <summary>
    /// The key is the pad's scene object, because that is what OnAmuletPadDestroyed hands back. A
    /// pad stays in here while it fades.
    /// </summary>
    private readonly Dictionary<SceneObject, PlayerInfoModifiers.Modifier> amuletsAliases = [];
    private bool initialized;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        amuletTemplate!.SceneObject.Active = false;
    }

    public void InitAmulets()
    {
        // TimerItemsList.Show may come again; without this the amulets would get second pads and
        // the event a second handler.
        if (initialized) return;
        initialized = true;
        foreach (var modifier in PlayerController.Instance.Modifiers.modifiers) Add(modifier, true);
        PlayerController.Instance.Modifiers.OnAmuletAdded += OnAmuletAdded;
        // Arranges once more in the next frame, and for the first time if no amulet was there to
        // add.
        Tweens.AfterFrames(SceneObject, 1, Arrange);
    }

    // Its icon comes with the amulet, which flies there.
    private void OnAmuletAdded(PlayerInfoModifiers.Modifier modifier) => Add(modifier, !DropController.Instance.Initialized);

    /// <summary>
    /// Without show, the pad fades in with its time but its amulet picture stays transparent until
    /// somebody calls the pad's Show.
    /// </summary>
    private void Add(PlayerInfoModifiers.Modifier modifier, bool show)
    {
        var made = SceneObject.Copy(amuletTemplate!.SceneObject, grid!.SceneObject);
        // The template is inactive, so the copy is switched on. Sibling index 0 then puts it
        // before the older pads.
        made.Active = true;
        (made.Transform.LocalScale, made.Transform.LocalPosition, made.Transform.SiblingIndex) = (Vector3.One, Vector3.Zero, 0);
        var pad = made.Get<AmuletPadItem>()!;
        // Init comes before Show, because it makes the picture transparent and would hide again
        // what Show has revealed.
        pad.Init(modifier);
        pad.OnAmuletPadDestroyed += OnPadDestroyed;
        if (show) pad.Show(true);
        amuletsAliases[made] = modifier;
        Arrange();
    }

    private void OnPadDestroyed(SceneObject pad)
    {
        amuletsAliases.Remove(pad);
        // Only the grid closes the gap. The scroll position stays where the player has it, unlike
        // in Arrange.
        grid!.Reposition();
    }

    private void Arrange()
    {
        scroll?.ResetPosition();
        grid!.Reposition();
    }

    /// <summary>The pad of an amulet that works, not one that fades since its time is over.</summary>
    public AmuletPadItem? GetAmuletPadItem(string amuletName)
    {
        // An amulet that is used again while its old pad still fades has two entries with one
        // name. The check against the working modifiers picks the new one.
        foreach (var (pad, modifier) in amuletsAliases)
            if (modifier.AmuletName == amuletName && PlayerController.Instance.Modifiers.modifiers.Contains(modifier)) return pad.Get<AmuletPadItem>();
        return null;
    }

    protected override void WhenDestroyed()
    {
        amuletsAliases.Clear();
        // The player controller may be gone first. The pads take their own handlers off the
        // modifiers.
        if (PlayerController.IsExists) PlayerController.Instance.Modifiers.OnAmuletAdded -= OnAmuletAdded;
        base.WhenDestroyed();
    }
}

/// <summary>An amulet that works: how long it still does.</summary>
public sealed class AmuletPadItem : MainInterfaceScrollPadItem
{
    private const float FadeSeconds = 0.5f;

    public UISprite? amulet;
    public ProgressBar? progress;
    public UILabel? time;
    public InventoryWindowLauncher? itemInfoLauncher;

    public event Action<SceneObject>? OnAmuletPadDestroyed;

    /// <summary>
    /// Kept so that Forget can unsubscribe; null until Init.
    /// </summary>
    private PlayerInfoModifiers.Modifier? amuletMod;

    public override string Priority => TopMost;

    /// <summary>Its picture has come.</summary>
    public bool isVisible { get; private set; }

    public void Init(PlayerInfoModifiers.Modifier modifier)
    {
        amuletMod = modifier;
        // Two transparencies are at work: the whole pad fades in at the end of Init, while the
        // amulet picture inside it waits for Show.
        UIWidget!.Alpha = 0;
        modifier.OnTimerTick += ShowTime;
        modifier.OnTimerFinished += OnTimerFinished;
        amulet!.Alpha = 0;
        // A modifier without a model gets no name, picture or launcher, but its time is still
        // shown.
        if (modifier.Model is { } shown)
        {
            SetName(shown.Name);
            (amulet.Atlas, amulet.SpriteName) = (shown.Atlas, shown.SpriteName);
            itemInfoLauncher?.Init(shown, null, null, 0, false);
        }
        // Writes the time now, or the label would keep the template's text until the first tick.
        ShowTime(modifier);
        Tweens.Alpha(UIWidget, 1, FadeSeconds);
    }

    private void ShowTime(PlayerInfoModifiers.Modifier modifier)
    {
        // Without a life timer the bar and the label stay as they are.
        if (modifier.LifeTimer is not { } life) return;
        if (progress is not null) progress.Value = life.InvProgress;
        time!.Text = LMHelper.GetRemainingTimeStringDays(life);
    }

    public void Show() => Show(false);

    public override bool Show(bool atStart)
    {
        amulet!.Alpha = 1;
        itemInfoLauncher?.UpdateButton();  // which has met the picture while that was hidden
        // Sets isVisible and returns true with it, whatever atStart is.
        return isVisible = true;
    }

    private void OnTimerFinished(PlayerInfoModifiers.Modifier modifier)
    {
        // Unsubscribes before the fade, so no further tick changes a pad that is on its way out.
        Forget();
        Tweens.Alpha(UIWidget!, 0, FadeSeconds).OnDone(() =>
        {
            SceneObject.Active = false;
            // The list is told while the scene object still exists, as it needs it as the key to
            // remove.
            OnAmuletPadDestroyed?.Invoke(SceneObject);
            SceneObject.DestroyLater();
        });
    }

    /// <summary>
    /// May run twice, at the timer's end and at destruction: taking off a handler that is already
    /// gone does nothing.
    /// </summary>
    private void Forget()
    {
        if (amuletMod is null) return;
        amuletMod.OnTimerTick -= ShowTime;
        amuletMod.OnTimerFinished -= OnTimerFinished;
    }

    protected override void WhenDestroyed()
    {
        Forget();
        base.WhenDestroyed();
    }
}

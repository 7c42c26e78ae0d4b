/*
 * Shows the monsters from the quest history on two pages that fade into one another: the types,
 * and the monsters of a chosen type. MonsterSummonWindowStarter hands over a target, Init collects
 * the models and builds the type page, and Open picks the page to start with once the window has
 * its size. A click on a MonsterTypeItem goes through MonsterTypesList to OnTypeSelected, which
 * swaps the pages, and MonstersList returns through OnBackFromMonstersList. Types are compared by
 * their full path.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <param name="target">The monster at which the window opens.</param>
public sealed class MonsterSummonWindowStarter(NPCModel? target) : WindowStarter<MonsterSummonViewController>("MonsterSummon", "MonsterSummonWindow")
{
    protected override void SetUp(MonsterSummonViewController view) => view.focusedNPC = target;

    public static MonsterSummonViewController? ShowSummonWindow(ViewController? parent, NPCModel? target)
    {
        var window = InstancesManager.WindowsManager.CreateWindow<MonsterSummonViewController>(parent, new MonsterSummonWindowStarter(target))?.View;
        window?.Show();
        return window;
    }
}

/// <summary>The portal's keeper shows whom quests have brought to the town before, and calls them back.</summary>
public sealed class MonsterSummonViewController : LMViewController
{
    private const string Keeper = "PortalKeeper";

    public Transform? keeperRoot;
    public MonsterTypesList? monsterTypesList;
    public MonstersList? monstersList;

    [NotAuthored] public NPCModel? focusedNPC;
    private AssetLoad<SceneObject>? keeper;
    private List<NPCModel> models = [];

    public int SummoningCount => models.Count(static monster => monster.IsSummonInProgress);
    public bool IsSummoningInProgress => SummoningCount > 0;

    public override void Init()
    {
        base.Init();
        // Entries of the history for which no NPCModel is found drop out here, so models holds no
        // null.
        models = [.. GameController.Instance.QuestMonstersHistory.Select(CurrentGameState.Instance.GetModel<NPCModel>).OfType<NPCModel>()];
        monsterTypesList!.Init(this, models);
        monstersList!.SceneObject.Active = false;
        OnActualSizeInit += Open;
        keeper = Assets.FromAddress<SceneObject>(Keeper);
        keeper.Completed += load =>
        {
            if (load is { Valid: true, Result: { } template }) SceneObject.Copy(template, keeperRoot!.SceneObject).SetSceneLayerRecursively();
        };
    }

    private void Open(ViewController window)
    {
        // Unsubscribes first, so that a later size event does not throw the player back to the
        // starting page.
        OnActualSizeInit -= Open;
        // The target goes before a summoning in progress; with neither, or without a type, the
        // type page opens.
        if ((focusedNPC ?? GetSummoningMonster())?.TypeModel is { } type) OnTypeSelected(type);
        else monsterTypesList!.Show();
    }

    /// <summary>The monsters that are on their way, by the share of their time that is left, the smallest first.</summary>
    public List<NPCModel> GetAllSummoningMonsters() =>
        [.. from monster in models let timer = monster.GetLinkedTimer(monster.SummonTimerName) where timer is not null orderby timer.Progress select monster];

    /// <summary>
    /// Takes the end of the ascending list: with Progress at 0.2 and 0.7 it is the one at 0.7. Null
    /// if no summon timer is linked.
    /// </summary>
    public NPCModel? GetSummoningMonster() => GetAllSummoningMonsters().LastOrDefault();

    public void OnTypeSelected(NPCTypeModel type)
    {
        monsterTypesList!.Hide();
        var ofType = models.FindAll(monster => monster.TypeModel?.GetFullPath() == type.GetFullPath());
        // MonstersList.Show reads monsters[0], so an empty list must not reach it; the type page
        // returns instead.
        if (ofType.Count > 0) monstersList!.Show(this, ofType, focusedNPC);
        else monsterTypesList.Show();
        // The target counts once; a type chosen later by hand should not point at it again.
        focusedNPC = null;
    }

    /// <summary>Shows whom everybody waits for.</summary>
    public void ShowSummoningItem()
    {
        if (GetSummoningMonster() is { TypeModel: { } type }) OnTypeSelected(type);
    }

    public void OnBackFromMonstersList() => monsterTypesList!.Show();

    protected override void WhenDestroyed()
    {
        // The load is held until the window goes, since the copy made from its template stands
        // there.
        keeper?.Release();
        base.WhenDestroyed();
    }
}

/// <summary>One of the two pages of the window, which fade into one another. While they do, nothing can be pressed.</summary>
public abstract class SummonPage : MonoBehaviourEx
{
    private const float FadeSeconds = 0.15f;

    public SceneObject? inputBlock;
    /// <summary>
    /// One id serves both directions, so a page called back while it fades out replaces that fade,
    /// whose end would switch the page off.
    /// </summary>
    private int fade = -1;

    protected void Appear()
    {
        SceneObject.Active = true;
        inputBlock?.Active = true;
        StopAndPlayTween(ref fade, false, () => Tweens.Value(SceneObject, 0f, 1f, FadeSeconds, ShowAlpha).OnDone(() => inputBlock?.Active = false));
    }

    public void Hide()
    {
        // A hidden page has nothing to fade, and OnTypeSelected calls this also when the type page
        // is already away.
        if (!SceneObject.Active) return;
        inputBlock?.Active = true;
        StopAndPlayTween(ref fade, false, () => Tweens.Value(SceneObject, 1f, 0f, FadeSeconds, ShowAlpha).OnDone(() => SceneObject.Active = false));
    }

    private void ShowAlpha(float alpha) => UIPanel!.Alpha = alpha;
}

/// <summary>The kinds of monsters; those that the player has not met are black shapes.</summary>
public sealed class MonsterTypesList : SummonPage
{
    public Grid? grid;
    public MonsterTypeItem? template;

    private MonsterSummonViewController? host;

    public void Init(MonsterSummonViewController window, List<NPCModel> monsters)
    {
        host = window;
        template!.SceneObject.Active = false;
        foreach (var type in CurrentGameState.Instance.GetAllModelsInGroup<NPCTypeModel>("NPC.Enemies"))
        {
            var item = SceneObject.Copy(template.SceneObject, grid!.SceneObject).Get<MonsterTypeItem>()!;
            item.SceneObject.Active = true;
            item.Transform.LocalScale = Vector3.One;
            // A type is locked when no monster of the history has it.
            item.Init(type, !monsters.Exists(monster => monster.TypeModel?.GetFullPath() == type.GetFullPath()), this);
        }
        grid!.Reposition();
    }

    public void Show() => Appear();
    public void OnTypeClicked(NPCTypeModel type) => host!.OnTypeSelected(type);
}

public sealed class MonsterTypeItem : MonoBehaviourEx
{
    private const string Unknown = "?", InTheStreet = "-right-1";
    private const float ShapeScale = 1.25f;

    public UISprite? icon;
    public UILabel? itemName;

    /// <summary>Monsters as they hop through the town, with nothing behind them: black, they are shadows of strangers.</summary>
    public SpriteCollection? shapes;

    private NPCTypeModel? typeModel;
    private MonsterTypesList? host;
    private bool empty;

    public void Init(NPCTypeModel type, bool locked, MonsterTypesList list)
    {
        (typeModel, host, empty) = (type, list, locked);
        icon!.SpriteName = type.Face;
        // A locked type replaces the face set just before with one from shapes, named Face plus
        // "-right-1" and a quarter larger.
        if (locked) (icon.Atlas, icon.SpriteName, icon.Transform.LocalScale) = (shapes, $"{type.Face}{InTheStreet}", new Vector3(ShapeScale));
        icon.Color = locked ? Color.Black : Color.White;
        itemName!.Text = locked ? Unknown : LocalizationManager.GetLocalizedStringUseID(type.GetFullPath());
        if (locked) ColliderWorker.UnActivateCollider(SceneObject);
    }

    public void OnItemClicked()
    {
        // A second bar besides the collider that Init switches off for locked types.
        if (!empty) host!.OnTypeClicked(typeModel!);
    }
}

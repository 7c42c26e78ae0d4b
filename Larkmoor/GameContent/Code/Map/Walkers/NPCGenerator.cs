using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>Keeps the player's monsters, brings them and the citizens into the streets, and summons new ones.</summary>
public sealed class NPCGenerator : BaseLogicController
{
    private const string CitizenAsset = LoadableResources.Citizen;

    private static NPCGenerator? instance;

    public static NPCGenerator Instance => instance ??= new NPCGenerator();
    public static bool IsExists => instance is not null;

    /// <summary>A monster stands in the street.</summary>
    public event Action<NPCModel, NPCData.NPCState>? OnAddMonster;

    public readonly NPCData npcData = CurrentGameState.Instance.GenericDataStorage.GetSafeData(NPCData.DataTypeName, static () => new NPCData());

    private readonly NPCGeneratorSettingsModel settings =
        CurrentGameState.Instance.GetModel<NPCGeneratorSettingsModel>(NPCGeneratorSettingsModel.Path) ?? new NPCGeneratorSettingsModel();
    private bool summonsTaken;

    public int MaxMonstersCount => settings.MaxMonstersCount;
    public IReadOnlyList<NPCModel> AllMonsters { get; } = CurrentGameState.Instance.GetAllModelsInGroup<NPCModel>("NPC.Enemies");

    // Nobody is made outside the town, or while it is torn down or built.
    private static bool CanMake => GameController.GameStage == GameController.GameStageType.Map && IsSceneReady;
    internal static bool IsSceneReady => LevelsManager.levelLoadingState != LevelsManager.LoadingState.LevelPhysicallyLoading;

    private NPCGenerator()
    {
        npcData.NPCList.RemoveAll(static state => ModelOf(state) is null);
        foreach (var item in npcData.NPCList.SelectMany(static state => (state.ItemsReward ?? []).Concat(state.AdditionalItemsReward ?? [])))
            item.SetLinkedModel(CurrentGameState.Instance.GetModel(item.GetLinkPath()));
    }

    private static NPCModel? ModelOf(NPCData.NPCState state) => ModelAt(state.NPCPath);
    private static NPCModel? ModelAt(string path) => CurrentGameState.Instance.GetModel<NPCModel>(path);

    /// <summary>Puts monsters, citizens and friends into the town that has been entered.</summary>
    public void Init()
    {
        foreach (var state in npcData.NPCList.ToArray()) LoadMonster(state);
        npcData.CleanUp();
        foreach (var look in settings.GetCitizens()) CreateNewCitizen(look);
        FriendCitizensGenerator.Instance.Init();
    }

    private void LoadMonster(NPCData.NPCState state)
    {
        if (state.MonsterState is Monster.State.ShouldBeRemoved or Monster.State.WaitingForSummon || !CanMake || ModelOf(state) is not { } model) return;
        var isOver = state.IsLeaving || state.LifeTimerLink is { } life && TimersController.Instance.GetTimer(life.TimerName) is null;
        if (isOver && state.MonsterState != Monster.State.UnderAttack)
        {
            // Its time ran out while the player was away or fought it.
            (state.LifeTimerLink, state.MonsterState) = (null, Monster.State.ShouldBeRemoved);
            return;
        }
        Make(model.AssetNameMap, (made, handle) =>
        {
            if (!state.IsAlive || IsPlaced(state)) return false;
            Place(made(), model, state, handle);
            return true;
        });
    }

    /// <summary>Whether a monster has its figure already: a summons may end while the town is still being filled.</summary>
    private static bool IsPlaced(NPCData.NPCState state) => MapController.Instance.Monsters.Exists(monster => monster.Data == state);

    /// <summary>Loads a figure's template. Whoever does not take it, or comes too late for the town, lets it go again.</summary>
    internal static void Make(string asset, Func<Func<SceneObject>, AssetLoad<SceneObject>, bool> take, Action? missing = null)
    {
        Assets.FromAddress<SceneObject>(asset).Completed += handle =>
        {
            if (handle is not { Valid: true, Result: { } template })
            {
                Log.Info($"{asset} is missing.");
                missing?.Invoke();
            }
            else if (IsometricController.Instance?.NPCGroup is not { } group || !IsSceneReady || !take(() => SceneObject.Copy(template, group), handle)) handle.Release();
        };
    }

    /// <summary>Sends monsters away, except for whoever still owes the player something: the one that is being fought, and those that are beaten. They go then by themselves.</summary>
    public void SendAway(Predicate<NPCData.NPCState> who)
    {
        foreach (var state in npcData.NPCList.FindAll(who))
            if (MapController.IsExists && MapController.Instance.IsFought(state)) state.IsLeaving = true;
            else if (state.MonsterState != Monster.State.UnderAttack) state.MonsterState = Monster.State.ShouldBeRemoved;
        npcData.CleanUp();
        if (GameController.IsSimulation) return;
        foreach (var monster in MapController.Instance.Monsters.FindAll(static monster => monster.Data!.MonsterState == Monster.State.ShouldBeRemoved)) monster.RemoveImmediate();
    }

    private Monster Place(SceneObject figure, NPCModel model, NPCData.NPCState state, AssetLoad<SceneObject> handle)
    {
        var monster = figure.Get<Monster>()!;
        monster.Init(model, state, handle);
        OnAddMonster?.Invoke(model, state);
        return monster;
    }

    public NPCData.NPCState CreateNewState(NPCModel model, string name)
    {
        var state = new NPCData.NPCState { NPCPath = model.GetFullPath(), NPCName = name };
        npcData.AddState(state);
        return state;
    }

    /// <summary>None when there is no such kind.</summary>
    public NPCData.NPCState? CreateNewState(string modelPath, string name) => ModelAt(modelPath) is { } model ? CreateNewState(model, name) : null;

    /// <param name="onComplete">Gets none when the figure is missing; never called outside the town, where the monster waits for the next visit.</param>
    public NPCData.NPCState CreateNewMonster(NPCModel model, string name, Action<Monster?>? onComplete) => CreateNewMonster(CreateNewState(model, name), onComplete);

    /// <inheritdoc cref="CreateNewMonster(NPCModel, string, Action{Monster?}?)"/>
    public NPCData.NPCState? CreateNewMonster(string modelPath, string name, Action<Monster?>? onComplete) =>
        CreateNewState(modelPath, name) is { } state ? CreateNewMonster(state, onComplete) : null;

    public NPCData.NPCState CreateNewMonster(NPCData.NPCState state, Action<Monster?>? onComplete)
    {
        if (!CanMake || ModelOf(state) is not { } model) return state;
        Make(model.AssetNameMap, (made, handle) =>
        {
            if (IsPlaced(state))
            {
                onComplete?.Invoke(MapController.Instance.Monsters.Find(placed => placed.Data == state));
                return false;
            }
            var monster = Place(made(), model, state, handle);
            if (model.LifeTime > 0) StartLife(monster, model, state);
            onComplete?.Invoke(monster);
            return true;
        }, () => onComplete?.Invoke(null));
        return state;
    }

    private static void StartLife(Monster monster, NPCModel model, NPCData.NPCState state)
    {
        model.AddLinkedTimer(state.LifeTimerLink = new Timer(monster.GetLifeTimerName(), model.LifeTime).Start());
        monster.InitLifeTimer();
    }

    private static void CreateNewCitizen(string look)
    {
        if (!IsSceneReady) return;
        Make(CitizenAsset, (made, handle) =>
        {
            var citizen = made();
            citizen.Name = look;
            citizen.Get<Citizen>()!.Init(new NPCModel(look), null, handle);
            return true;
        });
    }

    /// <summary>Calls a monster, which takes its time. None when there are too many, or one of its kind is on its way.</summary>
    public Timer? SummonMonster(NPCModel model)
    {
        if (GetAliveMonstersCount() >= MaxMonstersCount)
        {
            MessageBox.ShowMessageBox(null, "ID_Text_Message_MaxMonsters");
            return null;
        }
        if (model.IsSummonInProgress) return null;  // a second timer of that name would leave a record that nothing ends
        Log.Info($"Start summoning timer for: {model.GetFullPath()}");
        var level = model.GetCurLevel() ?? settings.MonstersLevels[0];
        var state = CreateNewState(model, "");
        state.MonsterState = Monster.State.WaitingForSummon;
        var summon = new Timer(model.SummonTimerName, GlobalModifiers.SummonTime(level.SummonTime));
        summon.OnTimerFinished += _ => Summon_OnTimerFinished(state);
        model.AddLinkedTimer(summon.Start());
        return summon;
    }

    /// <summary>Takes up the summons that went on while the game was closed; only the first call does anything.</summary>
    public void CheckSummon()
    {
        if (summonsTaken) return;
        summonsTaken = true;
        foreach (var state in npcData.NPCList.FindAll(static s => s.MonsterState == Monster.State.WaitingForSummon))
        {
            if (TimersController.Instance.GetTimer(ModelOf(state)!.SummonTimerName) is { } running) running.OnTimerFinished += _ => Summon_OnTimerFinished(state);
            else CreateSummonedMonster(state);
        }
    }

    private void Summon_OnTimerFinished(NPCData.NPCState state)
    {
        Log.Info($"Finished summoning timer for: {state.NPCPath}");
        CreateSummonedMonster(state);
    }

    private void CreateSummonedMonster(NPCData.NPCState state)
    {
        state.MonsterState = Monster.State.Idle;
        CreateNewMonster(state, static monster =>
        {
            if (!Lead.IsUnderWay) MapController.Instance.ShowNPC(monster);  // who goes somewhere is not led elsewhere
        });
        GameController.Instance.Notify(ModelOf(state), GameController.EventType.MonsterSummoned);
    }

    /// <summary>The first of a kind, alive or not.</summary>
    public NPCData.NPCState? GetData(string path, string name = "") => npcData.NPCList.Find(s => s.NPCPath == path && (name.Length == 0 || s.NPCName == name));

    /// <summary>The first living monster of a kind.</summary>
    /// <param name="npcName">Empty for any name.</param>
    /// <param name="id">-1 for any.</param>
    public NPCData.NPCState? GetAliveData(string npcPath, string npcName, int id = -1) =>
        npcData.NPCList.Find(n => n.IsAlive && n.NPCPath == npcPath && (npcName.Length == 0 || n.NPCName == npcName) && (id == -1 || n.ID == id));

    /// <summary>All living monsters of a kind, in the order in which they came.</summary>
    public List<NPCData.NPCState> GetAliveData(string npcPath) => npcData.NPCList.FindAll(n => n.IsAlive && n.NPCPath == npcPath);

    public int GetAliveMonstersCount() => npcData.NPCList.Count(static s => s.IsAlive);
    public void KillMonster(NPCModel model) => npcData.KillNPC(model.GetFullPath());
    public NPCData.KillStat GetMonsterKillCount(NPCModel model) => npcData.GetMonsterKillCount(model.GetFullPath());
    public int GetAllMonsterKillsCount() => npcData.GetAllMonsterKillsCount();

    /// <summary>Lets go of the game's listeners; the monsters stay in the save.</summary>
    protected override void InternalDispose()
    {
        OnAddMonster = null;
        instance = null;
    }
}

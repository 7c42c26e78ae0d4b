using Larkmoor.Economy;
using Larkmoor.Models;
using Newtonsoft.Json;

namespace Larkmoor.Quests;

public sealed partial class QuestModel
{
    /// <summary>What a player has done of a quest: a node of the story's graph. It becomes available when all quests before it are dismissed.</summary>
    [JsonObject(MemberSerialization.OptIn)]
    public sealed partial class QuestData : IObserver
    {
        /// <summary>The quest lives, and whether all it asks for was done already.</summary>
        public static event Action<QuestData, bool>? OnQuestActivated;
        public static event Action<QuestData>? OnQuestFirstTimeRegistered;

        /// <summary>Whether it was completed, the quest and its design; without a design it was only put back.</summary>
        public static event Action<bool, QuestData, QuestModel?>? OnQuestDismissed;

        private const float SecondsAnHour = 3600;

        // Quests that become available while another one is being registered wait for their turn.
        private static bool insideRegistration;
        private static readonly Queue<QuestData> registrationQueue = [];

        [JsonProperty] public string Name = "";

        /// <summary>Tells what the player had done if a later story has no such quest.</summary>
        [JsonProperty] public List<string> ParentNames = [];
        [JsonProperty] public QuestState State;

        /// <summary>The player has read the start text.</summary>
        [JsonProperty] public bool StartMessageWasShown;

        /// <summary>For each condition, whether the player has seen that it holds.</summary>
        [JsonProperty] public bool[] ConditionCompleteWasShown = [];
        [JsonProperty] public bool QuestChainRewardReceived;

        /// <summary>The paths of what it asks for and the player has had: that may be spent by now. None until there is one.</summary>
        [JsonProperty] private List<string>? found;

        [JsonIgnore] public readonly List<QuestData> Parents = [], Childs = [];
        [JsonIgnore] public QuestsChainModel? QuestsChain;
        private QuestModel? sourceModel;
        private List<InventoryModel.Item>? promised;
        private Timer? lifeTimer;
        private bool registered, insideResetState;

        public QuestData() { }
        public QuestData(QuestModel model) : this(model.Name, model.CompleteConditions.Count) => sourceModel = model;
        public QuestData(PrebuiltQuestData prebuilt) : this(prebuilt.Name, prebuilt.ConditionsCount) { }
        private QuestData(string name, int conditions) => (Name, ConditionCompleteWasShown) = (name, new bool[conditions]);

        public bool IsInProgress => State is QuestState.WaitingForFirstRegistration or QuestState.New or QuestState.InProgress;
        public bool IsCompleted => State is QuestState.Completed or QuestState.Dismissed;
        public bool IsVisible => State is not (QuestState.Unknown or QuestState.Dismissed) && SourceModel is { Visible: true };

        /// <summary>Unpacked when it is first needed; none when the quest is not live, or missing from the table.</summary>
        public QuestModel? SourceModel => sourceModel ??= State is QuestState.Unknown or QuestState.Dismissed ? null : GameController.Instance.QuestsStorage.GetQuest(Name, temporary: true);

        /// <summary>None for a quest that stays until it is done.</summary>
        public Timer? LifeTimer => lifeTimer;

        public void ForgetModel() => sourceModel = null;

        public bool HasFound(string item) => found?.Contains(item) is true;

        public void NoteFound(string item)
        {
            if (!HasFound(item)) (found ??= []).Add(item);
        }

        /// <summary>What the quest pays. Once it is completed it keeps to what it has told first, also when an amulet for richer quests ends meanwhile.</summary>
        public List<InventoryModel.Item> RewardsOf(QuestModel model) => promised ?? (State == QuestState.Completed ? promised = model.AllRewards : model.AllRewards);

        /// <summary>Takes over what a save knows of the quest. The number of conditions stays that of today's design.</summary>
        public void CopyFromSave(QuestData saved)
        {
            (State, StartMessageWasShown, QuestChainRewardReceived, found) = (saved.State, saved.StartMessageWasShown, saved.QuestChainRewardReceived, saved.found);
            saved.ConditionCompleteWasShown.AsSpan(0, Math.Min(saved.ConditionCompleteWasShown.Length, ConditionCompleteWasShown.Length)).CopyTo(ConditionCompleteWasShown);
        }

        /// <summary>Begins the quest if it is available, or takes it up again after a start of the game.</summary>
        public void Register()
        {
            if (insideRegistration)
            {
                if (!registrationQueue.Contains(this)) registrationQueue.Enqueue(this);
                return;
            }
            for (var next = this; next is not null; next = registrationQueue.TryDequeue(out var waiting) ? waiting : null)
            {
                insideRegistration = true;
                try { next.RegisterNow(); }
                finally { insideRegistration = false; }
            }
        }

        private void RegisterNow()
        {
            var waiting = new Queue<QuestData>([this]);
            while (waiting.TryDequeue(out var quest))
            {
                if (quest.registered) continue;
                if (quest.IsInProgress)
                {
                    if (quest.SourceModel is not { } model)
                    {
                        // A damaged table must not end the story: with a sound one the quest goes on.
                        Log.Error($"The quest {quest.Name} waits, since there is nothing about it.");
                        continue;
                    }
                    Guard.Run(quest.Begin, model);
                }
                else if (quest.IsCompleted)
                    foreach (var child in quest.Childs)
                        if (!waiting.Contains(child)) waiting.Enqueue(child);
                quest.registered = true;
            }
        }

        private void Begin(QuestModel model)
        {
            if (model.EndDate.Length > 0) model.CalcLifeTime();
            if (model.Lifetime != 0 && !InitLifeTimer(model.Lifetime)) return;
            if (State == QuestState.WaitingForFirstRegistration)
            {
                Execute(model.StartTasks);
                foreach (var condition in model.CompleteConditions) Guard.Run(condition.Register);
                State = QuestState.New;
                Guard.Each(OnQuestFirstTimeRegistered, this);
            }
            var all = true;
            foreach (var condition in model.CompleteConditions) all &= Holds(condition);
            Guard.Each(OnQuestActivated, this, all);
            if (!model.Visible && all && IsInProgress) Dismiss(true);
        }

        private static bool Holds(IQuestCondition condition)
        {
            try { return condition.Init(); }
            catch (Exception e)
            {
                Log.Exception(e);
                return false;
            }
        }

        /// <summary>False when the quest has run out, which dismisses it.</summary>
        private bool InitLifeTimer(float hours)
        {
            if (lifeTimer is not null) return true;
            if (State == QuestState.WaitingForFirstRegistration)
            {
                if (hours > 0)
                {
                    lifeTimer = new Timer(Name, hours * SecondsAnHour) { TickInterval = 1000 };
                    lifeTimer.OnTimerFinished += LifeTimer_OnTimerFinished;
                    lifeTimer.Start();
                    return true;
                }
            }
            else if (TimersController.Instance.GetTimer(Name) is { } running)
            {
                lifeTimer = running;
                running.OnTimerFinished += LifeTimer_OnTimerFinished;
                return true;
            }
            Dismiss(false);
            return false;
        }

        public void LifeTimer_OnTimerFinished(Timer timer) => Dismiss(false);

        public void StopTimer()
        {
            if (lifeTimer is not { } timer) return;
            lifeTimer = null;
            timer.OnTimerFinished -= LifeTimer_OnTimerFinished;
            timer.Stop(false);
        }

        /// <summary>True when nothing is left to do.</summary>
        public bool OnNotify(object? source, GameController.EventType type)
        {
            if (!IsInProgress) return true;
            if (SourceModel?.OnNotify(source, type) is not true) return false;
            StopTimer();
            State = QuestState.Completed;
            return true;
        }

        public void Dismiss() => Dismiss(true);

        private static void Tell(bool completed, QuestData quest, QuestModel? model)
        {
            foreach (var handler in Delegate.EnumerateInvocationList(OnQuestDismissed)) Guard.Run(() => handler(completed, quest, model));
        }

        /// <summary>Ends the quest and opens those behind it; a quest that ran out opens them just like a finished one.</summary>
        public void Dismiss(bool completed)
        {
            var model = SourceModel;
            State = QuestState.Dismissed;
            StopTimer();
            if (model is null) Log.Error($"Dismiss quest with null model: {Name}");
            else
            {
                if (completed) model.ExecuteCompleteTasks();
                else model.ExecuteDeathTasks();
                model.OnQuestCompleted(completed);
            }
            Tell(completed, this, model);
            Complete();
        }

        /// <summary>Begins the quest anew.</summary>
        /// <param name="includeChildrens">All quests behind it wait again.</param>
        public void ResetState(bool includeChildrens)
        {
            if (insideResetState) return;
            insideResetState = true;
            try
            {
                if (includeChildrens) ResetChildrens();
                Clear();
                SetWeight(0);
                Tell(false, this, null);
                Register();
            }
            finally { insideResetState = false; }
        }

        public void ResetChildrens()
        {
            var (waiting, met) = (new Queue<QuestData>([this]), new HashSet<QuestData> { this });
            while (waiting.TryDequeue(out var quest))
                foreach (var child in quest.Childs)
                {
                    if (!met.Add(child)) continue;
                    (child.weightsInited, child.availabilityWeight) = (false, 0);
                    child.Clear();
                    Tell(false, child, null);
                    waiting.Enqueue(child);
                }
            InitWeights();
        }

        public void Clear()
        {
            weightsDecremented = StartMessageWasShown = QuestChainRewardReceived = false;
            (promised, found) = (null, null);
            ConditionCompleteWasShown.AsSpan().Clear();
            State = QuestState.Unknown;
            StopTimer();
        }
    }
}

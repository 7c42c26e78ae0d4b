using Larkmoor.Economy;
using Larkmoor.Map;
using QuestState = Larkmoor.Quests.QuestModel.QuestState;

namespace Larkmoor.Quests;

/// <summary>Those who want something of the player, as portraits. One list has the quests that stay, another those that run out. It opens their windows, one at a time.</summary>
public sealed class QuestsList : MonoBehaviourEx
{
    /// <summary>Raised when a portrait in any list of quests was clicked.</summary>
    public static event Action<QuestItem>? OnQuestItemClicked;

    private const float WaitSeconds = 0.3f;

    public bool showTimersQuestOnly;
    public ScrollView? questsScroll;
    public Grid? questsGrid;
    public UIWidget? questTemplate;

    private readonly List<QuestItem> questAliases = [];
    private QuestViewController? currentQuestWindow;

    /// <summary>The portraits, from the top.</summary>
    public List<QuestItem> QuestAliases
    {
        get
        {
            questAliases.Sort(static (a, b) => string.CompareOrdinal(a.SceneObject.Name, b.SceneObject.Name));
            return questAliases;
        }
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        questTemplate!.SceneObject.Active = false;
    }

    public void Init()
    {
        GameController.Instance.OnNewQuestInProgress += OnNewQuest;
        GameController.Instance.OnQuestCompleted += OnQuestCompleted;
        GameController.Instance.OnQuestDismissed += OnQuestDismissed;
    }

    private bool Suits(QuestModel.QuestData quest) => quest.IsVisible && quest.LifeTimer is not null == showTimersQuestOnly;

    /// <summary>Lists the quests. The one that the player follows is added last, and so stands first.</summary>
    public void Show()
    {
        var game = GameController.Instance;
        foreach (var group in new[] { game.QuestsInProgress, game.QuestsCompleted })
            foreach (var quest in group.Where(Suits).OrderBy(quest => quest.Name == game.StorylineData.CurQuest).ToList()) AddQuest(quest, atStart: true);
        Sort();
    }

    private void AddQuest(QuestModel.QuestData quest, bool atStart)
    {
        if (GetQuestItem(quest.Name) is not null) return;
        var made = SceneObject.Copy(questTemplate!.SceneObject, questsGrid!.SceneObject);
        made.Active = true;
        (made.Transform.LocalScale, made.Transform.LocalPosition) = (Vector3.One, Vector3.Zero);
        var entry = made.Get<QuestItem>()!;
        questAliases.Insert(0, entry);
        entry.Init(quest, 0, OnQuestClicked);
        entry.Show(atStart);
        Invalidate();
        questsScroll?.ResetPosition();
    }

    private void Invalidate()
    {
        for (var i = 0; i < questAliases.Count; i++) questAliases[i].ChangeName(i);
        questsGrid!.Reposition();
    }

    /// <summary>Sorts quests that run out: the one with the most time left stands first.</summary>
    private void Sort()
    {
        if (!showTimersQuestOnly) return;
        foreach (var (i, entry) in questAliases.Where(static entry => entry.Data!.LifeTimer is not null).OrderByDescending(static entry => entry.Data!.LifeTimer!.RemainingTimeMs).Index()) entry.ChangeName(i);
        questsGrid!.Reposition();
    }

    public QuestItem? GetQuestItem(string name) => questAliases.Find(entry => entry.QuestName == name);

    private void OnNewQuest(QuestModel.QuestData quest)
    {
        if (!quest.IsVisible) return;
        if (Suits(quest)) AddQuest(quest, atStart: false);
        ShowNextCompleted();
    }

    private void OnQuestCompleted(QuestModel.QuestData quest)
    {
        if (GetQuestItem(quest.Name) is not { } entry) return;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "QuestComplete");
        if (currentQuestWindow.Exists) currentQuestWindow.OnQuestCompleted(quest);
        else ShowQuestWindow(entry);
    }

    private void OnQuestDismissed(QuestModel.QuestData quest)
    {
        if (GetQuestItem(quest.Name) is { } entry)
        {
            questsScroll?.ResetPosition();
            questAliases.Remove(entry);
            entry.Hide(questsGrid!.Reposition);
        }
        ShowNextCompleted();
    }

    /// <summary>Opens the window of a quest that is done, or of a new one that is to open by itself.</summary>
    public void ShowQuestWindows()
    {
        GameController.Instance.Notify(null, GameController.EventType.None);
        ShowNextCompleted();
    }

    private void ShowNextCompleted()
    {
        foreach (var entry in questAliases)
        {
            if (entry.Data is not { } quest || quest.State != QuestState.Completed && !(quest.State == QuestState.New && entry.Model?.ShowWindowOnActivation is true)) continue;
            if (quest.IsVisible) ShowQuestWindow(entry);
            else GameController.Instance.DissmissQuest(quest);
            return;
        }
    }

    private void ShowQuestWindow(QuestItem entry)
    {
        if (currentQuestWindow.Exists || entry.ShowQuestWindow() is not { } window) return;
        currentQuestWindow = window;
        window.OnHideWindow += OnHide;
        window.OnWindowClosed += OnClosed;
        window.OnWindowDestroyed += OnDestroyed;

        // Whoever closes the window of a finished quest takes what it pays.
        void OnHide(ViewController hidden)
        {
            window.OnHideWindow -= OnHide;
            currentQuestWindow = null;
            GameController.Instance.DissmissQuest(entry.Data!);
        }

        void OnClosed(ViewController closed)
        {
            window.OnWindowClosed -= OnClosed;
            if (entry.Data!.State != QuestState.Dismissed) ShowNextCompleted();
        }

        void OnDestroyed(ViewController gone)
        {
            if (currentQuestWindow == window) currentQuestWindow = null;
        }
    }

    private void OnQuestClicked(QuestItem entry)
    {
        Guard.Each(OnQuestItemClicked, entry);
        if (entry.Model?.StartTasks.Exists(static task => task is AddItemTask add && DropController.Instance.IsHereDrop(add.InvItem.ItemName)) is true) return;
        ShowQuestWindow(entry);
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "click_1");
    }

    /// <summary>False when the quest is not listed.</summary>
    /// <param name="immediate">Otherwise after a moment, for a window that is closing.</param>
    public bool ShowQuestWindow(string nameOfQuest, bool immediate)
    {
        if (GetQuestItem(nameOfQuest) is not { } entry) return false;
        entry.HideNewIcon(immediate: true);
        if (immediate) ShowQuestWindow(entry);
        else Tweens.AfterSeconds(SceneObject, WaitSeconds, () =>
        {
            if (entry.Exists) ShowQuestWindow(entry);
        });
        return true;
    }

    /// <summary>Puts a quest first; false for one that is not listed, or cannot be first.</summary>
    public bool SetCurQuest(QuestModel.QuestData quest)
    {
        if (GetQuestItem(quest.Name) is not { IsUrgent: true } entry) return false;
        questAliases.Remove(entry);
        questAliases.Insert(0, entry);
        Invalidate();
        return true;
    }

    protected override void WhenDestroyed()
    {
        OnQuestItemClicked = null;
        questAliases.Clear();
        if (GameController.IsExist)
        {
            GameController.Instance.OnNewQuestInProgress -= OnNewQuest;
            GameController.Instance.OnQuestCompleted -= OnQuestCompleted;
            GameController.Instance.OnQuestDismissed -= OnQuestDismissed;
        }
        base.WhenDestroyed();
    }
}

using Larkmoor.Economy;
using Larkmoor.Map;

namespace Larkmoor.Quests;

/// <summary>Tells the player of quests that ran out: in town at once, else at the next visit.</summary>
public sealed class QuestsTimeEndController : BaseLogicController
{
    private static QuestsTimeEndController? instance;
    private readonly List<QuestModel.QuestData> dismissedQuests = [];
    private bool startup = true;

    public static QuestsTimeEndController Instance => instance ??= new QuestsTimeEndController();

    public void Init()
    {
        GameController.Instance.OnQuestDismissedUncompleted -= OnDismissed;
        GameController.Instance.OnQuestDismissedUncompleted += OnDismissed;
    }

    private void OnDismissed(QuestModel.QuestData quest, QuestModel model)
    {
        if (!model.Visible || quest.State != QuestModel.QuestState.Dismissed) return;
        dismissedQuests.Add(quest);
        if (!startup && GameController.GameStage == GameController.GameStageType.Map) Open(quest)?.Show();
    }

    /// <summary>One that is open, or due, stays the only one: the game may have been left meanwhile.</summary>
    private static ViewController? Open(QuestModel.QuestData quest) =>
        InstancesManager.WindowsManager.GetAllWindows().Find(window => (window as QuestEndViewController)?.QuestData == quest) ??
        InstancesManager.WindowsManager.CreateWindow(new QuestEndWindowStarter($"{QuestModel.Storyline}.{quest.Name}".TryGetLocalizationIDForText(), quest))?.View;

    /// <summary>Shows what has ended meanwhile, one after another, and goes on with the last action.</summary>
    public Action ProcessQuestTimeEndWindows(Action finalAction)
    {
        startup = false;
        return dismissedQuests.ToArray().Reverse().Aggregate(finalAction, static (next, quest) => () => StartUpWindowsSequence.ProcessWindow(() =>
        {
            var window = Open(quest);
            window?.ShowOverScene();
            return window;
        }, next));
    }

    public void DismissQuest(QuestModel.QuestData quest) => dismissedQuests.Remove(quest);

    protected override void InternalDispose() => instance = null;
}

/// <param name="name">The id of the quest's title.</param>
/// <param name="message">What is said about it; for quests one of several jokes, always the same for each.</param>
public sealed class QuestEndWindowStarter(string name, QuestModel.QuestData? questData, string message = "")
    : WindowStarter<QuestEndViewController>("Quests", "QuestEndWindow")
{
    private const int Jokes = 4;

    private string Message => message.Length > 0 ? message : "ID_Text_QuestTimerEnd_Message" + (StableHash.Of(name) % Jokes is not 0 and var joke ? $"{Math.Abs(joke)}" : "");

    protected override void SetUp(QuestEndViewController window) => (window.Name, window.QuestData, window.Message) = (name, questData, Message);
}

/// <summary>Says kindly that a quest is over.</summary>
public sealed class QuestEndViewController : LMViewController
{
    public UILabel? messageLabel;

    [NotAuthored] public string Name = "", Message = "";
    [NotAuthored] public QuestModel.QuestData? QuestData;

    public override void Init()
    {
        base.Init();
        messageLabel!.Text = LocalizationManager.Fill(Message, LocalizationManager.GetLocalizedString(Name));
    }

    public override void Close()
    {
        base.Close();
        if (QuestData is not null) QuestsTimeEndController.Instance.DismissQuest(QuestData);
    }
}

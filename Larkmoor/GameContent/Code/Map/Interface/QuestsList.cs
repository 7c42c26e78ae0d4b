/*
 * Copies a template picture into a grid for the visible quests in progress. Init copies those
 * already running and subscribes to the game controller, whose events then drive Add and Remove.
 * Both change QuestAliases and the grid together, so the list holds what the grid shows.
 */
using Larkmoor.Economy;
using Larkmoor.Quests;

namespace Larkmoor.Map;

/// <summary>The quests that are shown, as pictures.</summary>
public sealed class QuestsList : MonoBehaviourEx
{
    public SceneObject? template;
    public Grid? grid;

    public List<QuestItem> QuestAliases { get; } = [];

    protected override void WhenCreated()
    {
        base.WhenCreated();
        template!.Active = false;
    }

    /// <summary>
    /// To be called once: another call would subscribe again and copy the quests again.
    /// </summary>
    public void Init()
    {
        GameController.Instance.OnNewQuestInProgress += Add;
        GameController.Instance.OnQuestDismissed += Remove;
        foreach (var quest in GameController.Instance.QuestsInProgress) Add(quest);
    }

    public void Show() => grid!.Reposition();

    /// <summary>Windows of quests that are new or done. Quests have none yet.</summary>
    public void ShowQuestWindows() { }

    /// <summary>False when the quest is not listed.</summary>
    public bool ShowQuestWindow(string nameOfQuest, bool immediate) => false;

    protected override void WhenDestroyed()
    {
        // The controller may be gone first, and then there is nothing to unsubscribe from.
        if (!GameController.IsExist) return;
        GameController.Instance.OnNewQuestInProgress -= Add;
        GameController.Instance.OnQuestDismissed -= Remove;
    }

    private void Add(QuestModel.QuestData quest)
    {
        if (!quest.IsVisible) return;
        var item = SceneObject.Copy(template!, grid!.SceneObject);
        // The copy has to be switched on, since WhenCreated has switched the template off.
        item.Active = true;
        var alias = item.Get<QuestItem>()!;
        alias.Model = quest.SourceModel;
        QuestAliases.Add(alias);
        grid.Reposition();
    }

    private void Remove(QuestModel.QuestData quest)
    {
        // A quest that was not visible in Add has no picture, so finding none is normal.
        if (QuestAliases.Find(alias => alias.Model == quest.SourceModel) is not { } gone) return;
        QuestAliases.Remove(gone);
        // The picture may already be destroyed, but its entry leaves the list either way.
        if (gone.Exists) gone.SceneObject.DestroyNow();
        grid!.Reposition();
    }
}

public sealed class QuestItem : MonoBehaviourEx
{
    public UIWidget? picture;

    [NotAuthored] public QuestModel? Model;
}

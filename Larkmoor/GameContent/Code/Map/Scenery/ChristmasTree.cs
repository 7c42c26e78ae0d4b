/*
 * Picks what stands in the square from the state of one quest, then follows that quest through the
 * game controller's events. It waits for the start if the quest is not yet open, shows the
 * tappable effect while it is in progress, and swaps it for the tree on dismissal. Each handler
 * ignores other quests and detaches itself once its own has come.
 */
using Larkmoor.Economy;
using Larkmoor.Quests;
using QuestState = Larkmoor.Quests.QuestModel.QuestState;

namespace Larkmoor.Map;

/// <summary>The square's tree: nothing before its quest, a promise while it is open, and then the tree for good.</summary>
public sealed class ChristmasTree : MonoBehaviourEx
{
    public string QuestName = "winter_tree_star";

    /// <summary>The tree with its star, and the one that waits for it.</summary>
    public SceneObject? tree, effect;

    private static GameController Game => GameController.Instance;

    protected override void WhenStarted()
    {
        effect?.InputSink()?.OnUp += OnEffectTapped;
        // Both stay hidden if the quest is missing or has not begun.
        Show(false, false);
        if (Game.GetQuest(QuestName) is not { } quest) return;
        if (quest.State is QuestState.Completed or QuestState.Dismissed) Show(true, false);
        else if (quest.IsInProgress) ShowEffect();
        else Game.OnNewQuestInProgress += OnNewQuest;
    }

    private void Show(bool whole, bool promised)
    {
        tree?.Active = whole;
        effect?.Active = promised;
    }

    private void OnNewQuest(QuestModel.QuestData quest)
    {
        if (quest.Name != QuestName) return;
        Game.OnNewQuestInProgress -= OnNewQuest;
        ShowEffect();
    }

    private void ShowEffect()
    {
        Game.OnQuestDismissed += OnQuestDismissed;
        Show(false, true);
    }

    private void OnEffectTapped(SceneObject sender) => MainInterfaceViewController.ShowQuestWindow(QuestName, false);

    private void OnQuestDismissed(QuestModel.QuestData quest)
    {
        if (quest.Name != QuestName) return;
        Game.OnQuestDismissed -= OnQuestDismissed;
        Show(true, false);
        // The view is led here only when the quest is dismissed during play, not when the tree is
        // already there at the start.
        Lead.To(Transform);
    }

    protected override void WhenDestroyed()
    {
        if (GameController.IsExist)
        {
            // Removing a handler that was never attached does nothing, so both can go whatever
            // stage was reached.
            Game.OnNewQuestInProgress -= OnNewQuest;
            Game.OnQuestDismissed -= OnQuestDismissed;
        }
        base.WhenDestroyed();
    }
}

/*
 * Decides at the end of a windows sequence whether its object stands in the town. With enableQuest
 * done and disableQuest not, the object shows at once if showOnStart allows it. With neither done,
 * and showAtRuntime set, it waits for one of the two to be dismissed; the first match ends the
 * wait, and enableQuest fades the object in.
 */
using Larkmoor.Economy;
using Larkmoor.Quests;

namespace Larkmoor.Map;

/// <summary>Something that stands in the town between two quests.</summary>
public sealed class ToggleObjectByQuests : MonoBehaviourEx
{
    private const float FadeSeconds = 0.5f;

    public string enableQuest = "", disableQuest = "";
    public bool showOnStart = true, showAtRuntime = true;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        // The event is static, so it reaches this handler while the object is hidden.
        InterfaceActivator.OnWindowsSequenceEnded += OnSequenceEnded;
        SceneObject.Active = false;
    }

    private void OnSequenceEnded(bool fromPause)
    {
        var game = GameController.Instance;
        // Sequences can end more than once; without this the handler could be attached twice and
        // start two fades.
        game.OnQuestDismissed -= OnQuestDismissed;
        // If either quest can't be found, the object stays as it is and nothing is awaited.
        if (game.GetQuest(enableQuest) is not { } enabling || game.GetQuest(disableQuest) is not { } disabling) return;
        if (IsDone(enabling) && !IsDone(disabling))
        {
            if (showOnStart) SceneObject.Active = true;
        }
        else if (showAtRuntime && !IsDone(disabling)) game.OnQuestDismissed += OnQuestDismissed;
    }

    /// <summary>
    /// Completed counts before the player dismisses the quest, whereas the wait at runtime ends on
    /// the dismissal itself.
    /// </summary>
    private static bool IsDone(QuestModel.QuestData quest) => quest.State is QuestModel.QuestState.Completed or QuestModel.QuestState.Dismissed;

    private void OnQuestDismissed(QuestModel.QuestData quest)
    {
        if (quest.Name != enableQuest && quest.Name != disableQuest) return;
        GameController.Instance.OnQuestDismissed -= OnQuestDismissed;
        var appears = quest.Name == enableQuest;
        if (appears) SceneObject.Active = true;
        else if (!SceneObject.Active) return;  // it never stood there
        List<SceneSprite> pictures = [];
        this.AllBelow(pictures);
        Tweens.Value(SceneObject, appears ? 0f : 1f, appears ? 1f : 0f, FadeSeconds, alpha => pictures.ForEach(picture => picture.SetAlpha(alpha, false)))
            .OnDone(() => SceneObject.Active = appears);
    }

    protected override void WhenDestroyed()
    {
        InterfaceActivator.OnWindowsSequenceEnded -= OnSequenceEnded;
        if (GameController.IsExist) GameController.Instance.OnQuestDismissed -= OnQuestDismissed;
        base.WhenDestroyed();
    }
}

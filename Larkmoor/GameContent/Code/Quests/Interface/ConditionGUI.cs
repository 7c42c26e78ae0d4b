using Larkmoor.Economy;

namespace Larkmoor.Quests;

/// <summary>A line of a quest's window: something to do, how far it is done, and the way there. Its object is named like the conditions it shows.</summary>
public class ConditionGUI : MonoBehaviourEx
{
    public UILabel? message;

    /// <summary>What it is about, how much of it there is, and the button that leads there.</summary>
    public UISprite? picture;
    public UILabel? count;
    public Button? find;

    /// <summary>The place of the seal, and the seal that is stamped there.</summary>
    public UIWidget? completed;
    public UISprite? completedMark;
    public SceneObject? effect;

    private CompletedMarkAnimation? markAnimation;

    protected BasicQuestCondition Condition { get; private set; } = null!;
    protected QuestModel.QuestData Quest { get; private set; } = null!;
    protected QuestViewController Window { get; private set; } = null!;
    protected bool IsDone => Condition.Completed || Quest.IsCompleted;

    public virtual void SetupGUI(BasicQuestCondition condition, QuestModel.QuestData host, QuestViewController window)
    {
        (Condition, Quest, Window) = (condition, host, window);
        message?.Text = LocalizationManager.GetLocalizedString(condition.TextID);
        ShowComplete();
        find?.SceneObject.Active = !IsDone;
    }

    /// <summary>Whether the seal falls onto the page the first time that the player sees it.</summary>
    protected virtual bool Stamps => true;

    private void ShowComplete()
    {
        if (completed is null) return;
        completed.SceneObject.Active = IsDone;
        if (IsDone) MakeRoomForSeal(completed);
        var (index, shown) = (Quest.SourceModel?.CompleteConditions.IndexOf(Condition) ?? -1, Quest.ConditionCompleteWasShown);
        if (!IsDone || !Stamps || (uint)index >= (uint)shown.Length || shown[index]) return;
        shown[index] = true;
        markAnimation = new(completed, completedMark!, effect, Window.SceneObject);
    }

    /// <summary>Breaks the text into one more line if it would lie below the seal.</summary>
    private void MakeRoomForSeal(UIWidget seal)
    {
        const int Line = 16;
        if (message is null || (int)(seal.Transform.LocalPosition.X - seal.Width / 2f - message.Transform.LocalPosition.X) is var width && message.Width == width) return;
        (message.Width, message.Height) = (width, message.Height + Line);
        message.Transform.LocalPosition -= new Vector3(0, Line / 2f, 0);
    }

    /// <summary>Shows a picture in the cell, as large as fits.</summary>
    protected void Show(SpriteCollection? atlas, string sprite)
    {
        if (picture is not null) (picture.Atlas, picture.SpriteName) = (atlas, sprite);
    }

    protected void ShowCount(int has, int needed)
    {
        if (count is null) return;
        count.SceneObject.Active = needed > 1;
        count.Text = $"{Math.Min(has, needed).ToText()} / {needed.ToText()}";
    }

    /// <summary>Closes the window and leads to what the quest asks for.</summary>
    public void FindClick()
    {
        Window.Close();
        Window.OnFindClicked();
        Find();
    }

    protected virtual void Find() { }
    public virtual void OnQuestCompleted() { }

    protected override void WhenDestroyed()
    {
        markAnimation?.Dispose();
        base.WhenDestroyed();
    }
}

/// <summary>A seal falls onto the page, which shakes.</summary>
public sealed class CompletedMarkAnimation
{
    private const float FallSeconds = 0.4f, ShakeSeconds = 0.1f, Fallen = 8;

    private readonly UISprite completedMark;
    private readonly SceneObject? fx;
    private readonly SceneObject host;

    /// <summary>Where the window stands while nothing shakes it.</summary>
    private readonly Vector3 rest;
    private int callID;

    /// <param name="place">Holds the effect.</param>
    /// <param name="window">Shakes.</param>
    public CompletedMarkAnimation(UIWidget place, UISprite mark, SceneObject? effect, SceneObject window)
    {
        (completedMark, host, rest) = (mark, window, window.Transform.LocalPosition);
        mark.Alpha = 0;
        if (effect.Exists)
        {
            fx = SceneObject.Copy(effect, place.SceneObject);
            fx.Transform.LocalPosition = Vector3.Zero;
            fx.Active = false;
        }
        callID = Tweens.AfterSeconds(host, WindowsManager.WindowShowHideTime, ShowMark).Id;
    }

    private void ShowMark()
    {
        completedMark.Transform.LocalScale = new Vector3(Fallen);
        Tweens.Alpha(completedMark, 1, FallSeconds).Ease(Easing.InExpo);
        Tweens.Scale(completedMark.SceneObject, Vector3.One, FallSeconds).Ease(Easing.InExpo);
        callID = Tweens.AfterSeconds(host, FallSeconds, ShakeWindow).Id;
    }

    private void ShakeWindow()
    {
        callID = -1;
        // Seals that fall together move the window as one: all count from the same place.
        Tweens.Value(host, rest, rest + new Vector3(-2, 2, 0), ShakeSeconds, place => host.Transform.LocalPosition = place).Ease(Easing.Shake).Repeat(2);
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "QuestCompleteMarked");
        fx?.Active = true;
    }

    public void Dispose()
    {
        if (callID != -1) Tweens.Cancel(callID);
        callID = -1;
    }
}

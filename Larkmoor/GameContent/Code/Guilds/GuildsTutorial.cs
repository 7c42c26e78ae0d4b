namespace Larkmoor.Guilds;

/// <summary>Explains a window part by part: each tap shows the next cell, the last one ends it.</summary>
public sealed class GuildsTutorial : MonoBehaviourEx
{
    private const float StageSeconds = 1;

    /// <summary>One for each part, in order.</summary>
    public List<GuildsTutorialCell> guildsTutorialCells = [];

    /// <summary>Plays while a part is new.</summary>
    public ClipPlayer? animator;

    private int stage, tweenId = -1;
    private bool inAnimation;
    private SceneObject? guildsWindow;

    public event Action? OnHide;

    /// <param name="parent">Is active again afterwards.</param>
    public void Show(SceneObject? parent)
    {
        UIPanel.BringForward(SceneObject);
        guildsWindow = parent;
        foreach (var cell in guildsTutorialCells) cell.SceneObject.Active = false;
        (stage, inAnimation) = (0, false);
        NextStage();
    }

    private void NextStage()
    {
        guildsTutorialCells[stage].Show();
        if (animator is not null)
        {
            animator.Enabled = true;
            animator.Play();
        }
        inAnimation = true;
        tweenId = Tweens.AfterSeconds(SceneObject, StageSeconds, AnimationEnd).Id;
    }

    private void AnimationEnd()
    {
        (inAnimation, tweenId) = (false, -1);
        animator?.Enabled = false;
        guildsTutorialCells[stage++].End();
    }

    /// <summary>Goes on to the next message, wherever the player clicks.</summary>
    public void OnClick()
    {
        if (inAnimation)
        {
            StopTween(ref tweenId, callOnComplete: false);
            AnimationEnd();
        }
        if (stage == guildsTutorialCells.Count) Hide();
        else
        {
            guildsTutorialCells[stage - 1].SceneObject.Active = false;
            NextStage();
        }
    }

    public void Hide()
    {
        StopTween(ref tweenId, callOnComplete: false);
        if (guildsWindow.Exists) guildsWindow.Active = true;
        SceneObject.DestroyLater();
        var listeners = OnHide;
        OnHide = null;
        Guard.Each(listeners);
    }
}

/// <summary>Explains one part. While it is new, it follows the size of what it explains.</summary>
public sealed class GuildsTutorialCell : MonoBehaviourEx
{
    public List<FollowSize> constraints = [];

    internal void Show()
    {
        SceneObject.Active = true;
        foreach (var constraint in constraints) constraint.Enabled = true;
    }

    internal void End()
    {
        foreach (var constraint in constraints)
        {
            constraint.Enabled = false;
            constraint.Transform.LocalScale = Vector3.One;
        }
    }
}

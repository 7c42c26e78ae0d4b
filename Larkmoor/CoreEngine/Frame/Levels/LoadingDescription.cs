namespace Larkmoor.Frame;

/// <summary>What the loading cover shows on one occasion.</summary>
public class LoadingDescription : MonoBehaviourEx
{
    public enum LoadingScreenType { MainInitialization = 0, StandardLevelLoading = 1 }

    public LoadingScreenType loadingType = LoadingScreenType.StandardLevelLoading;
    public ProgressBar? progressBar;

    public virtual void Activate() => SceneObject.Active = true;
    public virtual void DeActivate() => SceneObject.Active = false;
}

/// <summary>Has a progress bar only while it is shown.</summary>
public sealed class LMLoadingDescription : LoadingDescription
{
    private TransitionProgress? progressInstance;

    public override void Activate()
    {
        base.Activate();
        if (progressInstance.Exists || LoadableResources.Load<SceneObject>(LoadableResources.LoadingProgress) is not { } template) return;
        progressInstance = SceneObject.Copy(template, SceneObject).Get<TransitionProgress>();
        progressBar = progressInstance?.progressBar;
    }

    public override void DeActivate()
    {
        if (progressInstance.Exists)
        {
            progressBar = null;
            // Its atlas goes with it.
            var delay = DynamicResourcesManager.ReleaseFrameCount;
            DynamicResourcesManager.ReleaseFrameCount = 0;
            progressInstance.SceneObject.DestroyNow();
            DynamicResourcesManager.ReleaseFrameCount = delay;
            progressInstance = null;
        }
        base.DeActivate();
    }
}

/// <summary>A bar with its percentage.</summary>
public sealed class TransitionProgress : MonoBehaviourEx
{
    public ProgressBar? progressBar;

    /// <summary>Filled by its amount, for a bar that does not fill itself.</summary>
    public UISprite? progressBarFillSprite;
    public UILabel? progressBarLabel;

    private int shown = -1;

    public void OnProgressbarValueChange(float value)
    {
        progressBarFillSprite?.FillAmount = value;
        var percent = (int)MathF.Round(value * 100);
        if (percent == shown) return;
        shown = percent;
        progressBarLabel?.Text = percent.ToPercent();
    }
}

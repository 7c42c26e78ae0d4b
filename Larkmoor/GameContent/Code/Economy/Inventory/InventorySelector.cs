namespace Larkmoor.Economy;

/// <summary>The highlight of a row of tabs. It slides to the chosen one, whose picture and name grow.</summary>
public sealed class InventorySelector : MonoBehaviourEx
{
    public List<InvButton> tabs = [];
    public int DefaultImageSize = 100, SelectedImageSize = 130;

    /// <summary>How much larger the name becomes.</summary>
    public float ResizeAmount = 1.3f;

    // Seconds: of the slide, until the growing starts, and of that.
    public float timeFly = 0.6f, resizeShift = 0.4f, timeResize = 0.2f;

    /// <summary>Where the highlight lies, from the middle of the chosen cell's picture.</summary>
    public Vector3 shift = new(-1, 0, 0);

    private int curSelected = -1;

    public sealed class InvButton
    {
        public UILabel? LabelName;

        /// <summary>A drawn name, and how it looks on the highlight.</summary>
        public UISprite? LabelImage, SelectedLabelImage;
        public UISprite? Image;
    }

    public void Move(int selected)
    {
        Tweens.Cancel(SceneObject);
        if (curSelected >= 0) UpdateValue(0);
        var place = tabs[selected].Image!.Transform.Position;
        var to = (Transform.Parent?.PointToLocal(place) ?? place) + shift;
        if (curSelected < 0) Transform.LocalPosition = to;
        else Tweens.MoveLocal(SceneObject, to, timeFly).Ease(Easing.OutExpo);
        curSelected = selected;
        Tweens.Value(SceneObject, 0f, 1f, timeResize, UpdateValue).DelaySeconds(resizeShift);
    }

    private void UpdateValue(float share)
    {
        var tab = tabs[curSelected];
        if (tab.LabelName is { } name)
        {
            name.Transform.LocalScale = new Vector3(1 + (ResizeAmount - 1) * share);
            TabName.Show(name, share > 0);
        }
        if (tab.Image is not null) tab.Image.Width = tab.Image.Height = (int)MathF.Round(DefaultImageSize + (SelectedImageSize - DefaultImageSize) * share);
        if (tab.SelectedLabelImage is null) return;
        tab.SelectedLabelImage.Alpha = share;
        tab.LabelImage?.Alpha = 1 - share;
    }
}

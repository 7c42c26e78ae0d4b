namespace Larkmoor.UI;

/// <content>What the window is made of: put back for its next use, and made to fit the screen.</content>
public partial class ViewController
{
    private readonly Dictionary<Transform, Vector3> orgPositions = [];

    /// <summary>An object of the window as it was when the window was first set up.</summary>
    private sealed class GOState
    {
        private readonly bool isRoot;
        private readonly SceneObject obj;
        private readonly Transform? parent;
        private readonly (Vector3 Position, Quaternion Rotation, Vector3 Scale) place;
        private readonly bool active;
        private readonly GOState[] childrens;

        public GOState(SceneObject obj, bool isRoot = false)
        {
            this.isRoot = isRoot;
            this.obj = obj;
            var t = obj.Transform;
            (parent, active) = (t.Parent, obj.Active);
            place = (t.LocalPosition, t.LocalRotation, t.LocalScale);
            childrens = new GOState[t.ChildCount];
            for (var i = 0; i < childrens.Length; i++) childrens[i] = new GOState(t[i].SceneObject);
        }

        /// <summary>Removes what was added, brings back what was moved elsewhere, and resets what is active.</summary>
        public void Restore()
        {
            if (!obj.Exists) return;
            if (!isRoot) obj.Active = active;
            foreach (var child in childrens) child.ComeBack();
            for (var i = 0; i < obj.Transform.ChildCount; i++)
            {
                var child = obj.Transform[i].SceneObject;
                if (!Array.Exists(childrens, c => c.obj == child)) child.DestroyLater();
            }
            foreach (var child in childrens) child.Restore();
        }

        private void ComeBack()
        {
            if (obj.Exists && parent is { SceneObject.Exists: true } && obj.Transform.Parent != parent)
            {
                var t = obj.Transform;
                t.SetParent(parent, keepWorld: false);
                (t.LocalPosition, t.LocalRotation, t.LocalScale) = place;
            }
            foreach (var child in childrens) child.ComeBack();
        }
    }

    /// <summary>Shrinks what is too high for the screen lying on its side, and puts it back in the other orientation.</summary>
    private void FitToHeight()
    {
        if (!cachedPanel.Exists) return;
        UndoFit();
        if (!FitHeight || InstancesManager.WindowsManager.CurrentOrientation != WindowsManager.DeviceScreenOrientation.Landscape) return;
        if (this.GetUpwards<UIRoot>() is not { } root) return;
        orgPositions.Clear();
        var height = (1 - HeightMargin) * root.ManualHeight;
        var (low, high) = (new Vector2(-root.ManualWidth, -height) / 2, new Vector2(root.ManualWidth, height) / 2);
        var panel = cachedPanel.Transform;
        for (var i = 0; i < panel.ChildCount; i++)
        {
            var child = panel[i];
            if (background.Exists && child == background.Transform) continue;
            var needed = WidgetMath.Relative(child, child.SceneObject).Size.Y;
            if (needed <= height) continue;
            orgPositions[child] = child.LocalPosition;
            child.LocalScale *= height / needed;
            var bounds = WidgetMath.Relative(panel, child.SceneObject);
            child.LocalPosition += new Vector3(WidgetMath.ConstrainRect(bounds.Min.ToVector2(), bounds.Max.ToVector2(), low, high), 0);
        }
    }

    private void UndoFit()
    {
        foreach (var (child, position) in orgPositions)
        {
            if (!child.SceneObject.Exists || child.Parent != cachedPanel!.Transform) continue;
            (child.LocalScale, child.LocalPosition) = (Vector3.One, position);
        }
    }
}

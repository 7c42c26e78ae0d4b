/*
 * Builds small interface trees for the tests that derive from it. The constructor makes a camera
 * and a root for each test; Panel hangs a panel under that root or another object, and Widget puts
 * a sized widget under an object of the tree. Clip limits an existing panel to a rectangle, and
 * Solid makes a Plate with a collider fitted to it. Plate counts its fills, so a test can tell a
 * rebuilt widget from one left as it was.
 */
namespace Engine.Tests.UI;

/// <summary>An interface tree under a root, with the camera that draws it.</summary>
public abstract class UITest : EngineTest
{
    protected UIRoot Root { get; }

    protected UITest()
    {
        new SceneObject("Camera").Add<Camera>();
        Root = new SceneObject("Root").Add<UIRoot>();
    }

    protected UIPanel Panel(string name, int depth = 0, SceneObject? parent = null)
    {
        var panel = new SceneObject(name, parent ?? Root.SceneObject).Add<UIPanel>();
        panel.Depth = depth;
        return panel;
    }

    protected static UIPanel Clip(UIPanel panel, float x, float y, float width, float height)
    {
        (panel.Clipping, panel.ClipCenter, panel.ClipSize) = (ClipMode.Area, new Vector2(x, y), new Vector2(width, height));
        return panel;
    }

    protected static T Widget<T>(SceneObject parent, int width = 100, int height = 100, float x = 0, float y = 0, string name = "") where T : UIWidget
    {
        var item = new SceneObject(name, parent);
        item.Transform.LocalPosition = new Vector3(x, y, 0);
        var widget = item.Add<T>();
        (widget.Width, widget.Height) = (width, height);
        return widget;
    }

    /// <summary>A widget that pointers meet.</summary>
    protected static SceneObject Solid(string name, SceneObject parent, float x = 0, float y = 0, int width = 100, int height = 100, int depth = 0)
    {
        var widget = Widget<Plate>(parent, width, height, x, y, name);
        widget.Depth = depth;
        widget.SceneObject.Add<BoxCollider>();
        // Set after the collider is added, so there is a box to fit.
        widget.FitCollider = true;
        return widget.SceneObject;
    }

    /// <summary>Draws its rectangle and counts how often it was asked to.</summary>
    protected sealed class Plate : UIWidget
    {
        /// <summary>
        /// One material for the plates without a Paint of their own, so that they can share a draw
        /// call.
        /// </summary>
        private static readonly Material shared = new(Shader.Plain);

        public Material Paint { get; set; } = shared;
        public int Fills { get; private set; }

        protected override Material? ChooseMaterial() => Paint;

        protected override void Fill(Geometry g)
        {
            Fills++;
            foreach (var corner in LocalCorners) g.Add(corner, default, Color.WithAlpha(FinalAlpha).ToRgba32());
        }
    }
}

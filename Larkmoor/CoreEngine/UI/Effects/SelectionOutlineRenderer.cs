/*
 * Renders the focused object by itself and shows the softened result on a quad that fades in,
 * pulses and fades out. SetFocusObject runs the whole path: DrawSelectionOutline fills the
 * pictures and places the quad, then Show turns it on. After that the picture stands still, and
 * EachFrame changes only the opacity of the quad's material. The fade rests on fadeInTimer and
 * isActive, which SetShown and EachFrame both change. WhenCreated must have run first, since it
 * makes the camera, materials and pictures that the other methods use.
 */
namespace Larkmoor.UI;

/// <summary>
/// Marks one object of the scene with a soft, pulsing outline: draws it alone into a picture, softens that and lays the result over the scene,
/// just before the object. It makes its camera and its quad itself.
/// </summary>
public sealed class SelectionOutlineRenderer : MonoBehaviourEx
{
    private const string OutlineLayer = "SelectionOutline", Unselected = "unselect";
    private const int Silhouette = 0, Across = 1, Along = 2, Combined = 3;
    private static readonly int step = Shader.Property("_Step"), soft = Shader.Property("_Soft"), solid = Shader.Property("_Solid");
    private static readonly int outlineCol = Shader.Property("_OutlineCol"), fillCol = Shader.Property("_FillCol");

    public bool solidOutline;
    public float outlineStrength = 1;
    public Color outlineColor = new(1, 0.84f, 0.36f), fillColor = new(1, 0.93f, 0.7f, 0.16f);

    /// <summary>The softened pictures are so many times halved.</summary>
    public int downsampleAmount = 2;
    public float outlineSize = 1.5f;
    public int outlineIterations = 2;
    public float FadeInTimeS = 1, PulseSpeed = 1, PulseAmplitude = 0.5f;

    /// <summary>The camera of the scene, where none is set.</summary>
    public Camera? mainCamera;

    /// <summary>What is on this layer below a marked object takes no part.</summary>
    public string ExclusiveOutlineLayer = "Ignore Raycast";

    private readonly List<(SceneObject Part, int Layer)> moved = [];
    private Camera renderCamera = null!;
    private PictureQuad objRenderer = null!;
    private RenderTarget renTexInput = null!, renTexRecolor = null!, renTexDownsample = null!, renTexBlur = null!;
    private Material process = null!, shown = null!;
    private SceneObject? focusedObject, lastFocusedObj;
    /// <summary>
    /// Seconds of fading still to go: FadeInTimeS means unseen, 0 means fully seen. With
    /// FadeInTimeS at 1 and 0.25 left, FadeAlpha is 0.75. The pulse is an angle in radians.
    /// </summary>
    private float fadeInTimer, pulseTimer;
    private bool isActive;

    public static SelectionOutlineRenderer? Inst { get; private set; }

    public Texture ResultTexture => renTexInput.AsTexture;

    /// <summary>How much of it is seen, from 0 to 1.</summary>
    public float FadeAlpha => (FadeInTimeS - fadeInTimer) / FadeInTimeS;

    /// <summary>The mark is drawn at this moment.</summary>
    public bool Shown => objRenderer.SceneObject.Active;

    /// <summary>Marks an object as it is now, which is nothing in the frame that made it; none takes the mark away at once.</summary>
    public void SetFocusObject(SceneObject? focused)
    {
        focusedObject = focused;
        if (!focused.Exists)
        {
            Hide();
            return;
        }
        // A new object fades in from nothing. The same one, focused again while it fades out, goes
        // on from the opacity it has.
        if (focused != lastFocusedObj) fadeInTimer = FadeInTimeS;
        lastFocusedObj = focused;
        DrawSelectionOutline();
        Show();
    }

    public void Show() => SetShown(true);
    public void Hide() => SetShown(false);

    /// <summary>Fades out.</summary>
    public void HideWithAnimation() => isActive = false;

    /// <summary>Renders the marked object anew, after it has moved or changed.</summary>
    public void DrawSelectionOutline()
    {
        if (!focusedObject.Exists || (mainCamera.Exists ? mainCamera : mainCamera = InstancesManager.SceneLayersManager?.SceneCamera ?? Camera.Main) is not { } view) return;
        FitPictures(view);
        (renderCamera.Transform.Position, renderCamera.Transform.Rotation, renderCamera.OrthographicSize) = (view.Transform.Position, view.Transform.Rotation, view.OrthographicSize);
        // The outline layer is lent just for this one Render call. Each part gets its own layer
        // back right after, so that the scene's cameras find the object where it was.
        SetLayerRecursively(focusedObject, Layers.Named(OutlineLayer), Layers.Named(ExclusiveOutlineLayer));
        renderCamera.Render();
        foreach (var (part, layer) in moved) part.Layer = layer;
        moved.Clear();

        process.Set(outlineCol, outlineColor);
        process.Set(fillCol, fillColor);
        process.Set(solid, solidOutline ? 1 : 0);
        // The silhouette is kept in renTexRecolor at full size, because the last copy writes over
        // renTexInput, the picture that the quad shows.
        Rendering.Copy(renTexInput.AsTexture, renTexRecolor, process, Silhouette);
        Rendering.Copy(renTexRecolor.AsTexture, renTexDownsample, process, Silhouette);
        // Each round softens into renTexBlur and back, so the result is in renTexDownsample
        // whatever the count. With the default values the steps are 1.5 and 2.5.
        for (var i = 0; i < outlineIterations; i++)
        {
            process.Set(step, outlineSize + i);
            Rendering.Copy(renTexDownsample.AsTexture, renTexBlur, process, Across);
            Rendering.Copy(renTexBlur.AsTexture, renTexDownsample, process, Along);
        }
        process.Set(soft, renTexDownsample.AsTexture);
        Rendering.Copy(renTexRecolor.AsTexture, renTexInput, process, Combined);

        // The quad spans the view from corner to corner. It is sized and placed only here, so a
        // camera that moves or zooms needs another DrawSelectionOutline.
        var size = view.ViewportToWorld(Vector3.One) - view.ViewportToWorld(Vector3.Zero);
        objRenderer.Size = size.ToVector2();
        objRenderer.Transform.Position = view.Transform.Position.Z(focusedObject.Transform.Position.Z - 0.5f);
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Inst = this;
        (renTexInput, renTexRecolor, renTexDownsample, renTexBlur) = (new RenderTarget(1, 1), new RenderTarget(1, 1), new RenderTarget(1, 1), new RenderTarget(1, 1));
        process = new Material(Shader.Find("SelectionOutline") ?? Shader.Plain);
        shown = new Material(renTexInput.AsTexture);
        // Disabled below, so it draws only when Render is called. Its clear background leaves
        // nothing but the object in the picture.
        renderCamera = new SceneObject("OutlineCamera", SceneObject).Add<Camera>();
        (renderCamera.Enabled, renderCamera.Background, renderCamera.Target, renderCamera.CullingMask) = (false, new Color(0, 0, 0, 0), renTexInput, 1 << Layers.Named(OutlineLayer));
        objRenderer = new SceneObject("Outline", SceneObject).Add<PictureQuad>();
        (objRenderer.SharedMaterials, objRenderer.SceneObject.Layer, objRenderer.SceneObject.Active) = ([shown], SceneObject.Layer, false);
        fadeInTimer = FadeInTimeS;
    }

    protected override void EachFrame()
    {
        if (!Shown) return;
        // The pulse waits until the fade-in is complete; the clamp below makes the timer reach
        // exactly 0.
        if (isActive && fadeInTimer == 0) pulseTimer += Clock.Delta * PulseSpeed * MathF.Tau;
        fadeInTimer = Math.Clamp(fadeInTimer + (isActive ? -Clock.Delta : Clock.Delta), 0, FadeInTimeS);
        if (!isActive && fadeInTimer >= FadeInTimeS) Hide();
        // The division keeps the peak at 1: with an amplitude of 0.5 the wave runs from 0.5 / 1.5,
        // a third, up to 1.5 / 1.5.
        var strength = (1 + PulseAmplitude * MathF.Sin(pulseTimer)) / (1 + PulseAmplitude) * outlineStrength * FadeAlpha;
        shown.Color = Color.White.A(Math.Clamp(strength, 0, 1));
    }

    protected override void WhenDestroyed()
    {
        if (Inst == this) Inst = null;
        process.DestroyNow();
        shown.DestroyNow();
        foreach (var picture in (RenderTarget[])[renTexInput, renTexRecolor, renTexDownsample, renTexBlur]) picture.DestroyNow();
        base.WhenDestroyed();
    }

    private void SetShown(bool on)
    {
        isActive = on;
        objRenderer.SceneObject.Active = on;
        // Forgetting the object makes the next focus, even on the same one, fade in from nothing.
        if (!on) (fadeInTimer, lastFocusedObj) = (FadeInTimeS, null);
    }

    private void FitPictures(Camera view)
    {
        var size = view.PixelRect.Size / Platformer.CurRetinaScale;
        var (width, height) = ((int)size.X, (int)size.Y);
        renTexInput.Resize(width, height);
        renTexRecolor.Resize(width, height);
        // Each shift halves: 1920 by 1080 with a downsampleAmount of 2 gives 480 by 270.
        renTexDownsample.Resize(width >> downsampleAmount, height >> downsampleAmount);
        renTexBlur.Resize(width >> downsampleAmount, height >> downsampleAmount);
    }

    private void SetLayerRecursively(SceneObject part, int layer, int exclusive)
    {
        // A part that is left out keeps its layer, but its children are still visited and may be
        // marked.
        if (part.Layer != exclusive && part.Tag != Unselected)
        {
            moved.Add((part, part.Layer));
            part.Layer = layer;
        }
        for (var i = 0; i < part.Transform.ChildCount; i++) SetLayerRecursively(part.Transform[i].SceneObject, layer, exclusive);
    }
}

/*
 * Keeps a text and its copies alike: the shadow is one copy, the outline a ring of them, and all
 * are children of this object, so they move with it. Text and font size pass through Change and
 * colours through Recolor, which reach the main text and whatever copies exist. Font, style,
 * character size and anchor are taken when a copy is made, so a later change of those needs
 * CreateShadow or CreateOutline again.
 */
namespace Larkmoor.UI;

/// <summary>Gives a text of the scene a shadow and an outline, which are copies behind it, and one opacity for all of them.</summary>
public sealed class TextMeshExt : MonoBehaviourEx
{
    private const float Behind = 1;

    /// <summary>A transparent one makes no copies.</summary>
    public Color textColor = Color.White, shadowColor = Color.White.A(0), outlineColor = Color.White.A(0);

    /// <summary>How far the outline's copies are away, and how many there are.</summary>
    public float outlineSize = 1;
    public int outlineQuality = 4;

    private readonly List<SceneText> outline = [];
    private SceneText? shadow;
    /// <summary>
    /// A factor on top of each colour's own opacity: a shadow of 0.5 at an alpha of 0.5 is drawn at
    /// 0.25. The colour fields stay as they are, so setting it repeatedly does not add up.
    /// </summary>
    private float alpha = 1;

    public SceneText TextMesh => field ??= this.Get<SceneText>()!;

    public string text
    {
        get => TextMesh.Text;
        set => Change(mesh => mesh.Text = value);
    }

    public int Size
    {
        get => TextMesh.FontSize;
        set => Change(mesh => mesh.FontSize = value);
    }

    public float Alpha
    {
        get => alpha;
        set
        {
            alpha = value;
            Recolor();
        }
    }

    public Color Color
    {
        get => textColor;
        set
        {
            textColor = value;
            Recolor();
        }
    }

    /// <summary>Onto whole units of the world.</summary>
    public void MakePixelPerfect() => Transform.Position = new Vector3(MathF.Round(Transform.Position.X), MathF.Round(Transform.Position.Y), Transform.Position.Z);

    public void CreateShadow()
    {
        DestroyShadow();
        // One step farther back than the outline, so that the outline lies between it and the
        // text.
        shadow = MakeCopy("Shadow", new Vector3(1, -1, Behind + 1));
        Recolor();
    }

    public void CreateOutline()
    {
        DestroyOutline();
        for (var i = 0; i < outlineQuality; i++)
        {
            // Spreads the copies evenly on a circle: 4 of them at a size of 1 stand at (1, 0), (0,
            // 1), (-1, 0) and (0, -1).
            var (sin, cos) = MathF.SinCos(MathF.Tau / outlineQuality * i);
            outline.Add(MakeCopy("Outline", new Vector3(outlineSize * cos, outlineSize * sin, Behind)));
        }
        Recolor();
    }

    public void DestroyShadow()
    {
        if (shadow.Exists) shadow.SceneObject.DestroyNow();
        shadow = null;
    }

    public void DestroyOutline()
    {
        foreach (var copy in outline) copy.SceneObject.DestroyNow();
        outline.Clear();
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (shadowColor.A > 0) CreateShadow();
        if (outlineColor.A > 0) CreateOutline();
        // Needed also when no copy was made, as textColor reaches the text only through Recolor.
        Recolor();
    }

    /// <summary>
    /// Leaves the colour unset; the callers run Recolor afterwards.
    /// </summary>
    private SceneText MakeCopy(string name, Vector3 place)
    {
        var copy = new SceneObject(name, SceneObject).Add<SceneText>();
        copy.SceneObject.Layer = SceneObject.Layer;
        copy.Transform.LocalPosition = place;
        (copy.Font, copy.FontSize, copy.Style, copy.CharacterSize, copy.Anchor, copy.Text) =
            (TextMesh.Font, TextMesh.FontSize, TextMesh.Style, TextMesh.CharacterSize, TextMesh.Anchor, TextMesh.Text);
        return copy;
    }

    private void Change(Action<SceneText> change)
    {
        change(TextMesh);
        if (shadow is not null) change(shadow);
        outline.ForEach(change);
    }

    private void Recolor()
    {
        TextMesh.Color = textColor.A(textColor.A * alpha);
        shadow?.Color = shadowColor.A(shadowColor.A * alpha);
        foreach (var copy in outline) copy.Color = outlineColor.A(outlineColor.A * alpha);
    }
}

/*
 * Builds two panels under one UIRoot: a frame at depth 1, whose sprites are anchored to the
 * screen, and a window at depth 2, whose parts are placed relative to the book sprite. Sprite,
 * Sliced and Text create a child object with its widget and return it for further settings. Tie
 * needs the screen field, which Build sets first, and a widget whose size is final.
 */
using System.Numerics;

namespace Engine.Demos;

/// <summary>
/// A window that keeps its shape from 4:3 to 21:9, with a list that is clipped, over a frame of controls that stay at the edges of the screen.
/// </summary>
public sealed class Windows : Demo
{
    private readonly SpriteCollection atlas = Assets.Load<SpriteCollection>("Atlases/interface") ?? throw new InvalidOperationException("The content is not built.");
    private readonly Font title = Assets.Load<Font>("Fonts/Alegreya")!, number = Assets.Load<Font>("Fonts/Nunito Black")!;
    private Transform screen = null!;

    public override void Build()
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Background = new Color(0.5f, 0.72f, 0.6f);
        screen = new SceneObject("Root").Add<UIRoot>().Transform;

        var frame = Panel("Frame", screen.SceneObject, 1).SceneObject;
        Tie(Sprite(frame, "dock-town"), 0.5f, 0, 0, 38);
        // 75 is half the width of 150, so the pad's left edge lies 16 from the screen's. The pad
        // on the right does the same with 88, half of 176.
        Tie(Sliced(frame, "pad", 150, 40), 0, 1, 16 + 75, -40);
        Tie(Sliced(frame, "pad", 176, 40), 1, 1, -16 - 88, -40);
        var ring = Sprite(frame, "time-ring");
        (ring.Kind, ring.FillDirection, ring.FillAmount) = (SpriteKind.Filled, FillDirection.Radial360, 0.7f);
        // The ring keeps the size its sprite gave it, and Tie halves that to centre it 76 from the
        // right and 140 from the bottom.
        Tie(ring, 1, 0, -76, 140);

        var window = Panel("Window", screen.SceneObject, 2).SceneObject;
        var book = Sliced(window, "book", 720, 480);
        book.RepeatEdges = true;
        book.Transform.LocalPosition = new Vector3(0, 20, 0);
        var ribbon = Sprite(book.SceneObject, "ribbon-300");
        ribbon.Transform.LocalPosition = new Vector3(0, 240, 0);
        Text(ribbon.SceneObject, "Treasures", title, 32);

        var bar = Sliced(book.SceneObject, "bar-track", 400, 24);
        bar.Transform.LocalPosition = new Vector3(0, 165, 0);
        var fill = Sliced(bar.SceneObject, "bar-fill", 10, 18);
        // Both edges hang on the track, so they set the width instead of the 10 above: from 3 to
        // 0.65 * 400 - 3 = 257. The caption below is written separately and has to change along
        // with the share.
        fill.Left = new AnchorEdge(bar.Transform, 0, 3);
        fill.Right = new AnchorEdge(bar.Transform, 0.65f, -3);
        Text(bar.SceneObject, "65 %", number, 17).Depth = 1;

        // A list that was scrolled down; it fades out at its edges.
        var list = Panel("List", book.SceneObject, 3);
        (list.Clipping, list.ClipSize, list.ClipTexture) = (ClipMode.Texture, new Vector2(620, 250), Fade());
        // The offset cancels the list's own shift of 150 upwards: the clipped area stays centred
        // on the book while the content appears scrolled.
        list.ClipOffset = new Vector2(0, -150);
        list.Transform.LocalPosition = new Vector3(0, 150, 0);
        // Seven cells of 88 make 616, which fits the clip width of 620. Of the seven rows, 250
        // units of height show fewer than three at full size.
        var grid = new SceneObject("Cells", list.SceneObject).Add<Grid>();
        (grid.PerLine, grid.CellWidth, grid.CellHeight, grid.Pivot) = (7, 88, 88, Pivot.Top);
        grid.Transform.LocalPosition = new Vector3(0, 80, 0);
        for (var i = 0; i < 49; i++)
        {
            // Every fifth cell from the first is empty: those numbered 1, 6, 11 and so on to 46.
            var cell = Sliced(grid.SceneObject, i % 5 == 0 ? "cell-empty" : "cell", 76, 76);
            Text(cell.SceneObject, $"{i + 1}", number, 20).Depth = 1;
        }

        var button = Sliced(book.SceneObject, "button-leaf-medium", 170, 56);
        button.Transform.LocalPosition = new Vector3(0, -165, 0);
        Text(button.SceneObject, "Collect", number, 22).Depth = 1;
    }

    private static Texture Fade()
    {
        var fade = new Texture(1, 32, PixelFormat.Rgba32);
        // Alpha climbs by a fifth per pixel from either end: 0 at y = 0, 0.2 at 1, full from 5 to
        // 26, and back to 0 at 31. One pixel of width is enough, as the fade runs only up and
        // down.
        for (var y = 0; y < 32; y++) fade.SetPixel(0, y, Color.White.WithAlpha(Math.Clamp(Math.Min(y, 31 - y) / 5f, 0, 1)));
        fade.Apply();
        return fade;
    }

    private static UIPanel Panel(string name, SceneObject parent, int depth)
    {
        var panel = new SceneObject(name, parent).Add<UIPanel>();
        panel.Depth = depth;
        return panel;
    }

    private UISprite Sprite(SceneObject parent, string name)
    {
        var sprite = new SceneObject(name, parent).Add<UISprite>();
        (sprite.Atlas, sprite.SpriteName) = (atlas, name);
        // The size is taken from the sprite, so atlas and name must be set before.
        sprite.MakePixelPerfect();
        return sprite;
    }

    /// <summary>
    /// Width and height are set after Sprite has returned, because MakePixelPerfect in there would
    /// otherwise overwrite them.
    /// </summary>
    private UISprite Sliced(SceneObject parent, string name, int width, int height)
    {
        var sprite = Sprite(parent, name);
        (sprite.Kind, sprite.Width, sprite.Height) = (SpriteKind.Sliced, width, height);
        return sprite;
    }

    private static UILabel Text(SceneObject parent, string text, Font font, int size)
    {
        var label = new SceneObject("Text", parent).Add<UILabel>();
        (label.Font, label.FontSize, label.Overflow, label.Text) = (font, size, Overflow.ResizeFreely, text);
        (label.Effect, label.OutlineColor, label.OutlineWidth) = (TextEffect.Outline, new Color(0.17f, 0.08f, 0.21f), 2);
        return label;
    }

    /// <summary>Holds a widget's middle at a distance from a point of the screen, given as shares.</summary>
    private void Tie(UIWidget widget, float x, float y, int right, int up)
    {
        // The size is read once, here; a later change of width or height would move the middle
        // away. Only left and bottom are tied, so the widget keeps its size on any screen. For the
        // left pad that gives 91 - 75 = 16.
        widget.Left = new AnchorEdge(screen, x, right - widget.Width / 2);
        widget.Bottom = new AnchorEdge(screen, y, up - widget.Height / 2);
    }
}

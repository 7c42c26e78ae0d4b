/*
 * Sets up an interface tree with a camera, a book and a ribbon heading, and offers static helpers
 * that put widgets on it. The helpers build on each other: Button calls Control and Text, and
 * Control calls Sprite. Each makes a new object below the given parent, at a local position with z
 * 0, and returns the component so that the caller can go on setting it up.
 */
using System.Numerics;

namespace Engine.Demos;

/// <summary>An interface tree on a page of the game's storybook, and short ways to put things on it.</summary>
internal sealed class Page
{
    /// <summary>
    /// Atlas and fonts are static, so all pages share them. The types admit null, and the helpers
    /// pass it on unchecked.
    /// </summary>
    private static readonly SpriteCollection? atlas = Assets.Load<SpriteCollection>("Atlases/interface");
    private static readonly Font? body = Assets.Load<Font>("Fonts/Nunito"), black = Assets.Load<Font>("Fonts/Nunito Black"), title = Assets.Load<Font>("Fonts/Alegreya");

    internal readonly SceneObject Root = new("Root");
    internal readonly SceneObject Book;

    internal Page(string heading, int width, int height)
    {
        Root.Add<UIRoot>();
        new SceneObject("Camera", Root).Add<Camera>().Background = Parse("#5CCDD4");
        Book = Sprite(Root, "book", 0, 0, width, height).SceneObject;
        Book.Get<UISprite>()!.RepeatEdges = true;
        // Its centre lies on the book's upper edge, so half of the ribbon stands out above: a
        // height of 620 gives y = 310.
        var ribbon = Sprite(Book, "ribbon-420", 0, height / 2f, 420, 54, SpriteKind.Plain);
        var label = Text(ribbon.SceneObject, heading, 0, 6, 380, 32);
        (label.Font, label.Color, label.Alignment, label.Effect, label.OutlineColor) = (title, Parse("#FFF6DC"), Alignment.Center, TextEffect.Outline, Parse("#7E1240"));
    }

    /// <summary>
    /// Text that is no colour gives white instead of an exception.
    /// </summary>
    internal static Color Parse(string text) => Color.TryParse(text, out var color) ? color : Color.White;

    internal static UISprite Sprite(SceneObject parent, string sprite, float x, float y, int width, int height, SpriteKind kind = SpriteKind.Sliced)
    {
        var item = new SceneObject(sprite, parent);
        item.Transform.LocalPosition = new Vector3(x, y, 0);
        var widget = item.Add<UISprite>();
        (widget.Atlas, widget.SpriteName, widget.Kind, widget.Width, widget.Height) = (atlas, sprite, kind, width, height);
        return widget;
    }

    /// <summary>A sprite that pointers meet; it lets the list that it lies in be dragged.</summary>
    internal static T Control<T>(SceneObject parent, string sprite, float x, float y, int width, int height, SpriteKind kind = SpriteKind.Sliced)
        where T : SceneComponent
    {
        var widget = Sprite(parent, sprite, x, y, width, height, kind);
        widget.SceneObject.Add<BoxCollider>();
        widget.FitCollider = true;
        // Added last, so that the component finds the sprite and the collider already there.
        return widget.SceneObject.Add<T>();
    }

    internal static UILabel Text(SceneObject parent, string text, float x, float y, int width, int size = 17)
    {
        var item = new SceneObject("Label", parent);
        item.Transform.LocalPosition = new Vector3(x, y, 0);
        // The height below is one and a half times the font size in whole numbers: 17 gives 25, 22
        // gives 33.
        var label = item.Add<UILabel>();
        (label.Font, label.FontSize, label.Color, label.Alignment) = (body, size, Parse("#43264F"), Alignment.Left);
        (label.Width, label.Height, label.MaxLines, label.Text) = (width, size * 3 / 2, 1, text);
        return label;
    }

    internal static Button Button(SceneObject parent, string rank, string text, float x, float y, Action clicked)
    {
        // The rank is part of the sprite names: "leaf" needs button-leaf-medium and the same with
        // -hover and -pressed in the atlas. The disabled sprite is shared by all ranks.
        var button = Control<Button>(parent, $"button-{rank}-medium", x, y, 150, 56);
        (button.HoverSprite, button.PressedSprite) = ($"button-{rank}-medium-hover", $"button-{rank}-medium-pressed");
        button.DisabledSprite = "button-disabled-medium";
        button.Clicks.Add(clicked);
        var label = Text(button.SceneObject, text, 0, 3, 130, 22);
        (label.Font, label.Color, label.Alignment) = (black, rank == "cream" ? Parse("#5B3470") : Color.White, Alignment.Center);
        return button;
    }
}

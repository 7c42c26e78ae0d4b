/*
 * Fills a UIRoot page with labels that show text effects, markup, scripts and overflow modes next
 * to each other. Build makes the page first, because Add hangs its labels under it; Box and
 * Outline then change what Add has set. The fonts are read through Load when the demo is
 * constructed, and a Seconds component rewrites one label while the demo runs.
 */
using System.Numerics;

namespace Engine.Demos;

/// <summary>A page of effects, markup, links and four scripts. A clock changes each second.</summary>
public sealed class Texts : Demo
{
    private static readonly Color ink = Parse("#43264F"), cream = Parse("#FFF6DC");
    private readonly Font body = Load("nunito/700Bold/Nunito_700Bold"), number = Load("nunito/900Black/Nunito_900Black"),
        title = Load("alegreya/900Black/Alegreya_900Black");

    private SceneObject page = null!;

    public override void Build()
    {
        new SceneObject("Camera").Add<Camera>().Background = Parse("#FDF1D6");
        page = new SceneObject("Page");
        page.Add<UIRoot>();

        var heading = Add(0, 350, title, 32, cream, "The Lighthouse Keeper's Lost Key", Pivot.Top);
        // Outline sets the effect to Outline, and the next line replaces it with Outline8 while
        // colour and width stay. In the other order Outline8 would be lost.
        Outline(heading, "#7E1240", 2.5f);
        (heading.Effect, heading.ShadowColor) = (TextEffect.Outline8, Parse("#6A0D35"));

        Outline(Add(-480, 280, number, 30, Color.White, "1 234 567"), "#2A1536", 2);
        Outline(Add(-300, 280, number, 34, Color.White, "Play"), "#1E6A34", 3);
        Outline(Add(-200, 280, number, 30, Color.White.WithAlpha(0.5f), "Half faded"), "#2A1536", 2);
        var shadow = Add(0, 280, number, 30, Parse("#5B3470"), "Shadow");
        (shadow.Effect, shadow.ShadowColor, shadow.ShadowOffset) = (TextEffect.Shadow, Parse("#C8924C80"), new Vector2(-1, -3));
        var gilt = Add(160, 280, title, 36, Color.White, "Golden letters");
        Outline(gilt, "#7A3F14", 2);
        (gilt.Gradient, gilt.GradientTop, gilt.GradientBottom) = (true, Parse("#FFF3BC"), Parse("#E59A2B"));
        var clock = Add(400, 280, number, 20, Color.White, "");
        Outline(clock, "#2A1536", 2);
        // Seconds looks for a UILabel on its own object, so it has to be added to the clock's,
        // whose text is empty until then.
        clock.SceneObject.Add<Seconds>();

        Add(-480, 220, body, 18, ink, "Find the [b]candlestick[/b], [c][2184D0]the blue vase[-][/c] and [url=the key][c][CB2458]a key[-][/c][/url], " +
            "or visit [url=the harbour][c][CB2458]the harbour[-][/c][/url].");
        Add(-480, 185, body, 18, ink, "Ищите предметы, спрятанные в старом доме: подсвечник, ключ, перо. № 5");
        Add(-480, 150, body, 18, ink, "在旧房子里寻找隐藏的物品：烛台、钥匙、羽毛。第 8 关");
        Add(-480, 115, body, 18, ink, "古い家に隠されたアイテムを探しましょう：「燭台」、鍵、羽根。");

        const string Long = "The keeper left the lamp burning, went down all two hundred steps and was never seen again.";
        Box(-480, 60, 230, 70, Overflow.Shrink, Alignment.Left, Long);
        Box(-230, 60, 230, 30, Overflow.Shrink, Alignment.Center, "One line that is a bit long");
        Box(20, 60, 230, 60, Overflow.Clamp, Alignment.Left, Long);
        // The height of 0 is only a start: with ResizeHeight it follows from the wrapped text.
        Box(270, 60, 210, 0, Overflow.ResizeHeight, Alignment.Right, Long);
        Box(-230, 10, 130, 90, Overflow.Shrink, Alignment.Center, "Leuchtturmwärterhaus");
        Box(-480, -60, 160, 0, Overflow.ResizeHeight, Alignment.Left, "在旧房子里寻找隐藏的物品：「烛台」、钥匙。");

        // Sizes 13, 16 and so on to 34 give eight labels, 132 units apart: the first at x = -480,
        // the last at -480 + 21 * 44 = 444.
        for (var size = 13; size <= 34; size += 3) Add(-480 + (size - 13) * 44, -190, body, size, ink, $"Aa {size}");
        var turned = Add(0, -290, title, 40, Parse("#E83D66"), "Turned and twice as large", Pivot.Center);
        turned.Transform.Angles = new Vector3(0, 0, 4);
        // The factor applies to all three axes, so the scale ends as (1.2, 1.2, 0.6).
        turned.Transform.LocalScale = new Vector3(2, 2, 1) * 0.6f;
    }

    private UILabel Add(float x, float y, Font font, int size, Color color, string text, Pivot pivot = Pivot.TopLeft)
    {
        var item = new SceneObject("Text", page);
        item.Transform.LocalPosition = new Vector3(x, y, 0);
        var label = item.Add<UILabel>();
        (label.Font, label.FontSize, label.Color, label.Pivot, label.Overflow, label.Text) = (font, size, color, pivot, Overflow.ResizeFreely, text);
        return label;
    }

    /// <summary>
    /// Add has already set ResizeFreely, which would let the text choose the size, so the mode is
    /// replaced along with width and height. The pivot stays TopLeft: x and y are the box's upper
    /// left corner.
    /// </summary>
    private void Box(float x, float y, int width, int height, Overflow overflow, Alignment alignment, string text)
    {
        var label = Add(x, y, body, 18, ink, text);
        (label.Overflow, label.Alignment, label.Width, label.Height) = (overflow, alignment, width, height);
    }

    private static void Outline(UILabel label, string color, float width) =>
        (label.Effect, label.OutlineColor, label.OutlineWidth) = (TextEffect.Outline, Parse(color), width);

    private static Color Parse(string text) => Color.TryParse(text, out var color) ? color : Color.White;

    private static Font Load(string face)
    {
        // Climbs from the program's folder to the nearest one that holds Content, so such a folder
        // must exist there or above. The base directory ends in a separator, which the first
        // GetDirectoryName merely strips.
        var folder = AppContext.BaseDirectory;
        while (!Directory.Exists(Path.Combine(folder, "Content"))) folder = Path.GetDirectoryName(folder)!;
        // The face itself comes first in the list, then the Chinese and the Japanese one; the
        // callback turns a name from it into the bytes of a font file.
        return new Font(face, [face, "noto-sans-sc/700Bold/NotoSansSC_700Bold", "noto-sans-jp/700Bold/NotoSansJP_700Bold"],
            name => File.ReadAllBytes($"{folder}/Content/node_modules/@expo-google-fonts/{name}.ttf")) { WordSpace = face.StartsWith("alegreya") ? 0.12f : 0 };
    }

    private sealed class Seconds : SceneComponent
    {
        /// <summary>
        /// The format rounds to whole seconds, so 2.6 shows as "3 s".
        /// </summary>
        protected override void EachFrame() => SceneObject.Get<UILabel>()!.Text = $"{Clock.Time:0} s";
    }
}

/*
 * Draws a template or scene with the game's own engine and saves the screen as a PNG. Order.Parse
 * reads the command line; Main then starts the game and, within its callback, calls DrawOne or
 * DrawAll and quits. Both use Draw, which loads a scene, steps the frames by hand and reads the
 * screen during the last one. DrawAll shrinks these pictures onto one sheet with a caption above
 * each.
 */
using System.Globalization;
using Engine;
using SkiaSharp;

namespace Preview;

/// <summary>Draws a template or a scene as the game would, or a sheet of all templates.</summary>
internal sealed record Order
{
    internal const string Usage =
        "usage: preview <template or scene> <file.png> [--size <width>x<height>] [--frames <n>] [--language <code>] [--call <method>]\n" +
        "       preview --all <file.png> [--size <width>x<height>] [--frames <n>] [--language <code>]";

    internal required string Path { get; init; }
    internal required string Output { get; init; }
    internal string Size { get; init; } = "1366x768";
    internal int Frames { get; init; } = 30;
    internal string Language { get; init; } = "en";
    internal string? Call { get; init; }

    internal static Order? Parse(string[] args)
    {
        // Two places and then pairs of option and value, so the count must be even.
        if (args.Length < 2 || args.Length % 2 != 0) return null;
        var order = new Order { Path = args[0], Output = args[1] };
        for (var i = 2; i < args.Length; i += 2)
        {
            switch (args[i])
            {
                case "--size": order = order with { Size = args[i + 1] }; break;
                // A value that is no whole number fails the condition and falls to default, which
                // makes Main show the usage.
                case "--frames" when int.TryParse(args[i + 1], CultureInfo.InvariantCulture, out var frames): order = order with { Frames = frames }; break;
                case "--language": order = order with { Language = args[i + 1] }; break;
                case "--call": order = order with { Call = args[i + 1] }; break;
                default: return null;
            }
        }
        return order;
    }
}

internal static class Program
{
    private const float FrameSeconds = 1 / 60f;
    private const int Columns = 4, TileWidth = 480, CaptionHeight = 28;
    private static readonly Color backdrop = new(0.41f, 0.33f, 0.5f);

    /// <summary>
    /// Returns 2 for a wrong command line, 1 if nothing could be drawn, and otherwise what the
    /// game's run returns.
    /// </summary>
    private static int Main(string[] args)
    {
        if (Order.Parse(args) is not { } order)
        {
            Console.Error.WriteLine(Order.Usage);
            return 2;
        }
        GameEntry.Announce();
        var failed = false;
        // Scenes bring the game to life, and what it saves is nobody's.
        var folder = Directory.CreateTempSubdirectory("preview-");
        var result = DesktopProgram.Run("Preview", ["--size", order.Size, "--language", order.Language, "--data", folder.FullName], () =>
        {
            failed = !(order.Path == "--all" ? DrawAll(order) : DrawOne(order));
            Device.Quit();
        });
        // Only after Run has returned, when the game no longer works in the folder.
        folder.Delete(recursive: true);
        return failed ? 1 : result;
    }

    private static bool DrawOne(Order order)
    {
        using var picture = Draw(order.Path, order);
        if (picture is null)
        {
            Console.Error.WriteLine($"There is no template or scene '{order.Path}'{Nearest.Hint(order.Path, Assets.Names)}");
            return false;
        }
        Save(picture, order.Output);
        return true;
    }

    private static bool DrawAll(Order order)
    {
        var paths = Assets.Names.Where(n => Assets.Load<SceneObject>(n).Exists).Order(StringComparer.Ordinal).ToList();
        FrameLoop.Step(FrameSeconds);  // now the screen knows its size
        // Keeps the shape of the screen. At 1366x768 it is 480 * 768 / 1366 = 269, and 28 for the
        // caption make 297; multiplying first keeps the whole-number division from giving 0.
        var tileHeight = TileWidth * Screen.Height / Screen.Width + CaptionHeight;
        // Rounds the rows up: 9 templates in 4 columns need (9 + 3) / 4 = 3.
        using var sheet = new SKBitmap(Columns * TileWidth, (paths.Count + Columns - 1) / Columns * tileHeight);
        using var canvas = new SKCanvas(sheet);
        using var face = SKTypeface.FromStream(new MemoryStream(Assets.Load<TextAsset>("Faces/Nunito")!.Bytes.ToArray()));
        using var font = new SKFont(face, 16);
        using var ink = new SKPaint { Color = SKColors.Black, IsAntialias = true };
        canvas.Clear(SKColors.White);
        for (var i = 0; i < paths.Count; i++)
        {
            using var picture = Draw(paths[i], order);
            // Fills row by row: picture 5 stands in column 1 of row 1, at x 480.
            var (x, y) = (i % Columns * TileWidth, i / Columns * tileHeight);
            using var image = SKImage.FromBitmap(picture);
            canvas.DrawImage(image, SKRect.Create(x, y + CaptionHeight, TileWidth - 4, tileHeight - CaptionHeight - 4), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            canvas.DrawText(paths[i], x + 6, y + 19, SKTextAlign.Left, font, ink);
        }
        Save(sheet, order.Output);
        return true;
    }

    private static SKBitmap? Draw(string path, Order order)
    {
        // A scene may be given with or without its prefix, and it goes before a template of the
        // same name.
        var isScene = path.StartsWith(TemplateFolder.ScenePrefix) || Assets.Has(TemplateFolder.ScenePrefix + path);
        if (!isScene && !Assets.Load<SceneObject>(path).Exists) return null;
        // Defined anew for each picture, so that the scene shows the path of this call.
        Scenes.Define("Preview", () => Show(path));
        Scenes.Load(isScene ? path.Replace(TemplateFolder.ScenePrefix, "") : "Preview");
        // Starts at 1 because the step that reads the screen is the last frame: 30 frames are 29
        // steps here and one below. That one is taken even for --frames 0.
        for (var i = 1; i < order.Frames; i++)
        {
            FrameLoop.Step(FrameSeconds);
            // The method is called once, after the first step, so --call needs at least two
            // frames.
            if (i > 1 || order.Call is null) continue;
            // Goes through a copy, as the called method may add or remove roots.
            foreach (var root in Scenes.Roots.ToArray()) root.Broadcast(order.Call);
        }
        SKBitmap? picture = null;
        // The screen is read by a callback within the step, which sets the picture before Step
        // returns.
        FrameLoop.Step(FrameSeconds, () => picture = ReadScreen());
        return picture;
    }

    /// <summary>Puts a template below a root as that of the game's interface, whose units are those of the world.</summary>
    private static void Show(string path)
    {
        new SceneObject("Camera").Add<Camera>().Background = backdrop;
        SceneObject.Copy(Assets.Load<SceneObject>(path)!, new SceneObject("Root").Add<UIRoot>().SceneObject);
    }

    /// <summary>
    /// The caller owns the bitmap and must dispose of it.
    /// </summary>
    private static SKBitmap ReadScreen()
    {
        var picture = new SKBitmap(new SKImageInfo(Screen.Width, Screen.Height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        BackEnd.Graphics.ReadBack(0, new RectInt(0, 0, picture.Width, picture.Height), picture.GetPixelSpan());
        return picture;
    }

    private static void Save(SKBitmap picture, string path)
    {
        // Replaces a file that is already there.
        using var file = File.Create(path);
        picture.Encode(file, SKEncodedImageFormat.Png, 100);
    }
}

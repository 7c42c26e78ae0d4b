using Engine;
using SkiaSharp;

namespace Tour;

/// <summary>The folder of a tour, with its numbered pictures.</summary>
internal sealed class Album(string folder)
{
    private static readonly Lock engine = new();

    private const int PerLine = 4, Width = 480, Gap = 12, CaptionHeight = 26;

    /// <summary>Only a folder with this file is ever emptied.</summary>
    private string Stamp => Path.Combine(folder, ".tour");

    private string[] Pictures => [.. Directory.GetFiles(folder, "* *.png").OrderBy(static path => int.Parse(Path.GetFileName(path).Split(' ')[0]))];

    /// <summary>Makes room for a new tour; false when the folder is somebody else's.</summary>
    internal bool Begin()
    {
        if (File.Exists(Stamp)) Directory.Delete(folder, recursive: true);
        if (File.Exists(folder) || Directory.CreateDirectory(folder).EnumerateFileSystemInfos().Any()) return false;
        File.WriteAllText(Stamp, "The next tour empties this folder.\n");
        return true;
    }

    /// <summary>Keeps the frame that has just been drawn. A picture is whole or not there, whenever the program ends.</summary>
    internal void Add(string name)
    {
        var unfinished = Path.Combine(folder, "picture.new");
        DesktopProgram.Save(unfinished);
        File.Move(unfinished, Path.Combine(folder, $"{Pictures.Length + 1:00} {name}.png"));
    }

    /// <summary>All pictures side by side, each above its name.</summary>
    internal void MakeSheet()
    {
        var pictures = Pictures;
        if (pictures.Length == 0) return;
        var first = SKBitmap.DecodeBounds(pictures[0]);
        var height = Width * first.Height / first.Width;
        var step = new SKSizeI(Width + Gap, height + CaptionHeight + Gap);
        using var sheet = new SKBitmap(PerLine * step.Width + Gap, (pictures.Length + PerLine - 1) / PerLine * step.Height + Gap);
        using var canvas = new SKCanvas(sheet);
        using var face = Letters();
        using var font = new SKFont(face, 18);
        using var ink = new SKPaint { Color = new SKColor(0xFF, 0xF1, 0xD6), IsAntialias = true };
        canvas.Clear(new SKColor(0x20, 0x18, 0x30));
        for (var i = 0; i < pictures.Length; i++)
        {
            var tile = SKRect.Create(Gap + i % PerLine * step.Width, Gap + i / PerLine * step.Height, Width, height);
            using var picture = SKImage.FromEncodedData(pictures[i]);
            canvas.DrawImage(picture, tile.AspectFit(picture.Info.Size), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            canvas.DrawText(Path.GetFileNameWithoutExtension(pictures[i]), tile.MidX, tile.Bottom + font.Size + 4, SKTextAlign.Center, font, ink);
        }
        using var file = File.Create(Path.Combine(folder, "sheet.png"));
        sheet.Encode(file, SKEncodedImageFormat.Png, 100);
    }

    /// <summary>The typeface of the sheet's names. It is asked for by one thread at a time, since sheets of several chapters can be made at once.</summary>
    private static SKTypeface Letters()
    {
        lock (engine)
        {
            MainThread.Claim();
            return SKTypeface.FromStream(new MemoryStream(Assets.Load<TextAsset>("Faces/Nunito")!.Bytes.ToArray()));
        }
    }
}

using System.Diagnostics;
using SkiaSharp;

namespace Engine.Tests.Rendering;

/// <summary>Real pictures: demonstrations are drawn in a window of their own process and looked at.</summary>
public class PictureTests
{
    private static SKBitmap Draw(string scene)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "../../Demos/debug/Demos.dll");
        var file = Path.Combine(Path.GetTempPath(), $"{scene}-{Environment.ProcessId}.png");
        var data = Directory.CreateTempSubdirectory("pictures-").FullName;  // two programs on one data folder would wait for one another
        string[] command = ["dotnet", program, "--scene", scene, "--size", "1024x768", "--screenshot", file, "--after", "3", "--data", data];
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null or "")
        {
            if (!File.Exists("/usr/bin/xvfb-run")) Assert.Skip("There is no display, and no Xvfb to stand in for one.");
            // Tests that look for a free display at the same time must not come upon the same one.
            command = ["xvfb-run", "-n", $"{100 + Environment.ProcessId % 50_000}", "-a", .. command];
        }
        var start = new ProcessStartInfo(command[0], command[1..]) { RedirectStandardError = true };
        if (OperatingSystem.IsLinux()) start.Environment["SDL_VIDEO_DRIVER"] = "x11";  // whoever looks for Wayland first complains where only its libraries are
        using var process = Process.Start(start)!;
        var errors = process.StandardError.ReadToEnd();
        process.WaitForExit();
        Assert.True(process.ExitCode == 0, errors);
        Assert.Equal("", errors);
        var picture = SKBitmap.Decode(file);
        File.Delete(file);
        Directory.Delete(data, recursive: true);
        return picture;
    }

    private static void AssertColor(SKBitmap picture, int x, int y, int red, int green, int blue)
    {
        var c = picture.GetPixel(x, y);
        Assert.True(Math.Abs(c.Red - red) + Math.Abs(c.Green - green) + Math.Abs(c.Blue - blue) <= 3, $"{c} at {x}, {y} instead of {red}, {green}, {blue}");
    }

    [Fact]
    public void ShippedShadersClipsAndMasks()
    {
        using var picture = Draw("Shaders");
        // Number of the quad, corner seen from its middle, and the colour there.
        (int Quad, int X, int Y, int R, int G, int B)[] expected =
        [
            (0, -1, -1, 255, 0, 0), (0, 1, -1, 0, 255, 0), (0, -1, 1, 0, 0, 255), (0, 1, 1, 153, 179, 204),
            (1, -1, -1, 153, 51, 77), (2, -1, -1, 255, 102, 153), (3, -1, -1, 76, 76, 76), (4, -1, -1, 128, 0, 0),
            (5, -1, 1, 0, 0, 255), (6, -1, -1, 255, 0, 0), (6, -1, 1, 51, 102, 153), (7, -1, -1, 255, 0, 0), (7, 1, -1, 26, 179, 77),
        ];
        foreach (var (quad, x, y, r, g, b) in expected) AssertColor(picture, 512 + (int)((quad - 3.5f) * 70) + x * 24, 384 + y * 24, r, g, b);
    }

    [Fact]
    public void ViewsLayersPassesAndTargets()
    {
        using var picture = Draw("Cameras");
        AssertColor(picture, 10, 10, 92, 204, 212);
        AssertColor(picture, 522, 10, 149, 149, 149);  // the right view is turned to grey
        AssertColor(picture, 256, 254, 222, 200, 91);  // a disc, half transparent
        AssertColor(picture, 768, 254, 149, 149, 149);  // its layer is off on the right
        AssertColor(picture, 138, 550, 51, 26, 77);  // the picture of the third view
    }
}

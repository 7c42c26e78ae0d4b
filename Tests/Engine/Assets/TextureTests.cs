/*
 * Sends pixels through PNG files, the uploads to the graphics back end and the packed format, and
 * compares what comes out with what went in. Lossless paths are compared exactly, and halving or a
 * lower quality within a tolerance. Heights in the upload and packing tests are built from
 * PackedPixels.StripRows, so that they cross from one strip into the next whatever its value is.
 */
namespace Engine.Tests.Assets;

public class TextureTests : EngineTest
{
    [Theory]
    [InlineData(PixelFormat.Rgba32, "#FF800080")]
    [InlineData(PixelFormat.Rgb24, "#FF8000FF")]
    public void AFileHoldsWhatThePixelsSay(PixelFormat format, string expected)
    {
        Color.TryParse("#FF800080", out var colour);
        var texture = new Texture(5, 3, format);
        texture.SetPixel(4, 0, format == PixelFormat.Rgba32 ? colour : colour.WithAlpha(1));
        // Starts at another size, so that 5 by 3 can only have come from the file.
        var read = new Texture(1, 1, format);
        Assert.True(read.LoadPicture(texture.ToPng()));
        Assert.Equal((5, 3), (read.Width, read.Height));
        Assert.Equal(expected, read.GetPixel(4, 0).ToString());
        // Of three rows, row 2 mirrors row 0: a picture read upside down would have the colour
        // here.
        Assert.NotEqual(expected, read.GetPixel(4, 2).ToString());
    }

    [Fact]
    public void WhatIsNoPictureOrTooLargeChangesNothing()
    {
        var texture = new Texture(2, 2, PixelFormat.Rgba32);
        var large = new Texture(2049, 1, PixelFormat.Rgb24).ToPng();
        var whole = new Texture(64, 64, PixelFormat.Rgba32).ToPng();
        foreach (var file in (byte[][])[[], [1, 2, 3], whole[..(whole.Length / 2)], large]) Assert.False(texture.LoadPicture(file));
        Assert.Equal(2, texture.Width);
    }

    /// <summary>A texture that lacks a level, or a row of one, is black on the screen.</summary>
    [Fact]
    public void EverySmallerVersionIsUploadedWhole()
    {
        const int Rows = PackedPixels.StripRows;
        var uploads = new Uploads();
        BackEnd.Graphics = uploads;
        _ = Texture.FromPicture(new Texture(5, Rows * 2 + 3, PixelFormat.Rgba32).ToPng()).GraphicsId;
        // Level 0 is two full strips and the 3 rows left over, level 1 one strip and a single row,
        // and the rest fit in one strip. With strips of 256 rows, 515 rows would halve to 257,
        // 128, 64 and so on down to 1.
        Assert.Equal(
            [new(0, 0, 5, Rows), new(0, Rows, 5, Rows), new(0, Rows * 2, 5, 3), new(0, 0, 2, Rows), new(0, Rows, 2, 1), .. Enumerable.Range(1, 8).Select(i => new RectInt(0, 0, 1, Rows >> i))],
            uploads);
    }

    [Fact]
    public void PackedPixelsComeBackWholeOrHalved()
    {
        const int Width = 6, Height = PackedPixels.StripRows + 4;
        var rgba = new byte[Width * Height * 4];
        new Random(1).NextBytes(rgba);
        var packed = PackedPixels.Pack(Width, Height, rgba);
        Assert.Equal(rgba, PackedPixels.Unpack(packed));

        var half = PackedPixels.Unpack(packed, half: true);
        Assert.Equal(rgba.Length / 4, half.Length);
        var (x, y) = (2, Height / 2 - 1);  // in the last strip
        int At(int px, int py) => rgba[(py * Width + px) * 4 + 1];
        var mean = (At(x * 2, y * 2) + At(x * 2 + 1, y * 2) + At(x * 2, y * 2 + 1) + At(x * 2 + 1, y * 2 + 1)) / 4f;
        // The mean of four bytes may end in .5, so 0.6 lets it be rounded either way.
        Assert.Equal(mean, half[(y * (Width / 2) + x) * 4 + 1], 0.6f);
    }

    [Fact]
    public void PicturesAreSmallAndKeepShapesAndLight()
    {
        const int Width = 64, Height = PackedPixels.StripRows * 2;
        var rgba = new byte[Width * Height * 4];
        for (var i = 0; i < Width * Height; i++)
        {
            var (x, y) = (i % Width, i / Width);
            var alpha = (byte)(x < 8 ? 0 : 100 + y % 100);
            // The factor is at most (63 + 40) / 128, so no colour exceeds its alpha; the glow
            // below is the exception.
            for (var c = 0; c < 3; c++) rgba[i * 4 + c] = (byte)(alpha * (x + c * 20) / 128);
            rgba[i * 4 + 3] = alpha;
        }
        var glow = Width * (Height - 1) * 4;  // in the second strip only: it covers nothing
        rgba[glow] = 200;

        var packed = PackedPixels.Pack(Width, Height, rgba, quality: 90);
        Assert.InRange(packed.Length, 1, PackedPixels.Pack(Width, Height, rgba).Length * 3 / 4);
        var back = PackedPixels.Unpack(packed);
        // The strip with the glow must come back byte for byte even at quality 90; the first may
        // differ by 16 in its colours but not in alpha.
        Assert.Equal(rgba[(rgba.Length / 2)..], back[(rgba.Length / 2)..]);
        for (var i = 0; i < rgba.Length / 2; i++) Assert.InRange(back[i] - rgba[i], i % 4 == 3 ? 0 : -16, i % 4 == 3 ? 0 : 16);
    }
}

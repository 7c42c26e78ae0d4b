/*
 * Builds a map from pictures, solids, places and waypoints and checks what is drawn into the
 * ground, which models are missing and where people can walk. The constructor writes a town whose
 * ways are sound, and each test then adds or replaces one file at most. No game is given, so
 * complaints about templates remain and the tests have to look past them.
 */
using SkiaSharp;

namespace Engine.Tests.Assets;

/// <summary>A small town: a road from left to right, with a house before it and another one behind it.</summary>
public sealed class MapBuildTests : ContentBuildTest
{
    private const string Ways = "id\tx\ty\ttype\tnext\n0\t-100\t0\tWayPoint\t1\n1\t0\t0\tWayPoint\t2\n2\t100\t0\tRespawnPoint\t";

    public MapBuildTests()
    {
        foreach (var name in (string[])["ground", "before", "behind", "hall", "hall-shadow"]) Write($"art/town/{name}.svg", Box);
        Write("node_modules/@lobehub/fluent-emoji-3d/assets/bell.webp", "");
        // OpenWrite does not shorten a file, so it matters that the one written above is empty;
        // the block closes it before a build reads it.
        using (var bell = File.OpenWrite(Path.Combine(root, "Content/node_modules/@lobehub/fluent-emoji-3d/assets/bell.webp")))
        using (var picture = new SKBitmap(256, 256)) picture.Encode(bell, SKEncodedImageFormat.Png, 100);
        Write("art/town/map.tsv", "name\tx\ty\tscale\ttint\nbehind\t1500\t840\t1\t#ffffff\nhall\t1900\t840\t1\t#ffffff\nbefore\t1500\t920\t1\t#ffffff");
        // The bridge lies within the water, and where both cover a point it can be walked on.
        Write("art/town/solids.tsv", "name\tcorners\nwater\t1480 950 1700 950 1700 1100 1480 1100\nbridge\t1600 950 1640 950 1640 1100 1600 1100");
        Write("map/places.tsv", "name\ttemplate\tpicture\tplate\tmedallion\nHall\tWonder\thall\t40\tbell");
        Write("map/waypoints.tsv", Ways);
    }

    [Fact]
    public void WhatNobodyWalksBehindIsDrawnOntoTheGround()
    {
        // The problems are left aside, as the template has no game to name; the bundle of the
        // pictures is written all the same.
        Build();
        using var bundle = new Bundle(BundleOf("art.town"));
        var sprites = SpriteCollectionData.FromBytes(bundle.Read(bundle.Index["Atlases/town"])).Sprites.Select(s => s.Name);
        // behind and hall-shadow are no sprites of their own any more, while before stays one
        // because the road passes behind it.
        Assert.Equal(["before", "bell", "ground", "hall"], sprites.Order());
    }

    [Fact]
    public void WhatCanBeEnteredOrBuiltHasItsModel()
    {
        Write("town/Miracles.yaml", "Hill:\n");
        Assert.Contains("map/places.tsv(2,1): error LM0003: town/Miracles.yaml has no Hall; did you mean 'Hill'?", Build());
    }

    [Theory]
    [InlineData("3\t0\t-100\tWayPoint\t1", "(5,3): error LM0004: point 3 lies in: water")]
    [InlineData("3\t120\t-30\tWayPoint\t1\n4\t120\t-100\tWayPoint\t3", null)]  // on the bridge
    [InlineData("3\t60\t-220\tWayPoint\t1", "(3,16): error LM0004: the way from 1 to 3 leads through: water")]
    [InlineData("3\t200\t0\tWayPoint\t2", "(5,18): error LM0004: point 3 has no WayPoint beside it")]
    [InlineData("3\t0\t90\tWayPoint\t4\n4\t0\t99\tWayPoint\t", "(5,17): error LM0004: no way leads from point 0 to point 3")]
    [InlineData("3\t0\t90\tWayPoint\t1 1", "(5,17): error LM0005: 3 and 1 are joined already")]
    public void PeopleCanWalkWhereverTheWaysLead(string line, string? expected)
    {
        Write("map/waypoints.tsv", $"{Ways}\n{line}");
        var mistakes = Build().Where(m => !m.Contains("LM0006")).ToList();  // there is no game here whose classes templates could name
        if (expected is null) Assert.Empty(mistakes);
        else Assert.Contains(mistakes, m => m.StartsWith("map/waypoints.tsv" + expected));
    }
}

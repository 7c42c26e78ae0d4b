/*
 * Watches the town's people for ten minutes of game time and compares where they walk with the
 * outlines read by Solids. A Solid answers two questions about its outline: whether a place is
 * inside, and how far it reaches at one x. The first finds people in walls or water, the second
 * tells whether somebody stands behind a building and so must be drawn behind its picture. A
 * separate test checks that a paused citizen stops and goes on again.
 */
namespace Larkmoor.Tests;

/// <summary>Where people walk in the town, and what hides them.</summary>
public sealed class PassersByTests : GameTest
{
    private sealed record Solid(string Name, Vector2[] Corners)
    {
        /// <summary>
        /// The mean of the corners, used only to find the picture nearest to this outline.
        /// </summary>
        public Vector2 Middle { get; } = Corners.Aggregate(static (a, b) => a + b) / Corners.Length;

        /// <summary>How far it reaches up and down the screen at one side.</summary>
        public (float Near, float Far)? At(float x)
        {
            // Starts with the limits reversed, so that near stays above far when no edge crosses
            // x, and null is returned.
            var (near, far) = (float.MaxValue, float.MinValue);
            // j trails i by one and starts at the last corner, which closes the outline.
            for (int i = 0, j = Corners.Length - 1; i < Corners.Length; j = i++)
            {
                var (a, b) = (Corners[j], Corners[i]);
                // Only an edge with exactly one end at or left of x is used. That skips upright
                // edges, which would divide by zero, and counts a shared corner once.
                if (a.X <= x == b.X <= x) continue;
                var y = a.Y + (b.Y - a.Y) * (x - a.X) / (b.X - a.X);
                (near, far) = (MathF.Min(near, y), MathF.Max(far, y));
            }
            return near <= far ? (near, far) : null;
        }

        /// <summary>
        /// Counts the edges straight above the place; an odd number means inside. In a square from
        /// (0,0) to (4,4), the place (1,1) has only the top edge above it, while (1,-1) has two and
        /// is outside.
        /// </summary>
        public bool Contains(Vector2 place)
        {
            var above = 0;
            for (int i = 0, j = Corners.Length - 1; i < Corners.Length; j = i++)
            {
                var (a, b) = (Corners[j], Corners[i]);
                if (a.X <= place.X != b.X <= place.X && a.Y + (b.Y - a.Y) * (place.X - a.X) / (b.X - a.X) > place.Y) above++;
            }
            return above % 2 == 1;
        }
    }

    /// <summary>What the drawings say of water, walls and bridges, seen from the middle of the map.</summary>
    private static List<Solid> Solids()
    {
        // Climbs from the test's output folder until Content/art is found. Past the root the
        // folder is null and Path.Combine throws.
        var folder = AppContext.BaseDirectory;
        while (!Directory.Exists(Path.Combine(folder, "Content", "art"))) folder = Path.GetDirectoryName(folder)!;
        // After the header each line has a name, a tab and the corners as x y pairs. The origin
        // moves to the middle and y is turned upwards: 1600 700 becomes (100, 200). The invariant
        // culture keeps decimal points readable on any computer.
        return [.. File.ReadLines(Path.Combine(folder, "Content", "art", "town", "solids.tsv")).Skip(1).Select(static line => line.Split('\t')).Select(static cells => new Solid(cells[0],
            [.. cells[1].Split(' ').Select(static n => float.Parse(n, System.Globalization.CultureInfo.InvariantCulture)).Chunk(2).Select(static c => new Vector2(c[0] - 1500, 900 - c[1]))]))];
    }

    [Fact]
    public void WhoIsPausedStandsStill()
    {
        Load();
        InstancesManager.LevelsManager!.GoTo("Map");
        Assert.True(Host.StepUntil(static () => !LevelsManager.IsLevelLoading && IsometricController.Instance?.NPCGroup?.GetBelow<Citizen>() is not null, 600));
        Host.Step(60);
        var citizen = IsometricController.Instance!.NPCGroup!.GetBelow<Citizen>()!;
        // The picture is watched rather than the citizen, since its place is what shows on the
        // screen.
        var picture = citizen.GetBelow<SceneSprite>()!.Transform;
        citizen.Pause();
        var before = picture.Position;
        Host.Step(20);
        Assert.Equal(before, picture.Position);
        citizen.UnPause();
        Host.Step(20);
        Assert.NotEqual(before, picture.Position);
    }

    [Fact]
    public void InTenMinutesNobodyWalksThroughAWallOrBeforeWhatHidesHim()
    {
        Load();
        InstancesManager.LevelsManager!.GoTo("Map");
        Assert.True(Host.StepUntil(static () => !LevelsManager.IsLevelLoading && MapController.Instance.MapSectors.Count > 0, 600));
        Host.Step(120);
        var people = new List<NPC>();
        IsometricController.Instance!.NPCGroup!.AllBelow(people);
        Assert.True(people.Count >= 10);

        var solids = Solids();
        // Bridges are kept apart because they lie over water that would otherwise count as a
        // fault.
        var (bridges, others) = (solids.Where(static s => s.Name == "bridge").ToList(), solids.Where(static s => s.Name != "bridge").ToList());
        var sprites = new List<SceneSprite>();
        IsometricController.Instance.SceneObject.AllBelow(sprites);
        // What stands there: each building with the picture that it is drawn with.
        var buildings = others.Where(static s => s.Name != "water").Select(s => (Solid: s, Picture: sprites.Where(p => IsPictureOf(p.SpriteName, s.Name)).MinBy(p => Vector2.Distance(Ground(p), s.Middle))!))
            .Where(static b => b.Picture is not null && Vector2.Distance(Ground(b.Picture), b.Solid.Middle) < 200).ToList();

        // A set with places rounded to whole units, so somebody who stands in one spot is reported
        // once and not at each step.
        var faults = new HashSet<string>();
        var (hidden, before) = (0, 0);
        const float Second = 1 / 10f;
        for (var time = 0f; time < 600; time += Second)
        {
            Host.Step(1, Second);
            foreach (var person in people)
            {
                var place = person.Transform.Position;
                var ground = place.ToVector2();
                // Whoever is on a bridge is exempt; anybody else inside an outline is a fault.
                if (!bridges.Exists(b => b.Contains(ground)) && others.Find(s => s.Contains(ground)) is { } wall) faults.Add($"in {wall.Name}: {ground:0}");
                foreach (var (solid, picture) in buildings)
                {
                    // Order matters only where the outline reaches this x and the picture covers
                    // the place. The picture's own Z is put in so that depth cannot decide the
                    // overlap.
                    if (solid.At(place.X) is not { } span || !picture.Bounds.Contains(new Vector3(ground, picture.Bounds.Center.Z))) continue;
                    // Larger y is further back. With a far edge at 300, somebody at 310 is behind
                    // and needs a greater Z than the picture; at 290 he is in front and must not
                    // have one.
                    var behind = ground.Y >= span.Far;
                    if (behind) hidden++;
                    else before++;
                    if (behind != place.Z > picture.Transform.Position.Z) faults.Add($"{(behind ? "before" : "behind")} {picture.SpriteName}: {ground:0}");
                }
            }
        }
        Assert.Empty(faults);
        // Guards against an empty success: without enough meetings on both sides, the order would
        // hardly have been tested.
        Assert.True(hidden > 100 && before > 100, $"{hidden} behind, {before} before");

        // Allows the plain name or the name with a dash and two more characters: "house-01"
        // belongs to "house", "houses-01" does not.
        static bool IsPictureOf(string picture, string name) => picture == name || picture.Length == name.Length + 3 && picture.StartsWith(name + "-");
        // A picture's Z is its ground y plus 1000, so the ground is taken from the depth and not
        // from the middle of the drawing, which lies higher.
        static Vector2 Ground(SceneSprite picture) => new(picture.Bounds.Center.X, picture.Transform.Position.Z - 1000);
    }
}

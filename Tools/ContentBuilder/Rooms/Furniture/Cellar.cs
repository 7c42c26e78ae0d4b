/*
 * Draws the cellar as separate pieces: vault, floor, chest, board, window and niche. Each public
 * method reads its entry from the Joiner, paints on fresh paper and returns a Piece with named
 * spots where other things can rest. Positions are given along the two walls, turned into room
 * coordinates by Place or Wall, and brought onto the paper by the At of a Stonework. The pieces
 * share the corner, the wall directions and Fire, so a change to one of these moves or relights
 * them together. Paint order decides what covers what.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A vaulted cellar, seen into its corner, with a green fire before it.</summary>
public static class Cellar
{
    // In centimetres: where the vault begins and how far it rises; how wide it is on the left and on the right wall.
    const float Spring = 190, Rise = 200, Bay = 400, Wide = 640;

    /// <summary>
    /// left and right have length 1 and stand at right angles, so distances along them are true
    /// centimetres. Both have a negative second part: going along either wall from the corner comes
    /// closer to the viewer.
    /// </summary>
    static readonly Vector2 corner = new(130, 880), left = new(-0.8f, -0.6f), right = new(0.6f, -0.8f);
    /// <summary>Where the fire burns: x, height and distance.</summary>
    public static readonly Vector3 Fire = new(175, 100, 560);

    /// <summary>A place by how far it is from the corner along both walls.</summary>
    static Vector3 Place(float l, float r, float height)
    {
        // 100 along the left wall gives (130 - 80, 880 - 60), so x 50 at distance 820. On the
        // right wall l is 0, which makes l the distance out from that wall, and r does the same
        // for the left one.
        var ground = corner + left * l + right * r;
        return new(ground.X, height, ground.Y);
    }
    /// <summary>A place on a wall, or in it.</summary>
    static Vector3 Wall(bool onLeft, float way, float height, float depth = 0) => onLeft ? Place(way, -depth, height) : Place(-depth, way, height);

    /// <summary>
    /// Each piece makes its own Stonework for its own paper, but with the same stone and the same
    /// green light at Fire, so separately drawn pieces match.
    /// </summary>
    static Stonework Stones(Joiner j, Sketch s) => new(j, s, Stonework.Slate, Fire, "#84f48c", 420);

    /// <summary>Both walls and the vault over them.</summary>
    public static Piece Vault(Joiner j)
    {
        var s = j.Paper();
        var stones = Stones(j, s);
        // A dark ground under everything, so that whatever the stones leave open reads as shadow.
        s.Path(Sketch.Rect(Stage.Whole.Left - 20, -10, Stage.Whole.Width + 40, View.Height), Stonework.Slate[4]);
        // The walls go up to 400, just above the crown of the vault at 390, and the vault painted
        // afterwards covers their upper part.
        stones.Courses((u, v) => Place(u, 0, v), 0, 400, 17, 46, _ => (0, 880));
        stones.Courses((u, v) => Place(0, u, v), 0, 400, 17, 46, _ => (0, 680));
        foreach (var line in (string[])[Sketch.Line(stones.At(Place(0, 0, 0)), stones.At(Place(880, 0, 0))), Sketch.Line(stones.At(Place(0, 0, 0)), stones.At(Place(0, 640, 0)))])
            s.Stroke(line, s.Shade, 16, 0.35f);
        // Bays are painted from the corner outwards, at 0, 400 and 800, so nearer ones cover
        // farther ones.
        for (var start = 0f; start < 3 * Bay; start += Bay)
        {
            // Two tunnels cross; each shows where it is the higher one.
            foreach (var near in (bool[])[false, true])
            {
                // This tunnel runs along the left wall and spans Wide; the next runs along the
                // right wall and spans one Bay. Both rise by the same Up, so they meet exactly on
                // the diagonals of the bay.
                stones.Courses((u, v) => Place(start + u, Wide / 2 * (1 - MathF.Cos(v)), Up(v)), 0, MathF.PI, 26, 44, v => Reach(v, Bay, near));
                stones.Courses((u, v) => Place(start + Bay / 2 * (1 - MathF.Cos(v)), u, Up(v)), 0, MathF.PI, 18, 44, v => Reach(v, Wide, near));
            }
            // Ribs follow the stones of their bay because they hide the seams: one on the left
            // wall, two on the diagonals where the tunnels meet, and one across the room at the
            // start of the bay. The last is thinner at 0, where it lies against the right wall.
            stones.Rib(Arc(t => (start + Bay * t, 0)), 13);
            stones.Rib(Arc(t => (start + Bay * t, Wide * t)), 15);
            stones.Rib(Arc(t => (start + Bay * (1 - t), Wide * t)), 15);
            stones.Rib(Arc(t => (start, Wide * t)), start == 0 ? 13 : 22);
        }
        // Pillars come after the whole vault, the farthest first, and stand where the ribs come
        // down on the left wall.
        Pillar(0, 0, 15);
        Pillar(Bay, 0, 19);
        Pillar(2 * Bay, 0, 19);
        return new() { Back = s.Finish(), Shows = ["Pillar"], Spots = { [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) } };

        // Half a turn makes one arch: 190 at 0 and at pi, 390 in the middle.
        static float Up(float turn) => Spring + Rise * MathF.Sin(turn);
        static (float, float) Reach(float turn, float length, bool near)
        {
            // How far from either end this tunnel is the higher one. For a Bay of 400 and a turn
            // of pi / 3 the cosine is 0.5, so reach is 100 and the stones cover 0 to 100 and 300
            // to 400. At the crown reach is 200 and the two halves meet.
            var reach = length / 2 * (1 - MathF.Abs(MathF.Cos(turn)));
            return near ? (length - reach, length) : (0, reach);
        }
        // ground receives the share of the span, (1 - cos) / 2, which is the same curve the
        // tunnels use. That is why a diagonal rib stays on the line where they cross: halfway
        // along the ground it is at 390.
        static List<Vector3> Arc(Func<float, (float L, float R)> ground) =>
            [.. Drapery.Steps(28).Select(t => (float.CosPi(t), Up(t * MathF.PI))).Select(p => (ground((1 - p.Item1) / 2), p.Item2)).Select(p => Place(p.Item1.L, p.Item1.R, p.Item2))];

        void Pillar(float l, float r, float half)
        {
            var place = Place(l, r, 0);
            // Light is judged at a height of 90, once facing the fire and once facing away, and
            // these two tones shade the whole shaft.
            var (foot, toFire, stuff) = (stones.At(place), Vector3.Normalize(Fire - Place(l, r, 90)), Stonework.Slate);
            // Sketches are mirrored: what lies on the right of the room is on their left.
            Hue lit = stones.Lit(stuff[1], Place(l, r, 90), toFire), dim = stones.Lit(stuff[3], Place(l, r, 90), -toFire);
            // From here the foot of the pillar is the origin, one unit is a centimetre scaled by
            // distance, and up is negative, so the shaft ends at -Spring.
            s.From(foot.X, foot.Y, () =>
            {
                // The shadow sticks out 12 on the right and 6 on the left, away from the lit side.
                s.Shadow(Sketch.Rect(-half - 6, -Spring, half * 2 + 18, Spring + 4, 4), 0.5f, 6);
                s.Path(Sketch.Rect(-half, -Spring, half * 2, Spring), s.Across(-half, half, (0, lit.Mix(dim, 0.3f)), (0.25f, lit), (0.7f, dim), (1, stuff[4])));
                for (var y = -Spring + 34; y < -10; y += 34) s.Stroke($"M{-half} {y}Q0 {y + 4} {half} {y}", stuff[4], 1, 0.6f);
                // Two rings at the foot and two at the head, as top edge, overhang on each side
                // and height.
                foreach (var (y, more, high) in ((float, float, float)[])[(-14, 7, 14), (-22, 3, 8), (-Spring - 2, 3, 8), (-Spring - 14, 9, 13)])
                    s.Path(Sketch.Rect(-half - more, y, (half + more) * 2, high, 3), s.Across(-half - more, half + more, (0, lit), (0.3f, lit.Mix(stuff[0], 0.3f)), (0.75f, dim), (1, stuff[4])));
            }, scale: s.Scale(place.Z));
        }
    }

    /// <summary>Flagstones, wet where the fire shines on them.</summary>
    public static Piece Flags(Joiner j)
    {
        var s = j.Paper();
        var stones = Stones(j, s);
        // Rows lie parallel to the left wall, 11 over 690, so each is about 63 deep.
        stones.Courses((u, v) => Place(u, v, 0), 0, 690, 11, 82, _ => (0, 900), 5);
        // A Sketch counts x the other way from the room, hence the minus; stones.At below takes
        // room coordinates as they are.
        var fire = s.At(-Fire.X, 0, Fire.Z);
        for (var i = 0; i < 26; i++)
        {
            var p = stones.At(new(Fire.X + s.Chance.Between(-420, 260), 0, s.Chance.Between(360, 620)));
            s.Ellipse(p.X, p.Y, s.Chance.Between(14, 52), s.Chance.Between(3, 8), "#c8ffc0", 0.16f, 3);
        }
        // The wide glow is laid over flags and wet spots alike and fades to nothing at its rim, so
        // no edge shows.
        s.Ellipse(fire.X, fire.Y, 420, 120, s.Radial(fire.X, fire.Y, 420, (0.2f, ((Hue)"#a0ff90").At(0.42f)), (1, ((Hue)"#40c880").At(0))), 1, 6);
        return new() { Back = s.Finish(), IsGround = true, Spots = { [""] = new(Resting.Floor), ["lie"] = new(Resting.Lie) } };
    }

    /// <summary>A wide chest of little drawers along the right wall. way: from where to where, counted from the corner; top: how high it is.</summary>
    public static Piece Drawers(Joiner j)
    {
        const float Deep = 52;
        // near and far are measured from the corner, so far is the end closer to the viewer.
        var ((near, far), top, wood, s) = (j.Entry.Range("way"), j.Entry.Number("top"), j.Wood(Stuff.Walnut), j.Paper());
        var stones = Stones(j, s);
        // depth counts out from the right wall into the room; left out, it means the closed front
        // of the chest.
        Vector2 At(float way, float height, float depth = Deep) => stones.At(Place(depth, way, height));
        string Face(float a, float b, float low, float high, float radius = 2) => Sketch.Polygon(radius, At(a, high), At(b, high), At(b, low), At(a, low));

        s.Shadow(Sketch.Polygon(6, At(near - 12, 0, 0), At(near - 16, 0, Deep + 24), At(far, 0, Deep + 30), At(far, 0, 0)), 0.65f, 8);
        s.Path(Sketch.Polygon(2, At(near, top, 0), At(far, top, 0), At(far, top), At(near, top)), wood[1]);
        s.Shadow(Sketch.Polygon(0, At(near, top, 0), At(far, top, 0), At(far, top, 14), At(near, top, 14)), 0.5f, 5);
        s.Path(Face(near, far, 0, top), wood[3]);
        // About one row for each 25 of height. A top of 110 gives 4 rows spaced 25 apart, each 21
        // high, the lowest from 6 to 27. Below 25 there are no rows, and the division by rows is
        // never reached.
        var rows = (int)(top / 25);
        for (var row = 0; row < rows; row++)
            for (var (way, column) = (near + 4, 0); way < far - 10; way += 38, column++)
            {
                var (low, chance) = (6 + row * (top - 10) / rows, s.Chance.Next());
                var high = low + (top - 10) / rows - 4;
                // Some stand open.
                var open = chance < 0.16f ? 15f : 0;
                // The direction is the one the right wall faces, tilted slightly up, so fronts
                // take the light of that wall.
                var tone = stones.Lit(wood[1].Mix(wood[2], s.Chance.Next()), Place(Deep, way, low), Vector3.Normalize(new(-0.8f, 0.2f, -0.6f)));
                s.Path(Face(way, way + 34, low, high), wood[4]);
                if (open > 0) s.Shadow(Face(way + 3, way + 44, low - 12, high), 0.6f, 3);
                // The upper side of a pulled-out drawer. For a closed one open is 0, and the shape
                // has no depth.
                s.Path(Sketch.Polygon(2, At(way, high, Deep), At(way + 34, high, Deep), At(way + 34, high, Deep + open), At(way, high, Deep + open)), wood[4]);
                s.Path(Sketch.Polygon(2, At(way, high, Deep + open), At(way + 34, high, Deep + open), At(way + 34, low, Deep + open), At(way, low, Deep + open)),
                    s.Linear(At(way, high), At(way + 34, low), (0, tone.Mix(wood[0], 0.3f)), (1, tone.Mix(wood[4], 0.3f))));
                s.Stroke(At(way + 1, high, Deep + open), At(way + 33, high, Deep + open), wood[0], 1.6f, 0.7f);
                // Knob sizes are on paper, so they are scaled by the distance of their own drawer.
                var (knob, k) = (At(way + 17, (low + high) / 2, Deep + open + 2), s.Scale(Place(Deep, way, 0).Z));
                s.Ellipse(knob.X + 1, knob.Y + 3, 4.4f * k, 3.6f * k, s.Shade, 0.6f, 1.5f);
                s.Knob(knob.X, knob.Y, 3.8f * k, 4.2f * k, Stuff.Brass[0], Stuff.Brass[3]);
            }
        // The edge of the top is drawn last, over the upper ends of the drawers.
        s.Stroke(At(near, top), At(far, top), wood[3], 9);
        s.Stroke(At(near, top + 1), At(far, top + 1), wood[0], 3, 0.9f);
        var (p, q) = (At(near, top, Deep * 0.6f), At(far, top, Deep * 0.6f));
        // Things stand on a line at 60% of the depth, which slopes on the paper. Room x is
        // View.Width minus paper x, so the differences are turned round: from p (600, 400) to q
        // (300, 460) the slope is 0.2. The spot stores the height of this line at room x = 0, and
        // the slope.
        var slope = (p.Y - q.Y) / (q.X - p.X);
        return new()
        {
            Back = s.Finish(), Shows = ["Drawer"], Distance = Place(Deep, (near + far) / 2, 0).Z,
            Spots = { ["top"] = new(Resting.Stand, p.Y - slope * (View.Width - p.X), false, slope), ["front"] = new(Resting.Wall) },
        };
    }

    /// <summary>A board on the right wall. way and height as for the drawers.</summary>
    public static Piece Board(Joiner j)
    {
        const float Deep = 30;
        var ((near, far), height, wood, s) = (j.Entry.Range("way"), j.Entry.Number("height"), j.Wood(Stuff.Walnut), j.Paper());
        var stones = Stones(j, s);
        Vector2 At(float way, float up, float depth = Deep) => stones.At(Place(depth, way, up));
        // The board's shadow on the wall itself, at depth 0; brackets and board are painted over
        // it.
        s.Shadow(Sketch.Polygon(0, At(near, height - 4, 0), At(far, height - 4, 0), At(far, height - 40, 0), At(near, height - 40, 0)), 0.5f, 8);
        for (var way = near + 12; way < far; way += 95)
            s.Path(Sketch.Polygon(3, At(way, height - 4), At(way + 7, height - 4), At(way + 7, height - 34, 2), At(way, height - 38, 2)), wood[3]);
        // One outline serves for the upper side or the underside: which of them the camera sees
        // only changes the tone.
        s.Path(Sketch.Polygon(0, At(near, height, 0), At(far, height, 0), At(far, height), At(near, height)), s.SeesTop(height) ? wood[2] : wood[4]);
        s.Path(Sketch.Polygon(2, At(near, height), At(far, height), At(far, height - 6), At(near, height - 6)), wood[2]);
        s.Stroke(At(near, height - 1), At(far, height - 1), wood[0], 2.4f, 0.9f);
        var (p, q) = (At(near, height, Deep * 0.6f), At(far, height, Deep * 0.6f));
        // The same standing line as on the chest of drawers, again with room x running against
        // paper x.
        var slope = (p.Y - q.Y) / (q.X - p.X);
        return new()
        {
            Back = s.Finish(), Spots = { ["top"] = new(Resting.Stand, p.Y - slope * (View.Width - p.X), false, slope), ["below"] = new(Resting.Hang), [""] = new(Resting.Wall) },
        };
    }

    /// <summary>A barred window high in the right wall, through which the night looks in. way, height: from and to.</summary>
    public static Piece BarredWindow(Joiner j)
    {
        const float Deep = 30;
        var ((near, far), (low, high), s, bars) = (j.Entry.Range("way"), j.Entry.Range("height"), j.Paper(), j.Paper());
        var stones = Stones(j, s);
        // Here depth goes into the wall, against the way it counts for drawers and board; a
        // negative one sticks out into the room.
        Vector2 At(float way, float up, float depth = 0) => stones.At(Place(-depth, way, up));
        var (opening, sky) = (Arch(0, 0), Arch(-4, Deep));
        // The frame is a larger arch whose middle the dark opening then covers, leaving a rim.
        s.Path(Arch(13, 0), s.Across(At(far, 0).X, At(near, 0).X, (0, Stonework.Slate[3]), (1, Stonework.Slate[1])));
        s.Path(opening, Stonework.Slate[4]);
        // The sky lies 30 deeper than the opening and is clipped to it. The dark left visible
        // beside it becomes the thickness of the wall.
        s.Inside(opening, () =>
        {
            s.Path(sky, s.Down(At(near, high, Deep).Y, At(far, low, Deep).Y, (0, "#8478f0"), (0.6f, "#d0a8ff"), (1, "#ffd0f4")));
            for (var i = 0; i < 9; i++)
            {
                var p = At(s.Chance.Between(near, far), s.Chance.Between(low, high), Deep);
                s.Ellipse(p.X, p.Y, 1.8f, 1.8f, "#fff6e0");
            }
        });
        // A sill that stands out 14 from the wall.
        s.Path(Sketch.Polygon(2, At(near - 15, low, -14), At(far + 15, low, -14), At(far + 15, low - 10, -14), At(near - 15, low - 10, -14)), Stonework.Slate[1]);
        // Four bars divide the width into fifths. They go on a second paper, returned as Front,
        // while sky and sill stay in Back, so a thing on the sill can come between.
        for (var i = 1; i < 5; i++)
        {
            var way = near + (far - near) * i / 5;
            bars.Stroke(At(way, low), At(way, high - 6), Stuff.Iron[4], 7);
            bars.Stroke(At(way, low) + new Vector2(-1.5f, 0), At(way, high - 6) + new Vector2(-1.5f, 0), Stuff.Iron[1], 2);
        }
        bars.Stroke(At(near, (low + high) / 2), At(far, (low + high) / 2), Stuff.Iron[3], 6);
        var sill = At((near + far) / 2, low, 6);
        return new() { Back = s.Finish(), Front = bars.Finish(), Shows = ["Window"], Spots = { [""] = new(Resting.Hang, null, true), ["sill"] = new(Resting.Stand, sill.Y, true) } };

        // The outline runs from the foot at near over the crown to the foot at far. The curve
        // begins 24 below high and peaks at high + more, whatever the width.
        string Arch(float more, float depth) => Sketch.Polygon(0, [At(near - more, low - more / 2, depth), .. Drapery.Steps(16).Select(t =>
            At((near + far) / 2 - float.CosPi(t) * ((far - near) / 2 + more), high - 24 + float.SinPi(t) * (24 + more), depth)), At(far + more, low - more / 2, depth)]);
    }

    /// <summary>
    /// An arched niche with boards full of bottles. wall: left or right; way: from where to where, counted from the corner; height: of its foot and
    /// of where its arch begins; gaps: for the number of a board, from where to where in the room its first row stays free for things.
    /// </summary>
    public static Piece Niche(Joiner j)
    {
        const float Deep = 46, Thick = 5;
        var (onLeft, (near, far), (low, high), boards, wood) = (j.Entry.Text("wall") == "left", j.Entry.Range("way"), j.Entry.Range("height"), j.Entry.Numbers("boards"), j.Wood(Stuff.Walnut));
        var (s, front, half, gaps) = (j.Paper(), j.Paper(), (far - near) / 2, j.Entry.Part("gaps"));
        var stones = Stones(j, s);
        string[] arches = [Arch(0), Arch(15)];
        s.Path(arches[1], Stonework.Slate[4]);
        // One stone for each 5 of half the width: a half of 60 makes 12.
        var count = (int)(half / 5);
        for (var i = 0; i < count; i++)
        {
            // the arch's own stones
            float a = (i + 0.06f) * MathF.PI / count, b = (i + 0.94f) * MathF.PI / count;
            Vector3[] stone = [Round(a, half), Round(b, half), Round(b, half + 15), Round(a, half + 15)];
            var tone = stones.Lit(Stonework.Slate[1], stone[0], Vector3.Normalize(Fire - stone[0]));
            s.Path(Sketch.Polygon(2, Array.ConvertAll(stone, stones.At)), s.Linear(stones.At(stone[3]), stones.At(stone[0]), (0, tone.Mix(Stonework.Slate[0], 0.25f)), (1, tone.Mix(Stonework.Slate[4], 0.25f))));
        }
        // The jambs are 15 wide, like the ring of the arch, so the stonework runs on from one into
        // the other.
        foreach (var jamb in (float[])[near - 15, far]) stones.Courses((u, v) => Wall(onLeft, u, v), low, high, 9, 15, _ => (jamb, jamb + 15), 2);
        s.Inside(arches[0], () =>
        {
            // The back wall goes 60 past both sides, because seen at an angle its edges shift
            // against the opening; the clip cuts off the surplus.
            stones.Courses((u, v) => Wall(onLeft, u, v, Deep), low, high + half + 20, (int)((high + half + 20 - low) / 22), 46, _ => (near - 60, far + 60));
            s.Path(arches[0], s.Shade, 0.5f);
            var inner = onLeft ? near : far;  // its side that turns to the viewer
            s.Path(Sketch.Polygon(0, At(inner, low), At(inner, low, Deep), At(inner, high + half, Deep), At(inner, high + half)), Stonework.Slate[3], 0.7f);
        });
        s.Stroke(arches[0], s.Shade, 7, 0.45f);
        var spots = new Dictionary<string, Spot> { [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) };
        foreach (var (i, height) in boards.Index())
        {
            // Numbers are taken in pairs, from and to. An odd one at the end is its own from and
            // to, and since the test below is strict it keeps nothing free.
            var free = gaps?.Has($"{i}") == true ? gaps.Numbers($"{i}").Chunk(2).ToArray() : [];
            s.Inside(arches[0], () =>
            {
                s.Path(Sketch.Polygon(0, At(near, height), At(far, height), At(far, height, Deep), At(near, height, Deep)), s.SeesTop(height) ? wood[2] : wood[4]);
                s.Shadow(Sketch.Polygon(0, At(near, height + 2, Deep), At(far, height + 2, Deep), At(far, height, Deep * 0.6f), At(near, height, Deep * 0.6f)), 0.6f, 4);
                // The back row is painted first, so the front row stands before it.
                foreach (var row in (float[])[Deep * 0.78f, Deep * 0.5f])
                    for (var at = far - 12f; at > near + 8; at -= s.Chance.Between(16, 23))
                    {
                        var foot = Wall(onLeft, at, height, row);
                        var p = stones.At(foot);
                        // Only the front row leaves gaps, and they are compared in room x. A
                        // skipped bottle also draws no random size, so changing a gap alters the
                        // bottles that come after it.
                        if (row < Deep * 0.6f && free.Any(gap => View.Width - p.X > gap[0] && View.Width - p.X < gap[^1])) continue;
                        Apothecary.Any(s, p.X, p.Y, s.Chance.Between(28, 46) * s.Scale(foot.Z), row > Deep * 0.6f ? 0.45f : 0.1f);
                    }
            });
            // The front edge goes on the Front paper, so things set on the board stand behind it.
            front.Inside(arches[0], () =>
            {
                front.Path(Face(height - Thick, height), wood[3]);
                front.Path(Face(height - Thick * 0.5f, height), wood[1]);
                front.Stroke(At(near, height), At(far, height), wood[0], 1.6f, 0.7f);
                front.Stroke(At(near, height - Thick - 1), At(far, height - Thick - 1), front.Shade, 4, 0.5f);
            });
            // Things stand 12 deep, before the front row of bottles at 23.
            var (p, q) = (stones.At(Wall(onLeft, near, height, 12)), stones.At(Wall(onLeft, far, height, 12)));
            var slope = (p.Y - q.Y) / (q.X - p.X);  // in the room x runs the other way
            spots[$"{i}"] = new(Resting.Stand, p.Y - slope * (View.Width - p.X), true, slope);
        }
        // Comes after the loop, as the gaps are read there board by board.
        gaps?.End();
        return new() { Back = s.Finish(), Front = front.Finish(), Shows = ["Bottle", "Shelf"], Spots = spots };

        Vector2 At(float way, float height, float depth = 0) => stones.At(Wall(onLeft, way, height, depth));
        string Face(float a, float b) => Sketch.Polygon(0, At(near, b), At(far, b), At(far, a), At(near, a));
        // A turn of 0 is the side at near, pi the side at far. The factor 0.62 flattens the arch:
        // a half of 60 rises 37.2 above high.
        Vector3 Round(float turn, float radius) => Wall(onLeft, (near + far) / 2 - MathF.Cos(turn) * radius, high + MathF.Sin(turn) * radius * 0.62f);
        string Arch(float more) => Sketch.Polygon(0, [At(near - more, low), .. Drapery.Steps(24).Select(t => stones.At(Round(t * MathF.PI, half + more))), At(far + more, low)]);
    }
}

/*
 * Paints a barn and what stands in it: walls and floor, a beam with tack, a hay cart, stalls, milk
 * cans, pumpkins and the edge of the loft. Large pieces take measures in the room and let At and
 * Scale turn x, height and z into points and widths of the sketch, with a larger z lying farther
 * away; cans and pumpkins are drawn around an origin and set down at j.At. Nothing sorts the
 * strokes, so the order of calls decides what covers what. Cart and stalls split into Back and
 * Front, so that an animal or a load fits between them.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A barn of red boards, seen from its loft, with the sun between them.</summary>
public static class Barn
{
    static readonly Hue sun = "#fff8d4";
    /// <summary>
    /// Both run from the lightest tone, 0, to the darkest, 4.
    /// </summary>
    static readonly Stuff red = new("#ffb494", "#e06c54", "#b44848", "#7c3048", "#42203c"), floor = new("#f4d8b8", "#c89c80", "#98746c", "#645060", "#3c304c");

    /// <summary>Walls, and a floor with the stripes of light that fall through the right one. x: from wall to wall; z: from what is nearest to the gable.</summary>
    public static Piece Shell(Joiner j)
    {
        const float High = 760;
        var ((x0, x1), (near, far), s, shining) = (j.Width, j.Depth, j.Paper(), j.Paper());
        // The darkest red goes under everything and past the edges of the stage, so no bare paper
        // shows where boards leave a chink.
        s.Path(Sketch.Rect(Stage.Whole.Left - 40, -20, Stage.Whole.Width + 80, View.Height + 40), red[4]);
        // v runs from the gable to the viewer. The power makes the steps small at the gable and
        // larger in front: v = 0.5 is only 0.41 of the way.
        s.Planks((u, v) => s.At(x0 + (x1 - x0) * u, 0, far + (near - far) * MathF.Pow(v, 1.3f)), 22, floor, joints: 2, grain: 4, spread: 0.16f);
        // the gable and the walls to both sides
        var (a, b) = (s.At(x0, High, far), s.At(x1, 0, far));
        // a is the upper left corner of the gable and b its lower right one, both already in the
        // sketch, so their differences are its width and height.
        s.Boards(a, b.X - a.X, b.Y - a.Y, 26, red, lying: false, grain: 4, spread: 0.2f);
        // The wall at x0 has the sun behind it and is kept darker than the one opposite, which the
        // light falls on.
        foreach (var x in (float[])[x0, x1])
            s.Planks((u, v) => s.At(x, High * (1 - v), far + (near - far) * u), 24, red, light: x == x0 ? 2 : 1, dark: x == x0 ? 3 : 2, grain: 4, spread: 0.2f);
        foreach (var height in (float[])[150, 430])
        {
            s.Box(x0 + 2, x1 - 2, height, height + 20, far - 16, far, Stuff.Oak, radius: 2, sides: false);
            foreach (var x in (float[])[x0, x1])
                s.Path(Sketch.Polygon(0, s.At(x, height + 20, far), s.At(x, height + 20, near), s.At(x, height, near), s.At(x, height, far)), s.Across(s.At(x, 0, far).X, s.At(x, 0, near).X, (0, Stuff.Oak[2]), (1, Stuff.Oak[1])), 0.9f);
        }
        for (var i = 1; i < 26; i++)
        {
            // The gable has 26 boards and so 25 seams inside. The 26 here must stay the same as in
            // the call of Boards, or the light no longer falls between them; the shift is at most
            // a tenth of a board.
            var x = a.X + (b.X - a.X) * (i + s.Chance.Between(-0.1f, 0.1f)) / 26;
            Gap(new(x, -10), new(x, b.Y - s.Chance.Between(4, 60)), s.Chance.Between(0.8f, 2.4f));
        }
        // Sketches have the light on the left: there the sun shines through the wall.
        for (var i = 0; i < 15; i++)
        {
            var z = far + (near - far) * (i + 0.5f) / 15;
            // Gaps grow wider towards the viewer, from 1.6 at the gable to about 4.7 at the
            // fifteenth.
            Gap(s.At(x0, High, z), s.At(x0, s.Chance.Between(4, 90), z), 1.6f + i * 0.22f);
            var (width, length) = (s.Chance.Between(5, 17), s.Chance.Between(0.5f, 0.95f) * (x1 - x0));
            // The stripe starts at the foot of the wall below its gap and slants towards the
            // viewer, 0.42 for each unit it goes across: one 500 long ends 210 nearer. It is 1.7
            // times as wide at its end as at the wall.
            Vector2[] stripe = [s.At(x0 + 4, 0, z), s.At(x0 + length, 0, z - length * 0.42f), s.At(x0 + length, 0, z - length * 0.42f - width * 1.7f), s.At(x0 + 4, 0, z - width)];
            // A stripe whose end would come nearer than 0.7 of near is left out; its gap in the
            // wall stays. The others fade to nothing at their end.
            if (z - length * 0.42f > near * 0.7f) s.Path(Sketch.Polygon(0, stripe), s.Linear(stripe[0], stripe[1], (0, sun.At(0.95f)), (0.5f, ((Hue)"#ffe8a0").At(0.6f)), (1, ((Hue)"#ffd890").At(0))), 0.85f, 2.4f);
        }
        // The shade along the right wall, 150 wide, and along the gable, 70 deep, comes after the
        // stripes so that it dims them too.
        s.Path(Sketch.Polygon(0, s.At(x1, 0, far), s.At(x1 - 150, 0, far), s.At(x1 - 150, 0, near), s.At(x1, 0, near)), s.Shade, 0.3f, 26);
        s.Path(Sketch.Polygon(0, s.At(x0, 0, far), s.At(x1, 0, far), s.At(x1, 0, far - 70), s.At(x0, 0, far - 70)), s.Shade, 0.4f, 14);
        return new()
        {
            Back = s.Finish(), Shining = shining.Finish(), IsGround = true,
            Spots = { [""] = new(Resting.Floor), ["lie"] = new(Resting.Lie), ["wall"] = new(Resting.Wall), ["below"] = new(Resting.Hang) },
        };

        // Lays a wide faint glow, then the bright core, on the walls, and a line of middling width
        // on the paper for Shining: a width of 2 gives 6.8, 2 and 3.4. Call it only when the
        // boards are painted, or they cover the light.
        void Gap(Vector2 from, Vector2 to, float width)
        {
            s.Stroke(from, to, "#ffd070", width * 3.4f, 0.35f);
            s.Stroke(from, to, sun, width);
            shining.Stroke(from, to, "#fff0b8", width * 1.7f);
        }
    }

    /// <summary>A beam from wall to wall with iron hooks, a row of which carries what a horse wears.</summary>
    public static Piece Tie(Joiner j)
    {
        var ((x0, x1), z, height, s) = (j.Width, j.Entry.Number("z"), j.Entry.Number("top"), j.Paper());
        // Where the lower and the upper edge of the beam are in the picture. Hooks, shade and the
        // spot "top" hang on these two, so they follow z and top of the entry.
        var (under, over) = (j.View.At(0, height - 26, z).Y, j.View.At(0, height, z).Y);
        foreach (var x in (float[])[x0, x1 - 22])
        {
            s.Box(x, x + 22, 0, height - 26, z, z + 22, Stuff.Honey, radius: 3, boards: 1, top: false);
            // A brace starts at the inner side of its post and reaches 62 into the room: to the
            // right from the left post, to the left from the right one. The 20 that thickens it
            // follows the same direction.
            var (near, far) = (x == x0 ? x + 22 : x, x == x0 ? x + 84 : x - 62);
            s.Path(Sketch.Polygon(3, s.At(near, height - 100, z), s.At(far, height - 26, z), s.At(far + (far > near ? 20 : -20), height - 26, z), s.At(near, height - 124, z)), s.Down(s.At(0, height, z).Y, s.At(0, height - 124, z).Y, (0, Stuff.Honey[1]), (1, Stuff.Honey[3])));
        }
        // Painted after posts and braces, so that it covers their upper ends.
        s.Box(x0, x1, height - 26, height, z, z + 30, Stuff.Honey, radius: 3, boards: 1, topBoards: 1, sides: false);
        s.ShadeBelow(s.At(x0, 0, z).X, under, (x1 - x0) * s.Scale(z), 10, 0.35f);
        foreach (var one in j.Entry.List("hangs"))
        {
            var (kind, (x, y), size) = (one.Text("what"), one.Range("at"), one.Number("size"));
            one.End();
            var px = View.Width - x;
            // The thing is size high around y, so its top is at y - size / 2: one of 80 at 300
            // hangs on a line that ends at 260. The line comes first, and the thing hides its end.
            s.Stroke(new(px, under - 12), new(px, y - size / 2), kind is "horseshoe" ? "#4c3050" : "#6c3c48", 3);
            s.Knob(px, under - 12, 4.5f, 4.5f, Stuff.Iron[0], Stuff.Iron[3]);
            s.From(px, y, () => Tack(s, kind), s.Chance.Between(-7, 7), size / 100);
        }
        return new() { Back = s.Finish(), Shows = ["Horseshoe"], Spots = { ["top"] = new(Resting.Stand, over + 3), ["below"] = new(Resting.Hang), ["front"] = new(Resting.Wall) } };
    }

    /// <summary>Around the origin, a hundred units high.</summary>
    static void Tack(Sketch s, string kind)
    {
        var (hide, steel) = (Stuff.Copper, Stuff.Iron);
        // Any word but the three named here gives a bridle.
        switch (kind)
        {
            case "collar":
                const string Collar = "M0 -50C30 -46 40 -4 32 22C26 46 12 52 0 52C-12 52 -26 46 -32 22C-40 -4 -30 -46 0 -50ZM0 -30C-14 -26 -19 2 -15 18C-12 32 -6 36 0 36C6 36 12 32 15 18C19 2 14 -26 0 -30Z";
                // The collar is two outlines in one path. Shadow and leather both need holes, or
                // the opening for the neck would be filled.
                s.Path(Collar, s.Shade, 0.4f, 4, new(6, 8), holes: true);
                s.Path(Collar, s.Linear(new(-34, -40), new(34, 50), (0, hide[1]), (0.4f, hide[2]), (1, hide[4])), holes: true);
                s.Stroke("M-24 -20C-30 4 -28 26 -20 38M24 -20C30 4 28 26 20 38", Stuff.Brass[1], 4);
                s.Stroke("M-28 -14C-32 4 -30 18 -27 26", hide[0], 2, 0.8f);
                foreach (var side in (int[])[-1, 1]) s.Knob(side * 27, 4, 5, 5, Stuff.Brass[0], Stuff.Brass[3]);
                break;
            case "horseshoe":
                const string Shoe = "M-30 38C-44 -6 -34 -48 0 -48C34 -48 44 -6 30 38L14 34C24 0 18 -28 0 -28C-18 -28 -24 0 -14 34Z";
                s.Shadow(Shoe, 0.45f, 3, new(4, 6));
                s.Path(Shoe, s.Linear(new(-36, -40), new(30, 40), (0, steel[0]), (0.4f, steel[1]), (1, steel[3])));
                foreach (var (x, y) in ((float, float)[])[(-27, 18), (-29, -4), (-22, -28), (22, -28), (29, -4), (27, 18)]) s.Ellipse(x, y, 2.8f, 2.8f, steel[4]);
                break;
            case "rope":
                // Five coils, each a little wider and lower than the last and painted over it, in
                // two tones by turns.
                for (var i = 0; i < 5; i++)
                {
                    // The same path as in the next stroke; change both together. 8 under 5.5
                    // leaves a dark edge of 1.25 on either side, which keeps the coils apart.
                    s.Stroke($"M{-24 - i * 2} {-30 + i * 3}C{-40 - i * 2} {30 + i * 3} {40 + i * 2} {30 + i * 3} {24 + i * 2} {-30 + i * 3}C{12} {-52 + i * 2} {-12} {-52 + i * 2} {-24 - i * 2} {-30 + i * 3}Z", Stuff.Oak[4], 8, 0.6f);
                    s.Stroke($"M{-24 - i * 2} {-30 + i * 3}C{-40 - i * 2} {30 + i * 3} {40 + i * 2} {30 + i * 3} {24 + i * 2} {-30 + i * 3}C{12} {-52 + i * 2} {-12} {-52 + i * 2} {-24 - i * 2} {-30 + i * 3}Z", i % 2 == 0 ? "#f0d09c" : "#d0a878", 5.5f);
                }
                break;
            default:  // a bridle
                s.Stroke("M-16 -46C-30 -10 -26 20 -12 44M16 -46C30 -10 26 20 12 44M-24 -8C-8 -2 8 -2 24 -8M-20 24C-8 30 8 30 20 24M-16 -46C-6 -54 6 -54 16 -46", hide[4], 8, 0.6f);
                s.Stroke("M-16 -46C-30 -10 -26 20 -12 44M16 -46C30 -10 26 20 12 44M-24 -8C-8 -2 8 -2 24 -8M-20 24C-8 30 8 30 20 24M-16 -46C-6 -54 6 -54 16 -46", hide[2], 5.5f);
                s.Stroke("M-17 -44C-30 -10 -27 18 -14 40", hide[0], 1.6f, 0.8f);
                foreach (var (x, y) in ((float, float)[])[(-21, 24), (21, 24), (-25, -8), (25, -8)]) s.Ring(x, y, 6, Stuff.Brass[1], 3.4f);
                break;
        }
    }

    /// <summary>A hay cart; its load lies between its racks, the front of which hides the feet of what stands on it.</summary>
    public static Piece Cart(Joiner j)
    {
        // z0 is the near side and z1 the far one. wheels is the radius of a wheel and also the
        // height of its axle.
        var ((x0, x1), (z0, z1), bed, wheel, paint) = (j.Width, j.Depth, j.Entry.Number("top"), j.Entry.Number("wheels"), j.Wood(Stuff.Blue));
        var rack = bed + 46;
        var (back, front) = (j.Paper(), j.Paper());
        back.Shadow(Sketch.Polygon(14, back.At(x0 - 30, 0, z1), back.At(x1 + 20, 0, z1), back.At(x1 + 70, 0, z0 - 40), back.At(x0 - 10, 0, z0 - 40)), 0.7f, 13);
        // The far wheels come before the bed, which covers their upper part; the near ones are
        // painted last on Front, over the side board.
        foreach (var x in (float[])[x0 + 52, x1 - 52]) Wheel(back, x, z1 + 4);
        back.Box(x0, x1, bed - 16, bed, z0, z1, paint, radius: 3, topBoards: 7);
        // the far rack, and those at the ends
        Rails(back, x0, x1, z1, z1);
        // At the ends x stays the same and z runs; along the sides it is the other way round.
        Rails(back, x0, x0, z0, z1);
        Rails(back, x1, x1, z0, z1);
        // This rack alone goes to Front, so the load and whoever stands in it come between it and
        // the other three.
        Rails(front, x0, x1, z0, z0);
        front.Box(x0 - 4, x1 + 4, bed - 18, bed, z0 - 3, z0, paint, radius: 4, boards: 1, top: false, sides: false);
        foreach (var x in (float[])[x0 + 52, x1 - 52]) Wheel(front, x, z0 - 12);
        // a shaft for the horse rests on the floor
        var (p, q, w) = (front.At(x0, bed - 10, z0 + 30), front.At(x0 - 190, 3, z0 - 20), 9 * front.Scale(z0));
        front.Stroke(p + new Vector2(6, 12), q + new Vector2(8, 5), front.Shade, w, 0.35f);
        front.Stroke(p, q, paint[3], w);
        front.Stroke(p - new Vector2(0, w * 0.2f), q - new Vector2(0, w * 0.2f), paint[1], w * 0.45f);
        // The far and near edge of the bed in the picture. The spots divide the way between them:
        // with 500 and 600, "back" is at 530 and "in" at 585.
        var (far, near) = (j.View.At(0, bed, z1).Y, j.View.At(0, bed, z0).Y);
        return new()
        {
            Back = back.Finish(), Front = front.Finish(), Distance = z0, Shows = ["Cart", "Wheel"],
            Spots = { ["back"] = new(Resting.Stand, far + (near - far) * 0.3f, true), ["in"] = new(Resting.Stand, far + (near - far) * 0.85f, true), ["front"] = new(Resting.Wall), ["on"] = new(Resting.Wall, null, true) },
        };

        void Rails(Sketch s, float from, float to, float zFrom, float zTo)
        {
            const int Posts = 7;
            // Posts counts the spaces, so there are eight posts, with one at both ends; racks that
            // meet share the place of the corner post.
            for (var i = 0; i <= Posts; i++)
            {
                var (x, z) = (from + (to - from) * i / Posts, zFrom + (zTo - zFrom) * i / Posts);
                s.Stroke(s.At(x, bed, z), s.At(x, rack, z), paint[4], 8 * s.Scale(z) + 2);
                s.Stroke(s.At(x, bed, z), s.At(x, rack, z), paint[2], 8 * s.Scale(z));
                s.Stroke(s.At(x - 1.6f, bed, z), s.At(x - 1.6f, rack, z), paint[0], 2 * s.Scale(z), 0.8f);
            }
            foreach (var height in (float[])[bed + 20, rack])
            {
                // A stroke has one width from end to end, so a rail that runs into the depth takes
                // the scale of its middle, while posts use that of their own z.
                var (a, b, k) = (s.At(from, height, zFrom), s.At(to, height, zTo), s.Scale((zFrom + zTo) / 2));
                s.Stroke(a + new Vector2(0, 2), b + new Vector2(0, 2), paint[4], 10 * k);
                s.Stroke(a, b, paint[1], 8 * k);
                s.Stroke(a - new Vector2(0, 2.4f * k), b - new Vector2(0, 2.4f * k), paint[0], 2 * k, 0.9f);
            }
        }

        void Wheel(Sketch s, float x, float z)
        {
            var (c, r) = (s.At(x, wheel, z), wheel * s.Scale(z));
            // Wheels stay red whatever wood the entry chooses for the cart.
            var wood = Stuff.Red;
            s.Ellipse(c.X + 8, c.Y + r, r * 0.8f, r * 0.14f, s.Shade, 0.6f, 6);
            // Twelve spokes 30 degrees apart fill the circle; the 8 keeps them from standing
            // straight up. They end at 0.9 r, below the rim, which covers 0.835 to 1.005 r and
            // must therefore come later, as must the hub.
            for (var i = 0; i < 12; i++)
                s.From(c.X, c.Y, () => s.Path(Sketch.Polygon(2, new(-r * 0.035f, -r * 0.9f), new(r * 0.035f, -r * 0.9f), new(r * 0.06f, 0), new(-r * 0.06f, 0)), s.Across(-r * 0.06f, r * 0.06f, (0, wood[1]), (1, wood[3]))), i * 30 + 8);
            s.Ring(c.X, c.Y, r * 0.92f, wood[4], r * 0.17f);
            s.Ring(c.X, c.Y, r * 0.91f, wood[2], r * 0.13f);
            s.Ring(c.X - r * 0.02f, c.Y - r * 0.02f, r * 0.94f, wood[0], r * 0.03f, 0.8f);
            s.Ring(c.X, c.Y, r, Stuff.Iron[2], r * 0.05f);
            s.Knob(c.X, c.Y, r * 0.18f, r * 0.18f, Stuff.Brass[0], Stuff.Brass[3], r * 0.05f);
            s.Knob(c.X, c.Y, r * 0.08f, r * 0.08f, Stuff.Iron[0], Stuff.Iron[3]);
        }
    }

    /// <summary>Boxes for animals along the gable: who stands in one looks over its gate. count: how many.</summary>
    public static Piece Stalls(Joiner j)
    {
        // count has to be at least 1, as the places of walls and gates are divided by it.
        var ((x0, x1), (z0, z1), height, count, wood) = (j.Width, j.Depth, j.Entry.Number("top"), (int)j.Entry.Number("count"), j.Wood(Stuff.Oak));
        var (back, front) = (j.Paper(), j.Paper());
        back.Path(Sketch.Polygon(0, back.At(x0, 0, z1), back.At(x1, 0, z1), back.At(x1, 0, z0), back.At(x0, 0, z0)), back.Shade, 0.5f, 5);
        for (var i = 0; i < count; i++) back.Mound(back.At(x0 + (x1 - x0) * (i + 0.5f) / count, 0, z1 - 8), (x1 - x0) / count * 0.4f * back.Scale(z1), 34, 1);
        // One wall more than stalls, as both ends need one: three stalls have four. The long wall
        // belongs to Back, its post to Front, where it stands 12 before the gates.
        for (var i = 0; i <= count; i++)
        {
            var x = x0 + (x1 - x0) * i / count;
            back.Box(x - 5, x + 5, 0, height + 26, z0, z1, wood, radius: 2, darker: 1);
            front.Box(x - 8, x + 8, 0, height + 44, z0 - 12, z0, wood, radius: 3);
        }
        for (var i = 0; i < count; i++)
        {
            // Gates keep 9 from the middle of a wall; the post takes 8 of that, so a chink of 1
            // remains. A stall 200 wide gets a gate of 182.
            var (a, b) = (x0 + (x1 - x0) * i / count + 9, x0 + (x1 - x0) * (i + 1) / count - 9);
            var top = height * front.Chance.Between(0.86f, 1.05f);
            front.Box(a, b, 8, top, z0 - 7, z0, i % 2 == 0 ? Stuff.Teal : wood, radius: 3, boards: 4, sides: false, darker: 0);
            // The slanting board lies at z0 - 8, one unit before the face of the gate, and follows
            // the gate's own height, not the common one.
            var (p, q) = (front.At(a + 6, top - 4, z0 - 8), front.At(b - 6, 12, z0 - 8));
            front.Stroke(p, q, Stuff.Cream[3], 8);
            front.Stroke(p, q, Stuff.Cream[1], 5);
        }
        front.ShadeBelow(front.At(x0, 0, z0).X, front.At(0, 12, z0).Y, (x1 - x0) * front.Scale(z0), 14, 0.4f);
        // "in" is on the floor 20 behind the gates, so Front hides the legs of the animal.
        // Distance is that of the posts, the nearest part.
        return new() { Back = back.Finish(), Front = front.Finish(), Distance = z0 - 12, Spots = { ["in"] = new(Resting.Stand, j.View.At(0, 0, z0 + 20).Y, true), ["front"] = new(Resting.Wall), ["post"] = new(Resting.Stand) } };
    }

    /// <summary>Milk cans beside each other. size: how high; count.</summary>
    public static Piece MilkCans(Joiner j)
    {
        var (s, size, count) = (j.Paper(), j.Entry.Number("size"), (int)j.Entry.Number("count"));
        for (var i = 0; i < count; i++)
        {
            var metal = i % 3 == 1 ? Stuff.Teal : Stuff.Lavender;
            // 2f matters because count is a whole number: four cans stand at -1.5, -0.5, 0.5 and
            // 1.5 steps, while a plain 2 would push them off the middle. Cans with an odd number
            // stand a little higher in the picture, as if farther back.
            s.From(View.Width - j.At.X + (i - (count - 1) / 2f) * size * 0.56f, j.At.Y - i % 2 * size * 0.12f, () =>
            {
                s.Ellipse(8, 0, 36, 7, s.Shade, 0.6f, 4);
                const string Can = "M-29 -4Q0 6 29 -4L29 -56Q28 -68 15 -76L15 -88H-15L-15 -76Q-28 -68 -29 -56Z";
                s.Path(Can, s.Across(-29, 29, (0, metal[1]), (0.2f, metal[0]), (0.5f, metal[2]), (1, metal[4])));
                s.Stroke("M-29 -50Q0 -42 29 -50M-29 -12Q0 -4 29 -12", metal[3], 3.4f, 0.8f);
                s.Stroke("M-29 -52Q0 -44 29 -52", metal[0], 1.6f, 0.8f);
                s.Path("M-19 -92Q0 -86 19 -92L17 -98Q0 -104 -17 -98Z", s.Across(-19, 19, (0, metal[0]), (0.5f, metal[1]), (1, metal[3])));
                s.Stroke("M-28 -60q-12 4 -9 20M28 -60q12 4 9 20", metal[3], 4.4f);
            }, scale: size / 100 * s.Chance.Between(0.9f, 1.04f));
        }
        return new() { Back = s.Finish(), Shows = ["Can"] };
    }

    /// <summary>A heap of pumpkins around a middle. size: of one; count.</summary>
    public static Piece Pumpkins(Joiner j)
    {
        var (s, size, count) = (j.Paper(), j.Entry.Number("size"), (int)j.Entry.Number("count"));
        for (var i = 0; i < count; i++)
        {
            var (k, skin) = (size / 100 * s.Chance.Between(0.78f, 1.06f), i % 4 == 3 ? Stuff.Emerald : Stuff.Brass);
            // The fourth of every four is green, so a heap of three or fewer has none.
            Hue[] tones = i % 4 == 3 ? ["#f0f4b0", "#a8bc70", "#64846c", "#2c4858"] : ["#ffe098", "#ff9c44", "#d8583c", "#7c2c44"];
            s.From(View.Width - j.At.X + (i - (count - 1) / 2f) * size * 0.74f, j.At.Y + i % 2 * size * 0.12f, () =>
            {
                s.Ellipse(6, -2, 50, 9, s.Shade, 0.6f, 4);
                // The ribs are painted from the outside inwards, so the middle one lies on top.
                // Each has a light of its own, 8 to the left of its centre, which makes the
                // furrows show.
                foreach (var (x, rx) in ((float, float)[])[(-30, 20), (30, 20), (-18, 24), (18, 24), (0, 22)])
                    s.Ellipse(x, -36, rx, 35 - MathF.Abs(x) * 0.12f, s.Radial(x - 8, -54, 58, (0, tones[0]), (0.35f, tones[1]), (0.8f, tones[2]), (1, tones[3])));
                s.Path("M-6 -66Q-4 -80 -14 -86L-4 -90Q6 -80 7 -66Z", s.Across(-10, 8, (0, "#c8d070"), (1, "#4c6848")));
            }, s.Chance.Between(-9, 9), k);
        }
        return new() { Back = s.Finish(), Shows = ["Pumpkin"] };
    }

    /// <summary>The edge of the loft below the viewer, and the ladder that leans on it. y: of the edge; ladder: where that is.</summary>
    public static Piece Loft(Joiner j)
    {
        var (y, ladder, wood, s) = (j.Entry.Number("y"), View.Width - j.Entry.Number("ladder"), Stuff.Honey, j.Paper());
        // middle is the point of the sketch that the view looks at; floor and ladder draw together
        // towards it.
        float left = Stage.Whole.Left - 40, right = Stage.Whole.Right + 40, middle = View.Width - j.View.X;
        s.Path(Sketch.Rect(left, y - 10, right - left, 40), s.Shade, 0.6f, 12);
        // The ladder is painted before the floor, whose edge then covers its lower end: so it
        // seems to lean from below. Its foot is moved 4 percent towards the middle, as it is
        // farther away.
        foreach (var x in (float[])[ladder - 44, ladder + 44]) Bar(new(x * 0.96f + middle * 0.04f, y + 30), new(x, y - 128), 17);
        foreach (var up in (float[])[98, 46, -4]) Bar(new(ladder - 46, y - up), new(ladder + 46, y - up), 12);
        // v runs from the edge to the viewer, and the boards spread by 22 percent around the
        // middle: what is 500 beside it at the edge is 610 at the bottom. The floor ends 14 below
        // the picture, so no gap stays there.
        s.Planks((u, v) => new(middle + (left + (right - left) * u - middle) * (1 + v * 0.22f), y + 14 + (View.Height - y) * v), 26, wood, joints: 0.4f, grain: 5, radius: 3);
        // One board along the edge hides where the planks begin.
        s.Boards(new(left, y - 4), right - left, 26, 1, wood, joints: 3, grain: 7);
        s.ShadeBelow(left, y + 22, right - left, 14, 0.5f);
        return new() { Back = s.Finish(), Shows = ["Ladder"], Spots = { [""] = new(Resting.Floor), ["edge"] = new(Resting.Stand, y + 4), ["ladder"] = new(Resting.Wall) } };

        // Shadow, dark wood and a light half as wide, moved up and to the left, where the light of
        // a sketch comes from.
        void Bar(Vector2 from, Vector2 to, float width)
        {
            s.Stroke(from + new Vector2(5, 6), to + new Vector2(5, 6), s.Shade, width, 0.4f);
            s.Stroke(from, to, wood[3], width);
            s.Stroke(from - new Vector2(width * 0.16f, width * 0.1f), to - new Vector2(width * 0.16f, width * 0.1f), wood[1], width * 0.5f);
        }
    }
}

/*
 * Turns the ordered steps of a room into still layers and movable things that can be left out one
 * by one without changing what covers what. The constructor draws a coarse mask of each step,
 * derives levels from the overlaps, merges the still steps of each level and makes a Movable of
 * each other step. Draw and DrawAbove then replay, level by level, the layer first and its
 * movables after it. They use copies at one pixel a unit, while Layers and Movable.Picture keep
 * the density of LitPicture. The stage owns these patches until Dispose.
 */
using System.Numerics;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>
/// A room put together: what never moves is merged into as few layers as the order of things allows, and between them lies what can be taken away.
/// </summary>
public sealed class Stage : IDisposable
{
    /// <summary>Everything that is drawn of a room, in its units.</summary>
    public static readonly SKRect Whole = new(-View.Margin, 0, View.Width + View.Margin, View.Height);
    /// <summary>
    /// One mask pixel stands for 8 x 8 units, which keeps comparing all pairs of steps cheap.
    /// </summary>
    const float MaskDensity = 0.125f;

    /// <summary>A thing that can be found, or that only one group has.</summary>
    public sealed class Movable(Prop thing, int level, Patch picture, Patch? shadow)
    {
        public Prop Thing => thing;
        /// <summary>It lies on the layer of this number.</summary>
        public int Level => level;
        public Patch Picture => picture;
        /// <summary>
        /// Null where the thing has neither a shadow strength above 0 nor a rope.
        /// </summary>
        public Patch? Shadow => shadow;
        /// <summary>Its own picture at one pixel a unit.</summary>
        public Patch Small { get; } = Patch.Draw(picture.Area, 1, canvas => picture.LayOn(canvas));
        public Vector2 Centre => new(picture.Area.MidX, picture.Area.MidY);
    }

    /// <summary>
    /// The index is the level that Movable.Level refers to.
    /// </summary>
    public List<Patch> Layers { get; } = [];
    /// <summary>In drawing order.</summary>
    public List<Movable> Movables { get; } = [];
    public Patch Shade { get; }
    public Patch Shine { get; }
    /// <summary>Over both, by night.</summary>
    public Patch NightShade { get; }
    public Patch NightGlow { get; }

    /// <summary>
    /// Parallel to Layers, with the same index for the same level; drawn once so that repeated
    /// drawing need not scale the dense layers.
    /// </summary>
    readonly List<Patch> smallLayers = [];

    public Stage(RoomPlan room, Pictures pictures)
    {
        var light = new RoomLight(room.Mood, room.Glows);
        var steps = room.Steps;
        var lit = new LitPicture?[steps.Count];
        var masks = new bool[steps.Count][];
        // Each turn writes only its own slots, so no lock is needed. The lit picture must exist
        // before the mask, because Draw reads it; the mask thus includes the thing's shadow.
        Parallel.For(0, steps.Count, i =>
        {
            if (steps[i].Thing is { } thing) lit[i] = new(thing, pictures, room.Mood);
            masks[i] = MaskOf(canvas => Draw(canvas, i));
        });
        var levels = Levels(steps, masks);
        for (var level = 0; level <= levels.Max(); level++)
        {
            var fixedSteps = Enumerable.Range(0, steps.Count).Where(i => levels[i] == level && !Moves(steps[i])).ToList();
            var layer = Patch.Draw(AreaOf(fixedSteps.Select(i => masks[i])), LitPicture.Density, canvas =>
            {
                foreach (var i in fixedSteps) Draw(canvas, i);
            });
            // Light goes in before the small copy is taken, or the copy would lack it.
            light.Bake(layer);
            Layers.Add(layer);
            smallLayers.Add(Patch.Draw(layer.Area, 1, canvas => layer.LayOn(canvas)));
        }
        // The sort is stable: within a level the movables keep the order of the steps, which
        // DrawAbove relies on.
        var moving = Enumerable.Range(0, steps.Count).Where(i => Moves(steps[i])).OrderBy(i => levels[i]).ToList();
        var movables = new Movable[moving.Count];
        Parallel.For(0, moving.Count, i =>
        {
            var (step, picture) = (steps[moving[i]], lit[moving[i]]!);
            var drawn = Patch.Draw(Grown(picture.Bounds, 2), LitPicture.Density, picture.Draw);
            var shadow = step.Thing!.Shadow > 0 || step.Thing.Rope is not null ? Patch.Draw(picture.ShadowBounds, 1, picture.DrawShadow) : null;
            // This too must come before the Movable is made, as its constructor copies the picture
            // into Small.
            light.Bake(drawn);
            if (shadow is not null) light.Bake(shadow);
            // Writing by index keeps the drawing order, whichever turn ends first.
            movables[i] = new(step.Thing, levels[moving[i]], drawn, shadow);
        });
        Movables.AddRange(movables);
        var night = new RoomNight(room.Mood);
        (Shade, Shine, NightShade, NightGlow) = (light.Shade(), light.Shine(DrawShining), night.Shade(), night.Glow(DrawShining));
        // Only now, since DrawShining still draws the lit pictures while shine and glow are made.
        foreach (var one in lit) one?.Dispose();

        // Draws each shining step in a layer of its own, then erases it there by the alpha of all
        // later steps: what is fully covered vanishes, what is half covered keeps half. The outer
        // Restore screens the rest onto the canvas. Movables of every group count as cover here.
        void DrawShining(SKCanvas canvas)
        {
            using var screen = new SKPaint { BlendMode = SKBlendMode.Screen, Color = SKColors.White.WithAlpha(140) };
            using var hide = new SKPaint { BlendMode = SKBlendMode.DstOut };
            for (var i = 0; i < steps.Count; i++)
            {
                if (steps[i].Shining is not { } shining) continue;
                canvas.SaveLayer(screen);
                canvas.DrawPicture(shining);
                canvas.SaveLayer(hide);
                for (var above = i + 1; above < steps.Count; above++) Draw(canvas, above);
                canvas.Restore();
                canvas.Restore();
            }
        }

        // Draws one step: a thing as its shadow and then its picture, anything else as its
        // recorded drawing, once plainly or once for each blend mode it lists.
        void Draw(SKCanvas canvas, int i)
        {
            if (lit[i] is { } picture)
            {
                picture.DrawShadow(canvas);
                picture.Draw(canvas);
                return;
            }
            if (steps[i].Light.Length == 0) canvas.DrawPicture(steps[i].Drawing);
            foreach (var (mode, strength) in steps[i].Light)
            {
                // Strength runs from 0 to 1; 0.5 becomes alpha 127. The layer makes the mode apply
                // to the drawing as a whole and not to each shape in it.
                using var paint = new SKPaint { BlendMode = mode, Color = SKColors.White.WithAlpha((byte)(strength * 255)) };
                canvas.SaveLayer(paint);
                canvas.DrawPicture(steps[i].Drawing);
                canvas.Restore();
            }
        }
    }

    /// <summary>
    /// Whatever this refuses is merged into a layer and can't be taken away later.
    /// </summary>
    static bool Moves(Step step) => step.Thing is { } thing && (thing.Find || thing.Group is not null);
    static SKRect Grown(SKRect r, float by) => new(r.Left - by, r.Top - by, r.Right + by, r.Bottom + by);

    static bool[] MaskOf(Action<SKCanvas> draw)
    {
        using var patch = Patch.Draw(Whole, MaskDensity, draw);
        var pixels = patch.Bitmap.GetPixelSpan();
        var mask = new bool[pixels.Length / 4];
        // The fourth byte of a pixel is its alpha; 8 of 255 or less counts as empty, so faint
        // traces force no extra layer.
        for (var i = 0; i < mask.Length; i++) mask[i] = pixels[i * 4 + 3] > 8;
        return mask;
    }

    /// <summary>The part of the room that masks fill.</summary>
    static SKRect AreaOf(IEnumerable<bool[]> masks)
    {
        // Must equal the row length of the masks, or columns and rows come out wrong. Here it is
        // 239 + 68 = 307, and column 68 begins at -544 + 68 * 8 = 0.
        var width = (int)MathF.Ceiling(Whole.Right * MaskDensity) - (int)MathF.Floor(Whole.Left * MaskDensity);
        var (x0, y0, x1, y1) = (width, int.MaxValue, 0, 0);
        foreach (var mask in masks)
            for (var i = 0; i < mask.Length; i++)
                if (mask[i]) (x0, y0, x1, y1) = (Math.Min(x0, i % width), Math.Min(y0, i / width), Math.Max(x1, i % width + 1), Math.Max(y1, i / width + 1));
        // Faint edges of shadows reach a little farther than the masks tell.
        return SKRect.Intersect(Whole, Grown(new(Whole.Left + x0 / MaskDensity, y0 / MaskDensity, Whole.Left + x1 / MaskDensity, y1 / MaskDensity), 2 / MaskDensity));
    }

    /// <summary>The lowest layer for each step: above all that it covers.</summary>
    static int[] Levels(List<Step> steps, bool[][] masks)
    {
        var levels = new int[steps.Count];
        for (var i = 0; i < steps.Count; i++)
            for (var j = 0; j < i; j++)
            {
                // A layer is drawn before the movables of its level, so a still step over a
                // movable one has to go a level higher. Every other pair can share a level, as
                // step order holds within it. A toy on the floor stays on level 0, a table edge
                // over the toy gets 1, and a cup on that edge also gets 1.
                var least = levels[j] + (Moves(steps[j]) && !Moves(steps[i]) ? 1 : 0);
                // The cheap comparison comes first and spares most scans of the masks.
                if (least > levels[i] && Overlap(masks[i], masks[j])) levels[i] = least;
            }
        return levels;

        static bool Overlap(bool[] a, bool[] b)
        {
            for (var i = 0; i < a.Length; i++)
                if (a[i] && b[i]) return true;
            return false;
        }
    }

    /// <summary>Draws what players see on a canvas in units of the room.</summary>
    /// <param name="isThere">Which of the movable things are there.</param>
    public void Draw(SKCanvas canvas, Func<Movable, bool> isThere)
    {
        // Shade and shine go over the finished stack, shade first, because they blend with what is
        // already on the canvas.
        DrawAbove(canvas, null, isThere, shadows: true);
        using var multiply = new SKPaint { BlendMode = SKBlendMode.Multiply };
        using var screen = new SKPaint { BlendMode = SKBlendMode.Screen };
        Shade.LayOn(canvas, multiply);
        Shine.LayOn(canvas, screen);
    }

    /// <summary>Draws only what lies in front of a thing.</summary>
    public void DrawAbove(SKCanvas canvas, Movable? below, Func<Movable, bool> isThere, bool shadows)
    {
        // The thing must be one of Movables. Those after it in the list lie in front of it, even
        // on its own level.
        var next = below is null ? 0 : Movables.IndexOf(below) + 1;
        for (var level = below?.Level ?? 0; level < Layers.Count; level++)
        {
            // The layer of the thing's own level lies beneath it and is skipped. For a thing on
            // level 1, the later movables of level 1 come first, then layer 2 with its movables.
            if (below is null || level > below.Level) smallLayers[level].LayOn(canvas);
            // The index carries on from level to level and also passes things that are not there;
            // this works only because Movables is sorted by level.
            for (; next < Movables.Count && Movables[next].Level == level; next++)
            {
                if (!isThere(Movables[next])) continue;
                if (shadows) Movables[next].Shadow?.LayOn(canvas);
                Movables[next].Small.LayOn(canvas);
            }
        }
    }

    public void Dispose()
    {
        // Movable has no Dispose of its own, so its patches are freed in the loop below and can't
        // be used after the stage is gone.
        foreach (var patch in Layers.Concat(smallLayers).Concat([Shade, Shine, NightShade, NightGlow])) patch.Dispose();
        foreach (var movable in Movables)
        {
            movable.Picture.Dispose();
            movable.Small.Dispose();
            movable.Shadow?.Dispose();
        }
    }
}

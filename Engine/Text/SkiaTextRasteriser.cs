/*
 * Turns a text request into placed glyphs, and those into RGBA pixels in the caller's buffer.
 * Shape parses the markup, cuts the characters into runs of one face and style, has the faces
 * append glyphs, and lets the layout find its lines. Draw then gathers the glyphs into parts and
 * paints them on one plane, or on two when some colours must escape the tint. Drawing reuses the
 * instance's bitmap, paint and lists, so one Draw must end before the next begins.
 */
using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine;

/// <summary>Shapes with HarfBuzz and paints with Skia.</summary>
public sealed class SkiaTextRasteriser : ITextRasteriser
{
    /// <summary>By this share of the font size a glyph that is made bold grows wider.</summary>
    private const float BoldAdvance = 0.02f;

    /// <summary>
    /// Colours are packed with red in the lowest byte and alpha in the highest, as ToSkia unpacks
    /// them; Opaque doubles as the alpha mask.
    /// </summary>
    private const uint White = 0xFFFFFFFF, Opaque = 0xFF000000;

    internal static readonly SkiaTextRasteriser Shared = new();

    private readonly SKBitmap bitmap = new();
    private readonly SKPaint paint = new() { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };

    /// <summary>Skia makes white glyphs fatter than dark ones; from a picture it cannot know that they are white, and the tint may be dark.</summary>
    private readonly SKShader white = WhitePicture();
    private readonly SKTextBlobBuilder builder = new();
    /// <summary>
    /// Filled by Collect and read by both planes; Draw disposes the blobs and empties the list at
    /// its end.
    /// </summary>
    private readonly List<(SKTextBlob Glyphs, uint Color, bool Untinted)> parts = [];
    private readonly List<ushort> glyphs = [];
    private readonly List<SKPoint> places = [];

    public TextLayout Shape(in TextRequest request, TextLayout? reuse = null)
    {
        var layout = reuse ?? new TextLayout();
        var old = layout.Request;
        layout.Request = request;
        // Glyph lengths are shares of the font size, so a reused layout keeps its glyphs when just
        // the size, frame, alignment or look differs. Anything that changes characters, faces or
        // advances must be compared here.
        if (reuse == null || old.Text != request.Text || old.Font != request.Font || old.Style != request.Style || old.Markup != request.Markup)
        {
            Markup.Parse(request.Text, request.Markup, layout.Characters, layout.Spans);
            ShapeRuns(layout);
        }
        layout.Arrange();
        return layout;
    }

    /// <summary>Cuts the text where its face or style changes, since a face shapes its glyphs together.</summary>
    private static void ShapeRuns(TextLayout layout)
    {
        var (text, spans) = (layout.Characters, layout.Spans);
        layout.Glyphs.Clear();
        layout.Runs.Clear();
        var (start, span) = (0, 0);
        GlyphRun run = default;
        for (var i = 0; i < text.Count;)
        {
            while (span + 1 < spans.Count && spans[span + 1].Start <= i) span++;
            if (text[i] == '\n')
            {
                Finish(i);
                // The line feed is kept from the shaper and gets a glyph of no width, whose run
                // number marks it for the line breaker.
                layout.Glyphs.Add(new Glyph(0, Glyph.LineFeed, i, 0, default));
                start = ++i;
                continue;
            }
            var wide = char.IsHighSurrogate(text[i]) && i + 1 < text.Count && char.IsLowSurrogate(text[i + 1]);
            var character = wide ? char.ConvertToUtf32(text[i], text[i + 1]) : text[i];
            var style = layout.Request.Style | (spans[span].Bold ? FontStyle.Bold : 0);
            // A joining character keeps the face of the one before it, so "e" with U+0301 is
            // shaped as a unit. At the start of a stretch there is none before it, and the font is
            // asked.
            var face = i > start && Joins(character) ? run.Face : layout.Request.Font.FaceFor(character);
            if (face != run.Face || style != run.Style)
            {
                // Must come before start and run change, since Finish reads both.
                Finish(i);
                start = i;
                run = new GlyphRun(face, style);
            }
            i += wide ? 2 : 1;
        }
        Finish(text.Count);

        void Finish(int end)
        {
            if (end == start) return;
            // The same face and style after a line feed go on using the last run, so a line break
            // adds no entry.
            if (layout.Runs.Count == 0 || layout.Runs[^1] != run) layout.Runs.Add(run);
            var first = layout.Glyphs.Count;
            var number = (ushort)(layout.Runs.Count - 1);
            if (run.Face != null) run.Face.Shape(text, start, end, number, layout.Glyphs);
            // Without any font the text still takes its room.
            else for (var i = start; i < end; i++) layout.Glyphs.Add(new Glyph(0, number, i, 0.5f, default));
            // Applies to the glyphs just added. A bold advance of 0.5 becomes 0.52; glyphs without
            // advance, such as marks set over a letter, stay at 0.
            var thicker = (run.Style & FontStyle.Bold) != 0 ? BoldAdvance : 0;
            foreach (ref var glyph in CollectionsMarshal.AsSpan(layout.Glyphs)[first..])
                if (glyph.Advance > 0) glyph.Advance += thicker + (text[glyph.Character] == ' ' ? layout.Request.Font.WordSpace : 0);
        }
    }

    /// <summary>Marks, joiners and variation selectors belong to the character before them.</summary>
    private static bool Joins(int character) => CharUnicodeInfo.GetUnicodeCategory(character)
        is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark
        or UnicodeCategory.Format;

    /// <summary>
    /// The buffer must hold width × height × 4 bytes for each plane, with the sizes that Raster
    /// gives for the same scale.
    /// </summary>
    public unsafe void Draw(TextLayout layout, float scale, Span<byte> rgba)
    {
        var (width, height, margin) = layout.Raster(scale);
        rgba.Clear();
        Collect(layout, scale, margin);
        fixed (byte* pixels = rgba)
        {
            var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
            var size = width * height * 4;
            using var gradient = layout.Request.Look.Gradient ? LineGradient(layout, scale, margin) : null;
            if (layout.Planes == 2)
            {
                bitmap.InstallPixels(info, (nint)pixels);
                using var behind = new SKCanvas(bitmap);
                DrawUntinted(behind, layout.Request.Look, scale);
                // Cuts the tinted glyphs out of the plane behind, so that shadow and outline do
                // not shine through them.
                DrawTinted(behind, gradient, SKBlendMode.DstOut);
            }
            // With one plane the offset is 0; with two the tinted picture starts right after the
            // first.
            bitmap.InstallPixels(info, (nint)(pixels + (layout.Planes - 1) * size));
            using var canvas = new SKCanvas(bitmap);
            DrawTinted(canvas, gradient, SKBlendMode.SrcOver);
            if (layout.Planes == 2) MoveAlpha(new Span<uint>(pixels + size, size / 4), new Span<uint>(pixels, size / 4));
        }
        foreach (var part in parts) part.Glyphs.Dispose();
        parts.Clear();
    }

    private void DrawUntinted(SKCanvas canvas, in TextLook look, float scale)
    {
        // A stroke is centred on the glyph's edge and half of it lies inside, hence the doubling:
        // width 2 at scale 1.5 strokes 6 pixels and shows 3.
        var outline = look.HasOutline ? look.OutlineWidth * scale * 2 : 0;
        if (look.HasShadow) DrawBehind(canvas, look.ShadowColor, outline, look.ShadowOffset * scale);
        if (look.HasOutline) DrawBehind(canvas, look.OutlineColor, outline, default);
        paint.Style = SKPaintStyle.Fill;
        foreach (var part in parts)
        {
            if (!part.Untinted) continue;
            paint.Color = ToSkia(part.Color);
            canvas.DrawText(part.Glyphs, 0, 0, paint);
        }
    }

    /// <summary>Draws all glyphs in one colour, without doubling where they overlap.</summary>
    private void DrawBehind(SKCanvas canvas, Color color, float stroke, Vector2 offset)
    {
        paint.Color = ToSkia(color.ToRgba32());
        if (color.A < 1)
        {
            // The layer takes the paint's alpha when it is restored, so the glyphs inside are
            // drawn opaque. Drawn directly at alpha 0.5, two overlapping glyphs would reach 0.75.
            canvas.SaveLayer(paint);
            paint.Color = paint.Color.WithAlpha(255);
        }
        paint.Style = stroke > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
        paint.StrokeWidth = stroke;
        // The offset counts y upwards, the canvas downwards.
        foreach (var part in parts) canvas.DrawText(part.Glyphs, offset.X, -offset.Y, paint);
        if (color.A < 1) canvas.Restore();
    }

    private void DrawTinted(SKCanvas canvas, SKShader? gradient, SKBlendMode blend)
    {
        paint.Style = SKPaintStyle.Fill;
        paint.BlendMode = blend;
        foreach (var part in parts)
        {
            if (part.Untinted) continue;
            paint.Color = ToSkia(part.Color);
            // A shader replaces the paint's colour, so parts with a colour of their own get none
            // and are left out of the gradient.
            paint.Shader = part.Color == White ? gradient ?? white : null;
            canvas.DrawText(part.Glyphs, 0, 0, paint);
        }
        // The paint is shared, and DrawUntinted relies on finding no shader and plain blending.
        paint.Shader = null;
        paint.BlendMode = SKBlendMode.SrcOver;
    }

    /// <summary>
    /// The untinted plane is drawn first and hides what lies behind the whole text; the tinted one then only adds its light.
    /// So both together look at any alpha as if they were one picture.
    /// </summary>
    private static void MoveAlpha(Span<uint> from, Span<uint> to)
    {
        for (var i = 0; i < from.Length; i++)
        {
            if (from[i] == 0) continue;
            // Where the tinted glyph has alpha 128, DstOut left 127 of an opaque outline, and the
            // sum is 255 again. The cap keeps rounding from spilling over. The tinted pixel keeps
            // its premultiplied colour at alpha 0.
            to[i] = to[i] & ~Opaque | Math.Min((to[i] >> 24) + (from[i] >> 24), 255) << 24;
            from[i] &= ~Opaque;
        }
    }

    /// <summary>Runs from the top of the capitals to below the base line and begins again with each line.</summary>
    private static SKShader LineGradient(TextLayout layout, float scale, int margin)
    {
        var (top, line) = (margin + (layout.Ascent - layout.Size * 0.72f) * scale, layout.LineHeight * scale);
        var (light, dark) = (ToSkia(layout.Request.Look.GradientTop.ToRgba32() | Opaque), ToSkia(layout.Request.Look.GradientBottom.ToRgba32() | Opaque));
        // Size 20 with line height 24 ends the fade at 16 / 24 = 0.67. The cap of 0.9 keeps the
        // stops in rising order below 1; the two equal stops make a sharp jump back to light
        // before the next line.
        var end = Math.Min(layout.Size * 0.8f * scale / line, 0.9f);
        return SKShader.CreateLinearGradient(new SKPoint(0, top), new SKPoint(0, top + line),
            [light, dark, dark, light, light], [0, end, end + 0.05f, end + 0.05f, 1], SKShaderTileMode.Repeat);
    }

    /// <summary>Puts the glyphs of all lines into as few parts as their faces and colours allow.</summary>
    private void Collect(TextLayout layout, float scale, int margin)
    {
        // Run -1 matches no glyph, so the first one opens a part; Finish then returns before it
        // looks up the run.
        var part = (Run: -1, Color: 0u, Untinted: false);
        for (var row = 0; row < layout.Lines.Count; row++)
        {
            var line = layout.Lines[row];
            var x = margin + layout.LineStart(line) * scale;
            var y = margin + MathF.Round((row * layout.LineHeight + layout.Ascent) * scale);
            // Stopping at End skips trailing blanks and the line feed, whose run number is no
            // index into Runs.
            for (var i = line.First; i < line.End; i++)
            {
                var glyph = layout.Glyphs[i];
                var span = layout.SpanAt(glyph.Character);
                // A span without a colour counts as white, and glyphs of a coloured face are kept
                // from the tint.
                var next = ((int)glyph.Run, span.Color == 0 ? White : span.Color, span.Untinted || layout.Runs[glyph.Run].Face is { IsColored: true });
                if (next != part)
                {
                    Finish(layout, scale, part);
                    part = next;
                }
                glyphs.Add(glyph.Id);
                places.Add(new SKPoint(x + glyph.Offset.X * layout.Size * scale, y + glyph.Offset.Y * layout.Size * scale));
                x += glyph.Advance * layout.Size * scale;
            }
        }
        Finish(layout, scale, part);
    }

    private void Finish(TextLayout layout, float scale, (int Run, uint Color, bool Untinted) part)
    {
        if (glyphs.Count == 0) return;
        var run = layout.Runs[part.Run];
        if (run.Face != null)
        {
            // At returns the face's one SKFont, set anew by each call, so it is used at once and
            // not kept.
            builder.AddPositionedRun(CollectionsMarshal.AsSpan(glyphs), run.Face.At(layout.Size * scale, run.Style), CollectionsMarshal.AsSpan(places));
            parts.Add((builder.Build()!, part.Color, part.Untinted));
        }
        glyphs.Clear();
        places.Clear();
    }

    private static SKShader WhitePicture()
    {
        using var pixel = new SKBitmap(1, 1);
        pixel.Erase(SKColors.White);
        return pixel.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat);
    }

    private static SKColor ToSkia(uint rgba) => new((byte)rgba, (byte)(rgba >> 8), (byte)(rgba >> 16), (byte)(rgba >> 24));
}

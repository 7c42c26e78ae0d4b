/*
 * Builds the stored form of a skeleton from a joints table, the names of its drawings and an XML
 * description. Make runs the steps in a fixed order: bones, slots, skins, clip shapes, then
 * animations, because each step looks up names in the lists filled before it. Those lists are
 * fields that only grow, so a draft serves for one call of Make. Mistakes in the description go to
 * `report` and work goes on with a fallback or without that line; a part whose parent cannot be
 * placed throws instead.
 */
using System.Globalization;
using System.Numerics;
using Engine;

namespace ContentBuilder;

/// <summary>
/// Puts a skeleton together. Its joints are rows of a table, from back to front; each is a bone and, with a picture, a slot. A picture belongs to the
/// part whose name it begins with ("head-asleep" to "head"), and to a skin when that one's name stands before it.
/// </summary>
sealed class SkeletonDraft(string atlas, IReadOnlySet<string> sprites, Table joints, Action<SourcePlace, string> report)
{
    /// <summary>Steps in which the smooth way from one pose to the next is stored.</summary>
    const int Steps = 4;

    /// <summary>
    /// Other data refers to a bone by its index here, so nothing may be reordered or removed once
    /// added.
    /// </summary>
    readonly List<BoneData> bones = [];
    /// <summary>
    /// In the order of the table's rows. The index of a slot can differ from that of its bone, as
    /// bones are sorted by parent.
    /// </summary>
    readonly List<SlotData> slots = [];
    /// <summary>
    /// The key "" holds what belongs to no named skin. A skin appears with its first entry, so a
    /// listed skin without pictures is not stored.
    /// </summary>
    readonly Dictionary<string, List<SkinEntry>> skins = [];

    public SkeletonFile Make(TemplateElement root)
    {
        Check(root, "art", "skins", "mix");
        PlanBones();
        foreach (var row in joints.Rows) slots.Add(new(row["part"], BoneNamed(row["part"]), null));
        PlanSkins(Words(root, "skins"));
        // Must follow PlanSkins, whose attachments AddClip checks, and come before the animations,
        // which may show the entry "clip".
        foreach (var clip in root.Children.Where(c => c.Name == "clip")) AddClip(clip);
        var mixes = new List<MixFile> { new(null, null, Number(root, "mix", 0)) };
        foreach (var mix in root.Children.Where(c => c.Name == "mix"))
        {
            Check(mix, "from", "to", "seconds");
            mixes.Add(new(Text(mix, "from"), Text(mix, "to"), Number(mix, "seconds", 0)));
        }
        var animations = root.Children.Where(c => c.Name == "animation").Select(MakeAnimation).ToArray();
        foreach (var other in root.Children.Where(c => c.Name is not ("clip" or "mix" or "animation"))) report(other.Place, $"a skeleton has no '{other.Name}'");
        return new(atlas, [.. bones], [.. slots], [.. skins.Select(s => new SkinFile(s.Key, [.. s.Value]))], animations, [.. mixes]);
    }

    /// <summary>Parents come first, whatever the order of drawing.</summary>
    void PlanBones()
    {
        // Works in rounds. With the rows hand (parent arm) and arm (no parent), the first round
        // places arm and the second hand. A part without a parent gets the parent index -1.
        var waiting = joints.Rows.ToList();
        while (waiting.Count > 0)
        {
            var ready = waiting.Where(r => r["parent"] == "" || BoneNamed(r["parent"]) >= 0).ToList();
            // Nothing is ready when a parent is missing from the table or parts are each other's
            // parents; without this the loop would not end.
            if (ready.Count == 0) throw new ContentException(ProblemCode.UnknownReference, waiting[0].At("parent"), $"there is no part {waiting[0]["parent"]} above {waiting[0]["part"]}");
            foreach (var row in ready)
                bones.Add(new(row["part"], BoneNamed(row["parent"]), Pose.None with { Place = new(row.Number("x") ?? 0, row.Number("y") ?? 0) }));
            waiting.RemoveAll(ready.Contains);
        }
    }

    void PlanSkins(string[] names)
    {
        // Sorted, so that the entries come out the same however the set enumerates.
        foreach (var sprite in sprites.Order(StringComparer.Ordinal))
        {
            // The first listed skin that fits wins. With the skin "winter", "winter-head-asleep"
            // is cut to "head-asleep"; the entry keeps the full name only for finding the drawing.
            var skin = names.FirstOrDefault(n => sprite.StartsWith(n + "-", StringComparison.Ordinal)) ?? "";
            var name = skin == "" ? sprite : sprite[(skin.Length + 1)..];
            // The longest part name wins: "arm-left-bent" goes to "arm-left" even when there is an
            // "arm".
            var slot = slots.Select((s, i) => (s.Name, Index: i)).Where(s => name == s.Name || name.StartsWith(s.Name + "-", StringComparison.Ordinal))
                .OrderByDescending(s => s.Name.Length).Select(s => s.Index).FirstOrDefault(-1);
            if (slot < 0) continue;
            // Only a picture named exactly like its part is shown from the start; "head-asleep"
            // waits for a 'show' line.
            if (name == slots[slot].Name) slots[slot] = slots[slot] with { Attachment = name };
            Entries(skin).Add(new(slot, name, new(sprite, Pose.None)));
        }
    }

    /// <summary>A clip shape is part of every skin. It works from its part up to another one.</summary>
    void AddClip(TemplateElement clip)
    {
        Check(clip, "part", "until", "corners");
        var numbers = Numbers(clip, "corners");
        if (numbers.Length < 6 || numbers.Length % 2 > 0) report(clip.Place, "a clip shape has three corners or more, x and y of each");
        var (slot, end) = (SlotNamed(clip, "part"), SlotNamed(clip, "until"));
        if (slot < 0 || end < 0) return;
        if (slots[slot].Attachment is not null) report(clip.Place, $"{slots[slot].Name} has a picture; a clip shape needs a part of its own");
        slots[slot] = slots[slot] with { Attachment = "clip" };
        // Chunk(2) makes corners of the numbers: "0 0 9 0 9 9" gives (0,0), (9,0) and (9,9). After
        // an odd count, which is reported above, the last number serves as both x and y.
        Entries("").Add(new(slot, "clip", new(null, Pose.None, [.. numbers.Chunk(2).Select(c => new Vector2(c[0], c[^1]))], end)));
    }

    AnimationData MakeAnimation(TemplateElement animation)
    {
        Check(animation, "name", "seconds", "loop");
        var (seconds, loop) = (Number(animation, "seconds", 1), Text(animation, "loop") == "true");
        // One place for each bone and, below, for each slot; null stays where the animation
        // changes nothing.
        var moved = new BoneMotion?[bones.Count];
        var changed = new SlotMotion?[slots.Count];
        var (orders, events) = (new List<SlotOrder>(), new List<NamedEvent>());
        var order = Enumerable.Range(0, slots.Count).ToList();
        foreach (var line in animation.Children)
        {
            // Only show, order and event take a time. A 'move' spreads its values over the whole
            // animation, and Check reports an 'at' on it.
            var at = Number(line, "at", 0);
            switch (line.Name)
            {
                case "move":
                    Check(line, "part", "angle", "x", "y", "scale", "scaleX", "scaleY", "alpha");
                    // SlotNamed has already reported an unknown name, so the line is just skipped.
                    if (SlotNamed(line, "part") is not (>= 0 and var part)) break;
                    var bone = slots[part].Bone;
                    var rest = bones[bone].Rest;
                    // A 'scale' sets both axes and overrides scaleX and scaleY; an axis not given
                    // stays 1.
                    var scale = line.Find("scale") is null ? Track(line, "scaleX", "scaleY", 1) : Track(line, "scale", "scale", 1);
                    // Place and angle are written as offsets and stored with the rest pose added;
                    // scale is stored as written. A second 'move' of the same part replaces these
                    // three curves.
                    moved[bone] = new(Line(2, Track(line, "x", "y", 0), v => new(rest.Place + v, 0, 0)), Line(1, Track(line, "angle", "", 0), v => new(rest.Angle + v.X, 0, 0, 0)), Line(2, scale, v => new(v, 0, 0)));
                    // The smooth way can overshoot, hence the clamp: "0 1 1 0" reaches 1.125
                    // halfway between the two ones.
                    if (Line(0, Track(line, "alpha", "", 1), v => new(1, 1, 1, Math.Clamp(v.X, 0, 1))) is { } color)
                        changed[part] = (changed[part] ?? new(null, null)) with { Color = color };
                    break;
                case "show":
                    Check(line, "at", "part", "picture");
                    if (SlotNamed(line, "part") is not (>= 0 and var slot)) break;
                    var picture = Text(line, "picture");
                    // A picture counts as known if any skin has it for this part, since skins need
                    // not have the same pictures.
                    if (picture != "" && !skins.Values.Any(s => s.Any(e => e.Slot == slot && e.Name == picture))) report(line.Place, $"{slots[slot].Name} has no picture '{picture}'");
                    // An empty or missing picture is stored as null. The copy keeps a colour set
                    // by an earlier 'move'.
                    changed[slot] = (changed[slot] ?? new(null, null)) with { Attachments = [.. changed[slot]?.Attachments ?? [], new(at, picture == "" ? null : picture)] };
                    break;
                case "order":
                    Check(line, "at", "part", "above");
                    if (SlotNamed(line, "part") is not (>= 0 and var lifted) || SlotNamed(line, "above") is not (>= 0 and var below)) break;
                    order.Remove(lifted);
                    // Each line changes the order left by the line written before it, and the
                    // whole order is stored. Lifting 0 above 1 in 0 1 2 leaves 1 2, then gives 1 0
                    // 2.
                    order.Insert(order.IndexOf(below) + 1, lifted);
                    orders.Add(new(at, [.. order]));
                    break;
                case "event":
                    Check(line, "at", "name");
                    events.Add(new(at, Text(line, "name")));
                    break;
                default:
                    report(line.Place, $"an animation has no '{line.Name}': write move, show, order or event");
                    break;
            }
        }
        return new(Text(animation, "name"), seconds, moved, changed, [.. orders.OrderBy(o => o.Time)], [.. events.OrderBy(e => e.Time)]);

        // The smooth way through the evenly spaced numbers of one or two attributes.
        Vector2[]? Track(TemplateElement line, string first, string second, float missing)
        {
            if (line.Find(first) is null && line.Find(second) is null) return null;
            var (x, y) = (Values(line, first, missing), Values(line, second, missing));
            var count = Math.Max(x.Length, y.Length);
            // A loop has one gap more, from the last value back to the first. Three values give 2
            // gaps and 9 samples, or in a loop 3 gaps and 13 samples, the last equal to the first.
            var gaps = loop ? count : Math.Max(count - 1, 1);
            return [.. Enumerable.Range(0, gaps * Steps + 1).Select(i => (float)i / Steps / gaps).Select(share => new Vector2(Smooth(x, share), Smooth(y, share)))];
        }

        // Spreads the samples evenly over the animation: 9 samples in 2 seconds lie 0.25 apart.
        // Track gives at least 5, so the divisor is never zero.
        Curve? Line(int parts, Vector2[]? values, Func<Vector2, Vector4> toValue) => values is null ? null : new Curve(parts,
            [.. values.Select((v, i) => new CurveKey(MathF.Round(seconds * i / (values.Length - 1), 4), Vector4.Round(toValue(v) * 1000) / 1000))]);

        // A smooth way through all values; in a loop it leads from the last one to the first.
        float Smooth(float[] values, float share)
        {
            var along = share * (loop ? values.Length : values.Length - 1);
            var piece = (int)along;
            var t = along - piece;
            var (a, b, c, d) = (Value(piece - 1), Value(piece), Value(piece + 1), Value(piece + 2));
            // A Catmull-Rom cubic: it gives b at t = 0 and c at t = 1, while a and d shape the
            // bend. For "0 10 0" without a loop, halfway through the first piece it gives 5.625.
            return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * (b - c) + d - a) * t * t * t);

            // The neighbours asked for can lie outside the array: a loop wraps around, otherwise
            // the end value repeats.
            float Value(int i) => loop ? values[(i + values.Length) % values.Length] : values[Math.Clamp(i, 0, values.Length - 1)];
        }
    }

    /// <summary>
    /// Gives at least one value, which Number and Smooth rely on.
    /// </summary>
    float[] Values(TemplateElement line, string attribute, float missing) => line.Find(attribute) is null ? [missing] : Numbers(line, attribute);

    /// <summary>
    /// Gives -1 for an unknown name, which PlanBones uses both as "not placed yet" and as the
    /// parent of a root.
    /// </summary>
    int BoneNamed(string name) => bones.FindIndex(b => b.Name == name);

    int SlotNamed(TemplateElement line, string attribute)
    {
        var name = Text(line, attribute);
        var index = slots.FindIndex(s => s.Name == name);
        if (index < 0) report(line.Find(attribute)?.Place ?? line.Place, $"{attribute}: there is no part '{name}'{Nearest.Hint(name, slots.Select(s => s.Name))}");
        return index;
    }

    List<SkinEntry> Entries(string skin) => skins.TryGetValue(skin, out var known) ? known : skins[skin] = [];

    static string Text(TemplateElement line, string attribute) => line.Find(attribute)?.Value ?? "";
    static string[] Words(TemplateElement line, string attribute) => Text(line, attribute).Split(' ', StringSplitOptions.RemoveEmptyEntries);
    /// <summary>
    /// Takes the first number and ignores others. Unreadable text gives 0, not `missing`, which
    /// stands in only for an absent attribute.
    /// </summary>
    float Number(TemplateElement line, string attribute, float missing) => Values(line, attribute, missing)[0];

    float[] Numbers(TemplateElement line, string attribute)
    {
        var words = Words(line, attribute);
        // NaN marks a word that is no number, so one bad word rejects the whole list. The
        // invariant culture reads "0.5" alike on every machine.
        var numbers = Array.ConvertAll(words, w => float.TryParse(w, CultureInfo.InvariantCulture, out var n) ? n : float.NaN);
        if (numbers.Length > 0 && !numbers.Any(float.IsNaN)) return numbers;
        report(line.Find(attribute)!.Value.Place, $"{attribute}: '{Text(line, attribute)}' should be numbers");
        return [0];
    }

    /// <summary>
    /// Reports attributes that are not known, but neither stops the work nor notices missing ones.
    /// </summary>
    void Check(TemplateElement line, params string[] known)
    {
        foreach (var attribute in line.Attributes)
            if (!known.Contains(attribute.Name)) report(attribute.Place, $"{line.Name} has no '{attribute.Name}'{Nearest.Hint(attribute.Name, known)}");
    }
}

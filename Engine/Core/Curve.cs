using System.Globalization;
using System.Numerics;
using System.Text;
using Newtonsoft.Json;

namespace Engine;

/// <summary>One value of a curve; the easing belongs to the way that leads to it.</summary>
public readonly record struct CurveKey(float Time, Vector4 Value, Easing Easing = Easing.Linear);

/// <summary>
/// A number, a point or a colour that changes over time. Its text has a key after each comma: the time, the value and perhaps an easing, as in
/// "0 0.5, 0.3 1.1 OutBack, 1 #FFFFFF00"; a lone value holds all the time. Of two keys at one time the later one counts from there on.
/// </summary>
[JsonConverter(typeof(CurveText))]
public sealed class Curve
{
    private readonly CurveKey[] keys;
    private readonly int parts;  // numbers in each value; 0 for colours

    /// <param name="parts">How many of the four numbers each value uses; 0 stands for colours.</param>
    public Curve(int parts, params CurveKey[] keys)
    {
        if (keys.Length == 0) throw new ArgumentException("A curve needs a key.");
        (this.parts, this.keys) = (parts, keys);
    }

    public float End => keys[^1].Time;

    public float Number(float time) => At(time).X;
    public Vector2 Point(float time) => At(time) is var v ? new Vector2(v.X, v.Y) : default;
    public Color Color(float time) => At(time) is var v ? new Color(v.X, v.Y, v.Z, v.W) : default;

    private Vector4 At(float time)
    {
        int low = 0, high = keys.Length;
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (keys[middle].Time <= time) low = middle + 1;
            else high = middle;
        }
        if (low == 0) return keys[0].Value;
        if (low == keys.Length) return keys[^1].Value;
        ref readonly var from = ref keys[low - 1];
        ref readonly var to = ref keys[low];
        return Vector4.Lerp(from.Value, to.Value, Easings.At(to.Easing, (time - from.Time) / (to.Time - from.Time)));
    }

    /// <exception cref="FormatException">The text is no curve; the message says why.</exception>
    public static Curve Parse(string text)
    {
        var keys = new List<CurveKey>();
        var parts = -1;
        foreach (var part in text.Split(','))
        {
            var words = part.Split(' ', StringSplitOptions.RemoveEmptyEntries).AsSpan();
            var easing = Easing.Linear;
            if (words.Length > 1 && char.IsLetter(words[^1][0]))
            {
                if (!Enum.TryParse(words[^1], ignoreCase: true, out easing)) throw new FormatException($"there is no easing '{words[^1]}'{Nearest.Hint(words[^1], Enum.GetNames<Easing>())}");
                words = words[..^1];
            }
            var time = words.Length > 1 ? Read(words[0]) : 0;
            if (words.Length > 1) words = words[1..];
            else if (text.Contains(',')) throw new FormatException($"'{part.Trim()}' should be a time and a value");
            if (words.Length is 0 or > 4) throw new FormatException($"'{part.Trim()}' has no value");
            var value = Vector4.Zero;
            var isColor = words[0][0] == '#';
            if (!isColor) for (var i = 0; i < words.Length; i++) value[i] = Read(words[i]);
            else if (Engine.Color.TryParse(words[0], out var c)) value = new Vector4(c.R, c.G, c.B, c.A);
            else throw new FormatException($"'{words[0]}' is no colour like #RRGGBB or #RRGGBBAA");
            var count = isColor ? 0 : words.Length;
            if (parts >= 0 && parts != count) throw new FormatException("all its values must be of one kind");
            if (keys.Count > 0 && keys[^1].Time > time) throw new FormatException("its times must rise");
            parts = count;
            keys.Add(new CurveKey(time, value, easing));
        }
        return new Curve(parts, [.. keys]);

        static float Read(string word) => float.TryParse(word, CultureInfo.InvariantCulture, out var n) ? n : throw new FormatException($"'{word}' is no number");
    }

    public override string ToString()
    {
        var text = new StringBuilder();
        foreach (var key in keys)
        {
            if (text.Length > 0) text.Append(", ");
            text.Append(CultureInfo.InvariantCulture, $"{key.Time}");
            if (parts == 0) text.Append(' ').Append(new Color(key.Value.X, key.Value.Y, key.Value.Z, key.Value.W));
            for (var i = 0; i < parts; i++) text.Append(CultureInfo.InvariantCulture, $" {key.Value[i]}");
            if (key.Easing != Easing.Linear) text.Append(' ').Append(key.Easing);
        }
        return text.ToString();
    }

    private sealed class CurveText : JsonConverter<Curve>
    {
        public override void WriteJson(JsonWriter writer, Curve? value, JsonSerializer serializer) => writer.WriteValue(value?.ToString());
        public override Curve? ReadJson(JsonReader reader, Type type, Curve? existing, bool hasExisting, JsonSerializer serializer) =>
            reader.Value is string text ? Parse(text) : null;
    }
}

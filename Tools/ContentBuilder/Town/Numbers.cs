using System.Globalization;
using System.Text.RegularExpressions;
using Engine;
using Newtonsoft.Json.Linq;

namespace ContentBuilder;

/// <summary>
/// Writes what a model holds into what is said about it, so that no description promises something else: "Gives you {Energy} energy". A share is written
/// as per cent, seconds as {LifeTime.Hours} or {LifeTime.Days}; words for one and for many follow a colon, see <see cref="Sentence"/>.
/// </summary>
static partial class Numbers
{
    static readonly NumberFormatInfo plain = new() { NumberGroupSeparator = "" };
    static readonly Dictionary<string, int> units = new() { [".Hours"] = 3600, [".Days"] = 86400 };

    /// <param name="onMissing">Is told which gap the model has no number for.</param>
    public static string Fill(string text, JObject model, Action<string>? onMissing = null) => Gap().Replace(text, gap =>
    {
        if (Find(model, gap.Groups["member"].Value) is { } number) return Sentence.Fill($"{{0{gap.Groups["forms"].Value}}}", plain, number);
        onMissing?.Invoke(gap.Value);
        return gap.Value;
    });

    static int? Find(JObject model, string member)
    {
        var unit = units.Keys.FirstOrDefault(member.EndsWith, "");
        if (model.SelectToken(member[..^unit.Length]) is not JValue { Type: JTokenType.Integer or JTokenType.Float } value) return null;
        var number = Math.Abs(value.Value<double>()) * (unit != "" ? 1.0 / units[unit] : value.Type == JTokenType.Float ? 100 : 1);
        return Math.Abs(number - Math.Round(number)) < 0.001 ? (int)Math.Round(number) : null;
    }

    [GeneratedRegex(@"\{(?<member>[A-Z][\w.\[\]]*)(?<forms>:[^}]*)?\}")]
    private static partial Regex Gap();
}

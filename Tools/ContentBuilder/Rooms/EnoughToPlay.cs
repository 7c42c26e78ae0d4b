using SkiaSharp;

namespace ContentBuilder;

/// <summary>
/// Whether a group has enough for every kind of search in every shape of window. The game takes out what its interface covers; upside down that is the
/// room's upper part, and differences show only as much of the middle as fits into half a window.
/// </summary>
public sealed class EnoughToPlay(RoomPlan room)
{
    const int Objects = 20, Pairs = 10;
    /// <summary>Of a group with this many finds; smaller ones need less.</summary>
    const float UsualFinds = 44;
    const float Hidden = 0.5f;

    static readonly (string Name, float Aspect)[] windows = [("4:3", 4 / 3f), ("16:9", 16 / 9f), ("21:9", 21 / 9f)];

    public void Judge(string group, List<Find> finds, Action<string, string> wrong)
    {
        var share = Math.Min(1, room.Amount.From / UsualFinds);
        var (objects, pairs) = ((int)MathF.Ceiling(Objects * share), (int)MathF.Ceiling(Pairs * share));
        foreach (var (window, aspect) in windows)
            foreach (var upsideDown in (bool[])[false, true])
            {
                var way = upsideDown ? ", upside down" : "";
                var seen = finds.Where(f => IsFree(f, aspect, upsideDown, halves: false)).GroupBy(f => f.Thing.ObjectName).ToList();
                if (seen.Count < objects) wrong($"finds at {window}{way}", $"{seen.Count}, at least {objects}");
                if (seen.Count(o => o.Count() > 1) is var twins && twins < pairs) wrong($"pairs at {window}{way}", $"{twins}, at least {pairs}");
                var different = finds.Where(f => IsFree(f, aspect, upsideDown, halves: true)).Select(f => f.Thing.ObjectName).Distinct().Count();
                if (different < objects) wrong($"finds in half of {window}{way}", $"{different}, at least {objects}");
            }
    }

    static bool IsFree(Find find, float aspect, bool upsideDown, bool halves)
    {
        var box = new SKRect(find.Movable.Picture.Area.Left, find.Movable.Picture.Area.Top, find.Movable.Picture.Area.Right, find.Movable.Picture.Area.Bottom);
        if (upsideDown) box = new(box.Left, View.Height - box.Bottom, box.Right, View.Height - box.Top);
        var middle = View.Width / 2f;
        if (Math.Abs(box.MidX - middle) > View.Height * aspect / (halves ? 4 : 2)) return false;
        var covered = 0f;
        foreach (var bar in Bars(aspect))
        {
            var common = SKRect.Intersect(bar, box);
            if (common.Width > 0 && common.Height > 0) covered += common.Width * common.Height;
        }
        return covered < Hidden * box.Width * box.Height;
    }

    /// <summary>The dock and its watch grow with the window's width; the buttons stay in their corner.</summary>
    static SKRect[] Bars(float aspect)
    {
        var (grown, middle, right) = (aspect * 0.75f, View.Width / 2f, (View.Width + View.Height * aspect) / 2);
        return
        [
            new(middle - 520 * grown, View.Height - 112 * grown, middle + 520 * grown, View.Height),
            new(middle - 470 * grown, View.Height - 128 * grown, middle - 350 * grown, View.Height - 112 * grown),
            new(right - 173, 0, right, 96),
        ];
    }
}

using System.Numerics;
using Engine;

namespace ContentBuilder;

/// <summary>Something that stands on the town's map; places are seen from the middle of the map, y up.</summary>
sealed record MapThing(Table.Row Row, SpriteDraft Draft, Vector2 Place, Vector2 Scale, Color Tint)
{
    /// <summary>Half the size of the map.</summary>
    public static readonly Vector2 Half = new(1500, 900);

    /// <summary>The depth of the ground, and that of things by their height on the screen: what stands further down lies in front.</summary>
    public const float GroundDepth = 2000, DepthAtMiddle = 1000, NearestDepth = 100, FarthestDepth = 1900;

    public static float DepthOf(float y) => Math.Clamp(DepthAtMiddle + y, NearestDepth, FarthestDepth);

    /// <summary>What its picture covers, without the corners that are mostly clear.</summary>
    public Rect Area
    {
        get
        {
            var anchor = Draft.Anchor ?? Draft.Size / 2;
            var rim = Draft.Size * (Draft.Name.Contains("tree") || Draft.Name.StartsWith("bush") ? 0.12f : 0.04f);
            var (a, b) = ((rim - anchor) * Scale, (Draft.Size - rim - anchor) * Scale);
            var (min, max) = (Vector2.Min(a, b), Vector2.Max(a, b));
            return Rect.FromCorners(Place + new Vector2(min.X, -max.Y), Place + new Vector2(max.X, -min.Y));
        }
    }

    /// <summary>The same thing as a part of the ground, whose corner is its upper left one.</summary>
    public StandingThing OnGround => new(Draft, new(Half.X + Place.X, Half.Y - Place.Y), Scale, Tint);
}

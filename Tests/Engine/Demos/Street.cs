using System.Numerics;

namespace Engine.Demos;

/// <summary>
/// A street at dusk whose sprites are sorted by z: the paving is one tiled sprite, the plate on it a sliced one, the title that appears a clipped one. A spark flies
/// through with a trail, and leaves turn as a flip-book. The view pans slowly, so that near things move more than far ones.
/// </summary>
public sealed class Street : Demo
{
    private readonly SpriteCollection street = Assets.Load<SpriteCollection>("Atlases/street")!;
    private readonly SpriteCollection widgets = Assets.Load<SpriteCollection>("Atlases/interface")!;
    private readonly Dictionary<Material, Material> lights = [];

    // Not in the order in which they are drawn: that comes from z. The last number is how much each moves with the view.
    private static readonly (string Name, float X, float Y, float Z, float Share)[] places =
    [
        ("lamp-post", -178, -278, 36, 0.74f), ("lamp-post", 178, -278, 36, 0.74f), ("glow", -178, -66, 35.9f, 0.74f), ("glow", 178, -66, 35.9f, 0.74f),
        ("bakery", -368, -234, 50, 0.66f), ("bakery-light", -368, -234, 49, 0.66f), ("inn", 500, -234, 50, 0.66f), ("inn-light", 500, -234, 49, 0.66f),
        ("fountain", 0, -222, 60, 0.5f), ("tree-autumn", 196, -202, 62, 0.46f), ("castle", -112, -54, 86, 0.12f), ("square", 0, -160, 74, 0.42f),
        ("hills-near", 0, -94, 84, 0.16f), ("hills-far", 0, -86, 88, 0.1f), ("moon", -442, 218, 96, 0.02f), ("sky", 0, 384, 100, 0),
    ];

    public override void Build()
    {
        new SceneObject("camera").Add<Camera>();
        var pan = new SceneObject("pan").Add<Pan>();
        foreach (var (name, x, y, z, share) in places)
        {
            var sprite = Add<SceneSprite>(street, name, new Vector3(x, y, z));
            sprite.FlipX = x > 400;
            if (name.EndsWith("light") || name == "glow") AddLight(sprite);
            pan.Add(sprite.Transform, share);
        }

        var paving = Add<TiledSprite>(street, "paving", new Vector3(-1250, -234, 44));
        paving.Size = new Vector2(2500, paving.Definition!.Size.Y);
        pan.Add(paving.Transform, 0.66f);

        Add<SlicedSprite>(widgets, "tooltip", new Vector3(0, -325, 2)).Size = new Vector2(460, 70);
        Add<SlicedSprite>(widgets, "slider-track", new Vector3(0, -325, 1)).Size = new Vector2(400, 16);
        Add<ClippedSprite>(street, "title", new Vector3(0, 190, 0)).SceneObject.Add<Appearing>();

        var spark = Add<SceneSprite>(street, "firefly", new Vector3(0, 0, 15));
        AddLight(spark);
        spark.SceneObject.Add<Wandering>();
        var trail = spark.SceneObject.Add<Trail>();
        trail.SharedMaterials = [new Material(Shader.Find("Additive")!)];
        (trail.Color, trail.Seconds, trail.Width) = (new Color(1, 0.8f, 0.4f, 0.7f), 1.5f, 10);

        var leaf = Add<SceneSprite>(street, "leaf-oak", new Vector3(-60, 60, 14));
        leaf.Scale = new Vector3(2);
        leaf.SceneObject.Add<FlipBook>().Play(new SpriteClip
        {
            FramesPerSecond = 4, Frames = [.. new[] { "leaf-oak", "leaf-maple", "leaf-beech", "leaf-lime" }.Select(n => new SpriteFrame { Sprite = n })],
        });
    }

    private static T Add<T>(SpriteCollection collection, string name, Vector3 place) where T : SceneSprite
    {
        var sprite = new SceneObject(name).Add<T>();
        sprite.Transform.LocalPosition = place;
        sprite.Show(collection, name);
        return sprite;
    }

    /// <summary>One material for all lights of an atlas page, so that they are drawn together.</summary>
    private void AddLight(SceneSprite sprite)
    {
        var plain = sprite.DefaultMaterial!;
        if (!lights.TryGetValue(plain, out var light)) lights[plain] = light = new Material(plain) { Shader = Shader.Find("Additive")! };
        sprite.SharedMaterials = [light];
    }

    private sealed class Pan : SceneComponent
    {
        private readonly List<(Transform Item, Vector3 Place, float Share)> items = [];

        internal void Add(Transform item, float share) => items.Add((item, item.LocalPosition, share));

        protected override void EachFrame()
        {
            var shift = MathF.Sin(Clock.Time * 0.4f) * 120;
            foreach (var (item, place, share) in items) item.LocalPosition = place with { X = place.X - shift * share };
        }
    }

    private sealed class Appearing : SceneComponent
    {
        protected override void EachFrame() => this.Get<ClippedSprite>()!.Clip = new Rect(0, 0, Math.Min(Clock.Time % 6 / 3, 1), 1);
    }

    private sealed class Wandering : SceneComponent
    {
        protected override void EachFrame() =>
            Transform.LocalPosition = new Vector3(MathF.Sin(Clock.Time * 1.1f) * 420, MathF.Sin(Clock.Time * 2.3f) * 130 - 60, 15);
    }
}

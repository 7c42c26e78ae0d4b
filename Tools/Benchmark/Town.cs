using System.Globalization;
using System.Numerics;
using Engine;

namespace Benchmark;

/// <summary>A piece of the town's map, and as much interface over it as the game ever shows at once. Nothing in it changes by itself.</summary>
internal sealed class Town
{
    internal const int Sprites = 200, Widgets = 150, Labels = 40;
    private const float ViewX = 1250, ViewY = 800;

    private readonly List<Transform> sprites = [], widgets = [];

    internal UILabel AnyLabel { get; private set; } = null!;

    internal Town()
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.LocalPosition = new Vector3(ViewX, -ViewY, -100);
        camera.OrthographicSize = 460;
        AddMap();
        AddInterface();
    }

    /// <summary>Moves every sprite and widget by a little, back and forth.</summary>
    internal void MoveAll()
    {
        var step = new Vector3(Clock.Frame % 2 == 0 ? 1 : -1, 0, 0);
        foreach (var item in sprites) item.LocalPosition += step;
        foreach (var item in widgets) item.LocalPosition += step;
    }

    private void AddMap()
    {
        var atlas = Assets.Load<SpriteCollection>("Atlases/town")!;
        var map = new SceneObject("Map");
        var rows = Assets.Load<TextAsset>("Atlases/town/map")!.Text.Split('\n', StringSplitOptions.RemoveEmptyEntries).Skip(1)
            .Select((line, i) => (Cells: line.Split('\t'), Depth: i))
            .Select(row => (Name: row.Cells[0], Place: new Vector3(Number(row.Cells[1]), -Number(row.Cells[2]), 50 - row.Depth * 0.01f), Scale: Number(row.Cells[3])))
            .OrderBy(row => Vector2.Distance(new(row.Place.X, row.Place.Y * 1.78f), new(ViewX, -ViewY * 1.78f)));
        foreach (var (name, place, scale) in rows.Take(Sprites))
        {
            var sprite = new SceneObject(name, map).Add<SceneSprite>();
            sprite.Show(atlas, name);
            (sprite.Transform.LocalPosition, sprite.Scale) = (place, new Vector3(scale, scale, 1));
            sprites.Add(sprite.Transform);
        }

        static float Number(string text) => text == "" ? 1 : float.Parse(text, CultureInfo.InvariantCulture);
    }

    private void AddInterface()
    {
        var root = SceneObject.Copy(Assets.Load<SceneObject>("GUI/UI Root")!);
        root.Transform.Position = new Vector3(0, 10000, 0);  // out of the map's camera
        var cell = Assets.Load<SceneObject>("Samples/Cell")!;
        for (var i = 0; i < Labels; i++)
        {
            var item = SceneObject.Copy(cell, root);
            item.Transform.LocalPosition = new Vector3(i % 14 * 94 - 611, i / 14 * 94 - 335, 0);
            item.Child("picture")!.Get<UISprite>()!.SpriteName = i % 2 == 0 ? "magnet" : "compass";
            AnyLabel = item.GetBelow<UILabel>()!;
            AnyLabel.Text = $"{i * 7}";
            widgets.Add(item.Transform);
        }
        // Faces with signs on them, along the top.
        var atlas = Assets.Load<SpriteCollection>("Atlases/interface")!;
        for (var i = 2 * Labels; i < Widgets; i += 2)
        {
            var face = Add("round-tool", root, new Vector3((i - 2 * Labels) / 2 * 37 - 630, 340, 0));
            Add("sign-gear", face.SceneObject, default).Depth = 1;
            widgets.Add(face.Transform);
        }

        UISprite Add(string name, SceneObject parent, Vector3 place)
        {
            var sprite = new SceneObject(name, parent).Add<UISprite>();
            (sprite.Atlas, sprite.SpriteName) = (atlas, name);
            sprite.MakePixelPerfect();
            sprite.Transform.LocalPosition = place;
            return sprite;
        }
    }
}

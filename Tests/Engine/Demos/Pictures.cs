/*
 * Shows fixed pieces of the town and the interface, and below them three rows whose sprites come
 * and go. Build loads the fixed collections by path and makes one Row for each address. A Row asks
 * for its collection, and once that has loaded runs an endless routine that adds or removes one
 * sprite at a time and rewrites the label. Its stack of shown sprites decides the next picture,
 * its place and when to turn round.
 */
using System.Numerics;

namespace Engine.Demos;

/// <summary>
/// A piece of the town and some of the interface by path, and rows of pictures by address that come and go one by one. The texts tell how many
/// sprites show each collection and what memory it takes: both fall to nothing and rise again.
/// </summary>
public sealed class Pictures : Demo
{
    private static readonly string[] addresses = ["Atlases/pictures/food", "Atlases/pictures/toy", "Atlases/pictures/clothing"];

    public override void Build()
    {
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Background = new Color(0.42f, 0.24f, 0.53f);

        var town = Assets.Load<SpriteCollection>("Atlases/town")!;
        var map = new SceneObject("town");
        // The shift brings the wanted part of the map before the camera: the fountain at (1560,
        // -1005) ends up at (0, 95).
        map.Transform.LocalPosition = new Vector3(-1560, 1100, 10);
        // The ground tiles all get the map's origin as their place, so how they lie side by side
        // must come from the sprites themselves.
        foreach (var tile in town.SpriteNames.Where(n => n.StartsWith("ground-"))) Add(map, town, tile, default);
        Add(map, town, "lark-fountain", new Vector3(1560, -1005, -3));
        Add(map, town, "velvet-theatre", new Vector3(1385, -815, -1));
        Add(map, town, "clock-tower", new Vector3(1745, -835, -2));

        var panels = new SceneObject("interface");
        var widgets = Assets.Load<SpriteCollection>("Atlases/interface")!;
        Add(panels, widgets, "book-spread", new Vector3(0, -100, 0));
        Add(panels, widgets, "ribbon-420", new Vector3(0, 180, -1));

        for (var i = 0; i < addresses.Length; i++)
        {
            var row = new SceneObject(addresses[i]);
            row.Transform.LocalPosition = new Vector3(-380, 60 - 140 * i, -5);
            row.Add<Row>().Address = addresses[i];
        }
    }

    private static SceneSprite Add(SceneObject parent, SpriteCollection collection, string name, Vector3 place)
    {
        var sprite = new SceneObject(name, parent).Add<SceneSprite>();
        sprite.Transform.LocalPosition = place;
        sprite.Show(collection, name);
        return sprite;
    }

    private sealed class Row : SceneComponent
    {
        private const int Most = 7;
        private readonly Stack<SceneObject> shown = new();
        private SceneText label = null!;

        public string Address = "";

        protected override void WhenStarted()
        {
            // The label is made before the load is asked for, because the routine writes to it.
            label = new SceneObject("label", SceneObject).Add<SceneText>();
            (label.Font, label.FontSize, label.Color) = (Assets.Load<Font>("Fonts/Nunito ExtraBold"), 18, new Color(0.26f, 0.15f, 0.31f));
            label.Transform.LocalPosition = new Vector3(380, 55, 0);
            Assets.FromAddress<SpriteCollection>(Address).Completed += load => StartRoutine(ComeAndGo(load.Result!));
        }

        private IEnumerator<Wait> ComeAndGo(SpriteCollection collection)
        {
            // Rises until 7 are shown, then falls until none is left, then rises again. Between
            // the ends the direction stays: at 4, rising stays true on the way up and false on the
            // way down.
            for (var rising = true; ; rising = shown.Count == 0 || rising && shown.Count < Most)
            {
                if (rising)
                {
                    // Takes each third sprite, indices 0 to 18, so the collection needs at least
                    // 19. They stand 126 apart.
                    var sprite = Add(SceneObject, collection, collection[shown.Count * 3].Name, new Vector3(shown.Count * 126, 0, 0));
                    sprite.Scale = new Vector3(0.7f);
                    shown.Push(sprite.SceneObject);
                }
                else shown.Pop().DestroyNow();
                // Read after the change, and DestroyNow does not put the removal off, so the
                // numbers include this step.
                label.Text = $"{Address}: {collection.References} sprites, {collection.TextureBytes(true) / 1e6:0.0} MB";
                // The random pause lets the rows drift out of step.
                yield return Wait.Seconds(Chance.Range(0.1f, 0.3f));
            }
        }
    }
}

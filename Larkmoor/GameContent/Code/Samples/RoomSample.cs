/*
 * Builds a room from a plan that lies beside its sprites, and lets its things answer the pointer.
 * WhenCreated goes through the layers, adds drawings and single things, lays a dusk picture on top
 * and scales everything to the screen. Each picture goes through Add, which lowers z a little
 * every time, so the order of calls decides the depth. Put turns the plan's measures into
 * positions, and Listen ties pointer events to a colour and to the sign's text. The round button
 * at the end changes its sprite by pointer events in a similar way.
 */
namespace Larkmoor;

/// <summary>
/// A furnished room that fills the view whatever its shape. Its things can be touched: a sign tells what the player does to them.
/// </summary>
public sealed class RoomSample : MonoBehaviourEx
{
    /// <summary>
    /// The plan is measured in this size, while the room's own origin lies in its middle.
    /// </summary>
    private static readonly Vector2 drawnSize = new(1365, 1024);
    private static readonly Color shade = new(0.13f, 0.07f, 0.24f, 0.4f);

    /// <summary>The name of its collection, which also holds the plan of what lies where.</summary>
    public string room = "";

    /// <summary>The colour of its light.</summary>
    public Color light = Color.White;
    public SceneText? sign;

    /// <summary>The way on.</summary>
    public string next = "";

    private float nextZ;

    private sealed record Plan(List<Layer> layers);
    private sealed record Layer(string? draw, List<Thing>? pictures);

    /// <summary>A picture in the room, measured from the upper left corner.</summary>
    private sealed record Thing(string name, string on, float x, float y, float size, float turn, bool mirror, float? shadow, object[]? tint);

    public void OnNextClick() => InstancesManager.LevelsManager?.GoByWay(next);
    public void OnBackClick() => InstancesManager.LevelsManager?.GoByWay(LevelsManager.PreviousLevelName);
    public void OnReloadClick() => InstancesManager.LevelsManager?.ReloadLevel();
    public void OnPicturesClick() => SampleStarter.Show("Pictures");
    public void OnMenuClick() => SampleStarter.Show("Menu");

    protected override void WhenCreated()
    {
        base.WhenCreated();
        var (furniture, plan) = (Assets.Load<SpriteCollection>($"Atlases/rooms/{room}")!, Assets.Load<TextAsset>($"Atlases/rooms/{room}/{room}")!);
        foreach (var layer in Stored.Outside.Read<Plan>(plan.Text)!.layers)
        {
            // Drawings are set at the upper left corner, (-682.5, 512). A layer's drawing is added
            // before its things and so lies behind them.
            if (layer.draw is { } drawing) Add(drawing, furniture, drawing, drawnSize / 2 * new Vector2(-1, 1)).SetAlpha(drawing.EndsWith("sun-patch") ? 0.3f : 1);
            foreach (var thing in layer.pictures ?? []) Put(thing);
        }
        var dusk = Add("Dusk", Assets.Load<SpriteCollection>("Atlases/interface")!, "dusk", Vector2.Zero);
        // Stretches the picture to the whole room, whatever the size of its sprite.
        dusk.Transform.LocalScale = new Vector3(drawnSize / dusk.Definition!.Size, 1);
        Screen.Resized += FillView;
        // The event only tells of later changes, so the first fit is made by hand.
        FillView();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        // The event belongs to Screen and not to the room; a handler left on it would still be
        // called for a destroyed room.
        Screen.Resized -= FillView;
    }

    protected override void WhenStarted()
    {
        if (sign.Exists) sign.Text = Said("Start");
    }

    private static string Said(string id) => LocalizationManager.GetLocalizedString($"ID_Text_Room_{id}", true);

    /// <summary>
    /// The larger of the two ratios is taken, so that no edge stays bare. At 16:9 they are about 1
    /// and 0.75, which gives 1; in a square view they are about 0.56 and 0.75, which gives 0.75 and
    /// cuts off the sides.
    /// </summary>
    private void FillView() => Transform.LocalScale = new Vector3(MathF.Max(768 * Platformer.ScreenAspect / drawnSize.X, 768 / drawnSize.Y));

    private void Put(Thing thing)
    {
        // A name that is not among the sample pictures is left out without a word.
        if (SamplePicture.All.FirstOrDefault(p => p.Name == thing.name) is not { } picture) return;
        var collection = DynamicResourcesManager.Instance.LoadCollectionByName(picture.Collection)!;
        var definition = collection[collection.Find(picture.Sprite)];
        var (min, max) = (definition.Corners[0], definition.Corners[2]);
        // The longer side gets the planned size: a sprite of 200 by 100 with size 50 is scaled by
        // 0.25 to 50 by 25.
        var scale = thing.size / MathF.Max(max.X - min.X, max.Y - min.Y);
        // What stands is measured at its foot.
        var middle = new Vector2((min.X + max.X) / 2, thing.on is "stand" or "floor" ? min.Y : (min.Y + max.Y) / 2) * scale;
        // The plan counts y downwards and the room upwards, so (0, 0) becomes (-682.5, 512).
        // Taking off the middle puts the measured point of the picture there, not the sprite's
        // origin.
        var place = new Vector2(thing.x - drawnSize.X / 2, drawnSize.Y / 2 - thing.y) - middle;
        // A missing entry is null and not 0, so the thing does get a shadow; only a written 0
        // leaves it out. The shadow is added first, to lie behind its thing.
        if (thing.shadow != 0) Pose(Add("Shadow", collection, picture.Sprite, place + new Vector2(-4, -4)), shade);
        var sprite = Add(thing.name, collection, picture.Sprite, place);
        // A tint counts only as a text that can be read as a colour, followed by a double.
        // Strength 0 leaves just the light, and 1 multiplies it by the full colour.
        Pose(sprite, thing.tint is [string tint, double strength] && Color.TryParse(tint, out var colour) ? light * Color.Lerp(Color.White, colour, (float)strength) : light);
        sprite.SceneObject.Add<MeshCollider>();
        // This must follow Pose, because Listen takes the colour to go back to from the sprite.
        Listen(sprite, LocalizationManager.GetLocalizedString($"ID_Text_Picture_{picture.Sprite}", true));

        void Pose(SceneSprite posed, Color colour)
        {
            // Shadow and thing are posed alike, so their outlines match. A mirrored one has its
            // width negated, and turns in the plan run against the scene's angles.
            posed.Color = colour;
            posed.Transform.LocalScale = new Vector3(thing.mirror ? -scale : scale, scale, 1);
            posed.Transform.LocalAngles = new Vector3(0, 0, -thing.turn);
        }
    }

    private SceneSprite Add(string objectName, SpriteCollection collection, string sprite, Vector2 place)
    {
        var added = new SceneObject(objectName, SceneObject).Add<SceneSprite>();
        added.Transform.LocalPosition = new Vector3(place, nextZ -= 0.1f);
        added.Show(collection, sprite);
        return added;
    }

    private void Listen(SceneSprite thing, string called)
    {
        // The colour is kept once, so leaving the thing restores its lit look whatever was shown
        // in between. The sign keeps its last words.
        var (sink, colour) = (thing.SceneObject.AddInputSinkIfNeeded(), thing.Color);
        sink.OnEnter += _ => Tell("Hover", Color.White);
        sink.OnExit += _ => thing.Color = colour;
        sink.OnDown += _ => Tell("Press", new Color(1, 0.9f, 0.6f));
        sink.OnHold += _ => Tell("Hold", new Color(1, 0.85f, 0.5f));
        sink.OnDrag += _ => Tell("Drag", new Color(0.7f, 0.9f, 1));
        sink.OnUp += _ => Tell("Click", Color.White);
        sink.OnDouble += _ => Tell("DoubleClick", new Color(0.7f, 1, 0.7f));
        sink.OnRDown += _ => Tell("RightButton", new Color(1, 0.7f, 0.8f));

        void Tell(string what, Color look)
        {
            thing.Color = look;
            if (sign.Exists) sign.Text = $"{called}: {Said(what)}";
        }
    }
}

/// <summary>A round button in the scene.</summary>
public sealed class CornerSample : MonoBehaviourEx
{
    public ActionList Clicks = new();

    protected override void WhenCreated()
    {
        base.WhenCreated();
        // The plain name is read before any state is shown, as each state adds its ending to it:
        // "arrow" becomes "arrow-hover", not "arrow-hover-pressed".
        var shown = Sprite!.SpriteName;
        InputSinkSafe.OnEnter += _ => Look("-hover");
        InputSinkSafe.OnExit += _ => Look("");
        InputSinkSafe.OnDown += _ => Look("-pressed");
        InputSinkSafe.OnUpOutside += _ => Look("");
        InputSinkSafe.OnUp += _ => Clicks.Run(this);

        void Look(string state) => Sprite!.SpriteName = shown + state;
    }
}

using System.Globalization;

namespace Larkmoor.MiniGames.Mahjong;

/// <summary>How a tile looks and moves. It lies in its layer's object; what is nearer has a smaller z.</summary>
public sealed partial class TileVision : MonoBehaviourEx
{
    /// <summary>The size of a tile's face, of which a cell is half each way, and how much of its side is seen below and to the right.</summary>
    public const int BodyWidth = 61, BodyHeight = 75, Thickness = 11;
    private const float LayerHeight = -1, DeltaOrderHeight = 0.001f;

    /// <summary>The frame lies over its neighbours, but under the next layer.</summary>
    private const float SelectionHeight = -0.2f;

    /// <summary>How far each layer is moved against the one below.</summary>
    public static readonly Vector3 Snap = new(-Thickness, Thickness, 0);
    private static readonly Color blinkColor = new(1, 0.372549f, 0.372549f, 1), grey = new(0.6796875f, 0.6796875f, 0.6796875f, 1);

    /// <summary>The lower a layer, the warmer its tiles.</summary>
    private static readonly Color[] depths = [Color.White, Shade(0xFFFCF6), Shade(0xFDF4E6), Shade(0xF6E4CA), Shade(0xECD2B2)];

    /// <summary>The press on a blocked tile has ended.</summary>
    public event Action? OnStopWrongClick;

    public ClippedSprite? FrontSprite, BodySprite, ShadowSprite;
    public SceneSprite? GreySprite;
    public TileSelection? SelectionPrefab, BlockedPrefab;
    public TileEffect? TileEffectPrefab, TileTrailPrefab;
    public SceneSprite? shineEffect;
    public Collider? Collider;

    private Tile tile = null!;
    private TileSelection? selection;
    private TileEffect? tileEffect, tileTrail;

    public Tile Tile => tile;

    private static PoolManagerEx Pool => PoolContainer.Instance!.PoolManagerEx!;

    private static Color Shade(int rgb) => new((rgb >> 16) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f, 1);

    /// <summary>Within the tile's layer.</summary>
    public static Vector3 PlaceOf(Tile tile)
    {
        var place = new Vector3(tile.X * BodyWidth * 0.5f, tile.Y * BodyHeight * 0.5f, tile.OrderInLayer * DeltaOrderHeight + tile.Layer * LayerHeight) + tile.Layer * Snap;
        return new Vector3(MathF.Floor(place.X), MathF.Floor(place.Y), place.Z);  // no gap is wider than another
    }

    /// <param name="depth">How many layers may lie on it.</param>
    public void Init(Tile shown, int depth)
    {
        tile = shown;
        tile.Vision = this;
        InputSinkSafe.OnUp += _ => tile.OnUp();
        InputSinkSafe.OnDown += _ => tile.OnDown();
        Transform.LocalPosition = PlaceOf(tile);
        BodySprite!.Color = depths[Math.Min(depth, depths.Length - 1)];
    }

    /// <summary>Shows the tile's face.</summary>
    public void ApplySprite()
    {
        var name = Math.Max(tile.Id, 0).ToString("D2", CultureInfo.InvariantCulture);
        FrontSprite!.SpriteName = tile is { Id: >= 0, Set: > 0 } ? $"{name} {tile.Set}" : name;
        FrontSprite.FlipX = FrontSprite.FlipY = false;
    }

    public void Selection() => Frame(SelectionPrefab!);
    public void Select() => Selection();

    private void Frame(TileSelection template)
    {
        Deselect();
        selection = Take(template, BodySprite!.Transform, new Vector3(0, 0, SelectionHeight));
    }

    public void Deselect()
    {
        selection?.Push();
        selection = null;
    }

    /// <summary>A red frame, for as long as the tile is held.</summary>
    public void WrongClick()
    {
        Frame(BlockedPrefab!);
        selection!.SelectionSprite!.Color = blinkColor;
        InputSinkSafe.OnUp += EndWrongClick;
        InputSinkSafe.OnExit += EndWrongClick;
        InputSinkSafe.OnUpOutside += EndWrongClick;
    }

    private void EndWrongClick(SceneObject sender)
    {
        InputSinkSafe.OnUp -= EndWrongClick;
        InputSinkSafe.OnExit -= EndWrongClick;
        InputSinkSafe.OnUpOutside -= EndWrongClick;
        Guard.Each(OnStopWrongClick);
        if (selection is not null) selection.SelectionSprite!.Color = Color.White;
        Deselect();
    }

    /// <summary>Something of the pool, shown in another object.</summary>
    private static T Take<T>(T template, Transform parent, Vector3 place) where T : PoolMonoBehaviourEx
    {
        var taken = Pool.PopOrCreate(template);
        taken.Transform.SetParent(parent, keepWorld: false);
        (taken.Transform.LocalPosition, taken.Transform.LocalScale) = (place, Vector3.One);
        taken.SceneObject.Active = true;
        taken.SceneObject.SetSceneLayerRecursively();
        return taken;
    }

    public void SetGrey() => GreySprite!.Color = grey;
    public void UnSetGrey() => GreySprite!.Color = Color.White;

    protected override void WhenDestroyed()
    {
        OnStopWrongClick = null;
        base.WhenDestroyed();
    }
}

/// <summary>Around a tile that is chosen, or blocked.</summary>
public sealed class TileSelection : PoolMonoBehaviourEx
{
    public SceneSprite? SelectionSprite;
}

/// <summary>What flashes or glitters at a tile for a while. Its parts play whenever it is switched on.</summary>
public sealed class TileEffect : PoolMonoBehaviourEx
{
    /// <summary>Swells and fades.</summary>
    public SceneSprite? flash;
    private const float Seconds = 0.6f, From = 0.3f, To = 1.3f;

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        if (flash is null) return;
        Tweens.Cancel(flash.SceneObject);
        (flash.Transform.LocalScale, flash.Color) = (new Vector3(From), Color.White);
        Tweens.Scale(flash.SceneObject, new Vector3(To), Seconds).Ease(Easing.OutQuad);
        Tweens.Alpha(flash, 0, Seconds).Ease(Easing.InQuad);
    }
}

/// <summary>Keeps frames and effects until they are needed again.</summary>
public sealed class PoolContainer : MonoBehaviourEx
{
    public static PoolContainer? Instance { get; private set; }
    public PoolManagerEx? PoolManagerEx { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        (Instance, PoolManagerEx) = (this, SceneObject.Need<PoolManagerEx>());
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
        base.WhenDestroyed();
    }
}

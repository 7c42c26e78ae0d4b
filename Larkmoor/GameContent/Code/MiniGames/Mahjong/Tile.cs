using Newtonsoft.Json;

namespace Larkmoor.MiniGames.Mahjong;

/// <summary>A tile covers two by two cells of its layer; x grows to the right, y upwards.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class Tile
{
    public const int NoFace = -1;

    [JsonProperty] private int x, y, layer;
    [JsonProperty] private int id = NoFace;
    [JsonProperty] private int orderInLayer = int.MaxValue;

    public Tile() { }
    public Tile(int x, int y, int layer) => (this.x, this.y, this.layer) = (x, y, layer);

    /// <summary>A copy that knows no neighbours yet.</summary>
    public Tile(Tile source) => (x, y, layer, id, orderInLayer, Set, Vision) = (source.x, source.y, source.layer, source.id, source.orderInLayer, source.Set, source.Vision);

    public int X { get => x; set => x = value; }
    public int Y { get => y; set => y = value; }
    public int Layer => layer;

    /// <summary>The number of its face.</summary>
    public int Id { get => id; set => id = value; }

    /// <summary>The set of pictures that its face is taken from.</summary>
    public int Set { get; set; }

    /// <summary>Its place among all tiles of the layout, the hindmost layer first.</summary>
    public int OrderInLayer { get => orderInLayer; set => orderInLayer = value; }
    public TileVision? Vision { get; set; }

    public List<Tile> LeftNeis { get; } = [];
    public List<Tile> RightNeis { get; } = [];

    /// <summary>What lies on it, and what it lies on.</summary>
    public List<Tile> UpNeis { get; } = [];
    public List<Tile> DownNeis { get; } = [];

    /// <summary>Free: nothing lies on it, and one of its sides is open.</summary>
    public bool IsClickable => UpNeis.Count == 0 && (LeftNeis.Count == 0 || RightNeis.Count == 0);

    /// <summary>The same while faces are dealt, when a tile with a face counts as taken.</summary>
    public bool IsCreatable => id == NoFace && HaveFaces(UpNeis) && (HaveFaces(LeftNeis) || HaveFaces(RightNeis));

    private static bool HaveFaces(List<Tile> tiles)
    {
        foreach (var tile in tiles)
            if (tile.id == NoFace) return false;
        return true;
    }

    public bool IsLeftTo(Tile t) => layer == t.layer && x + 2 == t.x && Math.Abs(y - t.y) <= 1;
    public bool IsRightTo(Tile t) => t.IsLeftTo(this);
    public bool IsUpTo(Tile t) => layer == t.layer + 1 && Overlaps(t.x, t.y);

    public bool Overlaps(int otherX, int otherY) => Math.Abs(x - otherX) <= 1 && Math.Abs(y - otherY) <= 1;

    /// <summary>The player presses it.</summary>
    public void OnDown()
    {
        if (!IsClickable) MahjongController.Instance?.Activator?.Game?.WrongSelect(this);
    }

    /// <summary>The player lets it go.</summary>
    public void OnUp()
    {
        if (IsClickable) MahjongController.Instance?.Activator?.Game?.Select(this);
    }

    public void Select() => Vision?.Select();
    public void Deselect() => Vision?.Deselect();

    public void SetID(int face)
    {
        id = face;
        Vision?.ApplySprite();
    }

    /// <summary>Takes the tile off the board, so that it no longer blocks its neighbours.</summary>
    public void Destroy(bool withVision)
    {
        foreach (var left in LeftNeis) left.RightNeis.Remove(this);
        foreach (var right in RightNeis) right.LeftNeis.Remove(this);
        foreach (var up in UpNeis) up.DownNeis.Remove(this);
        foreach (var down in DownNeis) down.UpNeis.Remove(this);
        if (withVision && Vision.Exists) Vision.SceneObject.DestroyLater();
    }
}

using Larkmoor.BackEnd;
using Newtonsoft.Json;

namespace Larkmoor.Economy;

/// <summary>A reward on its way to the player.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class DropData
{
    [JsonProperty] public string Name = "";
    [JsonProperty] public int Count;

    /// <summary>Where its icon comes to rest, and where it bursts out.</summary>
    [JsonProperty] public SerializedVector3 Position, SourcePosition;

    // Forgotten with the end of the program.
    [JsonIgnore] public ResourceAnalytics.ItemType ResourceOrigin;
    [JsonIgnore] public string ResourceOriginID = "";

    public DropData() { }
    public DropData(string name, int count, Vector3 position) : this(name, count, position, position) { }
    public DropData(string name, int count, Vector3 position, Vector3 sourcePosition) =>
        (Name, Count, Position, SourcePosition) = (name, count, SerializedVector3.FromVector3(position), SerializedVector3.FromVector3(sourcePosition));

    /// <summary>Whether both are the same reward at the same place. Who means this very record compares references.</summary>
    public override bool Equals(object? other) => other is DropData drop && drop.Name == Name && drop.IsNear(Position);
    public override int GetHashCode() => HashCode.Combine(Name);
    public override string ToString() => $"{Name}_{Position}";

    internal bool IsNear(Vector3 point) => Vector3.Distance(Position, point) < DropController.DistanceInPix;

    /// <summary>Mends what a damaged save may hold.</summary>
    public void Validate()
    {
        if (!float.IsFinite(Position.x) || !float.IsFinite(Position.y)) Position = SerializedVector3.zero;
        if (!float.IsFinite(SourcePosition.x) || !float.IsFinite(SourcePosition.y)) SourcePosition = SerializedVector3.zero;
    }
}

/// <summary>The rewards that have not arrived yet, in the order in which they were earned.</summary>
[JsonObject(MemberSerialization.OptIn)]
[TypeTag("Drops")]
public sealed class Drops
{
    public const string DataTypeName = "Drops";

    [JsonProperty] public List<DropData> DropItems = [];
}

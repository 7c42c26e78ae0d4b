namespace Engine;

/// <summary>Key frames for an object and those below it, in one or more states; the first one is the default.</summary>
public sealed class AnimationClip : DataAsset
{
    public List<ClipState> States = [];

    private readonly HashSet<string> missing = [];

    /// <summary>Says once that something the clip speaks of is not there.</summary>
    internal void Miss(string what)
    {
        if (missing.Add(what)) Log.Error($"An animation clip finds no {what}.");
    }
}

public sealed class ClipState
{
    public string Name = "";
    public float Seconds = 1;
    public bool Loop;

    /// <summary>The state that follows at the end; without one, the last values stay.</summary>
    public string Next = "";

    /// <summary>Raised, this flag leads here; lowered, back to the default state.</summary>
    public string Flag = "";
    public List<ClipTrack> Tracks = [];
    public List<ClipCall> Calls = [];
}

/// <summary>One value over the seconds of a state.</summary>
public sealed class ClipTrack
{
    /// <summary>The path of a child; empty for the player's own object.</summary>
    public string Target = "";

    /// <summary>x, y, z, angle, scale, scaleX, scaleY, or an authored number or colour: "alpha", or "Component.member" where several have it.</summary>
    [ClipMember] public string Member = "";
    public Curve Keys = new(1, default(CurveKey));
}

/// <summary>Calls a method without parameters, on the player's object or the nearest one above that has it.</summary>
public sealed class ClipCall
{
    public float At;
    public string Method = "";
}

/// <summary>Where a track names a component, that one must have the member.</summary>
internal sealed class ClipMemberAttribute : NameCheckAttribute
{
    public override string? Problem(object owner, string name, ITemplateContent content)
    {
        if (name.IndexOf('.') is not (> 0 and var dot)) return null;
        if (ComponentRegistry.Find(name[..dot], out var problem) is not { } type) return problem;
        var members = TypeMembers.Of(type);
        return members.Find(name[(dot + 1)..]) is null ? members.Unknown(name[(dot + 1)..]) : null;
    }
}

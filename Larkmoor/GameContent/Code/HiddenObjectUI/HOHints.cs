namespace Larkmoor;

/// <summary>The tools of a running game.</summary>
public sealed class HOHintManager(BaseGame game)
{
    public BaseGame Game => game;

    /// <summary>A tool is working.</summary>
    public bool IsProcess => false;
}

/// <summary>How many of each tool the player holds.</summary>
public sealed class HOHintLayer
{
}

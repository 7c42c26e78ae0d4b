namespace Larkmoor;

/// <summary>A round of one of the games beside the search.</summary>
public abstract class MiniGame : BaseGame
{
    public abstract MiniGameType MiniGameType { get; }
}

namespace Larkmoor.HiddenObject;

/// <summary>Something that a mode adds to a hidden-object round.</summary>
public abstract class HOGameAddition(HOGame? game = null) : GameAddition
{
    protected HOGame? hoGame = game;

    public HOGame? HOGame { get => hoGame; set => hoGame = value; }

    public override void DestroyAddition() { }

    /// <summary>Hands this addition to the running round, which ends it when the round ends.</summary>
    protected void Register() => UniversalController.Instance.Game?.GameAdditions.Add(this);
}

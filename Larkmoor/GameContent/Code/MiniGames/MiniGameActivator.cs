using Larkmoor.Economy;
using Larkmoor.HiddenObject;

namespace Larkmoor.MiniGames;

/// <summary>On the root of a mini-game's scene.</summary>
public abstract class MiniGameActivatorBase : MonoBehaviourEx;

/// <summary>Builds the game with its scene and starts it in the first frame.</summary>
public abstract class MiniGameActivator<TGame> : MiniGameActivatorBase where TGame : MiniGame
{
    protected TGame? game;

    public TGame? Game => game;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        CreateGame();
        InstancesManager.BatteryManager.CurProfile = BatteryManager.EnergyProfiles.Economy;
        GameController.GameStage = GameController.GameStageType.MiniGame;
    }

    protected override void WhenStarted()
    {
        if (game is null)
        {
            HOController.Instance.GiveUp($"{SceneObject.Name} has no game.");  // the log has said why
            return;
        }
        game.Start();
        game.ApplyAdditions(UniversalController.Instance.HOSceneAndGUIModifier ?? new SceneAndGUIModifier());
    }

    protected override void EachFrame() => InputSink.LetGoUnheard();

    /// <summary>Registers with the controller, then makes <see cref="game"/>.</summary>
    protected abstract void CreateGame();
}

/// <summary>Keeps taps from the board while it is switched on.</summary>
public sealed class BlockSceneCollider : MonoBehaviourEx
{
    /// <summary>The one in the loaded scene.</summary>
    public static BlockSceneCollider? Instance { get; private set; }

    public Collider? Collider { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Instance = this;
        Collider = this.Get<Collider>();
        Collider?.Enabled = false;
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
        base.WhenDestroyed();
    }

    public static void SetActive(bool active) => Instance?.Collider?.Enabled = active;
}

namespace Larkmoor;

/// <summary>Changes the game's stages and carries its events.</summary>
public sealed class GameController : BaseLogicController
{
    private static GameController? instance;
    private bool initialized;

    /// <summary>Creating it brings the whole game up when nothing else has.</summary>
    public static GameController Instance
    {
        get
        {
            if (instance is not null) return instance;
            instance = new GameController();
            if (!InstancesManager.Initialized) InstancesManager.CreateInstanceManager();
            return instance ??= new GameController();  // the game's start disposes all controllers
        }
    }

    /// <summary>Once, when the clock is valid: before that, every saved countdown would run out.</summary>
    public void Init()
    {
        if (initialized) return;
        initialized = true;
        TimersController.Create();
    }

    public void InitStoryline() { }

    protected override void InternalDispose()
    {
        TimersController.Dispose();
        instance = null;
    }
}

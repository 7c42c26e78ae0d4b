namespace Larkmoor;

/// <summary>Brings the town to life: the player's state first, then its stories, its interface and what was earned elsewhere.</summary>
public sealed class InterfaceActivator : MonoBehaviourEx
{
    /// <summary>Present in the town only.</summary>
    public static InterfaceActivator? instance { get; private set; }

    /// <summary>Whether windows greet the player one after another.</summary>
    public static bool WindowSequenceStarted { get; private set; }

    public static event Action<bool>? OnWindowsSequenceEnded;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        instance = this;
        WindowSequenceStarted = false;
        GameController.GameStage = GameController.GameStageType.Map;
        GameController.Instance.Init();
        PlayerController.Instance.Init();
    }

    protected override void WhenStarted()
    {
        ViewController.PreloadResources();
        _ = NPCGenerator.Instance;
        GameController.Instance.InitQuests();
        InstancesManager.WindowsManager.CreateWindow(new MainInterfaceWindowStarter())?.View?.Show();
        InstancesManager.WindowsManager.CreateWindow(new PlacesListStarter())?.View?.Show();
        DropController.Instance.Init(SceneObject);
        InstancesManager.WindowsManager.CaptureInitialWindowsCount();  // after the drops, which are a window, too
        StartWindowsSequence(false);
    }

    protected override void WhenDestroyed()
    {
        if (instance == this) instance = null;
        base.WhenDestroyed();
    }

    /// <summary>Congratulates on levels that were gained elsewhere, then lets the rewards fly.</summary>
    public void StartWindowsSequence(bool fromPause)
    {
        if (WindowSequenceStarted) return;
        WindowSequenceStarted = true;
        if (PlayerController.Instance.ShowCongratulationsWindow() is { } last) last.OnWindowClosed += _ => End(fromPause);
        else End(fromPause);
    }

    private void End(bool fromPause)
    {
        if (!Exists()) return;
        DropController.Instance.ShowDropsWithInit();
        WindowSequenceStarted = false;
        Guard.Each(OnWindowsSequenceEnded, fromPause);

        bool Exists() => instance == this;
    }
}

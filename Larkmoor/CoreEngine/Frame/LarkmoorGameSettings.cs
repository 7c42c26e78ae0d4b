namespace Larkmoor;

public sealed class LarkmoorGameSettings : Settings
{
    public enum LoadingState { Initializing = 0, Loading = 1, Finished = 2, Failed = 3 }

    public static readonly string ID_HO_Prefix = "ID_Text_HO_Item_";
    internal static LoadingState loadingState;

    public static bool Loading => loadingState is LoadingState.Initializing or LoadingState.Loading;

    /// <summary>The player's two-letter country code; empty until it is known.</summary>
    public static string Country { get; private set; } = "";

    public void LoadGame(Action<float> onProgress) { }
    public void StartLoading() { }

    /// <summary>Starts the game anew through the main scene.</summary>
    public static void ReloadGame() { }
    public static void PreventSleep(bool prevent) { }

    public override CurrentGameState GetCGS() => new LarkmoorCGS();
}

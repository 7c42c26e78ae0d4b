namespace Larkmoor;

/// <summary>The climb in the owl's tower. So far nothing starts it.</summary>
public static class OwlController
{
    /// <summary>Whether a location is the tower's next floor.</summary>
    public static bool IsOwlMode(LocationModel? location) => false;

    public static void Win() { }
    public static void Lose() { }
    public static bool GoToOwl() => GameController.GoToStage(GameController.GameStageType.Owl, "");
}

namespace Larkmoor;

/// <summary>The game's texts in the player's language.</summary>
public sealed class LocalizationManager : SceneComponent, ICoreManager
{
    public bool Init() => true;
    public void CleanUp() { }

    /// <summary>The text of an id, or "#id#" when there is none.</summary>
    public static string GetLocalizedString(string id, bool showWarning) => $"#{id}#";
}

/*
 * Takes a save and a callback through Init, then lets a subclass's Sync report back through
 * OnSaved.
 */
namespace Larkmoor.State;

/// <summary>One synchronisation of the save with another copy of it.</summary>
public class SyncAlgorithm(string userID = "")
{
    protected readonly string userID = userID;
    protected CurrentGameState? saveData;
    private Action<bool>? onSaved;

    public void Init(CurrentGameState? sourceSave, Action<bool>? additionalOnSavedCallback)
    {
        saveData = sourceSave;
        // Callbacks add up: after a second Init, one result calls both.
        onSaved += additionalOnSavedCallback;
    }

    /// <summary>
    /// An override must reach OnSaved, even on failure, or PlayersManager refuses later syncs.
    /// </summary>
    public virtual void Sync() { }

    protected void OnSaved(bool result) => onSaved?.Invoke(result);
}

using Larkmoor.Economy;
using Larkmoor.StartUp;

namespace Larkmoor.BackEnd;

/// <summary>Leaves the newest save to the player's other devices before the game ends.</summary>
internal static class LastUpload
{
    /// <summary>Seconds after which the services count as silent for a player who waits.</summary>
    internal const float Patience = 45;

    /// <summary>Before the game has begun there is nothing to upload.</summary>
    internal static bool IsNeeded => !LarkmoorGameSettings.Loading && GameController.GameStage != GameController.GameStageType.StartUp;

    /// <summary>Synchronises what was saved last. Nothing may be saved after it.</summary>
    /// <param name="patience">Seconds after which the services count as silent.</param>
    /// <param name="onEnd">Hears false also where the player has to choose between two saves.</param>
    internal static IEnumerator<Wait> Send(float patience, Action<bool> onEnd)
    {
        var (players, latest) = (InstancesManager.PlayersManager, Clock.RealTime + patience);
        bool? sent = null;
        // One that runs already may have begun with an older save.
        while (players.SyncInProgress && !LarkmoorSyncAlgorithm.AsksPlayer && Clock.RealTime < latest) yield return Wait.NextFrame;
        PlayersManager.OnSaveWasSynced += Hear;
        if (!Extensions.CheckInternet() || players.SyncInProgress) sent = false;
        else players.Sync();
        while (sent is null && !LarkmoorSyncAlgorithm.AsksPlayer && Clock.RealTime < latest) yield return Wait.NextFrame;
        PlayersManager.OnSaveWasSynced -= Hear;
        onEnd(sent == true);

        void Hear(bool result) => sent = result;
    }
}

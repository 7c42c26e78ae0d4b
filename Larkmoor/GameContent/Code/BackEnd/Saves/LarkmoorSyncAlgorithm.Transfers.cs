/*
 * Carries out what the comparison of save and copy has decided, using the localVersion and
 * curTimeOnServer that it left. An upload sends the save with a record, then the record alone, and
 * only after the second answer notes both sides as the same. A download checks the data, writes
 * the cloud's record back and reloads the game. Questions to the player come before either and
 * hold AsksPlayer while they are open. Answers may arrive after another player has logged in, so
 * the steps look at IsOver again before they go on.
 */
using System.Globalization;
using Larkmoor.Models;
using Larkmoor.StartUp;

namespace Larkmoor.BackEnd;

/// <content>What becomes of a decision: the save goes up, or the copy comes down, with or without a word to the player.</content>
public sealed partial class LarkmoorSyncAlgorithm
{
    private (string, object)[] Player =>
    [
        ("XP", localVersion.GetValue(MetadataVersion.xp)), ("Level", localVersion.GetValue(MetadataVersion.level)), ("Crystals", localVersion.GetValue(MetadataVersion.crystals)),
        ("Coins", localVersion.GetValue(MetadataVersion.coins)), ("Energy", localVersion.GetValue(MetadataVersion.energy)),
    ];

    private void Upload(Action<bool> onComplete)
    {
        if (EndsHere(onComplete)) return;
        replaceRetryCount = 0;
        // Compare asks the player when this name differs from GameHere and the cloud has XP. Set
        // only after the answer, a lost answer would bring up that question about the player's own
        // upload.
        CopiedGame = GameHere;  // it may arrive without an answer
        Preferences.Save();
        SendSave(onComplete);
    }

    /// <summary>Sends the save with its record: a copy without one would not tell how new it is, should this be cut off before the next step.</summary>
    private void SendSave(Action<bool> onComplete) => Cloud.SendSave(sent =>
    {
        if (EndsHere(onComplete)) return;
        if (sent)
        {
            Analytics.SendEvent("Sync:SendSave", Player);
            Log.Info("Save was sent to azure");
            // Gives the record its own full set of retries, whatever the save has used up.
            replaceRetryCount = 0;
            SendVersion(onComplete);
            return;
        }
        Log.Info("Failed to send save to azure");
        Analytics.SendEvent("Sync:SendSaveFail", [.. Player, ("Retry", replaceRetryCount)]);
        if (TryAgain()) SendSave(onComplete);
        else onComplete(false);
    }, Record());

    /// <summary>Describes the save, with the time of this attempt.</summary>
    private Dictionary<string, string> Record()
    {
        var version = localVersion.GetParameters();
        // Each attempt has a new time, noted before it is sent. If the answer is lost, Compare
        // finds the cloud's time among the noted ones and does not take this device's own upload
        // for a newer game.
        NoteSentTime(version[MetadataVersion.time] = TimeService.CurSystemTimeUTC.ToString(CultureInfo.InvariantCulture));
        return version;
    }

    private void SendVersion(Action<bool> onComplete)
    {
        var version = Record();
        Log.Info($"Sending version to azure:{new MetadataVersion(version)}");
        Cloud.SendSaveVersion(version, sent =>
        {
            if (EndsHere(onComplete)) return;
            if (sent)
            {
                Log.Info("Version sent");
                replaceRetryCount = 0;
                NoteSame(localVersion);
                // Stores the very time that went up with this attempt, so that the next comparison
                // finds both sides equal. It also drops the noted times and flushes what NoteSame
                // has set.
                SaveServerSaveTime(version[MetadataVersion.time]);
                Analytics.SendEvent("Sync:SendVersion", Player);
                onComplete(true);
                return;
            }
            Log.Info($"Failed to send version on retry {replaceRetryCount}");
            Analytics.SendEvent("Sync:SendVersionFail", [.. Player, ("Retry", replaceRetryCount)]);
            if (TryAgain()) SendVersion(onComplete);
            else onComplete(false);
        });
    }

    private static bool TryAgain()
    {
        // Counts 0, 1, 2, 3 and then falls back to 0, which means giving up. With a limit of 3
        // that makes four attempts: the first and three retries.
        replaceRetryCount = replaceRetryCount < retryLimit ? replaceRetryCount + 1 : 0;
        return replaceRetryCount > 0;
    }

    private void Download(MetadataVersion server, Action<bool> onComplete)
    {
        if (EndsHere(onComplete)) return;
        InputHelper.ShowActivityView(this);
        if (!LarkmoorGameSettings.Loading) InstancesManager.Save(false);  // the backup is to hold the latest state
        // Set by the check at the end of the call and read in the answer, to tell why nothing was
        // replaced. If the run is over, the check refuses the data but leaves Good here, so the
        // answer ends as a plain failure.
        var condition = LarkmoorCGS.SaveCondition.Good;
        Cloud.GetSave((replaced, size) =>
        {
            if (condition == LarkmoorCGS.SaveCondition.Newer)
            {
                InputHelper.HideActivityView(this);
                RefuseFormat(onComplete);
            }
            else if (condition == LarkmoorCGS.SaveCondition.Damaged)
            {
                Analytics.SendEvent("Sync:SaveIsDamaged");
                // A copy that cannot be used gives way to the local save, unlike one of a newer
                // format, which is left alone.
                KeepLocal(onComplete);
            }
            else if (!replaced) Finish(false);
            else if (size == 0)
            {
                Analytics.SendEvent("Sync:SaveIsZeroSize");
                Upload(sent =>
                {
                    InputHelper.HideActivityView(this);
                    onComplete(sent);
                });
            }
            else
            {
                // From now on the running game is the old one. It must not be saved over the new one before that has been read.
                var (saved, game) = (InstancesManager.ShouldSave, GameHere);
                InstancesManager.ShouldSave = false;
                NoteTaken();
                var version = server.GetParameters();
                // Decide downloads without asking as long as the record has this mark. Left in, it
                // would bring the copy down again at the next sync.
                version.Remove(MetadataVersion.autosync);
                // Still 0 if the record had no time, or if Decide came here by the autosync mark
                // without Compare. A time already in the record stays, since TryAdd only fills a
                // gap.
                if (curTimeOnServer == 0) curTimeOnServer = TimeService.CurSystemTimeUTC;
                version.TryAdd(MetadataVersion.time, curTimeOnServer.ToString(CultureInfo.InvariantCulture));
                Cloud.SendSaveVersion(version, written =>
                {
                    if (!written)
                    {
                        // Without its record the taken copy is given up: the backup returns, and
                        // with it the saving flag and the game's name from before NoteTaken.
                        InstancesManager.PlayersManager.RestoreBackup(PlayersManager.SaveBackupPath);
                        (InstancesManager.ShouldSave, GameHere) = (saved, game);
                    }
                    Finish(written);
                });
            }
        }, data => !IsOver && (condition = LarkmoorCGS.Examine(data)) == LarkmoorCGS.SaveCondition.Good);

        void Finish(bool result)
        {
            InputHelper.HideActivityView(this);
            // The caller hears the result even if another player has logged in; the notes, the
            // reload and the message are then left out, as they would concern the wrong one.
            onComplete(result);
            if (IsOver) return;
            if (result)
            {
                // Takes the server's version, because localVersion still describes the save that
                // was replaced.
                NoteSame(server);
                SaveServerSaveTime(curTimeOnServer.ToString(CultureInfo.InvariantCulture));
                LarkmoorGameSettings.ReloadGame();
                Analytics.SendEvent("Sync:Download");
                return;
            }
            Analytics.SendEvent("Sync:GetSaveFail");
            Log.Info("Failed to download save");
            MessageBox.ShowMessageBox(null, "Failed to download save");
        }
    }

    private void DownloadSilently(MetadataVersion server)
    {
        InstancesManager.ExecuteCoroutine(Steps());

        IEnumerator<Wait> Steps()
        {
            while (LevelsManager.IsLevelLoading) yield return Wait.FrameEnd;
            Download(server, OnSaved);
        }
    }

    private void Notify(MetadataVersion server)
    {
        Analytics.SendEvent("Sync:SyncAlert");
        BeginToAsk();
        MessageBox.ShowErrorMessageBox(null, "ID_Text_Sync_NewVersionDetected", bag =>
        {
            // Cleared before the transfer, because LastUpload stops waiting as soon as it sees a
            // question open.
            AsksPlayer = false;
            Download(server, OnSaved);
            bag.MessageBox.Close();
        }, "ID_Text_MessageBox_OK");
    }

    private void LetPlayerChoose(MetadataVersion server)
    {
        Analytics.SendEvent("Sync:ChooseSaveQuestion");
        BeginToAsk();
        var starter = new ReplaceFormServerWithVersionsStarter { metadataVersion = server };
        if (InstancesManager.WindowsManager.CreateWindow<ReplaceSaveFromServerWithVersionsViewController>(starter)?.View is not { } window)
        {
            // With no window nobody could answer, and the flag would stay set.
            AsksPlayer = false;
            OnSaved(false);
            return;
        }
        window.OnDecisionMade += (_, takeServer) =>
        {
            // Also tells the handler below that a decision was made. Leave closes the window
            // later, and that handler must not then report false as a second result.
            AsksPlayer = false;
            if (takeServer) Download(window.ServerVersion, Leave);
            else KeepLocal(Leave);
        };
        window.OnWindowDestroyed += _ =>
        {
            if (!AsksPlayer) return;
            // It went with its scene, and the question with it.
            AsksPlayer = false;
            OnSaved(false);
        };
        window.Show();

        void Leave(bool result)
        {
            window.Close();
            OnSaved(result);
        }
    }

    /// <summary>The cloud's save gives way; the store keeps it aside, if it can.</summary>
    private void KeepLocal(Action<bool> onComplete)
    {
        InputHelper.ShowActivityView(this);
        // The upload waits for this answer, since it overwrites the copy, but goes ahead whether
        // or not the snapshot succeeded.
        Cloud.CreateSaveSnapshot(_ =>
        {
            Upload(sent =>
            {
                InputHelper.HideActivityView(this);
                onComplete(sent);
            });
            Analytics.SendEvent("Sync:Continue");
        });
    }

    private static void BeginToAsk()
    {
        AsksPlayer = true;
        InputHelper.SwitchON();
    }
}

using System.Globalization;
using Larkmoor.Models;
using Larkmoor.StartUp;
using HttpStatusCode = System.Net.HttpStatusCode;

namespace Larkmoor.BackEnd;

/// <summary>
/// Brings the save and its copy in the cloud together. The numbers that are kept beside the copy tell which of the two goes on: the newer one, and where
/// that would cost the player something, the one that the player chooses.
/// </summary>
public sealed partial class LarkmoorSyncAlgorithm(string userID) : SyncAlgorithm(userID)
{
    private const int retryLimit = 3;

    /// <summary>Retries of what is being uploaded.</summary>
    private static int replaceRetryCount;

    private MetadataVersion localVersion = new([]);
    private long curTimeOnServer;
    private int retryCount;

    /// <summary>Whether the player is being asked which save to keep: the run waits for a click.</summary>
    public static bool AsksPlayer { get; private set; }

    private static AzureManager Cloud => AzureManager.Instance;

    /// <summary>Whether another player has logged in since this run began.</summary>
    private bool IsOver => userID.Length > 0 && userID != CurrentPlayer;

    /// <summary>Ends the run if it is over: the copy that it would reach now is another player's.</summary>
    private bool EndsHere(Action<bool> onComplete)
    {
        if (!IsOver) return false;
        onComplete(false);
        return true;
    }

    public override void Sync()
    {
        if (saveData is not { IsCurrent: true } state)
        {
            OnSaved(false);
            return;
        }
        localVersion = new MetadataVersion(state.GetModel<PlayerInfoModel>(PlayerInfoModel.Path)!);
        localVersion.AddParameter(MetadataVersion.inventory, state.GetModel<InventoryModel>(InventoryModel.Path)!.GetHash());
        if (long.TryParse(GetServerSaveTime(), CultureInfo.InvariantCulture, out var known)) localVersion.AddParameter(MetadataVersion.time, known);
        (curTimeOnServer, retryCount) = (0, 0);
        Cloud.GetSaveVersion(Decide);
    }

    private void Decide(HttpStatusCode status, Dictionary<string, string>? cloud)
    {
        if (EndsHere(OnSaved)) return;
        var server = new MetadataVersion(cloud);
        List<(string, object)> report =
        [
            ("LocalXP", localVersion.GetValue(MetadataVersion.xp)), ("LocalLevel", localVersion.GetValue(MetadataVersion.level)), ("StatusCode", $"{status}"), ("Retry", retryCount),
        ];
        if (status != HttpStatusCode.OK)
        {
            Analytics.SendEvent("Sync:FailedToGetVersionV2", report);
            if (status == HttpStatusCode.NotFound) Upload(OnSaved);
            else
            {
                Log.Warn($"Failed to get save version: {status}, meta: {server}, retry {retryCount}");
                if (retryCount++ < retryLimit) Cloud.GetSaveVersion(Decide);
                else OnSaved(false);
            }
            return;
        }
        retryCount = 0;
        // A save that this version cannot read must never be taken, whatever else is said of it.
        if (server.GetValueLong(MetadataVersion.format) > LarkmoorCGS.Version) RefuseFormat();
        else if (server.HasFormat && server.HasAutoSync) DownloadSilently(server);
        else if (!server.HasFormat || !server.HasXP) RecoverVersion();
        else Compare(server, report);
    }

    private void Compare(MetadataVersion server, List<(string, object)> report)
    {
        var (serverXP, localXP) = (server.GetValueLong(MetadataVersion.xp), localVersion.GetValueLong(MetadataVersion.xp));
        var (serverTime, localTime) = (server.GetValueLong(MetadataVersion.time), localVersion.GetValueLong(MetadataVersion.time));
        curTimeOnServer = serverTime;
        if (serverTime > localTime && WasSentFromHere(serverTime))
        {
            // What is here has gone on since.
            localTime = serverTime;
            var known = localVersion.GetParameters();
            known[MetadataVersion.time] = serverTime.ToString(CultureInfo.InvariantCulture);
            localVersion = new MetadataVersion(known);
        }
        Analytics.SendEvent("Sync:GotVersionV2",
            [.. report, ("ServerXP", serverXP), ("ServerLevel", server.GetValue(MetadataVersion.level)), ("ServerTime", serverTime), ("LocalTime", localTime)]);
        Log.Info($"Save version retrieved:{serverXP}({DateOf(serverTime)}), local version:{localXP}({DateOf(localTime)})");
        if (serverTime == 0 && localTime == 0)
        {
            Analytics.SendEvent("Sync:ST_LT_Zeroes");
            (serverTime, localTime) = (serverXP, localXP);
        }
        if (serverTime > localTime)
        {
            Analytics.SendEvent("Sync:ST_MoreThan_LT");
            // Two games have gone on from the same save. A device that has lost its notes may have the newer one all the same. Another player's save gives
            // way, since it is in that one's cloud as it is here.
            if (localXP == 0 || HasPlayedOn || LastPlayer.Length == 0 && localXP > serverXP) LetPlayerChoose(server);
            else if (LarkmoorGameSettings.Loading) DownloadSilently(server);
            else Notify(server);
        }
        else if (serverTime < localTime)
        {
            Analytics.SendEvent("Sync:ST_LessThan_LT");
            Replace();
        }
        else if (!localVersion.Compare(server.GetParameters()))
        {
            Analytics.SendEvent("Sync:ST_Equal_LT_MetaDiffers");
            if (serverXP > localXP)
            {
                Analytics.SendEvent("Sync:AbnormalXPDifference", ("ServerXP", serverXP), ("LocalXP", localXP));
                RecoverVersion();
            }
            else Replace();
        }
        else
        {
            Log.Info("Save versions are equal");
            Analytics.SendEvent("Sync:AllEqual");
            NoteSame(localVersion);
            OnSaved(true);
        }

        void Replace()
        {
            if (CopiedGame != GameHere && serverXP > 0) LetPlayerChoose(server);
            else Upload(OnSaved);
        }
    }

    /// <summary>Reads the cloud's copy itself, since its record does not say enough, and then decides anew.</summary>
    private void RecoverVersion()
    {
        Log.Info("Recovering save");
        Cloud.GetSaveData(data =>
        {
            if (data is null)
            {
                Fail("DataNull", "data is null");
                return;
            }
            if (LarkmoorCGS.GetVersionFromData(data) is not { } version)
            {
                Fail("VersionNull", "version is null");
                return;
            }
            if (!version.HasFormat || !version.HasXP)
            {
                Fail("NoFormatAndXP", "no format, no xp");
                return;
            }
            if (localVersion.HasTime)
            {
                var untimed = localVersion.GetParameters();
                untimed.Remove(MetadataVersion.time);
                localVersion = new MetadataVersion(untimed);
            }
            Analytics.SendEvent("Sync:VersionRecovered");
            Log.Info("Version recovered");
            Decide(HttpStatusCode.OK, version.GetParameters());
        });

        void Fail(string reason, string text)
        {
            Log.Info($"Failed to recover version: {text}");
            Analytics.SendEvent("Sync:RecoverVersionFail", ("Reason", reason));
            OnSaved(false);
        }
    }

    private void RefuseFormat() => RefuseFormat(OnSaved);

    private static void RefuseFormat(Action<bool> onComplete)
    {
        onComplete(false);
        MessageBox.ShowMessageBox(null, new MessageBoxViewController.MessageBoxInformation("ID_Text_Message_SaveFormatUnsupported", static bag =>
        {
            Extensions.OpenURL(AdsSettingsModel.GooglePlayLink);
            bag.MessageBox.Close();
        }, "ID_Text_Update", MessageBoxViewController.BackButtonActionSource.None) { IgnoreTimeScale = true });
    }

    private static string DateOf(long milliseconds) =>
        TimeService.IsDate(milliseconds) ? TimeService.DateTimeFromMillisecondsUTC(milliseconds).ToString(CultureInfo.InvariantCulture) : "no date";
}

using System.Globalization;

namespace Larkmoor.BackEnd;

/// <content>The device remembers when the cloud last took its save, whose that was, which game, and how far it was.</content>
public sealed partial class LarkmoorSyncAlgorithm
{
    private static string ServerSaveTimeKey => ServiceClient.KeyOfHost("SST");
    private static string ServerSaveTimePlayerKey => ServiceClient.KeyOfHost("SST_PID");
    private static string RecordKey => ServiceClient.KeyOfHost("SST_Record");
    private static string SentTimesKey => ServiceClient.KeyOfHost("SST_Sent");

    /// <summary>The name of the game that lies here. There is one save for all hosts, and at any of them another game may take its place.</summary>
    private static string GameHere
    {
        get => Preferences.Get("SST_Game", "");
        set => Preferences.Set("SST_Game", value);
    }

    /// <summary>The name of the one that this host has a copy of.</summary>
    private static string CopiedGame
    {
        get => Preferences.Get(ServiceClient.KeyOfHost("SST_CopiedGame"), "");
        set => Preferences.Set(ServiceClient.KeyOfHost("SST_CopiedGame"), value);
    }

    private static string NewName => Guid.NewGuid().ToString("N");

    /// <summary>The last known time at which the server took a save of this player; empty when there is none.</summary>
    public static string GetServerSaveTime() =>
        LastPlayer.Length == 0 || LastPlayer == CurrentPlayer ? Preferences.Get(ServerSaveTimeKey, "") : "";

    /// <summary>The same, whoever is logged in.</summary>
    internal static string LastServerSaveTime => Preferences.Get(ServerSaveTimeKey, "");

    /// <summary>Whose save on this device was last the same as its copy; empty when there is no note of it.</summary>
    internal static string LastPlayer => Preferences.Get(ServerSaveTimePlayerKey, "");

    /// <summary>Notes a time before it goes up with a record: the answer may never come, and the game may end meanwhile.</summary>
    private static void NoteSentTime(string time)
    {
        Preferences.Set(SentTimesKey, $"{Preferences.Get(SentTimesKey, "")} {time}".TrimStart());
        Preferences.Save();
    }

    /// <summary>Whether this device sent a record with such a time after the last one that it got an answer to.</summary>
    private static bool WasSentFromHere(long time) => Preferences.Get(SentTimesKey, "").Split(' ').Contains(time.ToString(CultureInfo.InvariantCulture));

    /// <summary>Whether somebody has played here since the save was last the same as its copy.</summary>
    private bool HasPlayedOn => Preferences.Get(RecordKey, "") != localVersion.Progress;

    /// <summary>Notes that the save and its copy are the same.</summary>
    private static void NoteSame(MetadataVersion version)
    {
        Preferences.Set(RecordKey, version.Progress);
        // Older versions gave no names, and somebody may have logged in to another's game with one.
        if (GameHere.Length == 0 && PlayfabController.Instance.Home is { Length: > 0 } home && home != CurrentPlayer) GameHere = NewName;
        CopiedGame = GameHere;
    }

    /// <summary>Notes that the copy has taken the save's place. One that has only gone on elsewhere is still the same game.</summary>
    private void NoteTaken()
    {
        if (HasPlayedOn || LastPlayer != CurrentPlayer) GameHere = NewName;
        Preferences.Save();
    }

    public static void SaveServerSaveTime(string time)
    {
        Preferences.Delete(SentTimesKey);
        Preferences.Set(ServerSaveTimeKey, time);
        Preferences.Set(ServerSaveTimePlayerKey, CurrentPlayer);
        Preferences.Save();
    }

    /// <summary>Forgets all times, so that a new game counts as never synchronised.</summary>
    public static void ClearServerSaveTime()
    {
        GameHere = NewName;
        Preferences.Delete(SentTimesKey);
        Preferences.Delete(RecordKey);
        Preferences.Delete(ServerSaveTimeKey);
        Preferences.Delete(ServerSaveTimePlayerKey);
        Preferences.Save();
    }

    /// <summary>Has a save that was loaded from the backup count as newer than the copy in the cloud.</summary>
    public static void OnBackupLoaded() => SaveServerSaveTime(TimeService.CurSystemTimeUTC.ToString(CultureInfo.InvariantCulture));

    private static string CurrentPlayer => InstancesManager.Settings.GetUniqueUserID();
}

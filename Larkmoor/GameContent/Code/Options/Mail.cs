using System.IO.Compression;
using Larkmoor.BackEnd;
using Larkmoor.Guilds;

namespace Larkmoor.Options;

/// <summary>Mails to the people who help players, with what they need to know about the device.</summary>
public static class Mail
{
    private static string[] Recipients => [ServiceSettings.Current.SupportAddress];

    /// <summary>A mail with the log and the save. Whatever of them is missing is left out.</summary>
    /// <param name="save">Saves the game first, so that the mail holds its present state.</param>
    public static void SendMailWithLogs(string msg, string addition, bool save)
    {
        var text = ConstructMessage(msg, addition);
        if (save) InstancesManager.Save(false);
        var (logger, archive) = (LogThread.Instance, LogThread.LogPath + ".zip");
        var logging = logger.IsLogging;
        logger.Flush();  // stopping discards what is still queued
        logger.StopLogging();
        try
        {
            Pack(archive, LogThread.LogPath, PlayersManager.SavePath);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The support mail goes without its files: {e.Message}");
        }
        finally
        {
            if (logging) logger.StartLogging();
        }
        AndroidNativeAPI.SendMail(Recipients, "Larkmoor player message", text, archive);
    }

    /// <summary>A mail about something that another player wrote.</summary>
    public static void SendChatComplain(string msg, string addition, string data)
    {
        var path = App.PersistentFolder + "/chat.dat";
        try
        {
            Files.Replace(path, file => file.Write(System.Text.Encoding.UTF8.GetBytes(data)));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error("Failed to write temp data file for mail");
            return;
        }
        AndroidNativeAPI.SendMail(Recipients, "Larkmoor chat complain", ConstructMessage(msg, addition), path);
    }

    public static string ConstructMessage(string msg, string addition) =>
        $"{msg}{GetCommonInfo()}{addition}\n{LocalizationManager.GetLocalizedString("ID_Text_SupportMail", true)}";

    /// <summary>The facts about player and device, below some room to write in.</summary>
    public static string GetCommonInfo() =>
        $"\n\n\n\n\n\n\nPID: {PlayfabController.Instance.playFabID}" +
        $"\nGuild: {GuildsController.Instance.CurrentGuildID}({GuildsController.Instance.CurrentGuildName})" +
        $"\nDID: {LMHelper.GetShortID(LMHelper.GetDeviceID())}" +
        $"\nDevice model:{Device.Model}" +
        $"\nDevice name:{Device.Name}" +
        $"\nApp version:{App.Version}" +
        $"\nLanguage:{Device.SystemLanguageName}" +
        $"\nOS:{Device.SystemText}\n";

    private static void Pack(string archive, params ReadOnlySpan<string> files)
    {
        File.Delete(archive);
        using var zip = ZipFile.Open(archive, ZipArchiveMode.Create);
        foreach (var file in files)
            if (File.Exists(file)) zip.CreateEntryFromFile(file, Path.GetFileName(file));
    }
}

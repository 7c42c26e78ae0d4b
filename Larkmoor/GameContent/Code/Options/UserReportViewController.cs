/*
 * Sends a problem report, made of the player's text, some identifiers and a few files, as JSON to
 * the report service. The starter fills the window's fields, and Init puts the prepared message
 * into the input. OnSendClicked saves the game if asked to, gathers the files through CollectFiles
 * and posts everything. The answer arrives later in a callback, which may find the window already
 * gone.
 */
using Larkmoor.BackEnd;
using Larkmoor.Guilds;
using Larkmoor.Services;

namespace Larkmoor.Options;

/// <param name="predefinedMessage">Stands in the message already.</param>
/// <param name="additionalFile">Goes along when it exists.</param>
public sealed class UserReportWindowStarter(string predefinedMessage, string additionalData, bool shouldSave, string additionalFile)
    : WindowStarter<UserReportViewController>("UserReport", "UserReportWindow")
{
    /// <summary>
    /// Opens an empty form: no prepared message, no extra data or file, and the game is saved
    /// before sending.
    /// </summary>
    public UserReportWindowStarter() : this("", "", true, "") { }

    protected override void SetUp(UserReportViewController window)
    {
        (window.PredefinedMessage, window.AdditionalData, window.ShouldSave, window.AdditionalFile) = (predefinedMessage, additionalData, shouldSave, additionalFile);
    }
}

/// <summary>Tells those who run the services of a problem, with the log and the save.</summary>
public sealed class UserReportViewController : LMViewController
{
    public TextInput? message, mail;

    /// <summary>
    /// An empty AdditionalFile means that there is none, and CollectFiles then skips it.
    /// </summary>
    [NotAuthored] public string PredefinedMessage = "", AdditionalData = "", AdditionalFile = "";
    [NotAuthored] public bool ShouldSave = true;

    public override void Init()
    {
        base.Init();
        message!.Text = PredefinedMessage;
    }

    public void OnSendClicked()
    {
        InputHelper.ShowActivityView(this);
        // Has to precede CollectFiles, which reads the save from disk; otherwise the report would
        // carry an older state. With ShouldSave off, the file goes along as it lies there.
        if (ShouldSave) InstancesManager.Save(false);
        var (player, guilds) = (PlayfabController.Instance, GuildsController.Instance);
        var report = new ProblemReport(player.Logged ? player.PlayFabID : "No PID",
        [
            new("Message", message!.Text), new("Additional", AdditionalData), new("PlayFabID", player.PlayFabID),
            new("GuildID", guilds.CurrentGuildID), new("GuildName", guilds.CurrentGuildName), new("Mail", mail!.Text),
        ], CollectFiles());
        // The callback runs when the request ends, so it checks Exists before it closes the window
        // or ties a message box to it. After a failure the window stays open with its text, and
        // the player can send again.
        WebRequest.PostJson(UserReportEventsPoller.Address + "/reports", Wire.Write(report)).Completed += request =>
        {
            InputHelper.HideActivityView(this);
            if (request.Error != WebError.None)
            {
                Log.Warn($"The report was not taken: {request.ErrorText}");
                MessageBox.ShowMessageBox(this.Exists ? this : null, "ID_Text_Support_FailToSend");
                return;
            }
            // The window closes before the box appears, so the box gets no owner that is about to
            // go.
            if (this.Exists) Close();
            MessageBox.ShowMessageBox(null, "ID_Text_Support_MessageSent");
        };
    }

    /// <summary>The log and the save for the report; whatever is missing is left out.</summary>
    private List<ReportFile> CollectFiles()
    {
        var (logger, files) = (LogThread.Instance, new List<ReportFile>());
        // Remembered so that logging resumes only if it was on before. The log file is read while
        // logging is stopped.
        var logging = logger.IsLogging;
        logger.Flush();  // stopping discards what is still queued
        logger.StopLogging();
        try
        {
            Add("Log", "output.log", "text/plain", LogThread.LogPath);
        }
        finally
        {
            // In a finally block because Add catches only file and access errors; another
            // exception must not leave the log switched off.
            if (logging) logger.StartLogging();
        }
        Add("Save", "game.sav", "application/zip", PlayersManager.SavePath);
        if (AdditionalFile.Length > 0) Add("Data", "data", "text/plain", AdditionalFile);
        return files;

        void Add(string name, string fileName, string kind, string path)
        {
            try
            {
                // A missing file is passed over silently, while one that cannot be read costs a
                // warning and only itself: the report still goes out with the rest.
                if (File.Exists(path)) files.Add(new ReportFile(name, fileName, kind, File.ReadAllBytes(path)));
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warn($"The report goes without {fileName}: {e.Message}");
            }
        }
    }
}

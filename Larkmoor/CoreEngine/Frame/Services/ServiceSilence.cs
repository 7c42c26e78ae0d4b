namespace Larkmoor.Frame;

/// <summary>Tells the player why the game's services do not answer, as far as this computer knows.</summary>
public static class ServiceSilence
{
    /// <param name="again">What the player can try once more.</param>
    public static void Tell(Action again) => Tell(again, () => MessageBox.ShowErrorMessageBox(null, "ID_Text_Message_FailedToConnect", bag =>
    {
        again();
        bag.MessageBox.Close();
    }, "ID_Text_MessageBoxButton_TryAgain"));

    /// <param name="usual">Says something else where nothing more is known.</param>
    /// <param name="hostIsOther">The host that several games share has answered, and is of another version.</param>
    /// <returns>The box that tells it; none when there was one already, or the usual had to do.</returns>
    public static MessageBoxViewController? Tell(Action again, Action usual, bool hostIsOther = false)
    {
        if (PlayersManager.TellOfTrouble()) return null;  // the game's own host cannot write either
        if (ServiceClient.HasDataOfLaterVersion) return TellOfLaterVersion();
        if (ServiceClient.SharedHostFile is { } file) return TellOfHost(hostIsOther ? "ID_Text_Message_SharedHostOtherVersion" : "ID_Text_Message_SharedHostSilent", file, again);
        usual();
        return null;
    }

    /// <summary>Says that a newer version of the game is needed, since the player's data are of one.</summary>
    internal static MessageBoxViewController TellOfLaterVersion() =>
        MessageBox.ShowErrorMessageBox(null, "ID_Text_Message_NewerVersionNeeded", static _ => InstancesManager.Quit(), "ID_Text_MsgBox_QuitButton");

    private static MessageBoxViewController TellOfHost(string message, string file, Action again) =>
        MessageBox.ShowMessageBox(null, new MessageBoxViewController.MessageBoxInformation(message, bag =>
        {
            again();
            bag.MessageBox.Close();
        }, "ID_Text_MessageBoxButton_TryAgain", _ => Device.ShowFile(file), "ID_Text_StartUp_ShowFile", MessageBoxViewController.BackButtonActionSource.None)
        {
            Words = [Path.GetFileName(file), Path.GetDirectoryName(file)!],
            IsTopMost = true,
            IgnoreTimeScale = true,
        });
}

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
    public static void Tell(Action again, Action usual)
    {
        if (PlayersManager.TellOfTrouble()) return;  // the game's own host cannot write either
        if (ServiceClient.SharedHostFile is { } file) TellOfHost(file, again);
        else usual();
    }

    private static void TellOfHost(string file, Action again)
    {
        MessageBox.ShowMessageBox(null, new MessageBoxViewController.MessageBoxInformation("ID_Text_Message_SharedHostSilent", bag =>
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
}

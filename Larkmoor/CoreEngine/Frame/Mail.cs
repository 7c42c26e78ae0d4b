namespace Larkmoor;

/// <summary>The support mail, with the log and the save.</summary>
public static class Mail
{
    public static void SendMailWithLogs(string msg, string addition, bool save) { }
}

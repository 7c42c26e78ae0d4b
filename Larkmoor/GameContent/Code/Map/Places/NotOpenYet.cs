namespace Larkmoor.Map;

/// <summary>For doors that lead nowhere so far.</summary>
/// <remarks>Stand-in: it goes with the last such door.</remarks>
public static class NotOpenYet
{
    public static ViewController Tell() => MessageBox.ShowMessageBox(null, "ID_Text_Map_NotOpenYet");
}

namespace Larkmoor.DailyQuests;

/// <summary>The diary.</summary>
/// <remarks>Stand-in: the window is not there yet.</remarks>
public sealed class DiaryStarter(bool onDaily = true) : IWindowStarter
{
    public bool OnDaily => onDaily;

    public string GetGroup() => "Diary";
    public string GetName() => "Diary";
    public void SetupModels(ViewController view) { }
}

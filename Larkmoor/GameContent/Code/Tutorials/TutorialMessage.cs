namespace Larkmoor;

/// <summary>Explains something to the player.</summary>
/// <param name="windowName">The kind of message.</param>
public sealed class TutorialMessageStarter(string windowName, string stringID) : IWindowStarter
{
    public string GetGroup() => "Tutorial/Messages";
    public string GetName() => windowName;
    public void SetupModels(ViewController view) => ((TutorialMessageWindow)view).StringID = stringID;
}

public sealed class TutorialMessageWindow : LMViewController
{
    public UILabel? Message;

    [NotAuthored] public string StringID = "";

    public override void Init()
    {
        base.Init();
        Message!.Text = LocalizationManager.GetLocalizedString(StringID, true);
    }
}

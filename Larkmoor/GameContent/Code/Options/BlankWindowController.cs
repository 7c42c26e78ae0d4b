namespace Larkmoor.Options;

public sealed class BlankWindowStarter(Action? closeAction = null) : IWindowStarter
{
    public string GetGroup() => "Utility";
    public string GetName() => "BlankWindow";
    public void SetupModels(ViewController view) => ((BlankWindowController)view).CloseAction = closeAction;
}

/// <summary>Nothing to be seen: catches the next tap, wherever it lands, and then does something.</summary>
public sealed class BlankWindowController : LMViewController
{
    [NotAuthored] public Action? CloseAction;

    public override void Close()
    {
        base.Close();
        CloseAction?.Invoke();
    }
}

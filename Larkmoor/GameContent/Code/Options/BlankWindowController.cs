namespace Larkmoor.Options;

public sealed class BlankWindowStarter(Action? closeAction = null) : WindowStarter<BlankWindowController>("Utility", "BlankWindow")
{
    protected override void SetUp(BlankWindowController view) => view.CloseAction = closeAction;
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

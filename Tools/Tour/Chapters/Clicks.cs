namespace Tour.Chapters;

/// <summary>Taps on a touchpad, each over before the game can look and some before it has answered the last one: every single one counts.</summary>
internal sealed class Clicks : Chapter
{
    private const int Taps = 50;

    protected override void Play()
    {
        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnOptionsClick));
        var options = See<OptionsViewController>("options");
        var heard = 0;
        options.SilenceToggle.Changes.Add(() => heard++);
        Player.Tap(options.SilenceToggle.SceneObject, Taps);
        Player.Wait(30, () => heard == Taps);
        Player.Wait(1);  // nor does one count twice
        if (heard != Taps) throw new Stuck($"Of {Taps} clicks {heard} counted.");
        Close<OptionsViewController>();
    }
}

/*
 * Opens the owls' invitation, looks at the tower and at the search it offers, then goes back to
 * town and returns with three wins. The wins are entered through OwlController and no search is
 * played. They have to come before GoToOwl, because the rewards and the risen floor are pictured
 * on that second visit.
 */
using Larkmoor.Events;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>The owls invite; three won searches lead three floors up.</summary>
internal sealed class OwlTower : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 11, Crystals = 40, HasSeasons = true };

    protected override void Play()
    {
        // The window is created by hand, so the chapter need not wait for the game to bring the
        // invitation.
        InstancesManager.WindowsManager.CreateWindow(new OwlStartWindowStarter())!.View!.Show();
        See<OwlStartViewController>("the owls are awake");
        Press<OwlStartViewController>(nameof(OwlStartViewController.OnBeginClick));
        See<OwlViewController>("the tower's head");
        Hurry(7);  // it is shown from top to bottom
        See<OwlViewController>("the tower");
        Press<OwlViewController>(nameof(OwlViewController.BeginClick));
        See<HOPreviewWindowController>("the search of this floor");
        Close<HOPreviewWindowController>();
        // The tower is left through its own back button, and the town must be reached before the
        // wins are counted.
        Press<OwlViewController>(nameof(OwlViewController.OnBackButton));
        Until("the town", static () => Sight.InTown);
        for (var i = 0; i < 3; i++) OwlController.Win();
        OwlController.GoToOwl();
        See<BoughtWindowViewController>("what the floors pay");
        Close<BoughtWindowViewController>();
        See<OwlViewController>("three floors up");
    }
}

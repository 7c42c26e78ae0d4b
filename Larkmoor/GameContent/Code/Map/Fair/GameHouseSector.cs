/*
 * Opens the fair's board of booths and leads from there to the preview of one location.
 * ShowSelection keeps the hint, ShowMenu hands it to a new board, and a choice made there goes to
 * locationMenu_OnClick. StartLocation closes a board that is open before the preview appears, and
 * HideSelection forgets the hint.
 */
using Larkmoor.HiddenObjectUI;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>The Lantern Fair: its place on the map opens the board with its booths.</summary>
public sealed class GameHouseSector : MapSector
{
    /// <summary>The booth to which the player is led.</summary>
    private string hintedLocation = "";
    private GameHouseViewController? gameHouseView;

    public override void ShowSelection(string hintedLocation)
    {
        this.hintedLocation = hintedLocation;
        base.ShowSelection(hintedLocation);
    }

    public override void HideSelection()
    {
        base.HideSelection();
        hintedLocation = "";
    }

    protected override void ShowMenu()
    {
        // One board at a time: a second call would otherwise subscribe another window.
        if (gameHouseView.Exists) return;
        gameHouseView = InstancesManager.WindowsManager.CreateWindow<GameHouseViewController>(new GameHouseStarter(hintedLocation))?.View;
        gameHouseView?.OnLocationChose += locationMenu_OnClick;
        gameHouseView?.OnWindowClosed += _ => HideSelection();
        gameHouseView?.Show();
    }

    protected override void StartLocation(LocationModel location)
    {
        if (!gameHouseView.Exists && hintedLocation == MapController.WholeSector)
        {
            // Emptied first, because ShowMenu passes the field on to the board.
            hintedLocation = "";
            ShowMenu();  // the fair itself was meant
            return;
        }
        if (gameHouseView.Exists) gameHouseView.Close();
        gameHouseView = null;
        HOPreviewWindowController.ShowPreviewWindow(Sector, location);
        HideSelection();
    }
}

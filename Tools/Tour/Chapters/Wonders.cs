/*
 * Tours the wonders' sites, then builds them all and follows the first through its reward and its
 * next stage. Build and Tap carry most of it: Give puts the needed items into the inventory, Tap
 * centres the camera and clicks the wonder, and Until holds the tour back until the windows are
 * gone. That last wait matters, because the next tap is aimed at the town itself. The airship
 * comes at the end, since it has to be waited for until it flies near enough.
 */
using Engine;
using Larkmoor;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>All six sites; a locked room and its bought key; each wonder built, one collected and brought to its next stage; and a ship that is caught.</summary>
internal sealed class Wonders : Chapter
{
    private static readonly string[] all = ["LarkFountain", "GlassGarden", "MarketRow", "BrambleMill", "GullLight", "HollyhockManor"];

    internal override PreparedPlayer Who => new() { Level = 30, Coins = 9000, Crystals = 200, Energy = 500 };

    private static LocationModel Attic => CurrentGameState.Instance.GetModel<LocationModel>("Locations.OldWard")!;
    private static MapMiracle Wonder(string name) => MapController.Instance.GetMiracle(name)!;

    protected override void Play()
    {
        See("the first view without a wonder");
        foreach (var name in all)
        {
            LookAt(Wonder(name).SceneObject);
            See($"{name}, the site");
        }

        // 100 comes last and without a picture of its own: it leaves the camera at that zoom for
        // the rest of the chapter.
        foreach (var zoom in (int[])[60, 120, 100])
        {
            CameraZoomer.Instance!.CurrentZoom = zoom;
            LookAt(Wonder("GullLight").SceneObject);
            if (zoom != 100) See($"the bay at {zoom} %");
        }

        // The room is made to need the item of its own first lock level, which has to happen
        // before it is entered.
        Attic.LocationData.AddItemNeeded(new InventoryModel.Item(Attic.LockLevels[0].Item));
        Visit.Enter(Attic);
        Visit.Win();

        foreach (var name in all) Build(name, first: name == all[0]);
        var fountain = Wonder(all[0]);
        Tap(fountain, "the fountain", static () => Sight.Front is MiracleViewController);
        See<MiracleViewController>("a wonder's window");
        Player.Click("the price", static () => Await<MiracleViewController>(Sight.Front).speedUpButton!.SceneObject, () => fountain.Model!.Data!.RewardReady);
        Until("the town", static () => Sight.Front is null && Sight.Calm);
        See("a present waits");
        Tap(fountain, "the present", static () => Sight.Front is BoughtWindowViewController);
        See<BoughtWindowViewController>("the present");
        Close<BoughtWindowViewController>();
        // The coins have to finish dropping before the fountain is tapped again.
        Until("the coins", static () => !DropController.Instance.HasActiveDrops && Sight.Calm);

        // Levels count from 0, so entry 1 holds what the first upgrade costs, and CurrentLevel is
        // 1 once it is done.
        Give(fountain.Model!.UpgradeLevels[1].ItemsNeeded);
        Tap(fountain, "the fountain", static () => Sight.Front is MiracleViewController);
        Press<MiracleViewController>(nameof(MiracleViewController.OnUpgradeClicked));
        See<UpgradeMiracleViewController>("the next stage");
        Press<UpgradeMiracleViewController>(nameof(UpgradeMiracleViewController.OnUpgradeClicked));
        Until("the next stage", () => fountain.Model.Data!.CurrentLevel == 1 && Sight.Front is null && Sight.Calm);

        var ships = Scenes.Find("Airships")!.Get<AirshipController>()!.Ships;
        Airshiper? ship = null;
        // The condition also stores the ship it finds, for use after the wait. A ship at (-650,
        // 300) will do, one at (720, 0) is too far out.
        Hurry(400, () => (ship = ships.Find(static s => s.IsInSight && MathF.Abs(s.ship!.Transform.Position.X) < 700 && MathF.Abs(s.ship.Transform.Position.Y) < 350)) is not null);
        LookAt(ship!.ship!);
        See("an airship");
        Player.Click("the airship", () => ship.ship!, () => !ship.IsInSight);
        Player.Snap("it drops its coins");
    }

    private static void LookAt(SceneObject thing) => CameraZoomer.Instance!.MoveToPoint(thing.Transform.Position.ToVector2());

    /// <summary>
    /// Only casts the window it is given. It throws if that is of another type, while null passes
    /// the cast and fails at the first use.
    /// </summary>
    private static T Await<T>(ViewController? window) where T : ViewController => (T)window!;

    private static void Give(List<InventoryModel.Item> items)
    {
        foreach (var item in items) PlayerController.Instance.Inventory.AddInventoryItem(item.ItemName, item.Count, false);
    }

    private void Tap(MapMiracle wonder, string what, Func<bool> done)
    {
        LookAt(wonder.SceneObject);
        // What to click is chosen when the target is asked for: the vision of a built wonder,
        // otherwise its effect.
        Player.Click(what, () => wonder.IsBuilt ? wonder.vision! : wonder.effect!, done);
    }

    /// <summary>
    /// For the first wonder the window is opened once before the items are given and once after, so
    /// that both of its states are seen. The others get their items at once and open it only to
    /// build.
    /// </summary>
    private void Build(string name, bool first)
    {
        var wonder = Wonder(name);
        if (first)
        {
            Tap(wonder, name, static () => Sight.Front is BuildMiracleViewController);
            See<BuildMiracleViewController>("what a wonder needs");
            Close<BuildMiracleViewController>();
        }
        Give(wonder.Model!.ItemsNeeded);
        Tap(wonder, name, static () => Sight.Front is BuildMiracleViewController);
        if (first) See<BuildMiracleViewController>("everything is there");
        Press<BuildMiracleViewController>(nameof(BuildMiracleViewController.OnBuildClicked));
        Until(name, () => wonder.IsBuilt);
        if (first) Player.Snap("it is being built");
        Until("the town", static () => Sight.Front is null && Sight.Calm);
        LookAt(wonder.SceneObject);
        Player.Wait(2);
        See($"{name}, built");
    }
}

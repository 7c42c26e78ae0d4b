/*
 * Spends a first day on albums, a new level and windows of presents, and a second day on the
 * greeting. Days gives the order: Play, then TakePresents, and both begin with Visit.Start because
 * the chapter does not begin in town. The prepared items make two albums ready to hand in, on
 * which the middle of Play depends. The last windows of presents are made by hand, to show them
 * with different numbers of items.
 */
using Engine;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>Albums are searched, sorted and handed in, a level is reached, and the next day greets with a present.</summary>
internal sealed class Presents : Chapter
{
    /// <summary>
    /// Five pieces for each of two albums. The loop in Play hands in two, so a piece missing here
    /// would leave it without a complete row.
    /// </summary>
    private static readonly string[] pieces =
    [
        "TeaTable.Teapot", "TeaTable.Tea", "TeaTable.Cupcake", "TeaTable.HoneyPot", "TeaTable.Cake",
        "Bakery.Bread", "Bakery.Croissant", "Bakery.Baguette", "Bakery.Pretzel", "Bakery.Pie",
    ];

    /// <summary>
    /// The pieces become keys such as "Items.Collection.Bakery.Pie" with one each, and three pins
    /// are added.
    /// </summary>
    internal override PreparedPlayer Who => new() { Quest = "Meeting_wallet", Level = 3, Items = new(pieces.Select(static piece => KeyValuePair.Create("Items.Collection." + piece, 1)).Append(KeyValuePair.Create("Items.Chargers.Pins", 3))) };

    internal override IReadOnlyList<Action> Days => [Play, TakePresents];
    internal override bool BeginsInTown => false;

    protected override void Play()
    {
        Visit.Start();
        Press<MainInterfaceViewController>(nameof(CollectionButton.OnCollectionsClick));
        var albums = See<CollectionsView>("the albums open at what is complete");
        // The filter is given the loaf's name in the game's language, so the search also works
        // when the texts are translated.
        albums.nameInput!.Text = LocalizationManager.GetLocalizedString("ID_Text_Items.Collection.Bakery.Bread", true);
        Hurry(1);
        See("the album with a loaf");
        // The filter has to go first, or the list would still be narrowed when the rows are taken
        // by position.
        Press<CollectionsView>(nameof(CollectionsView.ResetNameFilter));
        Hurry(1);
        // The sorting brings the complete albums to the top, which is why the loop below may take
        // rows 0 and 1.
        Player.Click("the nearest first", () => albums.readyCheckbox!.SceneObject, () => albums.readyCheckbox!.Value);
        Hurry(1);
        See("the nearest first");
        for (var i = 0; i < 2; i++)
        {
            var (row, number) = (albums.list![i]!.Get<CollectionRow>()!, i + 1);
            // The click is done when the number of albums handed in reaches 1 and then 2, so the
            // player must start with none.
            Player.Click("to hand it in", () => row.CollectButton!.SceneObject, () => PlayerController.Instance.PlayerInfo.CollectionsNum == number);
            See("an album is full");
            // The praise covers the list until it is clicked away, so the next row waits until it
            // is inactive.
            Player.Click("to go on", () => albums.praise!.GetBelow<BoxCollider>()!.SceneObject, () => !albums.praise!.SceneObject.Active);
        }
        See("handed in");
        // The same button on the first row now brings up an arrow window, which is the sign that
        // the click worked.
        Player.Click("for more", () => albums.list![0]!.Get<CollectionRow>()!.CollectButton!.SceneObject, static () => Sight.Windows.Any(static w => w is TutorialArrowWindow));
        See("what is missing");
        Close<CollectionsView>();
        var player = PlayerController.Instance.PlayerInfo;
        // The target is one above the present level: a player at level 3 gets the experience for
        // level 4.
        player.Experience = player.Settings!.GetXPForLevel(player.Level + 1);  // albums alone pay too little
        Until("the rewards", static () => Sight.Front is CongratulationViewController);
        See<CongratulationViewController>("a new level");
        Close<CongratulationViewController>();
        // Four sizes, from a single item to twenty, with three of each item. Take gives fewer if
        // there are not that many visible items.
        foreach (var count in (int[])[1, 4, 9, 20])
        {
            var items = CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items").Where(static item => item.Visible && item is not ItemPackModel).Take(count).Select(static item => new InventoryModel.Item(item, 3)).ToList();
            InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter(items, ResourceAnalytics.ItemType.NPC, noDrop: true, onlyShow: true))!.View!.Show();
            See<BoughtWindowViewController>($"a present of {count}");
            Close<BoughtWindowViewController>();
        }
        var chapter = GameController.Instance.GetQuest("Meeting_wallet")!;
        // Shows the reward of the quest's chain as the end of a chapter, which LastOfChapter
        // marks.
        InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter(chapter.QuestsChain!.ItemReward, ResourceAnalytics.ItemType.NPC, noDrop: true, onlyShow: true) { LastOfChapter = chapter })!.View!.Show();
        See<BoughtWindowViewController>("a chapter's end");
        Close<BoughtWindowViewController>();
    }

    private void TakePresents()
    {
        Visit.Start();
        // The day is over when no window is left in front and the screen is calm.
        Until("the town", static () => Sight.Front is null && Sight.Calm);
    }
}

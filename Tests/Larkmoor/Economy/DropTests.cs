/*
 * Follows rewards from DropController to the player. A reward waits in DropItems, its icon flies
 * from a point to a target in the town, and only the arrival pays it and takes it off the list.
 * The list is saved, so the tests close the game, change scenes or destroy targets in mid-flight
 * and then compare what is held with what is owed. The constructor opens the town, and Wait lets
 * the icons fly. A second class covers the case in which icons cannot be made.
 */
using System.Reflection;
using static Larkmoor.BackEnd.ResourceAnalytics;

namespace Larkmoor.Tests;

/// <summary>Rewards that fly in the town.</summary>
public sealed class DropTests : TownTest
{
    private static readonly Vector3 point = new(100, 50, 0);

    private static DropController Drops => DropController.Instance;
    /// <summary>
    /// The collection Tin needs only the bird, so a single piece is enough to open it.
    /// </summary>
    private static readonly (string, string)[] items =
    [
        ("Items.Amulets.Star", """{ "$type": "FactorAmulet", "LifeTime": 600 }"""),
        ("Items.Collection.Tin.Bird", """{ "$type": "Item", "Type": 3 }"""),
        ("Items.Clothes.Hat", """{ "$type": "Clothing", "Type": 9 }"""),
        ("Items.Tea", """{ "$type": "Drink", "Energy": 100 }"""),
        ("Items.Card", """{ "$type": "ScratchCard", "InstantlyLaunch": true }"""),
        ("Collections.Tin", """{ "$type": "Collection", "itemsNeeded": [{ "ItemName": "Items.Collection.Tin.Bird" }] }"""),
    ];

    /// <summary>
    /// The items have to be known before the town opens.
    /// </summary>
    public DropTests()
    {
        Begin(items);
        OpenTown();
    }

    /// <summary>
    /// Adds a reward and sends its icon off from the common point. The icon comes back for tests
    /// that tap it or follow it.
    /// </summary>
    private static DropGUIItem? Give(string name, int count = 1, ItemType origin = ItemType.Quest) => Drops.AddAndShowDrop(name, count, point, origin, "", false);

    [Fact]
    public void RewardsArriveAndAreGone()
    {
        var cleared = 0;
        DropController.OnDropsCleared += () => cleared++;
        Give(PlayerController.CoinsResource, 30);
        Give("Items.Rope", 2);
        Give("Items.Amulets.Star");
        Give("Items.Collection.Tin.Bird");
        // After 1 second nothing is paid and all four wait. After 3 the coins, ropes and amulet
        // are in, and only the piece of the collection is on its way, for it takes longer. After 6
        // the list is empty, and the event has come once for all of them together.
        Wait(1);
        Assert.Equal((1000, 0, 4), (Player.Coins, Held("Items.Rope"), Drops.DropItems.Count));
        Wait(2);
        Assert.Equal((1030, 2, 1), (Player.Coins, Held("Items.Rope"), Held("Items.Amulets.Star")));
        Wait(3);
        Assert.Equal((1, 0, 1), (Held("Items.Collection.Tin.Bird"), Drops.DropItems.Count, cleared));
        Assert.Equal(["Tin"], Player.CollectionsWhichOpenedYet);
    }

    [Fact]
    public void NamesOfRewardsStandOneBelowTheOther()
    {
        foreach (var name in (string[])[PlayerController.CoinsResource, "Items.Rope", "Items.Amulets.Star"]) Give(name, 30);
        Wait(1);
        // Sorted by height, since the order of the icons in the list need not be that on the
        // screen.
        var heights = Drops.DropGUIItems.ConvertAll(static icon => icon.GetBelow<UILabel>()!.Transform.Position.Y).Order().ToList();
        Assert.Equal(3, heights.Count);
        Assert.All(heights.Zip(heights.Skip(1)), static pair => Assert.True(pair.Second - pair.First > 15));
    }

    [Theory]
    [InlineData(1024)]
    [InlineData(1366)]
    [InlineData(1792)]
    public void IconsLandOnTheirTargets(int width)
    {
        // The steps let the window settle into its new size before any icon looks for its target.
        Host.Resize(width, 768);
        Host.Step(2);
        var town = MainInterfaceViewController.Instance!;
        foreach (var (name, target) in new[]
        {
            (PlayerController.CoinsResource, town.resourcesPad!.coinsIcon), (PlayerController.CrystalsResource, town.resourcesPad.crystalsIcon),
            (PlayerController.CouponsResource, town.couponIcon), (PlayerController.EnergyResource, town.energyPad!.energyIcon),
            (PlayerController.XPResource, town.levelDropTarget), ("Items.Clothes.Hat", town.avatarTexture), ("Items.Rope", town.inventoryDestination),
        })
        {
            var picture = Give(name)!.SceneObject.Child("DropSprite")!.Transform;
            var place = Vector3.Zero;
            // The position is noted before each step, so at the end it is the last one before the
            // reward was paid. Later the icon may have moved on or be gone.
            for (; Drops.DropItems.Count > 0; Host.Step()) place = picture.Position;
            Assert.InRange(Vector2.Distance(place.ToVector2(), target!.Transform.Position.ToVector2()), 0, 2);
            // An icon could meet its target exactly and still be outside the screen, if the target
            // itself were there.
            Assert.InRange(Math.Abs(place.X), 0, width / 2f);
        }
    }

    [Fact]
    public void ADrinkFliesToTheBarAndFillsItBeyondItsEnd()
    {
        Player.Energy = 60;
        Inventory.AddInventoryItem("Items.Tea", 1, false);
        Assert.True(Get<EnergyItemModel>("Items.Tea").Use());
        // The drink is gone at once, but its energy comes only with the icon.
        Assert.Equal((60, 0), (Player.Energy, Held("Items.Tea")));
        Wait(4);
        // 60 + 100 are more than the bar holds. Nothing is cut off, and no timer for refilling
        // runs.
        Assert.Equal((160, null), (Player.Energy, PlayerController.Instance.EnergyTimer));
    }

    [Fact]
    public void ATapSendsAnIconOffOnce()
    {
        var icon = Give(PlayerController.CoinsResource, 5)!;
        Wait(0.2f);
        // An icon left alone has paid nothing after 1 second. Tapped at 0.2 it has paid by 1.3,
        // and the longer wait shows that its usual flight does not pay a second time.
        icon.OnPress(icon.SceneObject, true);
        Wait(1.1f);
        Assert.Equal(1005, Player.Coins);
        Wait(3);
        Assert.Equal((1005, false), (Player.Coins, Drops.AreDropsExist()));
    }

    /// <summary>A window that shows its rewards when it closes may find them in the air.</summary>
    [Fact]
    public void ARewardHasOneIcon()
    {
        var icon = Give(PlayerController.CoinsResource, 5)!;
        // The reward is in the air already, so there is no second icon, and null tells the caller
        // so.
        Assert.Null(Drops.ShowDrop(icon.Data, point, false));
        Assert.Equal([icon], Drops.DropGUIItems);
    }

    [Fact]
    public void ARewardIsSavedUntilItPays()
    {
        Give(PlayerController.CoinsResource, 30);
        Wait(1);
        Close();
        Assert.Equal((1000, 30), (Player.Coins, Drops.DropItems.Sum(static d => d.Count)));
        Go("Elsewhere");
        OpenTown();
        // Stops at the first step in which the coins are there. The save made right then must no
        // longer hold the reward, or it would be paid again after loading.
        Assert.True(Host.StepUntil(static () => Player.Coins > 1000, 300));
        Close();  // the icon fades still
        Assert.Equal((1030, 0), (Player.Coins, Drops.DropItems.Count));
    }

    [Fact]
    public void InACrowdTheSumStaysRight()
    {
        // Puts 25 single coins on a grid around the point, so that the rewards after them find the
        // places there taken.
        for (var x = -2; x <= 2; x++)
            for (var y = -2; y <= 2; y++) Drops.AddDrop(PlayerController.CoinsResource, 1, point + new Vector3(x * 75, y * 75, 0), point, out _);
        for (var i = 0; i < 3; i++) Give(PlayerController.CoinsResource, 100);
        Drops.AddDrop(PlayerController.CoinsResource, 1000, point);
        // The fixed numbers come to 1000, the coins held at the start. The list adds 25 + 300 +
        // 1000, which makes 2325.
        var given = 1000 + 300 + 1000 + Drops.DropItems.Sum(static d => d.Count) - 1300;
        Go("Elsewhere");
        OpenTown();
        Wait(4);
        Assert.Equal(given, Player.Coins);
        Assert.Equal(2325, given);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhatIsInTheAirWhenTheSceneEndsIsPaid(bool cover)
    {
        Give(PlayerController.CoinsResource, 30);
        Give("Items.Card");
        // A runtime drop is only a picture: its 500 coins appear in none of the sums below.
        Drops.ShowRuntimeDrop(PlayerController.CoinsResource, 500);
        Wait(0.8f);
        Go("Elsewhere", cover);
        // Leaving the town pays the 30 coins in the air and puts the card into the inventory.
        Assert.Equal((1030, 1, 0), (Player.Coins, Held("Items.Card"), Drops.DropItems.Count));
        Give(PlayerController.CoinsResource, 7);
        // Given outside the town, the 7 coins wait in the list until it opens again.
        Assert.Equal(1030, Player.Coins);
        OpenTown();
        Wait(4);
        Assert.Equal(1037, Player.Coins);
    }

    [Fact]
    public void AnAmuletInUseFliesToItsPad()
    {
        Inventory.AddInventoryItem("Items.Amulets.Star", 1, false);
        Assert.True(Get<AmuletItemModel>("Items.Amulets.Star").Use());
        var pad = MainInterfaceViewController.Instance!.timersItemsList!.amuletsList!.GetAmuletPadItem("Items.Amulets.Star")!;
        // The pad has its place from the start, because the icon needs a target, but it stays
        // unseen until the icon arrives.
        Assert.False(pad.isVisible);
        Wait(4);
        Assert.Equal((true, 0), (pad.isVisible, Held("Items.Amulets.Star")));

        // Moves the mouse onto the pad and away again. The picture must be fully visible
        // afterwards.
        Host.Mouse.MoveTo(UIEvents.CameraOf(pad.amulet!.SceneObject)!.WorldToScreen(pad.amulet.Transform.Position).ToVector2());
        Wait(1);
        Host.Mouse.MoveTo(default);
        Wait(1);
        Assert.Equal(1, pad.amulet.Alpha);
    }

    /// <summary>The pad of the first one is still fading then.</summary>
    [Fact]
    public void AnAmuletUsedAgainAtOnceHasAPictureToo()
    {
        const string Star = "Items.Amulets.Star";
        Inventory.AddInventoryItem(Star, 2, false);
        for (var i = 0; i < 2; i++)
        {
            // Does nothing that matters in the first round. In the second it ends the running
            // amulet, and 0.2 seconds later the new one meets a pad that has not finished closing.
            PlayerController.Instance.Modifiers.CancelAmulet(Star);
            Wait(0.2f);
            Assert.True(Get<AmuletItemModel>(Star).Use());
            Wait(4);
        }
        Assert.True(MainInterfaceViewController.Instance!.timersItemsList!.amuletsList!.GetAmuletPadItem(Star)!.isVisible);
    }

    [Fact]
    public void AQuestGetsItsItemFirstEvenIfItVanishes()
    {
        // The quest wants 5 ropes, so it is still open after this one and its entry is the icon's
        // target.
        Quests.Begin("Rope", new FindItemCondition(Item("Rope", 5)));
        var cleared = 0;
        DropController.OnDropsCleared += () => cleared++;
        var icon = Give("Items.Rope")!;
        Wait(1.7f);
        // The target is destroyed under the icon. The rope must still arrive, the event come once
        // and the icon not be left behind.
        MainInterfaceViewController.Instance!.questsList!.QuestAliases[0].SceneObject.DestroyNow();
        Wait(2);
        Assert.Equal((1, 1, false), (Held("Items.Rope"), cleared, icon.Exists));
    }

    [Theory]
    [InlineData(1.7f)]  // the piece still flies there
    [InlineData(2.8f)]  // it has landed, and the pad closes
    public void APieceArrivesThoughItsPadVanishes(float seconds)
    {
        var cleared = 0;
        DropController.OnDropsCleared += () => cleared++;
        Give("Items.Collection.Tin.Bird");
        Wait(seconds);
        // Makes sure that the moment is right: at both times the piece has not been paid yet.
        Assert.Equal(0, Held("Items.Collection.Tin.Bird"));
        MainInterfaceViewController.Instance!.collectionGrid!.SceneObject.GetBelow<CollectionPad>()!.SceneObject.DestroyNow();
        Wait(2);
        Assert.Equal((1, 1, 0), (Held("Items.Collection.Tin.Bird"), cleared, Drops.DropItems.Count));
    }

    /// <summary>The last experience comes in while the player leaves: nobody would see the window now.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ALevelGainedOnTheWayOutIsCelebratedInTheTown(bool cover)
    {
        static CongratulationViewController? Window() => InstancesManager.WindowsManager.VisibleViews.OfType<CongratulationViewController>().SingleOrDefault();
        Give(PlayerController.XPResource, 150);
        Wait(0.8f);
        Go("Elsewhere", cover);
        // The experience is paid on leaving, but the window and the 50 coins for level 2 are held
        // back until the town is open.
        Assert.Equal((150, 1000, null), (Player.Experience, Player.Coins, Window()));
        OpenTown();
        Wait(1);
        Assert.Equal((2, 1050), (Window()!.Level, Player.Coins));
    }

    /// <summary>
    /// A pad for a scene other than the town. It offers its own sprite as the target for whatever
    /// item is asked for.
    /// </summary>
    private sealed class Round : HOScoreProgressPadController
    {
        public override UISprite? AddRewardDrop(string itemName) => SceneObject.Need<UISprite>();
    }

    [Fact]
    public void ARoundShowsWhatTheTownPays()
    {
        // The pad must exist and Drops must have its centre before icons are shown here; in the
        // town OpenTown has seen to that.
        Go("Elsewhere");
        new SceneObject("Pad").Add<Round>();
        Drops.Init(new SceneObject("Centre"));
        Drops.ShowDropsWithInit();
        Give(PlayerController.CoinsResource, 30);
        Drops.ShowRuntimeDrop(PlayerController.CoinsResource, 500);
        Inventory.AddInventoryItem("Items.Amulets.Star", 1, false);
        Assert.True(Get<AmuletItemModel>("Items.Amulets.Star").Use());
        Wait(4);
        // No icon is in the air any more, yet nothing has been paid: outside the town the flight
        // is only for show. The 30 coins come in once the town opens.
        Assert.Equal((1000, false), (Player.Coins, Drops.AreDropsExist()));
        OpenTown();
        Wait(4);
        Assert.Equal((1030, 0), (Player.Coins, Held("Items.Amulets.Star")));
    }

    [Fact]
    public void ADamagedSaveHarmsNothing()
    {
        Go("Elsewhere");
        // Three kinds of damage. A negative count is thrown out on loading. An unknown item
        // outlasts the loading but is dropped in the town without reaching the inventory. A
        // position that is no number does not keep the lamp from being paid.
        Drops.DropItems.AddRange([new("Items.Rope", -3, point), new("Items.Gone", 1, point), new("Items.Lamp", 1, new Vector3(float.NaN, 0, 0))]);
        Close();
        Assert.Equal(["Items.Gone", "Items.Lamp"], Drops.DropItems.Select(static d => d.Name));
        OpenTown();
        Wait(4);
        Assert.Equal((1, 0), (Held("Items.Lamp"), Drops.DropItems.Count));
        Assert.Null(Inventory.GetInventoryItem("Items.Gone"));
    }

    /// <summary>Whoever listens to the game's events and is gone after a reload would react twice from then on.</summary>
    [Fact]
    public void ReloadsLeaveNobodyBehindWhoListens()
    {
        // Lists who hangs on the static delegates of the game's assembly, events included, since
        // an event keeps its listeners in a field of its own name. Open generic types are left out
        // because their static fields cannot be read, and names with '<' because those fields hold
        // cached lambdas, not listeners.
        static string[] Listeners() =>
        [
            .. from type in typeof(GameEntry).Assembly.GetTypes()
               where !type.ContainsGenericParameters
               from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
               where typeof(Delegate).IsAssignableFrom(field.FieldType) && !field.Name.Contains('<')
               from listener in (field.GetValue(null) as Delegate)?.GetInvocationList() ?? []
               let text = $"{type.Name}.{field.Name}: {listener.Method.DeclaringType?.Name}.{listener.Method.Name}"
               orderby text
               select text,
        ];
        void Again()
        {
            Close();
            Go("Elsewhere");
            OpenTown();
            Give(PlayerController.CoinsResource);
            Wait(4);
        }
        // The first round lets everything that subscribes on first use do so. Only what is added
        // after it would be a leftover.
        Again();
        var first = Listeners();
        for (var i = 0; i < 10; i++) Again();
        // Without this, a query that finds nothing would pass the comparison below.
        Assert.NotEmpty(first);
        Assert.Equal(first, Listeners());
    }

    /// <summary>Hundreds of rewards of all kinds, while icons are tapped, scenes change and the game is closed at any moment.</summary>
    [Theory]
    [InlineData(7)]
    [InlineData(8)]
    public void NothingIsLostOrPaidTwice(int seed)
    {
        // A fixed seed, so that a failing run can be repeated step by step.
        var random = new Random(seed);
        string[] kinds = [PlayerController.CoinsResource, PlayerController.CrystalsResource, PlayerController.CouponsResource, "Items.Rope", "Items.Amulets.Star", "Items.Collection.Tin.Bird"];
        // What the player has and what still waits, together. This sum may change only when
        // something is given, wherever the icons are at that moment.
        static int Has(string kind) => (PlayerController.IsItemResource(kind) ? PlayerController.Instance.GetResourceValueByItem(kind) : Held(kind))
            + Drops.DropItems.Where(d => d.Name == kind).Sum(static d => d.Count);
        var expected = kinds.ToDictionary(static kind => kind, Has);
        void Leave() => Go(Scenes.ActiveName == "Map" ? "Elsewhere" : "Map", cover: random.Next(4) == 0);
        for (var i = 0; i < 300; i++)
        {
            var (kind, count) = (kinds[random.Next(kinds.Length)], random.Next(1, 100));
            expected[kind] += count;
            // One reward in three is added without an icon, so the list also holds some that
            // nobody has shown yet.
            if (random.Next(3) == 0) Drops.AddDrop(kind, count, point);
            else Give(kind, count);
            Host.Step(random.Next(20));
            if (random.Next(4) == 0 && Drops.DropGUIItems.Count > 0) Drops.DropGUIItems[random.Next(Drops.DropGUIItems.Count)].FlyToDestination();
            if (random.Next(15) == 0) Leave();
            if (random.Next(30) == 0)
            {
                // After loading, the change of scene gives the saved rewards a place to go on
                // from.
                Close();
                Leave();
            }
            // Checked after each round and not only at the end, so paying a reward and removing it
            // from the list must happen in the same step.
            Assert.Equal(expected, kinds.ToDictionary(static kind => kind, Has));
        }
    }
}

public sealed class PlainDropTests : EconomyTest
{
    [Fact]
    public void WithoutATemplateRewardsComeAtOnce()
    {
        Begin();
        // Has to come before Init, so that loading the template fails there.
        Host.Faults.FailNext("GUI/Drop/DropTemplate");
        DropController.Instance.Init(new SceneObject("Centre"));
        DropController.Instance.ShowDropsWithInit();
        for (var i = 0; i < 3; i++) DropController.Instance.AddAndShowDrop(PlayerController.CoinsResource, 10, Vector3.Zero, ResourceAnalytics.ItemType.Quest, "", false);
        // There is no waiting in between: 3 × 10 coins are paid within the calls themselves, and
        // none stays in the list.
        Assert.Equal((1030, 0), (Player.Coins, DropController.Instance.DropItems.Count));
        Assert.Contains(TakeErrors(), static error => error.Contains("no template for drops"));
    }
}

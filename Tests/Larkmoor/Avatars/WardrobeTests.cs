/*
 * Takes clothes through the shop and out again: tried on, bought, worn, worn off, and then shown
 * to others in the player's picture. Open brings the player to the shop or to another of its tabs,
 * and Cell finds the piece to click there. Tests that are not about buying put a piece in the bag
 * and dress the player directly. Results are read from the player model, the global modifiers, the
 * energy cost and the picture that the server gives back.
 */
using ItemType = Larkmoor.Models.ItemModel.ItemType;

namespace Larkmoor.Tests;

/// <summary>Clothes are tried on, bought, worn and charged.</summary>
public sealed class WardrobeTests() : VisitTest(player: new PreparedPlayer { Level = 12, Coins = 5000 })
{
    private const string Clothes = "Items.Clothes.Female.", Hat = Clothes + "Hat.Hat_Straw", Coat = Clothes + "Top.Top_Coat";

    // Throws unless exactly one shop window is visible, so it can't be used before Open has
    // arrived.
    private static AvatarShopWindowController Window => InstancesManager.WindowsManager.VisibleViews.OfType<AvatarShopWindowController>().Single();
    private static ClothingItemModel Piece(string path) => CurrentGameState.Instance.GetModel<ClothingItemModel>(path)!;

    private void Open(ItemType kind)
    {
        if (Scenes.ActiveName != "CharCustomization")
        {
            // Has to be set before the journey, because the shop picks its first tab from it; once
            // there, tabs are changed by a click.
            AvatarShop.StartupPad = kind;
            Assert.True(GameController.GoToStage(GameController.GameStageType.AvatarCustomizator, ""));
            Arrive("CharCustomization");
        }
        else Window.OnTabClick(Window.tabs.First(tab => tab.Type == kind).Button!);
        Host.Step(90);
    }

    private AvatarShopItem Cell(string path) => Window.GetAvatarItem(Piece(path))!;

    // Halves go to the even number: 2.5 becomes 2 and 3.5 becomes 4. A saving shows the opposite
    // sign of a gain, and zero shows none.
    [Theory]
    [InlineData(0.025f, "+2%", "-2%")]
    [InlineData(0.035f, "+4%", "-4%")]
    [InlineData(0, "0%", "0%")]
    [InlineData(-0.1f, "-10%", "+10%")]
    public void SavedEnergyIsLess(float share, string gain, string saving) => Assert.Equal((gain, saving), (ClothesEffects.Gain(share), ClothesEffects.Saving(share)));

    [Fact]
    public void APieceIsTriedOnBoughtAndWornAndWearsOff()
    {
        Enter();
        Open(ItemType.AvatarHat);
        Cell(Hat).OnPictureClick();
        // The list of what is worn includes a piece that is only tried on, so this alone is no
        // sign of ownership.
        Assert.Contains(Hat, Player.GetDressedList(Player.Avatar));
        Open(ItemType.AvatarTop);  // whatever leads away ends it
        Assert.DoesNotContain(Hat, Player.GetDressedList(Player.Avatar));
        Open(ItemType.AvatarHat);
        Cell(Hat).OnPictureClick();
        Host.Tap(Window.tryOn!.buyButton!.SceneObject);
        Host.Step(60);
        // The hat costs 800 and adds 0.03 to experience as soon as it is bought, without a further
        // click to wear it.
        Assert.Equal((5000 - 800, 0.03f), (Player.Coins, GlobalModifiers.ClothesExpInc));
        Assert.True(Window.IsOwned(Piece(Hat)) && Window.IsEquip(Piece(Hat)));
        Assert.False(Cell(Hat).rechargeButton!.SceneObject.Active);

        // The device's clock and the game's time are moved by the same ten days, so the two agree.
        Host.DeviceTime += TimeSpan.FromDays(10);
        TimeService.PutForward(TimeSpan.FromDays(10));
        Host.Step(60 * 3);
        Assert.Equal(0, GlobalModifiers.ClothesExpInc);
        Assert.True(Cell(Hat).rechargeButton!.SceneObject.Active);
        Assert.True(Window.tabs.First(static tab => tab.Type == ItemType.AvatarHat).NewInventoryItemNotificator!.Shown);
        // A worn-off hat has lost its effect but is still on; this click takes it off.
        Window.ChangeEquip(Piece(Hat));
        Assert.Equal([], Player.GetDressed(ItemType.AvatarHat));
    }

    /// <summary>The town waits for the pictures, and for nothing else.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("Customization/AvatarMaker")]
    public void WhoLeavesTakesTheNewFaceAlong(string missing)
    {
        Enter();
        Open(ItemType.AvatarTop);
        PlayerController.Instance.Inventory.AddInventoryItem(Coat, 1, false);
        Player.SetDressed(ItemType.AvatarTop, Coat);
        // The hash depends on what is worn, so making or missing the pictures must leave it as it
        // is.
        var hash = Player.GetAvatarHash();
        // Set only after the shop has opened, so the failure falls on the way out.
        if (missing != "") Host.Faults.FailNext(missing);
        Window.Close();
        Arrive("Map");
        // One step is allowed after arrival, so the pictures must have been made on the way. If
        // the maker fails to load, the town is reached all the same and the pictures stay due.
        Assert.Equal(missing == "", Host.StepUntil(static () => !PlayerController.Instance.IsAvatarsShouldBeUpdated(), 1) && AvatarPictures.AreOf(Player));
        Assert.Equal(hash, Player.GetAvatarHash());
        TakeErrors();
    }

    /// <summary>Whatever picture somebody else had sent who wears the same.</summary>
    [Fact]
    public void OthersSeeThePlayersOwnFace()
    {
        var server = PlayfabController.Instance;
        Assert.True(Host.StepUntil(() => server.Logged, 1000));
        Services.Database.Run("INSERT INTO containers (name) VALUES ('avatars') ON CONFLICT DO NOTHING");
        // The width tells whose picture comes back: 8 is the one already stored under the same
        // hash, 40 is the player's own.
        Services.Database.Run("INSERT OR REPLACE INTO blobs (container, name, snapshot, type, metadata, modified, content) VALUES ('avatars', $1, '', 'image/jpeg', '{}', 0, $2)",
            $"{Player.GetAvatarHash()}.jpg", new Texture(8, 8, PixelFormat.Rgb24).ToJpeg());
        var own = Player.GetDynamicModelData<AvatarImageData>(AvatarImageSmallData.DataTypeName)!;
        (own.ImageWidth, own.ImageHeight) = (40, 40);
        File.WriteAllBytes(own.Path, new Texture(40, 40, PixelFormat.Rgb24).ToJpeg());
        Enter();
        // Coming into the game publishes the picture, which must replace the one already there.
        Assert.True(Host.StepUntil(static () => AvatarPictures.ArePublished(Player), 60 * 20));
        Texture? seen = null;
        // Asks the server alone; otherwise the player's own file could answer.
        new AvatarsController.PlayerAvatar(server.playFabID).GetImage(fromServerOnly: true, (face, _) => seen = face.Avatar);
        Assert.True(Host.StepUntil(() => seen is not null, 1000));
        Assert.Equal(40, seen!.Width);
    }

    /// <summary>What is worn counts where it says so.</summary>
    [Fact]
    public void ACoatMakesSearchesCheaper()
    {
        // The dearest place, so that the saved share is least likely to vanish when the cost is
        // rounded.
        var place = CurrentGameState.Instance.GetAllModelsInGroup<LocationModel>("Locations").MaxBy(static l => l.NeededEnergy)!;
        var before = UniversalController.GetLocationEnergyCost(place);
        PlayerController.Instance.Inventory.AddInventoryItem(Coat, 1, false);
        Player.SetDressed(ItemType.AvatarTop, Coat);
        Assert.Equal((int)MathF.Round(place.NeededEnergy * (1 - Piece(Coat).EnergyDec)), UniversalController.GetLocationEnergyCost(place));
        Assert.Equal(place.NeededEnergy, before);
    }

    [Fact]
    public void EachFigureKeepsItsClothes()
    {
        PlayerController.Instance.Inventory.AddInventoryItem(Coat, 1, false);
        Player.SetDressed(ItemType.AvatarTop, Coat);
        Player.Avatar = PlayerInfoModel.AvatarType.Male;
        // The coat is not lost, only left with the other figure: dressing is kept for each gender.
        Assert.DoesNotContain(Coat, Player.GetDressedList(Player.Avatar));
        Player.Avatar = PlayerInfoModel.AvatarType.Female;
        Assert.Contains(Coat, Player.GetDressedList(Player.Avatar));
    }
}

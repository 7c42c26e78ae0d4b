/*
 * Covers the choice of a figure, the clothes that come with it and the picture files that
 * AvatarCameraShot makes of it. TakePictures runs the camera rig directly and waits for its event,
 * while Choose opens the selector window, whose click handlers start the rig themselves. Faults in
 * the host let one load or one write fail, to show that the event comes all the same. What is worn
 * and what was last pictured are compared again after a save and a restart.
 */
namespace Larkmoor.Tests;

/// <summary>Who the player is, and the pictures that are taken of it.</summary>
public sealed class FigureTests : VisitTest
{
    private static AvatarImageData[] Pictures => [new(), new AvatarImageSmallData(), new AvatarImageShareData(), new AvatarImageLevelUpData()];
    /// <summary>
    /// Searches the scenes on every read, so it shows the rigs alive at that moment.
    /// </summary>
    private static List<AvatarCameraShot> Rigs
    {
        get
        {
            var rigs = new List<AvatarCameraShot>();
            Scenes.AllOf(rigs);
            return rigs;
        }
    }

    private bool TakePictures()
    {
        var made = false;
        var rig = AvatarCameraShot.InstanceCameraShot()!;
        // Subscribed before the start, so the event is caught even if it comes at once.
        rig.OnAvatarMade += _ => made = true;
        rig.MakeAvatars();
        return Host.StepUntil(() => made, 660);
    }

    private static AvatarSelectorViewController Choose()
    {
        (Player.Avatar, Player.PlayerNameState) = (PlayerInfoModel.AvatarType.None, PlayerInfoModel.PlayerNameStateEnum.Set);
        // With the old files gone, a picture found later must come from this choice.
        foreach (var picture in Pictures) File.Delete(picture.Path);
        var window = InstancesManager.WindowsManager.CreateWindow<AvatarSelectorViewController>(new AvatarSelectorWindowStarter(Player))!.View!;
        window.Show();
        return window;
    }

    /// <summary>
    /// The click handlers read the skin tone from the button that sends the click, so the test has
    /// to pass the real one.
    /// </summary>
    private static SceneComponent Tone(ViewController window, string name)
    {
        var buttons = new List<Button>();
        window.SceneObject.AllBelow(buttons);
        return buttons.First(b => b.SceneObject.Name == name);
    }

    /// <summary>While the pictures are taken, a second choice comes too late.</summary>
    [Fact]
    public void TheFirstOfTwoChoicesCounts()
    {
        Enter();
        var window = Choose();
        Host.Step(60);
        window.OnFemaleClick(Tone(window, "Medium"));
        // Comes in the same frame as the first click; one rig, and later one set of clothes, show
        // that it was dropped.
        window.OnMaleClick(Tone(window, "Dark"));
        Assert.Single(Rigs);
        Assert.True(Host.StepUntil(() => !window.Exists, 600));
        Assert.Equal(["Items.Clothes.Genders.Female_Medium"], Player.GetDressed(ItemModel.ItemType.AvatarGender));
        Assert.Equal(["Items.Clothes.Female.Hair.Hair_004"], Player.GetDressed(ItemModel.ItemType.AvatarHair));
        Assert.Equal(1, PlayerController.Instance.Inventory.GetInventoryItem("Items.Clothes.Female.Hair.Hair_004")!.Count);
        // The refused choice must leave nothing in the bag either.
        Assert.Null(PlayerController.Instance.Inventory.GetInventoryItem("Items.Clothes.Male.Hair.Hair_010"));
        Assert.Empty(Rigs);
        Assert.All(Pictures, static picture => Assert.True(picture.IsFileExists));
        InstancesManager.Save(false);
        Restart();
        Load();
        Enter();
        Assert.All(Pictures, static picture => Assert.True(picture.IsFileExists));
        // The saved state has to remember what the pictures show, or each start would take them
        // anew.
        Assert.False(PlayerController.Instance.IsAvatarsShouldBeUpdated());
        // A change of hair alone is enough to make the pictures out of date.
        Player.SetDressed(ItemModel.ItemType.AvatarHair, "Items.Clothes.Female.Hair.Hair_001");
        Assert.True(PlayerController.Instance.IsAvatarsShouldBeUpdated());
    }

    public static MatrixTheoryData<PlayerInfoModel.AvatarType, string> Figures => new([PlayerInfoModel.AvatarType.Female, PlayerInfoModel.AvatarType.Male], ["Light", "Medium", "Dark"]);

    /// <summary>Its hair is in the bag and on its head, and all that it wears is drawn.</summary>
    [Theory, MemberData(nameof(Figures))]
    public void EachFigureCanBeChosen(PlayerInfoModel.AvatarType gender, string race)
    {
        AvatarSelectorViewController.SelectAvatar(Player, gender, race);
        Assert.Equal([AvatarSelectorViewController.HairOf(gender, race)!], Player.GetDressed(ItemModel.ItemType.AvatarHair));
        Assert.True(PlayerController.Instance.Inventory.GetInventoryItem(AvatarSelectorViewController.HairOf(gender, race)!) is { Count: 1 });
        var skeleton = Assets.Load<SkeletonDataAsset>($"Skeletons/{gender}")!.GetData()!;
        // The skin is named by what follows the last dot: Items.Clothes.Female.Hair.Hair_004 needs
        // the skin Hair_004. A piece without one would be worn but not drawn.
        Assert.All(Player.GetDressedList(gender), path => Assert.NotNull(skeleton.FindSkin(path[(path.LastIndexOf('.') + 1)..])));
    }

    [Fact]
    public void WhereAPictureCannotBeWrittenTheOldOneStays()
    {
        File.WriteAllText(new AvatarImageData().Path, "old");
        // Only this one file fails. The event still comes, and the old content shows that the file
        // is not emptied before the new picture is ready.
        Host.Faults.FailNext(new AvatarImageData().Path);
        Assert.True(TakePictures());
        Assert.Equal("old", File.ReadAllText(new AvatarImageData().Path));
    }

    /// <summary>Whoever waits for the pictures goes on without them.</summary>
    [Theory]
    [InlineData("Customization/Female")]
    [InlineData("Skeletons/Female")]
    public void AFigureThatDoesNotComeHoldsNobodyUp(string asset)
    {
        Host.Faults.FailNext(asset);
        Assert.True(TakePictures());
        // The errors are taken without a look at them, since only the end of the wait matters
        // here.
        TakeErrors();
    }

    /// <summary>Nobody is asked twice, but for those who chose before there were figures.</summary>
    [Fact]
    public void OnlyWhoHasNoSkinChoosesAgain()
    {
        Assert.True(PlayerController.Instance.IsAvatarWasChosen());
        // GetDressed hands out the player's own list, so clearing it undresses the player.
        Player.GetDressed(ItemModel.ItemType.AvatarGender).Clear();
        Assert.False(PlayerController.Instance.IsAvatarWasChosen());
    }
}

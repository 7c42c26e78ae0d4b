using Larkmoor.Cottage;
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Models;

namespace Larkmoor.Avatars;

/// <summary>Lays the game's name over the wardrobe's photo.</summary>
public class ScreenshotMakerForAvatarShop : ScreenshotMaker
{
    /// <summary>All that lies over the scene, and the game's name in it.</summary>
    public SceneObject? content, watermark;

    protected static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;

    protected override void Init()
    {
        base.Init();
        (content!.Active, watermark!.Active) = (true, true);
    }
}

/// <summary>Over the photo of a place that was searched: its name, and who has searched it how well.</summary>
public sealed class ScreenShotAdditionalInfo : ScreenshotMakerForAvatarShop
{
    public ScreenshotPlayerInfo? ourPlayerInfo, friendPlayerInfo;
    public UILabel? levelName;

    /// <summary>The player's whole figure.</summary>
    public PictureWidget? avatarTexture;

    protected override void Init()
    {
        base.Init();
        var session = UniversalController.Instance;
        levelName!.Text = session.CurrentLocationModel is { } place ? LocalizationManager.GetLocalizedStringUseID(place.GetFullPath()) : "";
        var (picture, name, points) = (AvatarsController.LoadSmallAvatarTexture(), Player.PlayerName, session.GetCurrentSkillPoints());
        if (picture is null) ourPlayerInfo!.Init(name, points);
        else ourPlayerInfo!.Init(picture, name, points);
        friendPlayerInfo?.SceneObject.Active = false;
        OwnedTexture.Show(avatarTexture!, Player.GetDynamicModelData<AvatarImageData>(AvatarImageShareData.DataTypeName)?.Load());
    }
}

/// <summary>A player's face, name and mastery.</summary>
public sealed class ScreenshotPlayerInfo : MonoBehaviourEx
{
    public PictureWidget? avatar;
    public SceneObject? frame, avatarDefault;
    public UILabel? nameMesh, scoreMesh;
    public StarsWidget? stars;
    public int maxNameLength = 13;

    private int points;

    /// <summary>Shows the stars only now, since they are made after this plate.</summary>
    protected override void WhenStarted() => stars!.ShowStarsForPoints(points);

    public void Init(Texture avatarTexture, string playerName, int scores)
    {
        Init(playerName, scores);
        OwnedTexture.Show(avatar!, avatarTexture);
        avatarDefault?.Active = false;
    }

    public void Init(string playerName, int scores)
    {
        avatar!.SceneObject.Active = false;
        frame!.Active = true;
        avatarDefault?.Active = true;
        points = scores;
        scoreMesh!.Text = scores.ToText();
        nameMesh!.Markup = false;
        nameMesh.Text = Shorten(playerName, maxNameLength);
    }

    public static string Shorten(string name, int most) => name.Length > most ? name[..(most - 2)] + "..." : name;
}

/// <summary>Over the photo of the player's house: whose it is, how fine it is, and its place among all.</summary>
public sealed class ScreenShotInfoForHouse : ScreenshotMakerForAvatarShop
{
    public PictureWidget? avatarTexture, smallAvatarTexture;
    public UILabel? nameMesh, scoreMesh, numMesh;
    public int maxNameLength = 16;

    protected override void Init()
    {
        base.Init();
        OwnedTexture.Show(smallAvatarTexture!, AvatarsController.LoadSmallAvatarTexture());
        nameMesh!.Markup = false;
        nameMesh.Text = ScreenshotPlayerInfo.Shorten(Player.PlayerName, maxNameLength);
        scoreMesh!.Text = Player.Rating.ToText();
        numMesh!.Text = PlayerRoomView.LeaderboardPosition.ToText();
        numMesh.SceneObject.Active = PlayerRoomView.LeaderboardPosition > 0;
        OwnedTexture.Show(avatarTexture!, Player.GetDynamicModelData<AvatarImageData>(AvatarImageShareData.DataTypeName)?.Load());
    }
}

using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Services;
using Larkmoor.Social;

namespace Larkmoor.Avatars;

/// <summary>Hands out the pictures of players to whoever shows them, and publishes the own one.</summary>
public sealed partial class AvatarsController : BaseLogicController
{
    public const string AvatarTag = "avatar", FileExtension = ".jpg";
    private const string DefaultLetters = "ABCDEF";

    /// <summary>Pictures of others are small; whatever is not was made by something else.</summary>
    private const int LargestFile = 256 << 10, LargestSide = 1024;

    private static AvatarsController? instance;

    private readonly List<PlayerAvatar> playerAvatars = [];
    private readonly List<Texture> defaultAvatars;
    private readonly AvatarsCache avatarsCache = new();
    private int cleanupCallID = -1;

    private AvatarsController()
    {
        defaultAvatars = [.. DefaultLetters.Select(static letter => Assets.Load<Texture>($"{LoadableResources.DefaultAvatars}{letter}{Platformer.CurRetinaSuffix}")!)];
        LevelsManager.OnLevelEnding += LevelEnding;
    }

    public static AvatarsController Instance => instance ??= new AvatarsController();
    public static bool IsExists => instance is not null;

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;

    /// <summary>
    /// Brings a player's picture. One that is in memory comes at once; else the result is a handle, and closing it cancels the answer.
    /// </summary>
    /// <param name="target">Shows the picture, which stays in memory as long as that exists or until <see cref="ReleaseAvatarImage"/>.</param>
    public object? GetAvatar(string? playerID, SceneObject? target, Action<Texture?> onAvatarLoaded)
    {
        if (string.IsNullOrEmpty(playerID))
        {
            onAvatarLoaded(null);
            return null;
        }
        var avatar = playerAvatars.Find(known => known.PlayerID == playerID);
        if (avatar is null) playerAvatars.Add(avatar = new PlayerAvatar(playerID, avatarsCache));
        if (avatar.Avatar.Exists)
        {
            onAvatarLoaded(avatar.UseImage(target));
            return null;
        }
        var handle = GlobalHandles.CreateHandle();
        avatar.GetImage(false, (loaded, _) =>
        {
            if (!GlobalHandles.IsHandleActive(handle)) return;
            Guard.Run(() => onAvatarLoaded(loaded.UseImage(target)));
            GlobalHandles.CloseHandle(handle);
        });
        return handle;
    }

    /// <inheritdoc cref="GetAvatar(string?, SceneObject?, Action{Texture?})"/>
    public object? GetAvatar(FriendsController.Friend friend, SceneObject? target, Action<Texture?> onAvatarLoaded) => GetAvatar(friend.ID, target, onAvatarLoaded);

    /// <inheritdoc cref="GetAvatar(string?, SceneObject?, Action{Texture?})"/>
    public object? GetAvatar(TopListsController.LeaderboardPositionInfo row, SceneObject? target, Action<Texture?> onAvatarLoaded) => GetAvatar(row.PlayFabId, target, onAvatarLoaded);

    /// <summary>Lets other players see how the player is dressed, unless they do. Without a connection it happens the next time.</summary>
    public void SaveAvatar()
    {
        if (!Extensions.CheckInternet() || !PlayfabController.Instance.Logged || !AvatarPictures.AreOf(Player) || AvatarPictures.ArePublished(Player) || LoadSmallAvatarTexture() is not { } picture) return;
        var (file, published) = (picture.ToJpeg(), (Player.GetAvatarHash(), PlayfabController.Instance.playFabID));
        picture.DestroyLater();
        PlayfabController.Instance.SetUserData(new() { [AvatarTag] = Pictures.NameOf(file) }, Permission.Public, _ => AzureManager.Instance.SendAvatar(file, sent =>
        {
            if (sent && this == instance && published == (Player.GetAvatarHash(), PlayfabController.Instance.playFabID)) AvatarPictures.NotePublished(Player);
        }),
            static error => Log.Info($"Failed to publish the avatar: {error?.Report}"));
    }

    public void ReleaseAvatarImage(SceneObject host)
    {
        foreach (var avatar in playerAvatars) avatar.ReleaseImage(host);
    }

    /// <summary>Frees unused pictures in the next frame, once, however often it is asked for in this one.</summary>
    public void CleanUpDelayed()
    {
        Tweens.Cancel(cleanupCallID);
        cleanupCallID = Tweens.AfterFrames(null, 1, CleanUp).Id;
    }

    public void CleanUp() => CleanUp(false);

    /// <summary>Frees the pictures that nobody shows any more, or all.</summary>
    public void CleanUp(bool force)
    {
        foreach (var avatar in playerAvatars) avatar.CleanUp(force);
        cleanupCallID = -1;
    }

    /// <summary>The player's face; a new texture that belongs to the caller, or none.</summary>
    public static Texture? LoadMainAvatarTexture() => Player.GetDynamicModelData<AvatarImageData>(AvatarImageData.DataTypeName)?.Load();
    public static Texture? LoadSmallAvatarTexture() => Player.GetDynamicModelData<AvatarImageData>(AvatarImageSmallData.DataTypeName)?.Load();

    /// <summary>Whether it can be the name of a picture. It comes from other players, and becomes part of an address and a path.</summary>
    internal static bool IsHash(string text) => text.Length == 32 && text.All(char.IsAsciiHexDigitLower);

    /// <summary>A picture that somebody else has made; none when it is no picture, or larger than any of the game's.</summary>
    internal static Texture? Decode(byte[] file)
    {
        var picture = new Texture(1, 1, PixelFormat.Rgba32);
        if (file.Length <= LargestFile && picture.LoadPicture(file, LargestSide)) return picture;
        picture.DestroyNow();
        return null;
    }

    protected override void InternalDispose()
    {
        CleanUp(true);
        LevelsManager.OnLevelEnding -= LevelEnding;
        instance = null;
    }

    private void LevelEnding() => CleanUp(true);
}

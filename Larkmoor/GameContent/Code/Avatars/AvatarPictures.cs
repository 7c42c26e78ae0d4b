using Larkmoor.Models;

namespace Larkmoor.Avatars;

/// <summary>Whether the pictures on this device show the player as dressed now.</summary>
public static class AvatarPictures
{
    private const string Key = "AvatarPicturesOf";

    private static readonly (string Key, Type Kind)[] kinds =
    [
        (AvatarImageData.DataTypeName, typeof(AvatarImageData)), (AvatarImageSmallData.DataTypeName, typeof(AvatarImageSmallData)),
        (AvatarImageShareData.DataTypeName, typeof(AvatarImageShareData)), (AvatarImageLevelUpData.DataTypeName, typeof(AvatarImageLevelUpData)),
    ];

    private static GenericDataStorageModel Storage => CurrentGameState.Instance.GenericDataStorage;

    /// <summary>Remembers what the pictures were taken of.</summary>
    public static void Note(PlayerInfoModel player) => Storage[Key] = player.GetAvatarHash();

    public static bool AreOf(PlayerInfoModel player) => Storage.GetData<string>(Key) == player.GetAvatarHash();

    /// <summary>One is missing, or the player has changed clothes since.</summary>
    public static bool AreOutdated(PlayerInfoModel player) =>
        !AreOf(player) || kinds.Any(kind => player.GetDynamicModelData<AvatarImageData>(kind.Key) is not { IsFileExists: true });
}

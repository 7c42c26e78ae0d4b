using Larkmoor.BackEnd;
using Larkmoor.Models;

namespace Larkmoor.Avatars;

/// <summary>Whether the pictures on this device show the player as dressed now.</summary>
public static class AvatarPictures
{
    private const string Key = "AvatarPicturesOf", PublishedKey = "AvatarPublished";

    private static readonly (string Key, Type Kind)[] kinds =
    [
        (AvatarImageData.DataTypeName, typeof(AvatarImageData)), (AvatarImageSmallData.DataTypeName, typeof(AvatarImageSmallData)),
        (AvatarImageShareData.DataTypeName, typeof(AvatarImageShareData)), (AvatarImageLevelUpData.DataTypeName, typeof(AvatarImageLevelUpData)),
    ];

    private static GenericDataStorageModel Storage => CurrentGameState.Instance.GenericDataStorage;

    /// <summary>Remembers what the pictures were taken of. The note stays on the device with them: another player's game may come there.</summary>
    public static void Note(PlayerInfoModel player)
    {
        Preferences.Set(Key, player.GetAvatarHash());
        Preferences.Save();
    }

    public static bool AreOf(PlayerInfoModel player) => Preferences.Get(Key, "") == player.GetAvatarHash();

    /// <summary>Remembers that others see the player so; on another host, or as another player there, it is yet to be done.</summary>
    public static void NotePublished(PlayerInfoModel player) => Storage[PublishedKey] = NameOf(player);

    public static bool ArePublished(PlayerInfoModel player) => Storage.GetData<string>(PublishedKey) == NameOf(player);
    private static string NameOf(PlayerInfoModel player) => $"{player.GetAvatarHash()} {PlayfabController.Instance.playFabID}";

    /// <summary>One is missing, or the player has changed clothes since.</summary>
    public static bool AreOutdated(PlayerInfoModel player) =>
        !AreOf(player) || kinds.Any(kind => player.GetDynamicModelData<AvatarImageData>(kind.Key) is not { IsFileExists: true });
}

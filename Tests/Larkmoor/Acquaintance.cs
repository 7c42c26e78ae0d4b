/*
 * Fills in what a player may lack: an avatar, the state of the name, a gender item and four
 * picture records with their files. An avatar or gender item that is already there stays.
 */
using Larkmoor.Avatars;

namespace Larkmoor.Tests;

/// <summary>A player whom the town knows: neither asked for a name or a face, nor kept waiting for pictures.</summary>
public static class Acquaintance
{
    public static void Make(PlayerInfoModel player)
    {
        if (player.Avatar == PlayerInfoModel.AvatarType.None) player.Avatar = PlayerInfoModel.AvatarType.Female;
        player.PlayerNameState = PlayerInfoModel.PlayerNameStateEnum.Set;
        var worn = player.GetDressed(ItemModel.ItemType.AvatarGender);
        // Built from the avatar, which therefore has to be set first: Female gives
        // Items.Clothes.Genders.Female_Light.
        if (worn.Count == 0) worn.Add($"Items.Clothes.Genders.{player.Avatar}_Light");
        foreach (var (key, record) in (ReadOnlySpan<(string, AvatarImageData)>)[(AvatarImageData.DataTypeName, new()), (AvatarImageSmallData.DataTypeName, new AvatarImageSmallData()),
            (AvatarImageShareData.DataTypeName, new AvatarImageShareData()), (AvatarImageLevelUpData.DataTypeName, new AvatarImageLevelUpData())])
        {
            player.GetSafeDynamicModelData(key, () => record);
            // Writes an empty file where the record finds none, and leaves an existing picture
            // alone.
            if (!record.IsFileExists) File.WriteAllBytes(record.Path, []);
        }
        AvatarPictures.Note(player);
    }
}

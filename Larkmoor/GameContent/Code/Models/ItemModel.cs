/*
 * Describes what items have in common, a sprite and a kind, as static data; special items such as
 * amulets derive from it.
 */
using Newtonsoft.Json;

namespace Larkmoor;

/// <summary>The design of an item.</summary>
public class ItemModel : DataNode
{
    public enum ItemType
    {
        /// <summary>
        /// Numbers are written out, so a kind put in between does not shift the others.
        /// </summary>
        HOTool = 0, Weapon = 1, LocationKey = 2, Collection = 3, Amulets = 4, Other = 5, Energetic = 6, Resources = 7,
        AvatarHair = 8, AvatarHat = 9, AvatarTop = 10, AvatarBottom = 11, AvatarBoots = 12, AvatarAccessory = 13, AvatarGender = 14,
        Potion = 15, ItemPack = 16, MiraclesRequirement = 17, CollectionsCharger = 18, PlayerRoom = 19, ScratchCard = 20, ChatSticker = 21,
    }

    [JsonProperty] public string SpriteCollectionName = "", SpriteName = "";
    [JsonProperty] public ItemType Type = ItemType.Other;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
}

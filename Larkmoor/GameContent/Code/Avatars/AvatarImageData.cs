using Newtonsoft.Json;

namespace Larkmoor.Avatars;

/// <summary>A picture that was taken of the player's figure. It lies on the device, so it can be missing where the save is not.</summary>
[JsonObject(MemberSerialization.OptIn)]
[TypeTag("AvatarPicture")]
public class AvatarImageData
{
    public const string DataTypeName = "AvatarImageData";

    [JsonProperty] public int ImageWidth, ImageHeight;

    public virtual string FileName => "avatar";
    public string Path => $"{App.PersistentFolder}/{FileName}.png";
    public bool IsFileExists => File.Exists(Path);
}

/// <summary>The one for lists and for other players.</summary>
[TypeTag("SmallAvatarPicture")]
public sealed class AvatarImageSmallData : AvatarImageData
{
    public new const string DataTypeName = "AvatarImageSmallData";

    public override string FileName => "avatarSmall";
}

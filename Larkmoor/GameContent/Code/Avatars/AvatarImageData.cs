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

    /// <summary>The picture as a new texture; none when its file is missing or damaged.</summary>
    public Texture? Load()
    {
        if (!IsFileExists) return null;
        var texture = new Texture(ImageWidth, ImageHeight, PixelFormat.Rgba32);
        try
        {
            if (texture.LoadPicture(File.ReadAllBytes(Path))) return texture;
            Log.Info($"Failed to load avatar texture at {Path}: it is no picture");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Info($"Failed to load avatar texture at {Path}: {e.Message}");
        }
        texture.DestroyLater();
        return null;
    }
}

/// <summary>The one for lists and for other players.</summary>
[TypeTag("SmallAvatarPicture")]
public sealed class AvatarImageSmallData : AvatarImageData
{
    public new const string DataTypeName = "AvatarImageSmallData";

    public override string FileName => "avatarSmall";
}

/// <summary>The whole figure, for photos.</summary>
[TypeTag("WholeAvatarPicture")]
public sealed class AvatarImageShareData : AvatarImageData
{
    public new const string DataTypeName = "AvatarImageShareData";

    public override string FileName => "avatarShare";
}

/// <summary>Head and shoulders, for the window that celebrates a new level.</summary>
[TypeTag("LevelUpAvatarPicture")]
public sealed class AvatarImageLevelUpData : AvatarImageData
{
    public new const string DataTypeName = "AvatarImageLevelUpData";

    public override string FileName => "avatarLevelUp";
}

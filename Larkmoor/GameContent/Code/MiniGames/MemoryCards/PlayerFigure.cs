using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.MiniGames.MemoryCards;

/// <summary>The player in a duel, in the clothes of the day.</summary>
public sealed class PlayerFigure : MonoBehaviourEx
{
    public SkeletonFigure? figure;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        var player = PlayerController.Instance.PlayerInfo;
        var gender = player.Avatar == PlayerInfoModel.AvatarType.Male ? PlayerInfoModel.AvatarType.Male : PlayerInfoModel.AvatarType.Female;
        figure!.Data = Assets.Load<SkeletonDataAsset>($"Skeletons/{gender}");
        if (figure.Data?.GetData() is not { } data) return;
        var worn = new Skin("worn");  // players of the first days have chosen no face
        foreach (var name in player.GetDressedList(gender).Select(DataNode.GetDataNodeNameFromPath).Prepend($"{gender}_Light"))
            if (data.FindSkin(name) is { } skin) worn.Add(skin);
        figure.Skeleton.Skin = worn;
    }
}

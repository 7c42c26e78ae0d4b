using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Avatars;

/// <summary>Dresses a figure in what the player has chosen for it. Each piece of clothing is a skin with the name of its item.</summary>
public sealed class CharCustomizator : SceneComponent
{
    /// <summary>Which of the player's figures this is: each has clothes of its own.</summary>
    public PlayerInfoModel.AvatarType type;

    private readonly Skin defaultSkin = new("default");
    private UISkeletonWidget? figure;

    protected override void WhenStarted()
    {
        figure = this.Get<UISkeletonWidget>();
        figure?.Initialize(false);
        UpdateSkin();
    }

    protected override void WhenEnabled() => PlayerController.Instance.PlayerInfo.OnDressedChanged += UpdateSkin;

    protected override void WhenDisabled()
    {
        if (PlayerController.IsExists) PlayerController.Instance.PlayerInfo.OnDressedChanged -= UpdateSkin;
    }

    public void UpdateSkin()
    {
        if (figure?.Skeleton is not { } skeleton) return;
        skeleton.Skin = defaultSkin;
        skeleton.SetSlotsToSetup();
        foreach (var path in PlayerController.Instance.PlayerInfo.GetDressedList(type)) figure.AddSkin(path[(path.LastIndexOf('.') + 1)..]);
        figure.MarkAsChanged();
    }
}

namespace Larkmoor.Prepared;

public sealed partial record PreparedPlayer
{
    /// <summary>Has chosen a figure, and not only whether it is a woman or a man.</summary>
    [Preparation]
    private void WelcomeFigure()
    {
        if (Welcomed) Get<PlayerInfoModel>(PlayerInfoModel.Path).SetDressed(ItemModel.ItemType.AvatarGender, ["Items.Clothes.Genders.Female_Light"], notify: false);
    }
}

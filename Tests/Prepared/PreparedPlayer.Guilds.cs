namespace Larkmoor.Prepared;

/// <content>The inbox opens by itself when there is news.</content>
public sealed partial record PreparedPlayer
{
    public bool HasNews { get; init; }

    [Preparation]
    private void ReadTheNews()
    {
        if (!HasNews) Get<PlayerInfoModel>(PlayerInfoModel.Path).LastNewsTicks = long.MaxValue;
    }
}

using System.Globalization;

namespace Larkmoor;

public sealed class ResourcesPadWindowStarter(bool useButtons) : IWindowStarter
{
    public string GetGroup() => "MainInterface";
    public string GetName() => "ResourcesPad";

    public void SetupModels(ViewController view)
    {
        var pad = (ResourcesPadViewController)view;
        (pad.model, pad.useButtons) = (PlayerController.Instance.PlayerInfo, useButtons);
    }
}

/// <summary>Coins and crystals.</summary>
public sealed class ResourcesPadViewController : LMViewController
{
    private const int PaddedLength = 5;

    public UILabel? coinsLabel, crystalsLabel;

    /// <summary>Their anchors follow the labels.</summary>
    public UISprite? coinsSprite, crystalsSprite;
    public UISprite? coinsIcon, crystalsIcon;
    public Table? table;

    [NotAuthored] public PlayerInfoModel? model;
    [NotAuthored] public bool useButtons;

    public override void Init()
    {
        base.Init();
        if (model is not null)
        {
            model.OnCoinsChanged += ShowCoins;
            model.OnCrystalsChanged += ShowCrystals;
            ShowCoins();
            ShowCrystals();
        }
        table?.Reposition();
    }

    private void ShowCoins() => Write(coinsLabel!, coinsSprite, model!.Coins);
    private void ShowCrystals() => Write(crystalsLabel!, crystalsSprite, model!.Crystals);

    private void Write(UILabel label, UISprite? sprite, int amount)
    {
        label.Text = amount.ToString(CultureInfo.InvariantCulture).PadLeft(PaddedLength);
        sprite?.UpdateAnchors();
        table?.Reposition();
    }

    /// <summary>A pad of its own stays; one that belongs to a window goes with it.</summary>
    public override void CloseSingle()
    {
        if (Parent is not null) base.CloseSingle();
    }

    public override void StartHideAnimation() => AnimateAlpha(1, 0, OnHidden);

    protected override void WhenDestroyed()
    {
        if (model is not null)
        {
            model.OnCoinsChanged -= ShowCoins;
            model.OnCrystalsChanged -= ShowCrystals;
        }
        base.WhenDestroyed();
    }
}

/*
 * Writes the player's coins and crystals into two labels and keeps the layout around them in step.
 * Init subscribes to the model and WhenDestroyed unsubscribes; in between, each change passes
 * through Write.
 */
namespace Larkmoor.Map;

public sealed class ResourcesPadWindowStarter(bool useButtons) : CounterPadStarter("ResourcesPad", useButtons);

/// <summary>Coins and crystals.</summary>
public sealed class ResourcesPadViewController : CounterPadViewController
{
    private const int PaddedLength = 5;

    public UILabel? coinsLabel, crystalsLabel;

    /// <summary>Their anchors follow the labels.</summary>
    public UISprite? coinsSprite, crystalsSprite;
    public UISprite? coinsIcon, crystalsIcon;
    public Table? table;

    public override void Init()
    {
        base.Init();
        if (model is not null)
        {
            model.OnCoinsChanged += ShowCoins;
            model.OnCrystalsChanged += ShowCrystals;
            // The events only tell of later changes, so the present amounts are written here.
            ShowCoins();
            ShowCrystals();
        }
        table?.Reposition();
    }

    private void ShowCoins() => Write(coinsLabel!, coinsSprite, model!.Coins);
    private void ShowCrystals() => Write(crystalsLabel!, crystalsSprite, model!.Crystals);

    private void Write(UILabel label, UISprite? sprite, int amount)
    {
        // A text of "42" gets three spaces in front; one of five characters or more stays as it
        // is, uncut.
        label.Text = amount.ToText().PadLeft(PaddedLength);
        // Anchors and table depend on the label's size, so they follow the new text.
        sprite?.UpdateAnchors();
        table?.Reposition();
    }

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

using Larkmoor.Models;

namespace Larkmoor.Avatars;

/// <summary>What clothes bring: experience, coins, and energy that searches do not cost.</summary>
public sealed class ClothesEffects : MonoBehaviourEx
{
    public UISprite? expSprite, moneySprite, energySprite;
    public UILabel? expLabel, moneyLabel, energyLabel;

    /// <summary>Colours of the labels: for a gain, for a loss, for nothing, and while the power is used up.</summary>
    public Color good, bad, plain, used;

    /// <param name="works">Or its power is used up.</param>
    public void Show(ClothingItemModel piece, bool works)
    {
        SceneObject.Active = piece.HasEffect;
        var twin = works ? "" : "_disable";
        (expSprite!.SpriteName, moneySprite!.SpriteName, energySprite!.SpriteName) = ("exp_Original" + twin, "TrippleCoin" + twin, "Energy_Medium" + twin);
        Show(expSprite, expLabel!, piece.ExpInc, Gain(piece.ExpInc), works);
        Show(moneySprite, moneyLabel!, piece.MoneyInc, Gain(piece.MoneyInc), works);
        Show(energySprite, energyLabel!, piece.EnergyDec, Saving(piece.EnergyDec), works);
        this.Get<Table>()?.Reposition();
    }

    public void ShowTotals(float exp, float money, float energy)
    {
        foreach (var (label, value, text) in (ReadOnlySpan<(UILabel?, float, string)>)[(expLabel, exp, Gain(exp)), (moneyLabel, money, Gain(money)), (energyLabel, energy, Saving(energy))])
            (label!.Text, label.Color) = (text, Percent(value) switch { > 0 => good, 0 => plain, _ => bad });
    }

    /// <summary>Shows one effect of a piece, and hides those that it does not have.</summary>
    private void Show(UISprite icon, UILabel label, float value, string text, bool works)
    {
        icon.Transform.Parent!.SceneObject.Active = value != 0;
        (label.Text, label.Color) = (text, !works ? used : Percent(value) >= 1 ? good : bad);
    }

    public static string Gain(float share) => $"{(Percent(share) >= 1 ? "+" : "")}{Percent(share).ToPercent()}";

    /// <summary>A saving in percent, with a minus, since less is better here.</summary>
    public static string Saving(float share) => Percent(share) switch
    {
        0 => 0.ToPercent(),
        var n => $"{(n < 0 ? "+" : "-")}{Math.Abs(n).ToPercent()}",
    };

    private static int Percent(float share) => (int)Math.Round((decimal)share * 100, MidpointRounding.ToEven);
}

namespace Larkmoor.UI;

/// <summary>What a button's colour says, for one that gets its meaning only while the game runs. The others have it from their style.</summary>
/// <param name="Name">In the names of its sprites: button-NAME-medium.</param>
public sealed record ButtonRank(string Name, Color Outline)
{
    /// <summary>The one thing to do now.</summary>
    public static readonly ButtonRank Leaf = new("leaf", new(30 / 255f, 106 / 255f, 52 / 255f));

    /// <summary>What it takes is gone for good.</summary>
    public static readonly ButtonRank Berry = new("berry", new(142 / 255f, 21 / 255f, 66 / 255f));

    /// <summary>Costs crystals.</summary>
    public static readonly ButtonRank Crystal = new("crystal", new(35 / 255f, 43 / 255f, 120 / 255f));

    public void Show(Button button)
    {
        (button.NormalSprite, button.HoverSprite, button.PressedSprite) = (In(button.NormalSprite), In(button.HoverSprite), In(button.PressedSprite));
        if (button.GetBelow<UILabel>(inactive: true) is not { } label) return;
        label.Effect = TextEffect.Outline;
        button.ColourText(Color.White, Outline);
    }

    private string In(string sprite) => sprite.Split('-') is ["button", _, .. var rest] ? string.Join('-', ["button", Name, .. rest]) : sprite;
}

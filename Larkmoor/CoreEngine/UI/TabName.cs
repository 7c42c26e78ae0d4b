namespace Larkmoor.UI;

/// <summary>What is written on an index tab: white while it has a colour, ink while it is paper.</summary>
public static class TabName
{
    private static readonly Color ink = new(0.263f, 0.149f, 0.31f);

    public static void Show(UILabel label, bool onPaper) => (label.Effect, label.Color) = onPaper ? (TextEffect.None, ink) : (TextEffect.Outline, Color.White);
}

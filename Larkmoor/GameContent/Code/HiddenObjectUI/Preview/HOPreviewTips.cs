using Larkmoor.Models;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The sign of a round's mode, which explains it.</summary>
public class HOPreviewWindowModeButton : TipQuestion, IHovered
{
    /// <summary>The id of what a mode is called.</summary>
    public static string TitleOf(string mode) => $"ID_Text_Mode_{mode}";

    /// <summary>Shows the explanation while the mouse is over the sign, without a click.</summary>
    void IHovered.OnHover(bool over) => OnOver = over;

    /// <param name="nameOfItem">That of the sign's sprite, and the end of its text's id.</param>
    public virtual void Init(string nameOfItem)
    {
        Describe(Prefix + nameOfItem);
        if (UISprite is not { } sign) return;
        if (sign.Atlas?.SpriteNames.Contains(nameOfItem) is false) Log.Warn($"There is no sign for {nameOfItem}.");
        sign.SpriteName = nameOfItem;
    }
}

/// <summary>Explains how well a place is known.</summary>
public class HOPreviewSkillLevelDescription : HOPreviewWindowModeButton
{
    public override void Init(string id) => Describe(id);

    /// <summary>Adds what the next star brings. Where nothing is left to be won, a trophy stands in place of the gift.</summary>
    public void Promise(List<InventoryModel.Item> gifts)
    {
        UISprite?.SpriteName = gifts.Count > 0 ? "gift" : "trophy";
        if (gifts.Count == 0) return;
        var names = gifts.Select(static gift => $"{gift.Count} × {LocalizationManager.GetLocalizedStringUseID(gift.ItemName)}");
        DescriptionLabel?.Text += $"\n[FFD24A]{LocalizationManager.GetLocalizedString("ID_Text_PreviewWindow_NextStar", true)}\n{string.Join(", ", names)}[-]";
    }
}

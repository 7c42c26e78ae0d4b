/*
 * Opens the wardrobe's tutorial in a window that lives as long as the tutorial is shown: hiding
 * the tutorial closes the window.
 */
using Larkmoor.Guilds;

namespace Larkmoor.Avatars;

public sealed class AvatarShopTutorialWindowStarter() : WindowStarter<AvatarShopTutorialViewController>("AvatarShop", "AvatarShopTutorialWindow");

/// <summary>Explains the wardrobe part by part.</summary>
public sealed class AvatarShopTutorialViewController : LMViewController
{
    public GuildsTutorial? tutorial;

    public override void Init()
    {
        base.Init();
        tutorial!.OnHide += Close;
        tutorial.Show(null);
    }

    public override void OnBackButton()
    {
        // Hiding leads to Close through OnHide, so the window is not closed here directly.
        if (tutorial.Exists) tutorial.Hide();
        else base.OnBackButton();
    }
}

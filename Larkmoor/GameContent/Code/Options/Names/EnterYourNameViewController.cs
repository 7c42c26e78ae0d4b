/*
 * Lets a new player settle on a name. Show fills the field with the display name of a logged-in
 * player, or with a generated one if the field would stay empty. Change ties the button to the
 * field's content, and SavePlayerName asks the server for the name before Take stores it and
 * closes the window. Showing and hiding slide the figure and the page together, but only the
 * page's slide reports the end.
 */
using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Options;

public sealed class EnterYourNameWindowStarter() : WindowStarter<EnterYourNameViewController>("PlayerName", "EnterYourNameWindow");

/// <summary>A new player's name. The figure comes in from the left, the page from the right, and a name that is free stands on it.</summary>
public sealed class EnterYourNameViewController : LMViewController
{
    private const float Quick = 0.75f;

    public AvatarChooser? avatarChoser;
    public TextInput? Input;
    public Button? OKButton;
    public UIWidget? npcPanel, screenSize;

    private Vector3 mainWindowOrgPos;

    private static PlayfabController BackEnd => PlayfabController.Instance;
    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    private float HalfScreen => screenSize!.Width / 2f;
    /// <summary>
    /// Just past the right edge for a page centred on its position: on a screen 1280 wide, a page
    /// 600 wide stands at 640 + 300 = 940, so its left side is at 640.
    /// </summary>
    private float Outside => HalfScreen + mainWindow!.Width / 2f;

    public override void Show()
    {
        base.Show();
        if (!realShow) return;
        avatarChoser!.UpdateAvatar();
        NameField.Prepare(Input!, BackEnd.Logged ? BackEnd.DisplayName : "", Change);
        // Covers both a player who is not logged in and one whose display name is still empty.
        if (Input!.Text.Length == 0) SetNewRandomNickname();
        Analytics.SendEvent("EnterName");
    }

    public void SetNewRandomNickname()
    {
        Analytics.SendEvent("EnterName:Generate");
        InputHelper.ShowActivityView(this);
        // The first callback gets a name already claimed on the server. If none could be claimed,
        // another is made locally, unclaimed until SavePlayerName sends it.
        PlayerNameGenerator.GenerateName(Propose, () => Propose(PlayerNameGenerator.GenerateName()));

        void Propose(string name)
        {
            InputHelper.HideActivityView(this);
            // The answer may come after the window and its field are gone.
            if (Input.Exists) Input.Text = name;
        }
    }

    public void Change() => OKButton!.Enabled = NameField.Clean(Input!);

    public void SavePlayerName()
    {
        if (!NameField.Clean(Input!) || NameField.Refuse(Input!, this)) return;
        var name = Input!.Text.Trim();
        InputHelper.ShowActivityView(this);
        BackEnd.SetUserDisplayName(name, _ => Take(name), _ =>
        {
            InputHelper.HideActivityView(this);
            MessageBox.ShowMessageBox(this, "ID_Text_PlayerName_AlreadyExists");
            Analytics.SendEvent("EnterName:Exists");
        }, () => Take(name));  // without an answer the next login makes it the player's
    }

    private void Take(string name)
    {
        InputHelper.HideActivityView(this);
        if (!this.Exists) return;
        (Player.PlayerNameState, Player.PlayerName) = (PlayerInfoModel.PlayerNameStateEnum.Set, name);
        InstancesManager.SaveSoon();
        Close();
        Analytics.SendEvent("EnterName:Choosed");
    }

    public override void ShowAnimation()
    {
        // Read before Slide moves the page, because this is where the page has to come to rest.
        mainWindowOrgPos = mainWindow!.Transform.LocalPosition;
        AnimateAlpha(Faded, 1, null);
        Slide(npcPanel!, -HalfScreen, 0, null);
        Slide(mainWindow, Outside, mainWindowOrgPos.X, OnShown);
    }

    public override void HideAnimation()
    {
        AnimateAlpha(1, Faded, null);
        // Both slides start from where the panels stand now, so hiding in the middle of the
        // entrance makes no jump.
        Slide(npcPanel!, npcPanel!.Transform.LocalPosition.X, -HalfScreen, null);
        Slide(mainWindow!, mainWindow!.Transform.LocalPosition.X, Outside, OnHidden);
    }

    private void Slide(UIWidget panel, float from, float to, Action? callback)
    {
        var place = panel.Transform.LocalPosition;
        panel.Transform.LocalPosition = place with { X = from };
        Animate(Tweens.MoveLocal(panel.SceneObject, place with { X = to }, ShowTime * Quick).Ease(Easing.InQuart), callback);
    }

    protected override void WhenDestroyed()
    {
        PlayerNameGenerator.CleanUp();
        base.WhenDestroyed();
    }
}

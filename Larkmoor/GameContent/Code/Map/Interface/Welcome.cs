using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

public sealed class AvatarSelectorWindowStarter(PlayerInfoModel player) : IWindowStarter
{
    public string GetGroup() => "Avatar";
    public string GetName() => "AvatarSelectorWindow";
    public void SetupModels(ViewController view) => ((AvatarSelectorViewController)view).Model = player;
}

/// <summary>A new player chooses who to be.</summary>
/// <remarks>Stand-in: two portraits in place of figures.</remarks>
public sealed class AvatarSelectorViewController : LMViewController
{
    [NotAuthored] public PlayerInfoModel? Model;

    public void OnFemaleClick() => Choose(PlayerInfoModel.AvatarType.Female);
    public void OnMaleClick() => Choose(PlayerInfoModel.AvatarType.Male);

    private void Choose(PlayerInfoModel.AvatarType avatar)
    {
        Model!.Avatar = avatar;
        MainInterfaceViewController.Instance?.OnModelAvatarChanged();
        InstancesManager.SaveSoon();
        Close();
    }
}

public sealed class EnterYourNameWindowStarter : IWindowStarter
{
    public string GetGroup() => "PlayerName";
    public string GetName() => "EnterYourNameWindow";
    public void SetupModels(ViewController view) { }
}

/// <summary>What the player wants to be called. A suggestion stands in the field.</summary>
public sealed class EnterYourNameViewController : LMViewController
{
    private const int Longest = 20;

    public TextInput? Input;
    public Button? OKButton;
    public UISprite? portrait;

    private static PlayerController Player => PlayerController.Instance;

    public override void Init()
    {
        base.Init();
        portrait!.SpriteName = AvatarPortraits.Of(Player.PlayerInfo);
        Input!.CharacterLimit = Longest;
        if (Player.IsDisplayNameWasChosen()) Input.Text = Player.PlayerInfo.PlayerName;
        else SetNewRandomNickname();
    }

    public void SetNewRandomNickname() =>
        Input!.Text = Randomizer.GetRandomElement(LocalizationManager.GetLocalizedString("ID_Text_Name_Suggestions", true).Split(", ")) ?? "";

    public void Change() => OKButton!.Enabled = !string.IsNullOrWhiteSpace(Input!.Text);

    public void SavePlayerName()
    {
        if (string.IsNullOrWhiteSpace(Input!.Text)) return;
        Player.PlayerInfo.PlayerName = Input.Text.Trim();
        Player.PlayerInfo.PlayerNameState = PlayerInfoModel.PlayerNameStateEnum.Set;
        InstancesManager.SaveSoon();
        Close();
    }
}

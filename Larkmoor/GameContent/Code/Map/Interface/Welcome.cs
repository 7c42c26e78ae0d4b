/*
 * Lets the player choose a name: Init offers the present one or a random suggestion, Change guards
 * the button, and SavePlayerName stores the result and closes the window.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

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

    private static PlayerController Player => PlayerController.Instance;

    public override void Init()
    {
        base.Init();
        Input!.CharacterLimit = Longest;
        if (Player.IsDisplayNameWasChosen()) Input.Text = Player.PlayerInfo.PlayerName;
        else SetNewRandomNickname();
    }

    /// <summary>
    /// The localized text is cut at a comma with a space: "Ann, Bo" offers two names, "Ann,Bo" just
    /// one. Without any element the field becomes empty.
    /// </summary>
    public void SetNewRandomNickname() =>
        Input!.Text = Randomizer.GetRandomElement(LocalizationManager.GetLocalizedString("ID_Text_Name_Suggestions", true).Split(", ")) ?? "";

    public void Change() => OKButton!.Enabled = !string.IsNullOrWhiteSpace(Input!.Text);

    public void SavePlayerName()
    {
        // Checks for itself and does not rely on the button, so blanks are not stored and the
        // window stays open.
        if (string.IsNullOrWhiteSpace(Input!.Text)) return;
        // The spaces around a name are dropped: " Ann " is stored as "Ann".
        Player.PlayerInfo.PlayerName = Input.Text.Trim();
        Player.PlayerInfo.PlayerNameState = PlayerInfoModel.PlayerNameStateEnum.Set;
        InstancesManager.SaveSoon();
        Close();
    }
}

/*
 * Sells a change of name for crystals. Init makes the change a shop item with a price from the
 * game settings, and Show puts the present name into the field. SavePlayerName then checks in
 * order that the name is usable, that the crystals suffice and that the server accepts it. Pay
 * comes last: once the purchase succeeds it writes the name to the player's model, saves and
 * closes.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Options;

public sealed class PlayerNameWindowStarter() : WindowStarter<PlayerNameViewController>("PlayerName", "PlayerNameWindow");

/// <summary>Another name for crystals. They are taken once the name is the player's: a taken name, or a sudden end, costs nothing.</summary>
public sealed class PlayerNameViewController : LMViewController
{
    public TextInput? Input;
    public Button? OKButton;
    public UILabel? price;
    public Table? table;

    private ShopModel.ShopItem changeNameItem = null!;
    private PlayerInfoModel player = null!;

    private static PlayfabController BackEnd => PlayfabController.Instance;

    public override void Init()
    {
        base.Init();
        var cost = CurrentGameState.Instance.GetModel<GameSettingsModel>(GameSettingsModel.Path)!.PlayerNameChangeCrystalsPrice;
        changeNameItem = new ShopModel.ShopItem("ChangePlayerName", 1, cost, ItemModel.PriceType.Crystals);
        price!.Text = changeNameItem.GetRealPrice().ToText();
        table!.Reposition();
        // Hidden until Show fills the field, where Prepare runs Change for the first time.
        OKButton!.SceneObject.Active = false;
    }

    public override void Show()
    {
        base.Show();
        if (!realShow) return;
        player = PlayerController.Instance.PlayerInfo;
        NameField.Prepare(Input!, player.PlayerName, Change);
    }

    public void Change() => OKButton!.SceneObject.Active = NameField.Clean(Input!);

    public void SavePlayerName()
    {
        if (!NameField.Clean(Input!) || NameField.Refuse(Input!, this)) return;
        // Checked before the server is asked, so that a player short of crystals does not claim a
        // name.
        if (!PlayerController.Instance.IsEnoughMoney(changeNameItem))
        {
            Flourish.Refuse(OKButton!.SceneObject);
            return;
        }
        // The old name is read before the request, as Pay needs it to undo the claim.
        var (name, before) = (Input!.Text.Trim(), BackEnd.DisplayName);
        if (!BackEnd.Logged)
        {
            // Null because nothing was claimed on the server that would have to be given back.
            Pay(name, null);
            return;
        }
        InputHelper.ShowActivityView(this);
        BackEnd.SetUserDisplayName(name, _ =>
        {
            InputHelper.HideActivityView(this);
            if (this.Exists) Pay(name, before);
        }, _ =>
        {
            InputHelper.HideActivityView(this);
            MessageBox.ShowMessageBox(this, "ID_Text_PlayerName_AlreadyExists");
        }, () =>
        {
            InputHelper.HideActivityView(this);
            MessageBox.ShowMessageBox(this, "ID_Text_Request_Failed");
        });
    }

    /// <param name="before">The name to go back to if it cannot be paid after all.</param>
    private void Pay(string name, string? before) => PlayerController.Instance.BuyItem(changeNameItem, paid =>
    {
        if (!paid)
        {
            // The claim came before the purchase, so a failed purchase sets the old name again and
            // ignores the answer. The window stays open.
            if (before is { Length: > 0 }) BackEnd.SetUserDisplayName(before, null, null);
            return;
        }
        player.PlayerName = name;
        InstancesManager.SaveSoon();
        Close();
    }, this, 1);

    protected override void WhenDestroyed()
    {
        PlayerNameGenerator.CleanUp();
        base.WhenDestroyed();
    }
}

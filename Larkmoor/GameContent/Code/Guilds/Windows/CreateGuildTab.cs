/*
 * Fills in and saves a guild's name, description, emblem, language and entry rule. InitForCreate
 * or InitForEdit has to run first: both go through Fill and set isEdit, on which the later steps
 * branch. Save looks at the crystals and then has TrySetGuildName ask whether the name is free,
 * unless an edit left it unchanged; Write sends the form, and OnWritten books the count and the
 * price. UpdatePrice keeps chargeOnSave and the look of the save button in step with the typed
 * name.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Locale = Larkmoor.UI.LocalizationManager.Locale;

namespace Larkmoor.Guilds;

/// <summary>Name, words and emblem of a guild, new or the player's own.</summary>
public sealed class CreateGuildTab : MonoBehaviourEx
{
    /// <summary>
    /// Bounds the candidate for a new guild, its number included. An edited name is not cut by it.
    /// </summary>
    private const int LongestName = 30;

    /// <summary>The languages that a guild can have.</summary>
    internal static readonly Locale[] Languages = [Locale.English, Locale.Russian, Locale.French, Locale.German, Locale.Spanish, Locale.Chinese, Locale.Japanese];

    public GuildEmblem? emblem;
    public TextInput? nameInput, descriptionInput;
    public Toggle? inviteOnly;
    public UILabel? languageLabel, priceLabel;
    public SceneObject? languageButtons, saveLabel, saveLabelWithPrice;
    public Button? saveButton;

    /// <summary>
    /// nameTry is the number behind a new guild's name, with 0 for none; curLangNum is an index
    /// into Languages.
    /// </summary>
    private int nameTry, curLangNum;
    /// <summary>
    /// chargeOnSave is set by UpdatePrice and read by Save and OnWritten. proposing is true while
    /// the code itself writes the name.
    /// </summary>
    private bool isEdit, chargeOnSave, proposing;
    /// <summary>
    /// The name without its number, from which each further try is built.
    /// </summary>
    private string displayName = "";

    private static GuildsController Guilds => GuildsController.Instance;
    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    private static int Price => GameController.Instance.GameSettings!.GuildRenamePrice;
    private GuildView Book => this.GetUpwards<GuildView>()!;

    /// <summary>Proposes a free name and an emblem.</summary>
    public void InitForCreate()
    {
        var server = PlayfabController.Instance;
        Fill(edit: false, $"{InstancesManager.LocalizationManager?.CurLocalization?.Language}", "", closed: false);
        emblem!.GenerateRandom();
        nameTry = 0;
        displayName = server.DisplayName.Length == 0 ? server.playFabID : server.DisplayName;
        // Shown before the name check, whose answers hide it again.
        InputHelper.ShowActivityView(this);
        TrySetGuildName(save: false);
    }

    public void InitForEdit()
    {
        // Needs a current guild; there is no branch for a player without one.
        var guild = Guilds.CurrentGuildData!;
        Fill(edit: true, guild.Language, guild.Description, guild.IsInviteOnly);
        guild.ShowEmblem(emblem!);
        Propose(displayName = guild.GroupName);
        // Fill reckoned the price before the guild's name was in the input, and Propose keeps
        // OnNameChange from doing so, hence this second call.
        UpdatePrice();
    }

    private void Fill(bool edit, string language, string description, bool closed)
    {
        isEdit = edit;
        // A language that is not in the list gives -1, which becomes 0, English.
        curLangNum = Math.Max(Array.FindIndex(Languages, known => $"{known}" == language), 0);
        languageButtons!.Active = !edit;  // a guild keeps its language
        ShowLanguage();
        descriptionInput!.Text = description;
        inviteOnly!.Value = closed;
        priceLabel!.Text = Price.ToText();
        UpdatePrice();
    }

    private void UpdatePrice()
    {
        // An edit costs something when the name differs from the current one. A new guild is free
        // while GuildsCreatedCount is 0 and costs the price from 1 on.
        chargeOnSave = isEdit ? nameInput!.Text != Guilds.CurrentGuildName : Player.GuildsCreatedCount > 0;
        (saveLabel!.Active, saveLabelWithPrice!.Active) = (!chargeOnSave, chargeOnSave);
        (chargeOnSave ? ButtonRank.Crystal : ButtonRank.Leaf).Show(saveButton!);
    }

    private void Propose(string name)
    {
        // Keeps an OnNameChange raised by this assignment from taking a numbered name as the new
        // base and setting nameTry back to 0.
        proposing = true;
        nameInput!.Text = name;
        proposing = false;
    }

    /// <summary>Asks whether the guild's name is free. A new guild gets a number behind its name until it is.</summary>
    private void TrySetGuildName(bool save)
    {
        var number = nameTry > 0 ? nameTry.ToText() : "";
        // With nameTry 12 and a displayName of 35 characters, the first 28 are kept and "12"
        // follows, 30 in all.
        var candidate = isEdit ? nameInput!.Text : displayName[..Math.Min(displayName.Length, LongestName - number.Length)] + number;
        Propose(candidate);
        Guilds.CheckGuildName(candidate, free =>
        {
            if (!this.Exists) return;
            if (!free && !isEdit)
            {
                nameTry++;
                // save is passed on, so a new guild whose name is taken is written under the first
                // free one: Oak, then Oak1, then Oak2.
                TrySetGuildName(save);
                return;
            }
            InputHelper.HideActivityView(this);
            if (!free) MessageBox.ShowMessageBox(Book, "ID_Text_Message_GuildNameExists");
            else if (save) Write();
        }, () =>
        {
            InputHelper.HideActivityView(this);
            // A failed check is told only when the player was saving; the check on opening fails
            // silently.
            if (save && this.Exists) MessageBox.ShowMessageBox(Book, "ID_Text_GuildWindow_WrongName");
        });
    }

    public void OnNameChange()
    {
        if (proposing) return;
        // Keeps the name on one line: "a\r\nb" becomes "a b", and a lone carriage return is
        // dropped.
        var name = nameInput!.Text.Replace("\r\n", " ").Replace('\n', ' ').Replace("\r", "");
        if (name != nameInput.Text) Propose(name);
        (displayName, nameTry) = (name, 0);
        UpdatePrice();
    }

    public void NextLanguage() => Step(1);
    /// <summary>
    /// Goes one back without a negative remainder: with 7 languages, from 0 it is (0 + 6) % 7 = 6.
    /// </summary>
    public void PrevLanguage() => Step(Languages.Length - 1);

    private void Step(int by)
    {
        curLangNum = (curLangNum + by) % Languages.Length;
        ShowLanguage();
    }

    private void ShowLanguage() => languageLabel!.Text = LocalizationManager.GetLocalizedLanguage(Languages[curLangNum]);

    public void Save()
    {
        if (chargeOnSave && Player.Crystals < Price)
        {
            MessageBox.ShowMessageBox(Book, "ID_Text_GuildWindow_TooFewCrystals");
            return;
        }
        // An unchanged name is held by this very guild, so it is not checked for being free.
        if (isEdit && nameInput!.Text == Guilds.CurrentGuildName) Write();
        else
        {
            InputHelper.ShowActivityView(this);
            TrySetGuildName(save: true);
        }
    }

    private void Write()
    {
        // Needed on both ways here: the name check has just hidden the view, and an unchanged name
        // never showed it.
        InputHelper.ShowActivityView(this);
        var (name, about, picture, closed) = (nameInput!.Text, descriptionInput!.Text, emblem!.SaveToJson(), inviteOnly!.Value);
        if (isEdit) Guilds.EditGuild(name, about, picture, closed, _ => OnWritten(), OnFail);
        else Guilds.CreateGuild(name, about, picture, $"{Languages[curLangNum]}", closed, _ => OnWritten(), OnFail);

        void OnFail(string error)
        {
            InputHelper.HideActivityView(this);
            // Whoever was let in elsewhere, or dismissed, finds the book turned.
            if (!this.Exists || !SceneObject.ActiveInScene) return;
            // Whoever lost the leadership while editing is told so and leaves the form; after
            // other failures it stays open for another try.
            var isOver = isEdit && !Guilds.IsLeader;
            MessageBox.ShowMessageBox(Book, isOver ? "ID_Text_Guild_NotHead" : "ID_Text_GuildWindow_WrongName");
            if (isOver) Cancel();
        }
    }

    private void OnWritten()
    {
        InputHelper.HideActivityView(this);
        // Booked once the guild is accepted, even if the form is gone by then. Raising the count
        // does not alter chargeOnSave, which keeps its value from the last UpdatePrice.
        if (!isEdit) Player.GuildsCreatedCount++;
        if (chargeOnSave) Player.Crystals -= Price;
        InstancesManager.SaveSoon();
        if (isEdit && this.Exists) Cancel();  // to a new guild the book turns by itself
    }

    public void Cancel()
    {
        SceneObject.Active = false;
        Book.ShowInitialTab();
    }
}

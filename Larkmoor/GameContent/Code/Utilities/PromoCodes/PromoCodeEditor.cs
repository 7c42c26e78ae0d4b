/*
 * Lets a moderator name a promo code, set its limits and end date, collect what it gives and send
 * it. The chooser supplies a data node, AddItemClick turns it into an entry of the items list, and
 * each PromoCodeEditorItem row edits its entry in place. Amounts that cannot be read are
 * remembered in the editor, because SendClick checks entries and not rows. NewClick brings the
 * form back to its starting state and also sets it up the first time.
 */
using System.Globalization;
using Larkmoor.BackEnd;
using Larkmoor.Models;

namespace Larkmoor.Utilities;

/// <summary>Puts a promo code together out of the town's data and hands it to the host, which takes it from moderators only.</summary>
public sealed class PromoCodeEditor : CheatPanel
{
    /// <summary>
    /// Stand where a data path would, for things that are no node of the town's data.
    /// </summary>
    public const string SaveAddress = "#save#", LevelAddress = "#level#";
    private const float NoteSeconds = 2, FadeSeconds = 1, PauseSeconds = 0.5f;

    public TextInput? NameInput, CountInput, PersonalCountInput, ExpDateInput;
    public RowList? itemsContainer;
    public PromoCodeEditorChooseItemWidget? chooseItemWidget;
    public UILabel? SuccessSendPopup;
    public Button? ButtonSend;

    /// <summary>What the code will give: path and count, of a level its number.</summary>
    private readonly List<PromoCodeProcessor.PromoCodeItem> items = [];

    /// <summary>The things whose typed amount is no number.</summary>
    private readonly HashSet<PromoCodeProcessor.PromoCodeItem> unreadable = [];
    private PromoCodeProcessor? azureProcessor;

    protected override void WhenStarted()
    {
        azureProcessor = new();
        itemsContainer!.RowShown += (row, index) => row.Get<PromoCodeEditorItem>()!.Init(this, items[index]);
        NewClick();
    }

    public void NewClick()
    {
        NameInput!.Text = "";
        (CountInput!.Text, PersonalCountInput!.Text) = ("1", "1");
        // Written with the same Dates format that SendClick reads by, so the untouched default can
        // be parsed.
        ExpDateInput!.Text = TimeService.CurSystemTimeDT.AddDays(7).ToString("G", PromoCodeProcessor.Dates);
        items.Clear();
        itemsContainer!.Count = 0;
        chooseItemWidget!.Init();
        SuccessSendPopup!.SceneObject.Active = false;
    }

    public void AddItemClick()
    {
        // Only a node without children can be given; a branch, or no choice at all, is passed
        // over.
        if (chooseItemWidget!.CurrentNode is not { NestedData.Count: 0 } node) return;
        // The two special nodes are made by the chooser outside the data tree, so their bare name
        // serves as the path. Adding a thing twice makes two entries.
        items.Add(new() { ItemPath = node.Name is LevelAddress or SaveAddress ? node.Name : node.GetFullPath(), Count = 1 });
        ShowItems();
    }

    public void RemoveItemClick(PromoCodeProcessor.PromoCodeItem item)
    {
        items.Remove(item);
        ShowItems();
    }

    private void ShowItems()
    {
        // Going through 0 has the rows filled anew: after a removal the same index can mean
        // another thing.
        itemsContainer!.Count = 0;
        itemsContainer.Count = items.Count;
    }

    /// <summary>Sends the code, or marks the fields that cannot be read and sends nothing.</summary>
    public void SendClick()
    {
        var isDate = DateTime.TryParse(ExpDateInput!.Text, PromoCodeProcessor.Dates, out var end);
        var (count, personal, name) = (Number(CountInput!), Number(PersonalCountInput!), NameInput!.Text);
        // The single & runs every Mark, so all bad fields are coloured at once; && would stop at
        // the first.
        var isFine = Mark(ExpDateInput, isDate) & Mark(CountInput!, count > 0) & Mark(PersonalCountInput!, personal > 0) & Mark(NameInput, PromoCodeProcessor.IsCode(name));
        if (!isFine || items.Count == 0 || items.Exists(unreadable.Contains)) return;
        ExpDateInput.Text = end.ToString("G", PromoCodeProcessor.Dates);
        Log.Info($"## Send [{name}] x{count} x{personal}");
        foreach (var item in items) Log.Info($"# item [{item.ItemPath}] x{item.Count}");
        // Off until the host has answered and half a second has passed, whether it took the code
        // or not, so one click cannot send twice.
        ButtonSend!.Enabled = false;
        azureProcessor!.Send(name, new() { Count = count, PersonalCount = personal, ExpDate = end, Items = [.. items] }, sent =>
        {
            // The answer may come after the panel is gone, when there is no label or button left
            // to change.
            if (!this.Exists) return;
            Say(sent ? "The code is on the host." : "The host refuses: are you a moderator?");
            Tweens.AfterSeconds(SceneObject, PauseSeconds, () => ButtonSend.Enabled = true);
        });
    }

    /// <summary>
    /// Unreadable text becomes 0, which SendClick refuses along with negative numbers: "2.5" gives
    /// 0, "12" gives 12.
    /// </summary>
    private static int Number(TextInput input) => int.TryParse(input.Text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>Rows come and go as the list is scrolled; what they could not read stays known.</summary>
    internal void MarkCount(PromoCodeProcessor.PromoCodeItem item, TextInput input, bool isNumber)
    {
        if (Mark(input, isNumber)) unreadable.Remove(item);
        else unreadable.Add(item);
    }

    private static bool Mark(TextInput input, bool isFine)
    {
        input.Get<UISprite>()!.Color = isFine ? Color.White : new Color(1, 0.6f, 0.6f, 1);
        return isFine;
    }

    private void Say(string text)
    {
        var popup = SuccessSendPopup!;
        // Without this, the fade of an earlier note would go on and hide the new one. A note
        // stands for 2 seconds, fades for 1 and is then switched off.
        Tweens.Cancel(popup.SceneObject);
        (popup.Text, popup.Alpha, popup.SceneObject.Active) = (text, 1, true);
        Tweens.Alpha(popup, 0, FadeSeconds).DelaySeconds(NoteSeconds).OnDone(() => popup.SceneObject.Active = false);
    }

    /// <summary>A thing's name as players read it, where it has one.</summary>
    public static string NameOf(DataNode node) => LocalizationManager.GetLocalizedString(node.GetDefaultLocalizationID(), true) is { Length: > 0 } name && !name.StartsWith("ID_", StringComparison.Ordinal) ? name : node.Name;

    public static void Show(UISprite icon, DataNode? node)
    {
        // Only items and NPCs have a picture; for other nodes, and for null, the icon is hidden.
        icon.SceneObject.Active = node is ItemModel or NPCModel;
        if (node is ItemModel item) (icon.Atlas, icon.SpriteName) = (item.Atlas, item.SpriteName);
        else if (node is NPCModel somebody) (icon.Atlas, icon.SpriteName) = (Assets.Load<SpriteCollection>("Atlases/faces"), somebody.Name);
    }

    public void OnCloseClick() => DeveloperOverlay.Toggle("PromoCodes");
}

/// <summary>One thing that a code gives.</summary>
public sealed class PromoCodeEditorItem : MonoBehaviourEx
{
    public UILabel? ItemName;
    public UISprite? ItemIcon;
    public TextInput? ItemCountInput;

    private PromoCodeEditor? editor;
    private PromoCodeProcessor.PromoCodeItem? item;

    public void Init(PromoCodeEditor of, PromoCodeProcessor.PromoCodeItem shown)
    {
        (editor, item) = (of, shown);
        var node = CurrentGameState.Instance.GetModel<DataNode>(shown.ItemPath);
        // The special paths have no node, so the path itself is shown.
        ItemName!.Text = node is null ? shown.ItemPath : PromoCodeEditor.NameOf(node);
        PromoCodeEditor.Show(ItemIcon!, node);
        ItemCountInput!.Text = shown.SaveName ?? shown.Count.ToString(CultureInfo.InvariantCulture);
    }

    public void OnCountChanged()
    {
        // For a saved game the field holds a name, so any text will do and it never blocks
        // sending.
        if (item is { ItemPath: PromoCodeEditor.SaveAddress }) item.SaveName = ItemCountInput!.Text;
        else if (item is not null)
        {
            var isNumber = int.TryParse(ItemCountInput!.Text, CultureInfo.InvariantCulture, out var count);
            // Unreadable text leaves the last good count in place; MarkCount then keeps the entry
            // from being sent until a number is typed.
            if (isNumber) item.Count = count;
            editor!.MarkCount(item, ItemCountInput, isNumber);
        }
    }

    public void OnRemoveClick() => editor!.RemoveItemClick(item!);
}

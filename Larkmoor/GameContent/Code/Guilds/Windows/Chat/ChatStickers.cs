using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Guilds;

/// <summary>A tray of stickers.</summary>
public sealed class ChatStickersPanel : MonoBehaviourEx
{
    public ChatSticker? chatStickerTemplate;
    public Grid? grid;

    private readonly List<ChatSticker> chatStickers = [];
    private Action<ChatStickerModel>? choose;

    public void Init()
    {
        if (chatStickers.Count > 0) return;
        foreach (var model in CurrentGameState.Instance.GetAllModelsInGroup<ChatStickerModel>(ChatStickerModel.Path).Where(static model => model.Visible))
        {
            var sticker = SceneObject.Copy(chatStickerTemplate!.SceneObject, grid!.SceneObject).Get<ChatSticker>()!;
            sticker.Init(model, chosen => choose?.Invoke(chosen));
            chatStickers.Add(sticker);
        }
        chatStickerTemplate!.SceneObject.Active = false;
        grid!.Reposition();
    }

    public void Show(Action<ChatStickerModel> onStickerChoose)
    {
        choose = onStickerChoose;
        SceneObject.Active = true;
        foreach (var sticker in chatStickers) sticker.InitBoughtState();
    }

    public void Hide()
    {
        choose = null;
        SceneObject.Active = false;
    }
}

/// <summary>A sticker, and how many of it the player has. Without any it leads to its card.</summary>
public sealed class ChatSticker : MonoBehaviourEx, IItemInfoBuy
{
    private static readonly Color missing = new(0.6f, 0.6f, 0.6f, 0.5f);

    public UISprite? sprite;
    public UILabel? countLabel;

    private ChatStickerModel? chatStickerModel;
    private Action<ChatStickerModel>? choose;

    private int Count => PlayerController.Instance.CountOf(chatStickerModel!.GetFullPath());

    public void Init(ChatStickerModel model, Action<ChatStickerModel> onChoose)
    {
        (chatStickerModel, choose) = (model, onChoose);
        (sprite!.Atlas, sprite.SpriteName) = (model.Atlas, model.SpriteName);
        InitBoughtState();
    }

    public void InitBoughtState()
    {
        sprite!.Color = Count > 0 ? Color.White : missing;
        countLabel!.Text = $"x{Count.ToText()}";
    }

    public void OnChooseClick()
    {
        if (Count > 0) choose?.Invoke(chatStickerModel!);
        else InstancesManager.WindowsManager.CreateWindow(new ItemInfoWindowStarter(chatStickerModel!, this, null, 1))?.View?.Show();
    }

    public void BuyItem(ItemModel item) => InitBoughtState();
}

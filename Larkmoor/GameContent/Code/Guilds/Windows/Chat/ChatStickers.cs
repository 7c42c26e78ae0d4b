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

/// <summary>A sticker, and how many of it the player has. Without any it is grey and leads to its card.</summary>
public sealed class ChatSticker : MonoBehaviourEx, IItemInfoBuy
{
    private static readonly Color missing = new(1, 1, 1, 0.6f);

    /// <summary>The grey version of each material, for all stickers that are drawn with it.</summary>
    private static readonly Dictionary<Material, Material> materials = [];

    public UISprite? sprite;
    public ControlPrefabLinker? controlPrefabLinker;
    public UILabel? countLabel;

    private ChatStickerModel? chatStickerModel;
    private Action<ChatStickerModel>? choose;

    private int Count => PlayerController.Instance.CountOf(chatStickerModel!.GetFullPath());

    public void Init(ChatStickerModel model, Action<ChatStickerModel> onChoose)
    {
        (chatStickerModel, choose) = (model, onChoose);
        sprite!.SceneObject.Active = controlPrefabLinker!.Show(model) is null;
        (sprite.Atlas, sprite.SpriteName) = (model.Atlas, model.SpriteName);
        InitBoughtState();
    }

    public void InitBoughtState()
    {
        var moving = controlPrefabLinker!.LoadedControl;
        var picture = moving ?? sprite!;
        picture.Material = null;
        if (Count == 0 && picture.Material is { } plain)
        {
            if (!materials.TryGetValue(plain, out var gray) || !gray.Exists) materials[plain] = gray = new Material(plain) { Shader = Shader.Find("Grey")! };
            picture.Material = gray;
        }
        picture.Color = Count > 0 || moving is not null ? Color.White : missing;  // the parts of a moving one would show through each other
        countLabel!.Text = Count.ToTimes();
    }

    public void OnChooseClick()
    {
        if (Count > 0) choose?.Invoke(chatStickerModel!);
        else InstancesManager.WindowsManager.CreateWindow(new ItemInfoWindowStarter(chatStickerModel!, this, null, 1))?.View?.Show();
    }

    public void BuyItem(ItemModel item) => InitBoughtState();

    protected override void WhenDestroyed()
    {
        foreach (var gray in materials.Values) gray.DestroyNow();
        materials.Clear();
        base.WhenDestroyed();
    }
}

internal static class MovingStickers
{
    /// <summary>Shows a sticker that moves; none when it stands still, or when this version of the game has it as a picture only.</summary>
    internal static UIWidget? Show(this ControlPrefabLinker holder, ChatStickerModel sticker)
    {
        if (!sticker.WithSkeleton) holder.Clear();
        else if (holder.LoadedControl is null) holder.Link(LoadableResources.Load<SceneObject>(sticker.SkeletonName));
        return holder.LoadedControl;
    }
}

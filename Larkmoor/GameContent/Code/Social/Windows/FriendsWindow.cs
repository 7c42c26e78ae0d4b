using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Social;

/// <summary>Friends, and the gifts between them.</summary>
/// <param name="startTab">0 invites, 1 lists the friends, 2 has the gifts.</param>
/// <param name="innerTab">Of the gifts: 0 what was sent, 1 what friends ask for, 2 what the player has asked for.</param>
public sealed class FriendsStarter(int startTab = 0, int innerTab = -1) : WindowStarter<FriendsView>("FriendsWindow", "FriendsWindow")
{
    public int StartTab => startTab;
    public int InnerTab => innerTab;

    protected override void SetUp(FriendsView view) => (view.StartTab, view.InnerTab) = (startTab, innerTab);
}

/// <summary>A page of a window, which works only while it is open.</summary>
public interface IInitable
{
    void Init();

    /// <param name="destroy">The window goes with it.</param>
    void DeInit(bool destroy);
}

/// <summary>The book of friends.</summary>
public sealed class FriendsView : LMViewController, IItemInfoBuy, IItemInfoFind
{
    private const int GiftsTab = 2;

    public InventorySelector? inventorySelector;
    public List<SceneObject> tabs = [];
    public SceneObject? giftsAlert;

    [NotAuthored] public int StartTab, InnerTab = -1;

    private int currentTabNum = -1;

    public override void Init()
    {
        base.Init();
        foreach (var tab in tabs) tab.Active = true;
        UpdateGiftsAlert();
    }

    public override void Show()
    {
        base.Show();
        if (!realShow || currentTabNum >= 0) return;
        GiftsController.Instance.PauseFetch();
        PlayfabController.Instance.friends.ResetFriendsCache();  // the page that opens reads them
        foreach (var tab in tabs) tab.Active = false;
        SelectTab(StartTab);
    }

    public void SelectTab(int num)
    {
        if (num == currentTabNum) return;
        if (currentTabNum >= 0)
        {
            PageOf(currentTabNum).DeInit(false);
            tabs[currentTabNum].Active = false;
        }
        currentTabNum = num;
        inventorySelector!.Move(num);
        tabs[num].Active = true;
        PageOf(num).Init();
        if (InnerTab < 0 || num != GiftsTab) return;
        ((Gifts)PageOf(num)).Init(InnerTab);
        InnerTab = -1;
    }

    private IInitable PageOf(int tab) => tabs[tab].Get<IInitable>()!;

    public void ApplyTab(Button tabButton)
    {
        if (FriendsList.IsLoading) return;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "click_1");
        SelectTab(int.Parse(tabButton.SceneObject.Name));
        UpdateGiftsAlert();
    }

    public void UpdateGiftsAlert()
    {
        if (PlayfabController.Instance.Logged) giftsAlert?.Active = GiftsController.Instance.FriendRequestGiftsData.ShowGiftAlert;
    }

    public void BuyItem(ItemModel item) { }
    public void FindItem(ItemModel item) { }

    protected override void WhenDestroyed()
    {
        if (GiftsController.IsExists) GiftsController.Instance.UnPauseFetch();
        base.WhenDestroyed();
    }
}

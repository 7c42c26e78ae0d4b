using Larkmoor.Models;

namespace Larkmoor.Social;

/// <summary>What friends send each other.</summary>
/// <remarks>Stand-in: nobody sends anything, and what was asked for is not saved.</remarks>
public sealed class GiftsController : BaseLogicController
{
    private static GiftsController? instance;

    public static GiftsController Instance => instance ??= new GiftsController();
    public static bool IsExists => instance is not null;

    public readonly FriendRequestGiftsData friendRequestGiftsData = new();
    public readonly GiftsData sentRequests = new();

    /// <summary>The gifts are as the back end knows them, or it could not be asked.</summary>
    public event Action? OnUpdateGiftsCacheComplete;

    public void UpdateGiftsCache() => InstancesManager.ExecuteMethodDelayed(1, () => OnUpdateGiftsCacheComplete?.Invoke());

    protected override void InternalDispose()
    {
        OnUpdateGiftsCacheComplete = null;
        instance = null;
    }
}

/// <summary>What friends ask for and have sent.</summary>
public sealed class FriendRequestGiftsData
{
    public bool ShowGiftAlert { get; set; }
    public List<RequestsController.GiftRequest> GiftRequestsCache = [];
}

/// <summary>What the player has asked friends for.</summary>
public sealed class GiftsData
{
    public List<GiftsDataRequest> GiftsDataRequests = [];

    public sealed class GiftsDataRequest
    {
        public int FriendsCount = 1;
        public string ItemPath = "";

        /// <summary>In milliseconds of the game's clock.</summary>
        public long TimeStamp;

        public DateTime DateTime => TimeService.DateTimeFromMillisecondsUTC(TimeStamp);
    }
}

/// <summary>Asks friends for an item.</summary>
/// <remarks>Stand-in: the window is not there yet.</remarks>
public sealed class AskItemStarter(ItemModel item) : IWindowStarter
{
    public ItemModel Item => item;

    public string GetGroup() => "FriendsWindow";
    public string GetName() => "AskItemWindow";
    public void SetupModels(ViewController view) { }

    public static ViewController? CreateWindow(ItemModel item) => InstancesManager.WindowsManager.CreateWindow(new AskItemStarter(item))?.View;
}

/// <summary>Friends, and the gifts between them.</summary>
/// <remarks>Stand-in: the window is not there yet.</remarks>
public sealed class FriendsStarter(int startTab = 0, int innerTab = -1) : IWindowStarter
{
    public int StartTab => startTab;
    public int InnerTab => innerTab;

    public string GetGroup() => "FriendsWindow";
    public string GetName() => "FriendsWindow";
    public void SetupModels(ViewController view) { }
}

namespace Larkmoor.Social;

/// <summary>What friends send each other.</summary>
/// <remarks>Stand-in: nobody sends anything.</remarks>
public sealed class GiftsController : BaseLogicController
{
    private static GiftsController? instance;

    public static GiftsController Instance => instance ??= new GiftsController();
    public static bool IsExists => instance is not null;

    public readonly FriendRequestGiftsData friendRequestGiftsData = new();

    protected override void InternalDispose() => instance = null;
}

/// <summary>What is new among the gifts that friends ask for and send.</summary>
public sealed class FriendRequestGiftsData
{
    public bool ShowGiftAlert { get; set; }
}

using Newtonsoft.Json;

namespace Larkmoor.Social;

/// <summary>What friends ask for and have sent.</summary>
[TypeTag("FriendGifts")]
public sealed class FriendRequestGiftsData
{
    public const string DataTypeName = "FriendRequestGiftsData";

    /// <summary>Something came that the player has not looked at: asked by a friend, or sent by one.</summary>
    public bool ShowGiftRequestAlert, ShowMyGiftRequestAlert;
    public List<RequestsController.GiftRequest> GiftRequestsCache = [];

    /// <summary>Gifts that the back end is asked to hand over just now. They are paid once it no longer has them, whatever becomes of its answer.</summary>
    public List<GiftUnderWay> BeingOpened = [];

    /// <summary>Pieces that have left the bag for a friend's ask, and of which nobody knows yet whether they have arrived.</summary>
    public List<GiftUnderWay> BeingSent = [];

    [JsonIgnore] public bool ShowGiftAlert => ShowGiftRequestAlert || ShowMyGiftRequestAlert;
}

/// <summary>A piece between the player and a friend.</summary>
/// <param name="Account">The player's own: no other one can know what has become of it.</param>
public sealed record GiftUnderWay(RequestsController.GiftRequest Request, string Account);

/// <summary>What the player has asked friends for.</summary>
[TypeTag("OwnAsks")]
public sealed class GiftsData
{
    [JsonIgnore] public static string DataTypeName => "GiftsData";
    public List<GiftsDataRequest> GiftsDataRequests = [];

    [TypeTag("OwnAsk")]
    public sealed class GiftsDataRequest
    {
        private const long Day = 86_400_000;

        public int FriendsCount = 1;
        public string ItemPath = "";

        /// <summary>In milliseconds of the game's clock, UTC.</summary>
        public long TimeStamp;

        [JsonIgnore] public DateTime DateTime => TimeService.DateTimeFromMillisecondsUTC(TimeStamp);

        /// <summary>How long friends may still answer, in milliseconds.</summary>
        [JsonIgnore] public long Left => Day - Moments.SinceUTC(ref TimeStamp);
        [JsonIgnore] public bool IsOver => Left < 0;
    }
}

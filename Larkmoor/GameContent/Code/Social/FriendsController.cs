using Larkmoor.BackEnd;

namespace Larkmoor.Social;

/// <summary>The player's friends as the back end last told them.</summary>
/// <remarks>Stand-in: nobody has friends, requests or top lists.</remarks>
public sealed class FriendsController(PlayfabController host) : BasePlayfabController(host)
{
    public sealed class Friend;

    public readonly List<Friend> friendsCache = [];
}

/// <summary>What friends ask each other for.</summary>
public sealed class RequestsController(PlayfabController host) : BasePlayfabController(host)
{
    public sealed class GiftRequest
    {
        /// <summary>The item itself, for somebody who had asked for it.</summary>
        public bool IsAnswer;
        public string ItemPath = "";
    }
}

/// <summary>Who found the most in a place.</summary>
public sealed class TopListsController(PlayfabController host) : BasePlayfabController(host);

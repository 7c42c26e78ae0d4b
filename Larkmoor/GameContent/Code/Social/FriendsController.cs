namespace Larkmoor;

/// <summary>The player's friends as the back end last told them.</summary>
public sealed class FriendsController
{
    public sealed class Friend;

    public readonly List<Friend> friendsCache = [];
}

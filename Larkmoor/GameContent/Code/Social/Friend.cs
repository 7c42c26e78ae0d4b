using Larkmoor.Services;
using Newtonsoft.Json;

namespace Larkmoor.Social;

/// <summary>Something of another player that was read a while ago.</summary>
public sealed class CachedData<T>(string name, T data)
{
    /// <summary>The player's id.</summary>
    public readonly string Name = name;
    public DateTime Age = TimeService.CurSystemTimeDT;
    public readonly T Data = data;

    public bool IsFresh(int minutes) => (int)Moments.Since(ref Age).TotalMinutes < minutes;
}

internal static class CachedDataLists
{
    /// <summary>What is known of a player and not too old; what is too old goes.</summary>
    internal static bool TryGetFresh<T>(this List<CachedData<T>> cache, string name, int minutes, [System.Diagnostics.CodeAnalysis.MaybeNullWhen(false)] out T data)
    {
        var known = cache.Find(entry => entry.Name == name);
        if (known is not null && !known.IsFresh(minutes))
        {
            cache.Remove(known);
            known = null;
        }
        data = known is null ? default : known.Data;
        return known is not null;
    }
}

public sealed partial class FriendsController
{
    /// <summary>Another player, and how far the friendship has come.</summary>
    [JsonObject(MemberSerialization.Fields)]
    [TypeTag("Friend")]
    public class Friend
    {
        /// <summary>Marks of <see cref="Tags"/>: the other one asks, the player asks, a friend who may be let go.</summary>
        public const string Request = "Request", Invite = "Invite", Removable = "Removable";

        public string ID = "", FBID = "", DisplayName = "";
        public int Level;
        public List<string> Tags = [];

        public bool IsRequested => Tags.Contains(Request);
        public bool IsInvited => Tags.Contains(Invite);
        public bool CanBeRemoved => Tags.Contains(Removable);
        public bool IsFriend => !IsInvited && !IsRequested;
        public string NameToShow => string.IsNullOrEmpty(DisplayName) ? ID : DisplayName;

        public override string ToString() => NameToShow;
        /// <summary>As the host describes a player.</summary>
        internal static Friend Of(FriendRow row) => new() { ID = row.ID, FBID = row.FBID, DisplayName = row.DisplayName, Level = row.Level, Tags = row.Tags };
        public virtual Friend Clone() => new() { ID = ID, FBID = FBID, DisplayName = DisplayName, Level = Level, Tags = [.. Tags] };
    }
}

/// <summary>The players last proposed, and when.</summary>
[TypeTag("ProposedFriends")]
public sealed class InvitedFriendsData
{
    public const string DataTypeName = "InvitedFriendsData";

    public DateTime RefreshTime;
    public List<FriendsController.Friend> Friends = [];
}

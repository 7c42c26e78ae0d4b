/*
 * Answers the back end's calls about who belongs to a guild and who runs it. The constructor
 * registers the handlers through On, which does everything in one Together call: the tournaments
 * turn, the may test decides, then the work is done. Create, Join, JoinSome and Accept bring a
 * player in through Enter, which replaces the former membership. Kick and Appoint are open to all
 * at the may test, because they check the caller against the guild of the other player themselves.
 */
namespace Larkmoor.Services;

/// <summary>Founding, joining, running and leaving guilds, each by who may do it. Who follows a leader that goes is up to the database.</summary>
internal sealed class GuildHall
{
    private const int LongestName = 30, LongestDescription = 200, LongestEmblem = 500, MostInvited = 10;
    private static readonly TimeSpan askAgain = TimeSpan.FromDays(1);

    private readonly GuildRegister guilds;
    private readonly UniqueNames names;
    private readonly Database database;
    private readonly Inbox inbox;
    private readonly Friends friends;
    private readonly Func<DateTime> clock;

    internal GuildHall(BackEnd backEnd, GuildRegister guilds, Database database, Inbox inbox, Friends friends, Tournaments tournaments, Func<DateTime> clock)
    {
        (this.guilds, this.database, this.inbox, this.friends, this.clock) = (guilds, database, inbox, friends, clock);
        names = new UniqueNames(database, "guilds", LongestName);
        names.TellApart();

        On<CreateGuildAzureV5, CreateGuildParameters, GuildRow>(caller => guilds.GuildOf(caller.Id) is null, (caller, text) => Create(caller.Id, text));
        On<EditGuildAzureV5, CreateGuildParameters, GuildRow>(IsLeader, (caller, text) => Edit(guilds.GuildOf(caller.Id)!, text));
        On<CheckGuildNameAzure, string, bool>(static _ => true, (caller, name) => names.IsFree(names.Check(name), IsLeader(caller) ? guilds.GuildOf(caller.Id) : null));
        On<GetOrJoinMyGuildAzureV6, string, GetMyGuildResponse>(static _ => true, (caller, language) => JoinSome(caller.Id, language));
        On<JoinGuildAzureV5, string, GuildAnswer>(static _ => true, (caller, id) => guilds.Find(id) is { InviteOnly: 0 } guild ? Join(caller.Id, guild) : new(null, GuildAnswer.Failed));
        On<JoinCloseGuildAzure, string, GuildAnswer>(static _ => true, (caller, id) => AskToJoin(caller.Id, id));
        // The DELETE uses up the invitation and proves by its count that there was one, so a
        // closed guild can be entered this way without a head's consent at that moment.
        On<JoinCloseGuildImmediatelyAzure, string, GuildAnswer>(static _ => true, (caller, id) =>
            guilds.Find(id) is { } guild && database.Run("DELETE FROM guild_invitations WHERE guild = $1 AND account = $2", guild.GroupID, caller.Id) > 0 ? Join(caller.Id, guild) : new(null, GuildAnswer.Failed));
        On<AcceptJoinGuildRequest, string, Nothing>(IsHead, (caller, id) => Accept(guilds.GuildOf(caller.Id)!, id));
        On<LeaveGuildAzureV5, string, Nothing>(caller => guilds.GuildOf(caller.Id) is not null, (caller, id) =>
        {
            caller.MustBe(id);
            database.Run("DELETE FROM members WHERE account = $1", caller.Id);
            return new();
        });
        On<KickMemberAzureV5, GuildMember, Nothing>(static _ => true, (caller, member) => Kick(caller, member.Id));
        // nullif clears the co-leader if that is who takes over: with leader A and co-leader B,
        // appointing B leaves no co-leader, while appointing C keeps B.
        On<CustomSetGuildAdminAzure, string, bool>(static _ => true, (caller, id) => Appoint(caller, id, "UPDATE guilds SET leader = $2, coleader = nullif(coleader, $2) WHERE id = $1"));
        // With a player's id, leader <> $2 keeps the leader from holding both posts, and the
        // answer is then false. An empty id removes the co-leader of the caller's own guild.
        On<CustomSetGuildCoAdminAzure, string?, bool>(static _ => true, (caller, id) => id is { Length: > 0 } player ? Appoint(caller, player, "UPDATE guilds SET coleader = $2 WHERE id = $1 AND leader <> $2")
            : guilds.GuildOf(caller.Id) is { } own && IsLeader(caller) && database.Run("UPDATE guilds SET coleader = NULL WHERE id = $1", own) > 0);
        On<InviteFriendsToGuildAzure, InviteToGuildParameters, Nothing>(caller => guilds.GuildOf(caller.Id) is not null, (caller, invitation) => Invite(caller, invitation.FriendIDs));

        void On<TFunction, TParameter, TAnswer>(Func<Caller, bool> may, Func<Caller, TParameter, TAnswer> function) where TFunction : Function<TParameter, TAnswer> => backEnd.Function<TFunction, TParameter, TAnswer>((caller, parameter) => database.Together(() =>
        {
            tournaments.Turn();  // who was a member when the last one ended is noted first
            return may(caller) ? function(caller, parameter) : throw new RefusedException(BackEndCode.NotAllowed, $"{typeof(TFunction).Name} is not for this player.");
        }));
    }

    private bool IsLeader(Caller caller) => guilds.GuildOf(caller.Id) is { } guild && Leads(caller, guild);
    /// <summary>
    /// A moderator passes for whichever guild is asked about, even as a stranger to it; Kick and
    /// Appoint count on this.
    /// </summary>
    private bool Leads(Caller caller, string guild) => caller.IsModerator || guilds.LeaderOf(guild) == caller.Id;

    /// <summary>Leader or co-leader.</summary>
    private bool IsHead(Caller caller) => guilds.GuildOf(caller.Id) is { } guild && Heads(caller, guild);
    private bool Heads(Caller caller, string guild) => Leads(caller, guild) || guilds.Find(guild)?.CoLeaderId == caller.Id;

    private GuildRow Create(string founder, CreateGuildParameters text)
    {
        var id = Guid.NewGuid().ToString("N")[..16].ToUpperInvariant();
        // Write calls this only after name, description and emblem have passed. The language is
        // checked here, at 1 to 30 characters, since Edit does not change it.
        Write(text, null, (name, description, emblem) => database.Run(
            "INSERT INTO guilds (id, name, folded, language, description, emblem, closed, leader, created) VALUES ($1, $2, $3, $4, $5, $6, $7, $8, $9)",
            id, name, UniqueNames.Fold(name), Checked(text.Language, LongestName, 1), description, emblem, text.InviteOnly ? 1 : 0, founder, clock().Ticks));
        Enter(founder, id);
        return guilds.Find(id)!;
    }

    private GuildRow Edit(string id, CreateGuildParameters text)
    {
        Write(text, id, (name, description, emblem) => database.Run("UPDATE guilds SET name = $1, folded = $2, description = $3, emblem = $4, closed = $5 WHERE id = $6",
            name, UniqueNames.Fold(name), description, emblem, text.InviteOnly ? 1 : 0, id));
        return guilds.Find(id)!;
    }

    /// <summary>
    /// Description and emblem are checked as arguments, before write itself runs, so a refused text
    /// changes nothing in the guild. own is the guild being edited, or null for a new one.
    /// </summary>
    private void Write(CreateGuildParameters text, string? own, Action<string, string, string> write)
    {
        var name = names.Check(text.GroupName);
        if (!names.IsFree(name, own)) throw new RefusedException(BackEndCode.UserNameTaken, "Another guild has this name.");
        write(name, Checked(text.Description, LongestDescription), Checked(text.Emblem, LongestEmblem));
    }

    /// <summary>
    /// Trims before it measures, so spaces around a text do not count: a description of 200
    /// characters passes, one of 201 is refused. Control characters are refused too, line breaks
    /// among them.
    /// </summary>
    private static string Checked(string text, int longest, int shortest = 0) => text.Trim() is var trimmed && trimmed.Length >= shortest && trimmed.Length <= longest && !trimmed.Any(char.IsControl)
        ? trimmed : throw new RefusedException(BackEndCode.InvalidRequest, $"This text has {shortest} to {longest} characters, all of them to be seen.");

    /// <summary>The fullest open guild of a language that has room; none is made for it.</summary>
    private GetMyGuildResponse JoinSome(string player, string language)
    {
        // A player who has a guild keeps it. The join passes over guilds without members, and
        // count(*) is the number of members: of two with room, holding 20 and 35, the second is
        // chosen, and on a tie the older one.
        if (guilds.GuildOf(player) is null && database.Value(
            "SELECT g.id FROM guilds g JOIN members m ON m.guild = g.id WHERE g.closed = 0 AND g.language = $1 GROUP BY g.id HAVING count(*) < $2 ORDER BY count(*) DESC, g.created LIMIT 1", language, GuildRegister.Places) is string found)
            Enter(player, found);
        return guilds.Mine(player);
    }

    private GuildAnswer Join(string player, GuildRow guild)
    {
        // Joining again succeeds without any change. This must come before the test for room, or a
        // member of a full guild would be told that it is full.
        if (guilds.GuildOf(player) == guild.GroupID) return new(guild, 0);
        if (guild.Fillness == 0) return new(null, GuildAnswer.Full);
        Enter(player, guild.GroupID);
        return new(guilds.Find(guild.GroupID), 0);
    }

    /// <summary>Makes a player a member, which ends the former membership and all requests to join.</summary>
    private void Enter(string player, string guild)
    {
        // The old membership goes before the new one is written. The requests go as well, or a
        // head of another guild could still accept one and move the player there.
        database.Run("DELETE FROM members WHERE account = $1", player);
        database.Run("DELETE FROM guild_requests WHERE account = $1", player);
        database.Run("INSERT INTO members (account, guild, joined) VALUES ($1, $2, $3)", player, guild, clock().Ticks);
    }

    private GuildAnswer AskToJoin(string player, string id)
    {
        if (guilds.Find(id) is not { } guild || guilds.GuildOf(player) == id) return new(null, GuildAnswer.Failed);
        if (guild.Fillness == 0) return new(null, GuildAnswer.Full);
        // A second request within a day fails: one asked at noon can be repeated from noon of the
        // next day. The upper bound passes over times in the future, so a clock that was set back
        // does not lock the player out.
        if (database.Value("SELECT 1 FROM guild_requests WHERE guild = $1 AND account = $2 AND asked > $3 AND asked <= $4", id, player, (clock() - askAgain).Ticks, clock().Ticks) is not null) return new(null, GuildAnswer.Failed);
        database.Run("INSERT INTO guild_requests (guild, account, asked) VALUES ($1, $2, $3) ON CONFLICT DO UPDATE SET asked = $3", id, player, clock().Ticks);
        foreach (var head in new[] { guilds.LeaderOf(id), guild.CoLeaderId }.OfType<string>().Distinct())
            inbox.Put(head, "JoinRequestGuildMessage", new { PlayfabID = player, DisplayName = friends.NameOf(player) }, player);
        return new(guild, 0);
    }

    /// <summary>Who has come in by an invitation meanwhile, or was let in by the other head, is in already.</summary>
    private Nothing Accept(string guild, string player)
    {
        if (guilds.GuildOf(player) == guild) return new();
        // The count of deleted rows tells whether the player had asked, so a head cannot bring in
        // somebody who never did.
        if (database.Run("DELETE FROM guild_requests WHERE guild = $1 AND account = $2", guild, player) == 0) throw new RefusedException(BackEndCode.NotAllowed, "That player asks no more.");
        if (guilds.Find(guild) is { Fillness: 0 }) throw new RefusedException(BackEndCode.NotAllowed, "The guild is full.");
        Enter(player, guild);
        return new();
    }

    private Nothing Kick(Caller caller, string player)
    {
        // The exemption for moderators covers only the test that the caller is in the same guild,
        // since && binds tighter than ||. The leader cannot be dismissed by anyone, moderators
        // included, but a co-leader can.
        if (guilds.GuildOf(player) is not { } guild || !Heads(caller, guild) || !caller.IsModerator && guilds.GuildOf(caller.Id) != guild || guilds.LeaderOf(guild) == player)
            throw new RefusedException(BackEndCode.NotAllowed, "This player cannot be dismissed.");
        var name = guilds.Find(guild)!.GroupName;
        database.Run("DELETE FROM members WHERE account = $1", player);
        inbox.Put(player, "KickGuildMessage", new { GuildName = name }, caller.Id);
        return new();
    }

    /// <summary>
    /// The guild is the player's, not the caller's, so whoever is appointed belongs to the guild
    /// that changes. False means that the SQL matched no row.
    /// </summary>
    private bool Appoint(Caller caller, string player, string sql) => guilds.GuildOf(player) is { } guild && Leads(caller, guild)
        ? database.Run(sql, guild, player) > 0 : throw new RefusedException(BackEndCode.NotAllowed, "Only the leader of that player's guild appoints.");

    private Nothing Invite(Caller caller, List<string> invited)
    {
        if (invited.Count > MostInvited) throw new RefusedException(BackEndCode.InvalidRequest, $"At most {MostInvited} friends are invited at once.");
        // The guild comes from the caller's membership; the name, id and FromAdmin in the request
        // are not used.
        var guild = guilds.Find(guilds.GuildOf(caller.Id))!;
        var fromHead = Heads(caller, guild.GroupID);
        foreach (var friend in invited.Distinct().Where(friend => friends.AreFriends(caller.Id, friend)))
        {
            // Only a head's invitation leaves the row that JoinCloseGuildImmediatelyAzure looks
            // for. From a plain member the friend gets just the message.
            if (fromHead) database.Run("INSERT OR IGNORE INTO guild_invitations (guild, account) VALUES ($1, $2)", guild.GroupID, friend);
            inbox.Put(friend, "InviteGuildMessage", new { GuildName = guild.GroupName, GuildID = guild.GroupID, FriendName = friends.NameOf(caller.Id), FromAdmin = fromHead }, caller.Id);
        }
        return new();
    }
}

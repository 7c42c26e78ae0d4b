/*
 * Takes chat lines from standing connections and web requests, keeps them by room in the database
 * and hands them to connected listeners. Join registers a connection without rooms, Subscribe adds
 * rooms to it, and Say checks, numbers, stores and delivers a line. Subscribe and Say share one
 * lock, so the number a listener starts from and the lines it then hears leave no gap. History
 * reads the stored lines back by the same numbers.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.IO.Compression;
using System.Text;
using System.Text.Json;

namespace Larkmoor.Services;

/// <summary>
/// What is said, in order. A message reaches the host twice, spoken and posted; whichever comes first is numbered, kept and handed to all who listen, in one
/// step.
/// </summary>
public sealed class ChatRooms
{
    /// <summary>
    /// LongestMessage is 4096 characters and bounds the whole JSON; LongestText bounds only the
    /// words in it. Kept counts lines per room.
    /// </summary>
    private const int Kept = 1000, LongestText = 200, LongestMessage = 4 << 10, MostRecords = 200;

    /// <summary>So many lines a player says in so many seconds.</summary>
    public const int MostLines = 10, MostLinesSeconds = 10;
    private const string Sticker = "StickerChatMessage", Admin = "AdminChatMessage", Stickers = "Items.ChatStickers.";
    private static readonly HashSet<string> open = ["global", "global_en", "global_ru", "global_fr", "global_de", "global_es", "global_zh", "global_ja"];

    private readonly Database database;
    private readonly GuildRegister guilds;
    private readonly Func<DateTime> clock;
    private readonly ConcurrentDictionary<string, Listener> listeners = [];
    /// <summary>
    /// Also guards each listener's Channels, a plain HashSet that Subscribe adds to and Say reads.
    /// </summary>
    private readonly Lock speaking = new();

    /// <summary>Whoever says too much alone would do so with more accounts, and push all that others have said out of the history.</summary>
    private readonly Allowance lines, linesOfAddress;

    /// <summary>Hands a line to whoever is connected: the room, the message and its number.</summary>
    public delegate Task Deliver(string channel, string message, int number);

    private sealed record Listener(Caller Caller, Deliver Deliver, HashSet<string> Channels);

    /// <summary>
    /// Without address limits the allowance is int.MaxValue lines a minute, so only the one per
    /// player is felt.
    /// </summary>
    internal ChatRooms(Database database, GuildRegister guilds, Func<DateTime> clock, bool limitsAddresses)
    {
        (this.database, this.guilds, this.clock) = (database, guilds, clock);
        (lines, linesOfAddress) = (new(MostLines, TimeSpan.FromSeconds(MostLinesSeconds), clock), new(limitsAddresses ? 60 : int.MaxValue, TimeSpan.FromMinutes(1), clock));
    }

    /// <summary>
    /// Joining again under the same connection id replaces the listener, and its rooms must be
    /// subscribed to anew.
    /// </summary>
    internal void Join(string connection, Caller caller, Deliver deliver) => listeners[connection] = new(caller, deliver, []);
    internal void Leave(string connection) => listeners.TryRemove(connection, out _);

    /// <summary>The newest number of each room; -1 for one that is not the caller's to hear.</summary>
    internal List<int> Subscribe(string connection, IEnumerable<string> channels)
    {
        if (!listeners.TryGetValue(connection, out var listener)) return [];
        lock (speaking)  // nothing may be said between the number and the first line
        {
            // The spread runs the lazy Select here, inside the lock. Answers match the channels by
            // position, but only the first 20 are looked at, so the list can be shorter than the
            // one asked for.
            return [.. channels.Take(20).Select(channel =>
            {
                if (!MayHear(listener.Caller, channel)) return -1;
                listener.Channels.Add(channel);
                return Newest(channel);
            })];
        }
    }

    /// <summary>
    /// Beyond the open rooms, a channel is a guild's id: members hear their own, moderators each
    /// one that has a leader. The length check keeps an empty name from matching whatever GuildOf
    /// gives for a player without a guild.
    /// </summary>
    public bool MayHear(Caller caller, string channel) => open.Contains(channel) || channel.Length > 0 && (guilds.GuildOf(caller.Id) == channel || caller.IsModerator && guilds.LeaderOf(channel) is not null);

    /// <summary>
    /// A room in which nobody has spoken has no row and gives 0, one below its first line.
    /// </summary>
    public int Newest(string channel) => (int)(database.Value("SELECT newest FROM chat_rooms WHERE name = $1", channel) as long? ?? 0);

    /// <exception cref="RefusedException">It may not be said there, not so, or not by this player.</exception>
    public void Say(Caller caller, string text)
    {
        // Checked before parsing, so that an overlong text costs no work.
        if (text.Length > LongestMessage) throw new RefusedException(BackEndCode.InvalidRequest, "Nobody can say so much.");
        var line = ChatLine.Read(text);
        // Here sent is still the time the sender wrote. It must be taken before the line gets the
        // host's time below, as it tells a second copy from a new line.
        var (channel, said, kind, sent) = (line.Channel, line.TextMessage, line.Kind!, line.DateTime);
        caller.MustBe(line.SenderPlayfabID);
        if (!MayHear(caller, channel)) throw new RefusedException(BackEndCode.NotAllowed, "This room is not open to the player.");
        if (kind == Admin) caller.MustBeModerator();
        if (kind is not (ChatLine.Plain or Sticker or Admin) || said.Length is 0 or > LongestText || kind == Sticker && !said.StartsWith(Stickers, StringComparison.Ordinal))
            throw new RefusedException(BackEndCode.InvalidRequest, "Nobody can say this.");
        // No row and a value of 0 both let the player speak; any other number is a ban.
        if (database.Value("SELECT value FROM statistics WHERE account = $1 AND name = 'BanFromChat' AND version = 0", caller.Id) is not (null or 0L))
            throw new RefusedException(BackEndCode.NotAllowed, "The player is banned from the chat.");

        lock (speaking)
        {
            var now = clock();
            // Name and time come from the host, whatever the sender wrote. The time is in
            // milliseconds since the year 1, not since 1970, as ticks are only divided by 10,000.
            line = line with { SenderDisplayName = database.Value("SELECT name FROM accounts WHERE id = $1", caller.Id) as string ?? "", DateTime = now.Ticks / TimeSpan.TicksPerMillisecond };
            var heard = Wire.WriteText(line);
            // Gives 0 for a line that is stored already, which no new line can have, as numbers
            // start at 1.
            var number = database.Together(() =>
            {
                // Comes before the allowances, so the second copy of a line uses up nothing and is
                // not refused.
                if (database.Value("SELECT 1 FROM chat WHERE channel = $1 AND sender = $2 AND sent = $3 AND text = $4", channel, caller.Id, sent, said) is not null) return 0;
                // Both allowances are tested, and the disk checked, before either is used: a
                // refused line counts against neither the player nor the address.
                if (lines.IsSpent(caller.Id) || linesOfAddress.IsSpent(caller.From)) throw new RefusedException(BackEndCode.TooManyTries, "The others want to say something, too.");
                database.CheckDisk(line.ExtraData?.GetRawText().Length ?? 0);
                lines.Use(caller.Id);
                linesOfAddress.Use(caller.From);
                database.Run("INSERT INTO chat_rooms (name, newest) VALUES ($1, 1) ON CONFLICT DO UPDATE SET newest = newest + 1", channel);
                var next = Newest(channel);
                database.Run("INSERT INTO chat (channel, id, sender, name, time, sent, kind, text, extra) VALUES ($1, $2, $3, $4, $5, $6, $7, $8, $9)",
                    channel, next, caller.Id, line.SenderDisplayName, now.Ticks, sent, kind, said, line.ExtraData?.GetRawText());
                // With next at 1005 this deletes up to 5 and leaves 6 to 1005, which are 1000
                // lines.
                database.Run("DELETE FROM chat WHERE channel = $1 AND id <= $2", channel, next - Kept);
                return next;
            });
            if (number == 0) return;
            // MayHear is asked again for each line, since a player may have left the guild after
            // subscribing. Deliveries start under the lock, hence in the order of the numbers, but
            // are not awaited, so a slow listener does not hold up the room.
            foreach (var listener in listeners.Values)
                if (listener.Channels.Contains(channel) && MayHear(listener.Caller, channel)) _ = listener.Deliver(channel, heard, number);
        }
    }

    /// <summary>Up to so many records, the newest first.</summary>
    public string History(string channel, int after, int limit) => JsonSerializer.Serialize(database.Rows(
        "SELECT id, sender, name, time, kind, text, extra FROM chat WHERE channel = $1 AND id > $2 ORDER BY id DESC LIMIT $3",
        row => new
        {
            ID = row.GetInt32(0), Channel = channel, SenderID = row.GetString(1), SenderDisplayName = row.GetString(2), Time = new DateTime(row.GetInt64(3), DateTimeKind.Utc),
            MessageData = JsonSerializer.Serialize(new { Text = row.GetString(5), MessageType = row.GetString(4), ExtraData = row.Text(6) is { } extra ? JsonElement.Parse(extra) : (JsonElement?)null }),
            MessageID = row.GetInt32(0),
        }, channel, after, Math.Clamp(limit, 1, MostRecords)));

    /// <summary>
    /// Only the stored line goes; the room's newest number stays, and listeners who have heard the
    /// line are not told.
    /// </summary>
    public void Remove(Caller caller, string channel, int number)
    {
        caller.MustBeModerator();
        database.Run("DELETE FROM chat WHERE channel = $1 AND id = $2", channel, number);
    }

    internal static string Pack(string text)
    {
        using var packed = new MemoryStream();
        // The zip stream must be closed before the length is read, as it writes its last bytes
        // then. The buffer can be longer than its content, so only that length is encoded.
        using (var zip = new ZLibStream(packed, CompressionLevel.Fastest, leaveOpen: true)) zip.Write(Encoding.UTF8.GetBytes(text));
        return Convert.ToBase64String(packed.GetBuffer(), 0, (int)packed.Length);
    }

    /// <summary>
    /// Null, text that is no number and numbers too big for an int all give 0, which History takes
    /// as from the beginning.
    /// </summary>
    internal static int Number(string? text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;
}

using System.Text.Json;

namespace Larkmoor.Services;

/// <summary>Ends a call with an error for its caller.</summary>
public sealed class RefusedException(BackEndCode code, string report) : Exception(report)
{
    public BackEndCode Code => code;
}

/// <summary>Who calls, as the session tells.</summary>
/// <param name="From">The network address.</param>
public sealed record Caller(string Id, bool IsModerator, string From = "")
{
    public void MustBeModerator()
    {
        if (!IsModerator) throw new RefusedException(BackEndCode.NotAllowed, "Only moderators may do that.");
    }

    /// <summary>Refuses a call whose parameter names another player than the caller.</summary>
    public void MustBe(string id)
    {
        if (id != Id) throw new RefusedException(BackEndCode.NotAllowed, "Nobody acts for another player.");
    }
}

/// <summary>The calls that the back end answers, and the game's own functions in it.</summary>
public sealed class BackEnd
{
    public const int MostEntries = 10;

    private readonly Dictionary<string, (bool Open, Func<Caller, JsonElement, Task<object>> Answer)> calls = [];
    private readonly Dictionary<string, Func<Caller, JsonElement?, Task<object?>>> functions = [];

    internal BackEnd(Database database, HostSettings settings, IBlobAccount blobs, Func<DateTime> clock, Action<string> onMail, string mailFolder, bool limitsAddresses)
    {
        Accounts = new Accounts(this, database, settings, blobs, clock, new Mails(mailFolder, onMail), limitsAddresses);
        _ = new Players(this, database, settings, clock);
        _ = new Names(this, database);
        Inbox = new Inbox(this, database, clock);
        Friends = new Friends(this, database, Inbox, clock);
        _ = new Gifts(this, database, Friends, clock);
        _ = new Leaderboards(this, database, Inbox, clock);
        Calendar = new TournamentCalendar(settings, blobs, clock);
        Guilds = new GuildRegister(this, database, Inbox, Friends, Calendar, clock);
        Chat = new ChatRooms(database, Guilds, clock, limitsAddresses);
        Pushes = new Pushes(this, database, Accounts, Friends, clock);
        Reports = new Reports(database, clock, limitsAddresses);
    }

    public Accounts Accounts { get; }
    public Inbox Inbox { get; }
    public Friends Friends { get; }
    public GuildRegister Guilds { get; }
    internal TournamentCalendar Calendar { get; }
    public ChatRooms Chat { get; }
    internal Pushes Pushes { get; }
    internal Reports Reports { get; }
    public IEnumerable<string> CallNames => calls.Keys.Order();

    /// <summary>Answers a call of players who are logged in.</summary>
    public void On<TCall, TAnswer>(Func<Caller, TCall, TAnswer> answer) where TCall : Call<TAnswer> where TAnswer : notnull =>
        On<TCall, TAnswer>((caller, call) => Task.FromResult(answer(caller, call)));

    /// <summary>For answers that wait for another server: no thread may, or many players at once stall the host.</summary>
    public void On<TCall, TAnswer>(Func<Caller, TCall, Task<TAnswer>> answer) where TCall : Call<TAnswer> where TAnswer : notnull =>
        calls[typeof(TCall).Name] = (false, async (caller, call) => await answer(caller, Read<TCall>(call)));

    /// <summary>Answers a call that needs no login. Of its caller only the network address is known.</summary>
    public void OnAnyone<TCall, TAnswer>(Func<string, TCall, TAnswer> answer) where TCall : Call<TAnswer> where TAnswer : notnull =>
        OnAnyone<TCall, TAnswer>((from, call) => Task.FromResult(answer(from, call)));

    public void OnAnyone<TCall, TAnswer>(Func<string, TCall, Task<TAnswer>> answer) where TCall : Call<TAnswer> where TAnswer : notnull =>
        calls[typeof(TCall).Name] = (true, async (caller, call) => await answer(caller.From, Read<TCall>(call)));

    /// <summary>The names of those that are answered.</summary>
    public IReadOnlyCollection<string> Functions => functions.Keys;

    /// <summary>Answers a function of the game's own.</summary>
    public void Function<TFunction, TParameter, TAnswer>(Func<Caller, TParameter, TAnswer> answer) where TFunction : Function<TParameter, TAnswer> =>
        WaitingFunction<TFunction, TParameter, TAnswer>((caller, parameter) => Task.FromResult(answer(caller, parameter)));

    /// <summary>Answers one that waits for another server.</summary>
    public void WaitingFunction<TFunction, TParameter, TAnswer>(Func<Caller, TParameter, Task<TAnswer>> answer) where TFunction : Function<TParameter, TAnswer>
    {
        var inText = typeof(TFunction).IsAssignableTo(typeof(ITextAnswer));
        functions[typeof(TFunction).Name] = async (caller, parameter) =>
        {
            object? given = await answer(caller, Parameter<TParameter>(parameter));
            return given is null or Nothing ? null : inText ? Wire.WriteText(given) : given;
        };
    }

    /// <summary>Where a text is wanted, anything else counts as an empty one.</summary>
    private static T Parameter<T>(JsonElement? sent)
    {
        if (typeof(T) == typeof(Nothing)) return (T)(object)new Nothing();
        if (typeof(T) == typeof(string)) return (T)(object)(sent is { ValueKind: JsonValueKind.String } text ? text.GetString()! : "");
        return (sent is { } given ? Wire.Read<T>(given) : default) ?? throw new JsonException("A parameter is missing.");
    }

    /// <exception cref="RefusedException">The call failed for a reason that the caller is to hear.</exception>
    public async Task<object> Answer(string name, string? session, string from, JsonElement call)
    {
        if (!calls.TryGetValue(name, out var found)) throw new RefusedException(BackEndCode.InvalidRequest, $"There is no call '{name}'.");
        return await found.Answer(found.Open ? new Caller("", false, from) : Accounts.CallerOf(session, from), call);
    }

    public async Task<string?> Run(Caller caller, string name, string? parameter)
    {
        if (!functions.TryGetValue(name, out var function)) throw new RefusedException(BackEndCode.InvalidRequest, $"There is no function '{name}'.");
        var result = await function(caller, parameter is null ? null : JsonElement.Parse(parameter));
        return result is null ? null : JsonSerializer.Serialize(result);
    }

    /// <exception cref="RefusedException">More entries than one request may have.</exception>
    public static void CheckCount(int count)
    {
        if (count > MostEntries) throw new RefusedException(BackEndCode.InvalidRequest, $"At most {MostEntries} entries go into one request.");
    }

    private static T Read<T>(JsonElement call) => Wire.Read<T>(call) ?? throw new JsonException("The call is empty.");
}

namespace Larkmoor.Services;

/// <summary>A call to the back end, whose address is its type's name. Whoever is logged in is known by the session and never named in it.</summary>
public abstract record Call<TAnswer>;

public sealed record Nothing;

public enum DeviceKind { Android, IOS, Custom }
public enum Permission { Private = 0, Public = 1 }

// Logins

/// <summary>Makes the account when the device has none.</summary>
public sealed record LoginWithDevice(string DeviceId, string Model, string System) : Call<Login>;
public sealed record LoginWithEmail(string TitleId, string Email, string Password) : Call<Login>;

/// <summary>Logs in with what an earlier login by e-mail gave for that.</summary>
public sealed record LoginWithToken(string TitleId, string Email, string Token) : Call<Login>;

/// <summary>Logs in with a one-use code of the game services; makes no account.</summary>
/// <param name="PlayerId">Whom the identity has led to so far, if that is known. One that leads to another player now counts as not linked.</param>
public sealed record LoginWithGoogle(string TitleId, string AuthCode, string PlayerId = "") : Call<Login>;

/// <summary>What the game services would give: a code that shows once who is signed in there.</summary>
/// <param name="Secret">Proves the identity; whoever knows it is that one.</param>
/// <param name="Former">What this identity was when it had no secret.</param>
public sealed record RequestAuthCode(string Secret, string Name, string Email, FormerIdentity? Former = null) : Call<AuthCode>;

/// <summary>One of three identities that every game once offered to all players, with what only a device can know that has played under it.</summary>
public sealed record FormerIdentity(string Id, string DeviceId, string SaveTime)
{
    public static readonly IReadOnlyList<string> Ids = ["gs-1001", "gs-1002", "gs-1003"];
}

public sealed record AuthCode(string Code);

/// <param name="Session">Goes with every further call.</param>
/// <param name="Token">For <see cref="LoginWithToken"/>; only logins by e-mail get one.</param>
public sealed record Login(string PlayerId, string Session, string? Token = null);

/// <summary>Makes one token worthless.</summary>
public sealed record ForgetToken(string Token) : Call<Nothing>;
public sealed record SendRecoveryMail(string TitleId, string Email, string TemplateId) : Call<Nothing>;

// Identities

public sealed record LinkDevice(string DeviceId, string Model, string System, bool Force) : Call<Nothing>;
public sealed record UnlinkDevice(DeviceKind Kind) : Call<Nothing>;
public sealed record LinkGoogle(string AuthCode, bool Force) : Call<Nothing>;
public sealed record UnlinkGoogle : Call<Nothing>;
public sealed record AddEmailLogin(string Email, string UserName, string Password) : Call<EmailLogin>;
public sealed record EmailLogin(string UserName, string Token);

// Profile

/// <summary>Profile and account in one read. Of other players only the profile is told.</summary>
public sealed record ReadPlayer(string PlayerId) : Call<PlayerInfo>;
public sealed record PlayerInfo(string PlayerId, string? DisplayName, AccountInfo? Account);

/// <summary>What an account can be reached by beside the device.</summary>
public sealed record AccountInfo
{
    /// <summary>There is one when the account has an e-mail login.</summary>
    public string? UserName { get; set; }
    public ServicesIdentity? Google { get; set; }
    public ServicesIdentity? Apple { get; set; }
}

public sealed record ServicesIdentity(string Id, string Name, string Email);

/// <summary>Refused with <see cref="BackEndCode.UserNameTaken"/> when another player has the name.</summary>
public sealed record SetDisplayName(string Name) : Call<DisplayName>;
public sealed record DisplayName(string? Name);
public sealed record SetContactEmail(string Email) : Call<Nothing>;
public sealed record SetLanguage(string Language) : Call<Nothing>;
public sealed record ReadLocations : Call<Locations>;

/// <param name="Countries">Two-letter codes, the latest first; may be empty.</param>
public sealed record Locations(List<string?> Countries);

// Records, at most ten at a time

public sealed record ReadRecords(string PlayerId, List<string> Keys) : Call<Records>;
public sealed record WriteRecords(Dictionary<string, string> Values, Permission Permission) : Call<Records>;
public sealed record RemoveRecords(List<string> Keys) : Call<Records>;
public sealed record Records(Dictionary<string, string> Values);

// Pushes

/// <summary>Makes this the device on which the player gets friends' notices.</summary>
public sealed record RegisterForPushes(bool Delivers) : Call<PushDevice>;
public sealed record PushDevice(string Id);

/// <summary>Gives a device to the player who is logged in; any other id is refused.</summary>
public sealed record SetPushOwner(string DeviceId, string PlayerId) : Call<Nothing>;
public sealed record SwitchPushes(bool On) : Call<Nothing>;

/// <summary>Fetches the notices that wait for the player. Each is handed out once.</summary>
public sealed record FetchPushes : Call<WaitingPushes>;
public sealed record WaitingPushes(List<Push> Pushes);
public sealed record Push(string Channel, string Title, string Text, string Sender);

// Reports of problems: posted without a call, as whoever cannot log in has the most to tell

public sealed record ProblemReport(string Summary, List<ReportField> Fields, List<ReportFile> Files);
public sealed record ReportField(string Name, string Value);
public sealed record ReportFile(string Name, string FileName, string ContentType, byte[] Content);

// Everything else

public sealed record ReadStatistics(List<string> Names) : Call<Statistics>;
public sealed record Statistics(List<Statistic> Values);
public sealed record Statistic(string StatisticName, int Value);

/// <summary>A part of a top list.</summary>
/// <param name="Previous">The day or week before.</param>
public sealed record ReadLeaderboard(string Board, int Start, int Count, bool OnlyFriends = false, bool Previous = false) : Call<Leaderboard>;

/// <summary>The places around the caller; none when the caller has no place.</summary>
public sealed record ReadLeaderboardAround(string Board, int Count, bool OnlyFriends = false, bool Previous = false) : Call<Leaderboard>;

/// <param name="Version">Counts on with each day or week; 0 for lists that never begin anew.</param>
public sealed record Leaderboard(int Version, List<Standing> Rows);

/// <param name="Position">Counted from 0.</param>
public sealed record Standing(int Position, string PlayerId, string? Name, int Value);
public sealed record ReadInventory : Call<Inventory>;
public sealed record Inventory(List<ItemInstance> Items);

/// <param name="Purchased">UTC.</param>
public sealed record ItemInstance(string ItemId, string InstanceId, Dictionary<string, string> CustomData, DateTime Purchased);

public sealed record ReadTime : Call<ServerTime>;
public sealed record ServerTime(DateTime Utc);
public sealed record ReadTitleData(List<string> Keys) : Call<Records>;

/// <summary>A function of the game's own.</summary>
/// <param name="Entity">The caller's player id; any other is refused.</param>
/// <param name="Parameter">JSON, or none.</param>
public sealed record RunFunction(string Name, string Entity, string? Parameter) : Call<FunctionResult>;

/// <param name="Value">JSON, or none.</param>
public sealed record FunctionResult(string? Value, FunctionError? Error);
public sealed record FunctionError(string Name, string Message);

/// <summary>An older kind of function, whose errors nobody hears of.</summary>
public sealed record RunScript(string Name, string? Parameter) : Call<ScriptResult>;
public sealed record ScriptResult(string? Value);

/// <summary>Makes sure that the player has a place for saves, and opens it and the shared containers for a while.</summary>
public sealed record OpenStorage : Call<Storage>;

/// <summary>Changes what is noted of a promo code. Players may note one use more, moderators anything.</summary>
public sealed record UpdatePromoCode(string Code, Dictionary<string, string> Metadata) : Call<Nothing>;

/// <summary>Takes a promo code away; players can do so once it is used up or too old.</summary>
public sealed record DeletePromoCode(string Code) : Call<Nothing>;

/// <param name="Address">Of the blob account.</param>
/// <param name="Signatures">What opens a container, by its name: the query of its address.</param>
/// <param name="Seconds">How long they do.</param>
public sealed record Storage(string Address, Dictionary<string, string> Signatures, int Seconds);

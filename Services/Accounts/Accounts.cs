/*
 * Answers the back end's calls for login, linking, recovery and deletion of accounts. A login
 * first finds an account by device, address, token or Google identity, then goes through
 * LogIn(string), which refuses banned accounts and issues a session; CallerOf later turns that
 * session back into a Caller. Accounts, identities and tokens live in the database, where secrets
 * are looked up by their hashes. Login codes live in memory alone and end with the process:
 * IssueAuthCode makes them, and Redeem uses them up for a Google login or link.
 */
using System.Globalization;
using System.Security.Cryptography;

namespace Larkmoor.Services;

/// <summary>Who plays: accounts, what they are reached by, and the sessions and tokens that stand for a login.</summary>
public sealed class Accounts
{
    /// <summary>
    /// Google is a kind in the identities table; Session, Token and Recovery are kinds in the
    /// tokens table. AccountOf compares the kind as well as the hash, so a recovery key never
    /// passes as a session. Stored rows hold these words, so changing one would orphan them.
    /// </summary>
    private const string Google = "Google", Session = "session", Token = "login", Recovery = "recovery", Game = "game";
    private const int LongestName = 100, LongestEmail = 254, MostCodes = 10_000;
    private static readonly TimeSpan sessionLife = TimeSpan.FromDays(2), tokenLife = TimeSpan.FromDays(365), codeLife = TimeSpan.FromMinutes(5);

    /// <summary>So many devices go on at a time; who logs in again and again leaves no more behind.</summary>
    private const int MostTokens = 20;
    private static readonly TimeSpan recoveryLife = TimeSpan.FromHours(2), recoveryPause = TimeSpan.FromMinutes(1);

    private readonly Database database;
    private readonly HostSettings settings;
    private readonly IBlobAccount blobs;
    /// <summary>
    /// Times are stored as this clock's Ticks, which hold no time zone; another zone here would
    /// shift the end of all stored tokens.
    /// </summary>
    private readonly Func<DateTime> clock;
    private readonly Patience patience;
    private readonly Allowance newAccounts;
    private readonly Mails mails;
    private readonly Hashing hashing = new();

    /// <summary>The oldest first.</summary>
    private readonly OrderedDictionary<string, (ServicesIdentity Identity, DateTime Until)> authCodes = [];

    internal Accounts(BackEnd backEnd, Database database, HostSettings settings, IBlobAccount blobs, Func<DateTime> clock, Mails mails, bool limitsAddresses)
    {
        (this.database, this.settings, this.blobs, this.clock, this.mails) = (database, settings, blobs, clock, mails);
        patience = new Patience(clock);
        newAccounts = new Allowance(limitsAddresses ? 20 : int.MaxValue, TimeSpan.FromHours(1), clock);

        // An unknown device gets a new account here; the other logins never create one. HashOf in
        // the lookup refuses a device id of the wrong length before anything is written.
        backEnd.OnAnyone<LoginWithDevice, Login>((from, call) => database.Together(() => LogIn(AccountOf(DeviceKind.Android, call.DeviceId) ?? Create(from, call.DeviceId))));
        backEnd.OnAnyone<LoginWithEmail, Login>(LogIn);
        backEnd.OnAnyone<LoginWithToken, Login>(LogIn);
        backEnd.OnAnyone<LoginWithGoogle, Login>(LogIn);
        // The kind in the condition keeps sessions and recovery keys out of reach. A session that
        // was issued with the help of this token goes on until its own end.
        backEnd.OnAnyone<ForgetToken, Nothing>((_, call) => Done(() => database.Run("DELETE FROM tokens WHERE hash = $1 AND kind = $2", Passwords.HashOfSecret(call.Token), Token)));
        backEnd.OnAnyone<SendRecoveryMail, Nothing>(SendRecovery);
        backEnd.OnAnyone<RequestAuthCode, AuthCode>(IssueAuthCode);
        backEnd.On<LinkDevice, Nothing>((caller, call) => Done(() => Link(caller, nameof(DeviceKind.Android), HashOf(call.DeviceId), null, call.Force)));
        backEnd.On<UnlinkDevice, Nothing>((caller, call) => Unlink(caller, call.Kind.ToString()));
        // The code is used up before Link decides. After a refusal the client needs a new code,
        // even to ask again with Force.
        backEnd.On<LinkGoogle, Nothing>((caller, call) => Done(() =>
        {
            var identity = Redeem(call.AuthCode);
            Link(caller, Google, identity.Id, identity, call.Force);
        }));
        backEnd.On<UnlinkGoogle, Nothing>((caller, _) => Unlink(caller, Google));
        backEnd.On<AddEmailLogin, EmailLogin>(AddEmail);
        backEnd.On<ReadPlayer, PlayerInfo>(Read);
        backEnd.WaitingFunction<DeletePlayer, Nothing, Nothing>(async (caller, _) =>
        {
            // Ids are upper-case hex, as Create makes them, but the saves are kept under the
            // lower-case form.
            await blobs.Delete(caller.Id.ToLowerInvariant());  // first: should that fail, the account is still there and can be deleted again
            // Sessions still held by clients fail from here on, since CheckBan finds no row and
            // CallerAsNow refuses.
            database.Run("DELETE FROM accounts WHERE id = $1", caller.Id);
            return new Nothing();
        });
    }

    /// <summary>The address under which the host shows the page for a new password.</summary>
    public string PasswordPage { get; set; } = "";

    /// <exception cref="RefusedException">The session is over, or the account was banned since.</exception>
    public Caller CallerOf(string? session, string from) =>
        CallerAsNow(session is null ? null : AccountOf(session, Session), from);

    /// <summary>The caller for an account that was let in, with the rights that it has at this moment.</summary>
    /// <exception cref="RefusedException">The account is banned or gone.</exception>
    internal Caller CallerAsNow(string? id, string from)
    {
        // Runs again for each CallerOf, so a ban counts at once, without any session being
        // deleted. A banned account leaves by CheckBan's own exception; a missing id and a deleted
        // account share this one.
        if (id is null || !CheckBan(id)) throw new RefusedException(BackEndCode.NotLoggedIn, "There is no such session.");
        return new Caller(id, settings.Moderators.Contains(id), from);
    }

    /// <summary>Gives out a login code for whoever knows an identity's secret. Only the secret's hash is kept, and serves as the identity's id.</summary>
    private async Task<AuthCode> IssueAuthCode(string from, RequestAuthCode call)
    {
        if (call.Name.Length > LongestName || call.Email.Length > LongestName) throw new RefusedException(BackEndCode.InvalidRequest, "The name is too long.");
        // The same secret gives the same id each time, which is how a returning identity finds its
        // account. Another secret is another identity.
        var identity = new ServicesIdentity(HashOf(call.Secret), call.Name, call.Email);
        if (call.Former is { } former) await TakeOver(from, former, identity);
        var code = Passwords.NewSecret();
        // All codes live equally long, so the order of insertion is also the order of expiry, and
        // trimming can stop at the first live code. At 10,000 codes the oldest goes even if it is
        // still valid. Redeem takes the same lock.
        lock (authCodes)
        {
            while (authCodes.Count > 0 && (authCodes.Count >= MostCodes || authCodes.GetAt(0).Value.Until < clock())) authCodes.RemoveAt(0);
            authCodes[code] = (identity, clock() + codeLife);
        }
        return new AuthCode(code);
    }

    /// <summary>
    /// An account that was linked when identities had no secrets goes on under one that has: for the device that plays it, or that saved it last, which
    /// nobody else can tell.
    /// </summary>
    private async Task TakeOver(string from, FormerIdentity former, ServicesIdentity identity)
    {
        // Leaves silently when the former id is not a listed one, has no account, or the new
        // identity already has one. After a takeover no account has the former id, so a second
        // attempt ends here.
        if (!FormerIdentity.Ids.Contains(former.Id) || Owner(Google, former.Id) is not { } account || Owner(Google, identity.Id) is not null) return;
        // Counted before the proof is looked at; the return below leaves the try standing, and a
        // good proof reports success.
        patience.Try(former.Id, from);
        var device = database.Value("SELECT value FROM records WHERE account = $1 AND key = 'CurDID'", account) as string;
        // The first proof is the device noted in CurDID, which may be there in plain or as a hash.
        // If none is noted, or it differs, the time of the last save must match instead.
        if (string.IsNullOrEmpty(device) || device != former.DeviceId && device != Convert.ToHexString(Passwords.HashOfSecret(former.DeviceId)))
        {
            var saved = await blobs.ReadMetadata(account.ToLowerInvariant(), "game.sav");
            // No save, or one without a time, proves nothing, so the identity stays as it was.
            if (saved?.GetValueOrDefault("time") is not { Length: > 0 } time || time != former.SaveTime) return;
        }
        patience.Succeeded(former.Id, from);
        // The account column is untouched, so the player keeps the account under the new id.
        // Should another request have moved the identity during the wait above, no row matches.
        database.Run("UPDATE identities SET value = $1, name = $2, email = $3 WHERE kind = $4 AND value = $5", identity.Id, identity.Name, identity.Email, Google, former.Id);
    }

    /// <summary>Sets a new password with the key of a recovery mail, and ends all logins of the account; false when the key is used or too old.</summary>
    public async Task<bool> SetPassword(string from, string recovery, string password)
    {
        CheckPassword(password);
        // A cheap look first, so that a useless key takes no place in the queue for hashing.
        if (AccountOf(recovery, Recovery) is null) return false;
        var hash = await hashing.Do(from, () => Passwords.Hash(password));
        return database.Together(() =>
        {
            // The key may have been used or have run out while the password was hashed, so this
            // second look is the one that counts.
            if (AccountOf(recovery, Recovery) is not { } id) return false;
            database.Run("UPDATE accounts SET password = $1 WHERE id = $2", hash, id);
            // Without a kind this takes sessions, login tokens and the recovery key itself, which
            // is what makes the key work just once.
            database.Run("DELETE FROM tokens WHERE account = $1", id);
            database.Run("DELETE FROM records WHERE account = $1 AND key = 'CurDID'", id);  // nobody plays it any more
            // An address exists here, because StartRecovery finds accounts by it. It is stored in
            // the form of Normal, the same that LogIn gives to patience.
            patience.Forget((string)database.Value("SELECT email FROM accounts WHERE id = $1", id)!);
            return true;
        });
    }

    /// <summary>
    /// Sessions and tokens stay in place and are refused while the flag is set; those that have not
    /// run out work again once it is lifted.
    /// </summary>
    public void Ban(string id, bool banned) => database.Run("UPDATE accounts SET banned = $1 WHERE id = $2", banned ? 1 : 0, id);

    /// <summary>
    /// Expects the id of an account just found or created: CheckBan is called for its exception
    /// only. The Login carries a session; the overloads for address and token add the lasting
    /// token.
    /// </summary>
    private Login LogIn(string id)
    {
        CheckBan(id);
        database.Run("UPDATE accounts SET seen = $1 WHERE id = $2", clock().Ticks, id);
        return new Login(id, Issue(id, Session, sessionLife));
    }

    private async Task<Login> LogIn(string from, LoginWithEmail call)
    {
        CheckTitle(call.TitleId);
        var email = Normal(call.Email);
        // Comes before the lookup, so tries at unknown addresses count too.
        patience.Try(email, from);
        var found = database.Rows("SELECT id, password FROM accounts WHERE email = $1", static r => (Id: r.GetString(0), Hash: r.GetString(1)), email);
        if (!await Fits()) throw new RefusedException(BackEndCode.WrongCredentials, "Wrong address or password.");
        patience.Succeeded(email, from);
        return LogIn(found[0].Id) with { Token = Issue(found[0].Id, Token, tokenLife) };

        async Task<bool> Fits()
        {
            try
            {
                // For an unknown address the default tuple passes a null hash through the same
                // queue, and the caller gets the same answer as for a wrong password. The use of
                // found[0] above relies on Fits being false for null.
                return await hashing.Do(from, () => Passwords.Fits(call.Password, found.FirstOrDefault().Hash));
            }
            catch (RefusedException)
            {
                patience.TakeBack(email, from);  // nobody has looked at the password
                throw;
            }
        }
    }

    private Login LogIn(string _, LoginWithToken call)
    {
        CheckTitle(call.TitleId);
        // The token must belong to the account with this very address. An account without one
        // gives null, which equals no address.
        if (AccountOf(call.Token, Token) is not { } id || database.Value("SELECT email FROM accounts WHERE id = $1", id) as string != Normal(call.Email))
            throw new RefusedException(BackEndCode.WrongCredentials, "The saved login is over.");
        // The same token goes back and its end is not moved: the 365 days count from its issue.
        return LogIn(id) with { Token = call.Token };
    }

    private Login LogIn(string _, LoginWithGoogle call)
    {
        CheckTitle(call.TitleId);
        var owner = Owner(Google, Redeem(call.AuthCode).Id);
        // An empty PlayerId accepts whichever account has the identity; a given one must be that
        // account. The code is spent in either case.
        if (owner is null || call.PlayerId.Length > 0 && call.PlayerId != owner) throw new RefusedException(BackEndCode.NotLinked, "The account does not have this identity.");
        return LogIn(owner);
    }

    private string Create(string from, string deviceId)
    {
        // With limits on, an address gets 20 new accounts an hour; the place is used up before the
        // disk check, so a failure there still costs one.
        if (newAccounts.IsSpent(from)) throw new RefusedException(BackEndCode.TooManyTries, "Too many new players come from there; wait an hour.");
        newAccounts.Use(from);
        database.CheckDisk(1000);
        var id = Convert.ToHexString(RandomNumberGenerator.GetBytes(8));
        database.Run("INSERT INTO accounts (id, created) VALUES ($1, $2)", id, clock().Ticks);
        database.Run("INSERT INTO identities (kind, value, account) VALUES ($1, $2, $3)", nameof(DeviceKind.Android), HashOf(deviceId), id);
        return id;
    }

    /// <summary>
    /// Keeps one account for an identity, and one identity of a kind for an account. Without force,
    /// a conflict on either side is refused. Linking the same identity again passes both checks and
    /// renews its name and address.
    /// </summary>
    private void Link(Caller caller, string kind, string value, ServicesIdentity? identity, bool force) => database.Together(() =>
    {
        var owner = Owner(kind, value);
        if (!force && owner is not null && owner != caller.Id) throw new RefusedException(BackEndCode.IdentityTaken, "Another account has this identity.");
        if (!force && owner is null && database.Value("SELECT 1 FROM identities WHERE account = $1 AND kind = $2", caller.Id, kind) is not null)
            throw new RefusedException(BackEndCode.AlreadyLinked, "The account has another identity of this kind.");
        // Clears both sides. If A has device d1 and takes B's d2 by force, A's d1 and B's d2 both
        // go, and B is left without a device.
        database.Run("DELETE FROM identities WHERE kind = $1 AND (value = $2 OR account = $3)", kind, value, caller.Id);
        return database.Run("INSERT INTO identities (kind, value, account, name, email) VALUES ($1, $2, $3, $4, $5)", kind, value, caller.Id, identity?.Name, identity?.Email);
    });

    private Nothing Unlink(Caller caller, string kind) => database.Run("DELETE FROM identities WHERE account = $1 AND kind = $2", caller.Id, kind) > 0
        ? new Nothing() : throw new RefusedException(BackEndCode.NotLinked, "The account has no such identity.");

    private async Task<EmailLogin> AddEmail(Caller caller, AddEmailLogin call)
    {
        var email = Normal(call.Email);
        // Asks for exactly one @ with something after it: "a@b" passes, "a@" and "a@b@c" do not.
        if (email.Split('@') is not [_, { Length: > 0 }]) throw new RefusedException(BackEndCode.InvalidEmail, "This is no e-mail address.");
        // Whoever could choose another player's id would keep that one from ever getting a login.
        if (call.UserName != caller.Id) throw new RefusedException(BackEndCode.InvalidUserName, "The user name is the player's id.");
        CheckPassword(call.Password);
        var hash = await hashing.Do(caller.From, () => Passwords.Hash(call.Password));
        return database.Together(() =>
        {
            // Asked after the slow hashing and in one go with the update, as another call may have
            // set a login or taken the address meanwhile.
            if (database.Value("SELECT user FROM accounts WHERE id = $1", caller.Id) is not null) throw new RefusedException(BackEndCode.AlreadyLinked, "The account has an e-mail login.");
            if (database.Value("SELECT 1 FROM accounts WHERE email = $1", email) is not null) throw new RefusedException(BackEndCode.EmailTaken, "The address is taken.");
            database.Run("UPDATE accounts SET user = $1, email = $2, password = $3 WHERE id = $4", call.UserName, email, hash, caller.Id);
            return new EmailLogin(call.UserName, Issue(caller.Id, Token, tokenLife));
        });
    }

    private PlayerInfo Read(Caller caller, ReadPlayer call)
    {
        var rows = database.Rows("SELECT name, user FROM accounts WHERE id = $1", static r => (Name: r.Text(0), User: r.Text(1)), call.PlayerId);
        if (rows is not [var (name, user)]) throw new RefusedException(BackEndCode.UnknownAccount, "There is no such player.");
        // Others learn the name only; user name and Google identity are read out for the player
        // alone.
        if (call.PlayerId != caller.Id) return new PlayerInfo(call.PlayerId, name, null);
        var google = database.Rows("SELECT value, name, email FROM identities WHERE account = $1 AND kind = $2",
            static r => new ServicesIdentity(r.GetString(0), r.Text(1) ?? "", r.Text(2) ?? ""), caller.Id, Google);
        return new PlayerInfo(caller.Id, name, new AccountInfo { UserName = user, Google = google.FirstOrDefault() });
    }

    /// <summary>Sends a mail for a new password. The answer is the same, and as quick, when nobody has the address: callers learn nothing of others.</summary>
    private Nothing SendRecovery(string _, SendRecoveryMail call)
    {
        CheckTitle(call.TitleId);
        if (call.TemplateId != settings.RecoveryMailTemplate) throw new RefusedException(BackEndCode.InvalidRequest, "There is no such mail template.");
        var email = Normal(call.Email);
        // Not awaited, so neither the lookup nor the writing shows in the time of the answer.
        // Nobody would see an exception from here, hence the catch around it all.
        Task.Run(() =>
        {
            try
            {
                if (StartRecovery(email) is not { } key) return;
                // In plain letters, as mails are sent.
                mails.Write(call.Email, "Your new Larkmoor password", $"""
                    Somebody, most likely you, has forgotten the password of your account. Open this page within two hours to choose a new one.
                    Jemand, vermutlich du, hat das Passwort deines Kontos vergessen. Auf dieser Seite kannst du in den kommenden zwei Stunden ein neues festlegen.

                    {PasswordPage}?key={key}

                    If it was not you, there is nothing you need to do.
                    Wenn du es nicht warst, musst du nichts weiter tun.
                    """);
            }
            catch (Exception e)
            {
                Console.Error.WriteLine($"A recovery mail could not be written: {e.Message}");
            }
        });
        return new Nothing();
    }

    /// <summary>The key for a new password; none for a strange address, or when the last mail has only just gone.</summary>
    private string? StartRecovery(string email) => database.Together(() =>
    {
        if (database.Value("SELECT id FROM accounts WHERE email = $1", email) is not string id) return null;
        var since = clock() - recoveryPause;
        // Finds the time of issue from the expiry. A key of 12:00 ends at 14:00; at 12:00:30 the
        // window is 13:59:30 to 14:00:30, so no second mail goes, while at 12:02 it starts at
        // 14:01 and a new key is made. The upper bound keeps a key from a clock that was ahead
        // from blocking new ones.
        return database.Value("SELECT 1 FROM tokens WHERE account = $1 AND kind = $2 AND expires > $3 AND expires <= $4", id, Recovery, (since + recoveryLife).Ticks, (clock() + recoveryLife).Ticks) is null ? Issue(id, Recovery, recoveryLife) : null;
    });

    /// <summary>
    /// Returns the secret itself, which cannot be had again, since the table keeps its hash.
    /// Sessions and login tokens are counted apart: 19 of a kind are kept, and the new one makes
    /// 20.
    /// </summary>
    private string Issue(string id, string kind, TimeSpan life)
    {
        var secret = Passwords.NewSecret();
        // Drops expired rows of every kind. A row that ends at this very tick stays, in step with
        // AccountOf, which still accepts it.
        database.Run("DELETE FROM tokens WHERE account = $1 AND expires < $2", id, clock().Ticks);
        // What a clock that was ahead has issued goes first; mails are few, and the oldest may be the one that is read.
        if (kind != Recovery)
            database.Run("DELETE FROM tokens WHERE account = $1 AND kind = $2 AND hash NOT IN (SELECT hash FROM tokens WHERE account = $1 AND kind = $2 ORDER BY expires > $3, expires DESC LIMIT $4)",
                id, kind, (clock() + life).Ticks, MostTokens - 1);
        database.Run("INSERT INTO tokens (hash, kind, account, expires) VALUES ($1, $2, $3, $4)", Passwords.HashOfSecret(secret), kind, id, (clock() + life).Ticks);
        return secret;
    }

    private string? AccountOf(string secret, string kind) =>
        database.Value("SELECT account FROM tokens WHERE hash = $1 AND kind = $2 AND expires >= $3", Passwords.HashOfSecret(secret), kind, clock().Ticks) as string;

    /// <summary>
    /// Devices are stored under the enum member's name, so renaming the member would lose them.
    /// </summary>
    private string? AccountOf(DeviceKind kind, string deviceId) => Owner(kind.ToString(), HashOf(deviceId));
    private string? Owner(string kind, string value) => database.Value("SELECT account FROM identities WHERE kind = $1 AND value = $2", kind, value) as string;

    /// <summary>How device ids and identities' secrets are stored: both let their owner in, as passwords do, but nobody could guess them.</summary>
    private static string HashOf(string secret) => secret.Length is >= 8 and <= 200 ? Convert.ToHexString(Passwords.HashOfSecret(secret))
        : throw new RefusedException(BackEndCode.InvalidRequest, "This is no id of a device, and no secret.");

    private ServicesIdentity Redeem(string code)
    {
        lock (authCodes)
        {
            // Removal comes before the check of the time, so an expired code is gone as well, and
            // of two calls with one code only the first gets the identity.
            if (!authCodes.Remove(code, out var entry) || entry.Until < clock()) throw new RefusedException(BackEndCode.InvalidRequest, "The code is used or too old.");
            return entry.Identity;
        }
    }

    /// <summary>False when there is no such account.</summary>
    private bool CheckBan(string id) => database.Value("SELECT banned FROM accounts WHERE id = $1", id) switch
    {
        1L => throw new RefusedException(BackEndCode.AccountBanned, "The account is banned."),
        var found => found is not null,
    };

    private void CheckTitle(string titleId)
    {
        if (titleId != settings.TitleId) throw new RefusedException(BackEndCode.InvalidRequest, "This host serves another title.");
    }

    private static void CheckPassword(string password)
    {
        if (password.Length is < 3 or > 100) throw new RefusedException(BackEndCode.InvalidPassword, "A password has 3 to 100 letters.");
    }

    /// <exception cref="RefusedException">No address is as long, and what is noted of it would fill the memory.</exception>
    private static string Normal(string email) => email.Length <= LongestEmail ? email.ToLower(CultureInfo.InvariantCulture) : throw new RefusedException(BackEndCode.InvalidEmail, "This is no e-mail address.");

    /// <summary>
    /// Lets a handler that has no result answer with Nothing; a refusal thrown by the action passes
    /// through.
    /// </summary>
    private static Nothing Done(Action action)
    {
        action();
        return new Nothing();
    }
}

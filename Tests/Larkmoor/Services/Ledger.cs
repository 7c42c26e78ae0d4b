using System.Collections.Immutable;

namespace Larkmoor.Tests;

/// <summary>
/// What somebody knows who has watched all players: which game each computer has to open, and what was played in it. It goes by what players are promised,
/// and asks neither the game nor the host. Each play is a bit, so that a number tells which plays are in a game.
/// </summary>
internal sealed record Ledger
{
    /// <param name="Plays">What other computers find.</param>
    /// <param name="Name">Who has registered it.</param>
    /// <param name="Code">The game account that leads to it.</param>
    /// <param name="Holder">The computer that has not left it to others.</param>
    internal sealed record Account(int Plays = 0, string? Name = null, string? Code = null, int Holder = 0);

    /// <param name="Own">The account that began here.</param>
    /// <param name="IsOpen">Whether the computer gets into that by itself. Each e-mail login to it, wherever that happens, ends this.</param>
    /// <param name="Name">Who has logged in here by e-mail.</param>
    /// <param name="Code">The game account that was chosen here last, and the account that it led to.</param>
    /// <param name="Save">What was played in the game that lies here, and whose it is.</param>
    internal sealed record Computer(string Own = "", bool IsOpen = false, string? Name = null, (string Is, string LedTo) Code = default, int Save = 0, string SaveOf = "");

    /// <summary>What the player sees of a game at the start.</summary>
    /// <param name="IsRegistered">Whether it has an e-mail login, with which somebody <paramref name="IsLoggedIn">is logged in</paramref>.</param>
    internal readonly record struct Game(string Account, int Plays, bool IsRegistered, bool IsLoggedIn, bool IsLinked);

    internal ImmutableDictionary<string, Account> Accounts { get; private init; } = ImmutableDictionary<string, Account>.Empty;
    private ImmutableDictionary<int, Computer> Computers { get; init; } = ImmutableDictionary<int, Computer>.Empty;

    internal Computer this[int computer] => Computers.GetValueOrDefault(computer) ?? new Computer();

    /// <summary>The account that a computer has to open; none when it has to make one.</summary>
    internal string? Opens(int computer)
    {
        var at = this[computer];
        if (AccountOf(at.Name) is { } registered) return registered;
        if (at.Code.Is is not null && Accounts.GetValueOrDefault(at.Code.LedTo)?.Code == at.Code.Is) return at.Code.LedTo;
        return at.IsOpen && Accounts.ContainsKey(at.Own) ? at.Own : null;
    }

    public override string ToString() => $"{string.Join('\n', Accounts)}\n{string.Join('\n', Computers)}";

    internal string? AccountOf(string? name) => name is null ? null : Accounts.FirstOrDefault(account => account.Value.Name == name).Key;

    /// <summary>Compares what a start has led to with what it had to, and goes on from there.</summary>
    /// <param name="choice">The two games that the player was asked to choose from, the chosen one first.</param>
    internal Ledger Arrive(int computer, Game game, (int Kept, int Left)? choice)
    {
        var (at, opens, account, plays) = (this[computer], Opens(computer), game.Account, game.Plays);
        if (opens is null && account == at.Own && Accounts.ContainsKey(account)) opens = account;  // a host that failed has not locked it
        if (opens is null)
        {
            Assert.False(Accounts.ContainsKey(account), $"{computer} opens {account}, which is not its own");
            Assert.True((at.Save & ~plays) == 0, $"{computer} begins with {plays:x}, and had {at.Save:x}");
            var made = With(account, new Account(plays, Holder: computer));
            return made.With(computer, at with { Own = account, IsOpen = true, Name = null, Code = default, SaveOf = account });
        }
        Assert.True(account == opens, $"{computer} opens {account} in place of {opens}");
        if (Accounts[account].Code != at.Code.Is) at = at with { Code = default };  // another computer has taken it
        var known = Accounts[account];
        var expectedLogins = (known.Name is not null, at.Name is not null && known.Name == at.Name, known.Code is not null);
        Assert.True(expectedLogins == (game.IsRegistered, game.IsLoggedIn, game.IsLinked), $"{computer} shows {game} in place of {expectedLogins}");
        var isHere = at.SaveOf == account;
        var unsent = at.Save & ~(Accounts.GetValueOrDefault(at.SaveOf)?.Plays ?? at.Save);
        var ledger = this;
        if (choice is var (kept, left))
        {
            Assert.True(at.Save == 0 || unsent != 0 || !Accounts.ContainsKey(at.SaveOf), $"{computer} asks which game to go on with, and there was nothing to choose");
            Assert.True(plays == kept, $"{computer} goes on with {plays:x}, and the player chose {kept:x}");
            ledger = ledger.Without(account, left & ~kept);
        }
        else
        {
            var expected = known.Plays | (isHere ? at.Save : 0);
            var others = Computers.Values.Where(other => other.SaveOf == account).Aggregate(expected, static (all, other) => all | other.Save);
            Assert.True((expected & ~plays) == 0 && (plays & ~others) == 0, $"{computer} goes on with {plays:x} in place of {expected:x}");
            Assert.True(isHere || unsent == 0, $"{computer} has lost {unsent:x} of {at.SaveOf} without a word");
        }
        return ledger.With(account, known with { Plays = plays, Holder = computer }).With(computer, ledger[computer] with { Code = at.Code, Save = plays, SaveOf = account });
    }

    internal Ledger Play(int computer, int play, bool sent)
    {
        var at = this[computer];
        var account = Accounts[at.SaveOf];
        return With(computer, at with { Save = at.Save | play }).With(at.SaveOf, sent ? account with { Plays = account.Plays | at.Save | play } : account);
    }

    /// <summary>Leaves the account that is played to other computers; this one can open it again, if it began here.</summary>
    internal Ledger Leave(int computer, bool goesOver = false)
    {
        var at = this[computer];
        if (!Accounts.ContainsKey(at.SaveOf)) return this;
        var left = With(at.SaveOf, Accounts[at.SaveOf] with { Holder = 0 });
        return goesOver && at.Own == at.SaveOf ? left.With(computer, at with { IsOpen = true }) : left;
    }

    /// <summary>Whether a computer has to wait, since another one has not left the account.</summary>
    internal bool IsHeldElsewhere(int computer) => Opens(computer) is { } account && Accounts[account].Holder is var holder && holder != 0 && holder != computer;

    /// <summary>The host has done something, and the computer has not heard of it.</summary>
    internal Ledger Forget(int computer, Ledger before) => With(computer, before[computer]);

    /// <summary>Has opened its game, which nobody could look at.</summary>
    internal Ledger Hold(int computer) => Opens(computer) is { } account ? With(account, Accounts[account] with { Holder = computer }) : this;

    internal Ledger Register(int computer, string name) => With(this[computer].SaveOf, Accounts[this[computer].SaveOf] with { Name = name }).EnterByEmail(computer, name);

    internal Ledger LogIn(int computer, string name) => Leave(computer, goesOver: true).EnterByEmail(computer, name);

    internal Ledger EnterByEmail(int computer, string name) => AccountOf(name) is { } account ? With(computer, this[computer] with { Name = name }).Lock(account) : this;

    /// <summary>No computer gets into an account by itself any more, once somebody is logged in there by e-mail.</summary>
    private Ledger Lock(string account) => this with { Computers = Computers.ToImmutableDictionary(static at => at.Key, at => at.Value.Own == account ? at.Value with { IsOpen = false } : at.Value) };

    internal Ledger LogOut(int computer)
    {
        var at = this[computer];
        var ledger = With(computer, at with { Name = null, IsOpen = at.IsOpen || at.Own == at.SaveOf });
        return ledger.Opens(computer) == at.SaveOf ? ledger : ledger.Leave(computer);
    }

    /// <summary>Has a game account lead to the game that is played.</summary>
    internal Ledger Link(int computer, string code)
    {
        var (at, ledger) = (this[computer], this);
        foreach (var (key, other) in Accounts)
            if (other.Code == code) ledger = ledger.With(key, other with { Code = null });
        return ledger.With(at.SaveOf, ledger.Accounts[at.SaveOf] with { Code = code }).With(computer, at with { Code = (code, at.SaveOf), IsOpen = at.IsOpen || at.Own == at.SaveOf && at.Name is null });
    }

    /// <summary>Goes to the game that a game account leads to.</summary>
    internal Ledger Follow(int computer, string code)
    {
        var ledger = Leave(computer, goesOver: true);
        return ledger.With(computer, ledger[computer] with { Name = null, Code = (code, Accounts.First(account => account.Value.Code == code).Key) });
    }

    internal Ledger Unlink(int computer)
    {
        var at = this[computer];
        var ledger = With(computer, at with { Code = default, IsOpen = at.IsOpen || at.Own == at.SaveOf && at.Name is null });
        return at.Name is null && at.Own != at.SaveOf ? ledger.Leave(computer) : ledger.With(at.SaveOf, Accounts[at.SaveOf] with { Code = null });
    }

    internal Ledger Delete(int computer)
    {
        var at = this[computer];
        return (this with { Accounts = Accounts.Remove(at.SaveOf) }).With(computer, at with { Name = null, Code = default, Save = 0, SaveOf = "" });
    }

    private Ledger With(int computer, Computer now) => this with { Computers = Computers.SetItem(computer, now) };
    private Ledger With(string account, Account now) => this with { Accounts = Accounts.SetItem(account, now) };

    /// <summary>The player has given some plays up, and nobody has to find them again.</summary>
    private Ledger Without(string account, int plays) =>
        this with { Computers = Computers.ToImmutableDictionary(static entry => entry.Key, entry => entry.Value.SaveOf == account ? entry.Value with { Save = entry.Value.Save & ~plays } : entry.Value) };
}

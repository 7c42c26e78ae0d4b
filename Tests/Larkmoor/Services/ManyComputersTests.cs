/*
 * Plays two computers in turn and checks which game each of them finds after logins, logouts,
 * links and deletions. Each test begins on computer 1, and StartOn changes to the computer with
 * the given number. Play, StartOn and Arrive return the state of a game, so the tests keep what
 * was played and compare it with what is reached later. The amounts 50 and 20 keep the two games
 * apart. After Play, a test calls StartOn before it does anything else.
 */
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>Whoever changes the account finds back into the own game, on each computer. Two of them are played.</summary>
public sealed class ManyComputersTests : ComputersTest
{
    /// <summary>
    /// For tests that need a second address, because Register and LogIn use the same one when none
    /// is given.
    /// </summary>
    private const string Bea = "bea";

    [Fact]
    public void AnEmailLoginCountsMoreThanALinkedGameAccount()
    {
        Register();
        var first = Play(50);
        StartOn(2);
        LinkGameAccount();
        var second = Play(20);
        StartOn(2);
        LogIn();
        Assert.Equal(first, Arrive());
        // Computer 2 now has two ways in that lead to different games. The start has to take the
        // email login, and the logout then leads back by the game account.
        Assert.Equal(first, StartOn(2));
        LogOut();
        Assert.Equal(second, Arrive());
        Assert.Equal(first, StartOn(1));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AnotherGameIsLeftForTheOwn(bool registered)
    {
        if (registered) Register();
        var code = LinkGameAccount();
        var first = Play(50);
        StartOn(2);
        // The second game needs another address, since the first one is taken.
        if (registered) Register(Bea);
        var second = Play(20);
        StartOn(2);
        TakeGameAccount(code, forThisGame: false);
        Assert.Equal(first, Arrive());
        Assert.Equal(first, StartOn(2));
        // The game account was the way into the first game, so without it the computer has to
        // return to its own, with or without an email login.
        UnlinkGameAccount();
        Assert.Equal(second, Arrive());
        Assert.Equal(second, StartOn(2));
        Assert.Equal(first, StartOn(1));
    }

    /// <summary>The player who deletes has read what goes. Where it began, the game itself is still there and gets a new account.</summary>
    [Fact]
    public void DeletingAnothersAccountLeavesTheOwnGame()
    {
        var code = LinkGameAccount();
        var first = Play(50);
        StartOn(2);
        var second = Play(20);
        StartOn(2);
        TakeGameAccount(code, forThisGame: false);
        Assert.Equal(first, Arrive());
        DeleteAccount();
        Assert.Equal(second, ArriveInCloud());
        var copy = StartOn(1);
        // Computer 1 keeps its coins but gets another account, as the deleted one must not come
        // back. The next start has to find that same account and not make one more.
        Assert.Equal((true, first.Coins), (copy.Account != first.Account, copy.Coins));
        Assert.Equal(copy, StartOn(1));
    }

    [Fact]
    public void AVisitorWhoLogsOutLeavesTheGameThatWasThere()
    {
        Register();
        var visitor = Play(50);
        StartOn(2);
        var own = Play(20);
        StartOn(2);
        LogIn();
        Assert.Equal(visitor, Arrive());
        LogOut();
        Assert.Equal(own, Arrive());
        // The logout has to last: a later start must not slip back into the visitor's account.
        Assert.Equal(own, StartOn(2));
        Assert.Equal(visitor, StartOn(1));
    }

    /// <summary>Then the game that is being left is compared with its copy, and must not go up in place of the account's.</summary>
    [Theory]
    [InlineData("/", 0.1f)]
    [InlineData("/", 0.7f)]
    [InlineData("game.sav", 3)]  // it answers when the account's game has nearly loaded
    public void WhoComesBackToTheWindowWhileLoggingInLosesNothing(string slow, float secondsPerAnswer)
    {
        Register();
        var visitor = Play(50);
        StartOn(2);
        Play(20);
        StartOn(2);
        // Makes the game on this computer differ from its copy, so that there is something to send
        // up when the window comes back.
        PlayerController.Instance.PlayerInfo.Energy--;
        InstancesManager.Save(false);
        Services.Faults.Set(slow, FaultKind.Delay, secondsPerAnswer);
        LogIn();
        // Coming back to the window starts the comparison while the login is still waiting for its
        // slowed answers.
        Host.Minimise();
        Host.Step();
        Host.Restore();
        Assert.Equal(visitor, Arrive());
        Services.Faults.Clear();
        // Computer 1 shows whether the account itself is unharmed. If the other game had gone up
        // into it, the 20 would be found here.
        Assert.Equal(visitor, StartOn(1));
    }

    /// <summary>Or anybody at that computer would play on in the account, without its password.</summary>
    [Fact]
    public void NobodyStaysInAnAccountThatWasLoggedOut()
    {
        Register();
        var first = Play(50);
        // This game was never played on, but it still has to be there after the logout.
        var fresh = StartOn(2);
        LogIn();
        Assert.Equal(first, ArriveInCloud());
        LogOut();
        Assert.Equal(fresh, Arrive());
        Assert.Equal(fresh, StartOn(2));
        Assert.Equal(first, StartOn(1));
    }

    [Fact]
    public void AGameWhoseGameAccountWasTakenIsOpenedByItsComputer()
    {
        var code = LinkGameAccount();
        var first = Play(50);
        StartOn(2);
        var second = Play(20);
        StartOn(2);
        TakeGameAccount(code, forThisGame: true);
        Assert.Equal(second, Arrive());
        // The first game has lost its game account to the second, so only the computer itself can
        // still open it. The starts in turn show that neither computer disturbs the other.
        Assert.Equal(first, StartOn(1));
        Assert.Equal(second, StartOn(2));
        Assert.Equal(first, StartOn(1));
    }

    [Fact]
    public void BothLoginsLeadBackEachByItself()
    {
        Register();
        LinkGameAccount();
        var first = Play(50);
        StartOn(1);
        LogOut();
        // Without the email login the linked game account still leads to the same game.
        Assert.Equal(first, Arrive());
        StartOn(2);
        var second = Play(20);
        StartOn(2);
        LogIn();
        Assert.Equal(first, Arrive());
        LogOut();
        Assert.Equal(second, Arrive());
        Assert.Equal(first, StartOn(1));
    }

    [Fact]
    public void AComputerThatStaysLoggedInTakesNoOthersWayIn()
    {
        Register();
        var first = Play(50);
        StartOn(2);
        LogIn();
        Assert.Equal(first, ArriveInCloud());
        StartOn(1);
        // Computer 1 needs a way in of its own after this, and getting it must not cost computer 2
        // its login.
        LogOut();
        Assert.Equal(first, Arrive());
        Assert.Equal(first, StartOn(2));
        Assert.Equal(first, StartOn(1));
    }

    [Fact]
    public void NobodyIsAskedForTheGameAccountOfAnEmailLogin()
    {
        Register();
        LinkGameAccount();
        var first = Play(50);
        StartOn(2);
        LogIn();
        Assert.Equal(first, ArriveInCloud());
        // Twice, as a question about the game account could also come at a later start, and it
        // would keep the game from being reached.
        for (var i = 0; i < 2; i++) Assert.Equal(first, StartOn(2));
        Assert.Equal(first, StartOn(1));
    }

    [Fact]
    public void AnAccountThatWasLeftForAnotherIsFreeAtOnce()
    {
        Register(Bea);
        var other = Play(20);
        StartOn(2);
        Register();
        var first = Play(50);
        StartOn(2);
        LogOut();
        Assert.Equal(first, Arrive());
        LogIn(Bea);
        Assert.Equal(other, Arrive());
        StartOn(1);
        LogOut();
        Arrive();
        // Computer 2 left this account only a moment ago. It must not count as held there any
        // more, or this login would have to wait.
        LogIn();
        Assert.Equal(first, Arrive());
    }

    [Fact]
    public void ANewPasswordLetsThePlayerLeave()
    {
        Register();
        Arrive();
        EnterTown();
        Earn(50);
        // Noted before leaving, because the first attempt to leave fails and these coins must
        // survive it.
        var played = Now;
        SetNewPassword("eightBrassKeys");
        Leave();
        WaitForMessage("ID_Text_Accounts_PlayfabWrongCredentials");
        PressButton();
        LogInByWindow(Ada, "eightBrassKeys");
        Host.Step(120);
        TakeErrors();
        Leave();
        Assert.True(Host.StepUntil(() => Host.Ended, 2000), $"{Message}");
        Assert.Equal(played, StartOn(1));
        StartOn(2);
        LogIn(Ada, "eightBrassKeys");
        // The other computer finds the same state, so the second attempt to leave has also brought
        // it to the cloud.
        Assert.Equal(played, ArriveInCloud());
    }
}

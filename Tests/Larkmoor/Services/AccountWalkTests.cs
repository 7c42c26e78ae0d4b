/*
 * Walks at random through playing, logging in and out, linking, deleting and crashing on three
 * computers, and checks each start against a model of what should be there. Act draws a deed, the
 * deed is done in the game and then in every ledger, and Look answers the questions of the start
 * and drops the ledgers that don't fit the game found. A failing host makes several outcomes
 * possible, so the ledgers multiply in Do until a start without faults narrows them again. The
 * walk fails when no ledger is left. All chance comes from one seeded generator, so the order of
 * draws is part of what a seed means.
 */
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>
/// People who do at random all that players can do with accounts, on three computers. Each start has to end in the game that belongs there, and nothing that
/// was played may go without a question. <c>WALKS=1-240</c> walks with each of these seeds.
/// </summary>
public sealed class AccountWalkTests : ComputersTest
{
    /// <summary>
    /// Each step plays at most once, and each play earns its own power of two, so 24 steps need no
    /// more than 1 &lt;&lt; 23. The 32nd play would turn the shift negative. FirstCoins is taken
    /// off wherever coins are read, so that only plays remain.
    /// </summary>
    private const int Steps = 24, FirstCoins = 1000;

    /// <summary>
    /// Fail draws from these by index, so adding or moving an entry changes the walk of every seed.
    /// </summary>
    private static readonly string[] services = ["/", "service/", "Login", "LinkDevice", "UnlinkDevice", "Google", "ReadPlayer", "Records", "blobs", "RunFunction"];

    /// <summary>
    /// The story of the walk, told when it fails. Its length also makes new passwords differ.
    /// </summary>
    private readonly List<string> deeds = [];
    /// <summary>
    /// The code that the account picker showed as its own, by computer. It is filled as computers
    /// come to link.
    /// </summary>
    private readonly Dictionary<int, string> codes = [];
    /// <summary>
    /// The password now valid for each name. Names are never taken out, even when their account is
    /// deleted, so the count can number the next one.
    /// </summary>
    private readonly Dictionary<string, string> passwords = [];
    private Random hand = new(0);
    private int plays;

    /// <summary>What may be so: after something was done with a host that failed, there is more than one.</summary>
    private List<Ledger> ledgers = [new()];

    /// <summary>The host has failed since the last start.</summary>
    private bool failed;

    /// <summary>The two games that the player was asked to choose from, the chosen one first.</summary>
    private (int Kept, int Left)? choice;

    /// <summary>
    /// Seeds 1 and 2 are walked if none are asked for.
    /// </summary>
    public static TheoryData<int> Seeds => [.. RestlessTests.AskedBy("WALKS") ?? [1, 2]];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void EachStartLeadsToTheRightGame(int seed)
    {
        hand = new Random(seed);
        try
        {
            Look();
            for (var i = 0; i < Steps; i++) Act();
            Note("the end");
            for (var computer = 1; computer <= 3; computer++)
            {
                // The first start may still have to ask which game to keep. After that answer the
                // second must not ask again.
                Open(computer, closes: true);
                Open(computer, closes: true);
                Assert.True(choice is null, $"{computer} asks at every start");
            }
        }
        catch (Exception e)
        {
            // Deeds and the first ledger go into the message, since a failure late in a random
            // walk says little without the way that led to it.
            throw new InvalidOperationException($"{e.Message}\n{string.Join("; ", deeds)}\n{ledgers[0]}", e);
        }
    }

    private void Note(string deed)
    {
        // A deed that repeats the last one is left out, so a question that keeps coming back fills
        // one entry.
        if (deeds.LastOrDefault() != deed) deeds.Add(deed);
    }

    /// <summary>
    /// An empty list throws, so callers with a list that may be empty match it against [_, ..]
    /// first.
    /// </summary>
    private T Any<T>(IReadOnlyList<T> all) => all[hand.Next(all.Count)];

    private void Act()
    {
        // Of twelve draws three play, one starts a computer, three change the e-mail login, three
        // the game account, one sets a password and one may delete. A 10 with nobody registered
        // matches no case, and the step passes without a deed.
        switch (hand.Next(12))
        {
            case < 3: PlayForAWhile(); break;
            case 3: Open(hand.Next(1, 4), closes: hand.Next(3) > 0); break;
            case 10 when Registered is [_, ..] names: SetNewPassword(Any(names)); break;
            case var deed and (< 10 or 11):
                if (hand.Next(5) == 0) Fail();
                if (deed < 7) ChangeEmail();
                else if (deed < 10) ChangeGameAccount();
                else if (hand.Next(3) == 0) Do("deletes", AskToDelete, static (ledger, at) => ledger.Delete(at));
                // The fault was set before the deed, and Look leaves the ledgers alone while
                // failed is set. The start in Mend is what settles how the deed ended.
                if (failed) Mend();
                break;
        }
    }

    /// <summary>The addresses whose accounts are still there.</summary>
    private List<string> Registered => [.. passwords.Keys.Where(name => ledgers[0].AccountOf(name) is not null)];

    private void Fail()
    {
        var (service, kind) = (Any(services), Any(Enum.GetValues<FaultKind>()));
        Note($"[{service} {kind}]");
        // Look and LeaveTown may clear the fault when they get no further, but failed stays set,
        // because what was done in the meantime remains uncertain.
        Services.Faults.Set(service, kind, 2);
        (failed, choice) = (true, null);
    }

    /// <summary>What was done meanwhile may have come to nothing, or to a part. The next start shows it.</summary>
    private void Mend()
    {
        Services.Faults.Clear();
        // Must be reset before Open, or Look would return without checking. With mayFail off no
        // new fault is drawn, so Open and Mend don't call each other again.
        failed = false;
        Open(Computer, closes: hand.Next(2) == 0, mayFail: false);
    }

    private void Do(string deed, Action act, Func<Ledger, int, Ledger> change)
    {
        Note(deed);
        choice = null;
        // Comes before the ledgers change, because the change may read what the act has drawn,
        // such as the code in ChangeGameAccount.
        act();
        // After a failure one ledger becomes four: the deed done, nothing done, the computer left
        // with goesOver, and the deed done but forgotten on this computer. These others are worked
        // out from the old ledgers and added after Change, so that the deed isn't applied to them
        // twice.
        var before = failed ? ledgers.SelectMany(ledger => (Ledger[])[ledger, ledger.Leave(Computer, goesOver: true), change(ledger, Computer).Forget(Computer, ledger)]).ToList() : [];
        Change(ledger => change(ledger, Computer));
        ledgers.AddRange(before);
        Look();
    }

    /// <summary>
    /// Applies a deed to every ledger that is still possible, and keeps their order. ledgers[0] is
    /// the one that guides the walk's choices.
    /// </summary>
    private void Change(Func<Ledger, Ledger> change) => ledgers = [.. ledgers.Select(change)];

    private void ChangeEmail()
    {
        if (Start!.playfabLogoutButton.Active) Do("logs out", LogOut, static (ledger, at) => ledger.LogOut(at));
        else if (!Facade.IsPlayfabLinked && hand.Next(2) == 0)
        {
            // p0, p1 and so on. The name is entered even if the registration fails; Registered
            // leaves out those without an account.
            var name = $"p{passwords.Count}";
            passwords[name] = Password;
            Do($"registers {name}", () => SendRegistration(name), (ledger, at) => ledger.Register(at, name));
        }
        else if (Registered is [_, ..] names)
        {
            var (name, errs) = (Any(names), hand.Next(4) == 0);
            // After a wrong password Answer enters the right one. It finds the name in the ledger,
            // which Do has changed before it looks.
            Do($"logs in as {name}{(errs ? " at the second try" : "")}", () => LogIn(name, errs ? "forgotten" : passwords[name]), (ledger, at) => ledger.LogIn(at, name));
        }
    }

    private void ChangeGameAccount()
    {
        if (Start!.googleLogoutButton.Active)
        {
            Do("unlinks", UnlinkGameAccount, static (ledger, at) => ledger.Unlink(at));
            return;
        }
        // Declared out here because the act sets both and the ledger's change reads them
        // afterwards.
        var code = "";
        var goesOver = false;
        Do("links", () =>
        {
            Click(Start!, nameof(PlayButtonViewController.OnGoogleButtonClicked));
            PressLeft();
            var picker = WaitFor<AccountPickerViewController>();
            codes[Computer] = picker.ownCode.Text;
            // May be this computer's own code or one seen on another, which is how two computers
            // come to meet at one account.
            code = Any([.. codes.Values]);
            Note(code[..5]);
            picker.otherCode.Text = code;
            Host.Step();
            Host.Tap(picker.useCode.SceneObject);
            Rest();
            // Without this message there is nothing to choose, goesOver stays false and the ledger
            // takes it as a plain link.
            if (Message != "ID_Text_Accounts_GoogleAlreadyLinked") return;
            goesOver = hand.Next(2) == 0;
            Note(goesOver ? "to the other game" : "for this game");
            if (goesOver) PressRight();
            else PressLeft();
        }, (ledger, at) => goesOver ? ledger.Follow(at, code) : ledger.Link(at, code));
    }

    private void SetNewPassword(string name)
    {
        Note($"{name} gets a new password");
        Host.DeviceTime += TimeSpan.FromMinutes(2);  // the last mail has only just gone
        // The new password is recorded and passed on in one go, so that later logins in Answer use
        // it.
        SetNewPassword(passwords[name] = $"{Password}{deeds.Count}", name);
        if (hand.Next(2) == 0) PlayForAWhile(isLoggedOut: true);
        else Open(hand.Next(1, 4), closes: true);
    }

    private void PlayForAWhile(bool isLoggedOut = false)
    {
        // A bit of its own for each play: coins of 1005 mean the plays worth 1 and 4, so a lost or
        // doubled play shows in the sum.
        var play = 1 << plays++;
        GoToTown();
        Earn(play);
        var way = hand.Next(4);
        if (hand.Next(5) == 0) Fail();
        Note($"plays {play:x} and {(way == 0 ? "is cut off" : way == 1 ? "closes the window" : "leaves")}");
        if (way == 1) CloseGame();
        if (way > 1) LeaveTown();
        // Leaving by the button counts as sent even with a fault, as LeaveTown repeats until it
        // succeeds. Closing the window counts only with a working host and a valid login, and
        // being cut off never does.
        var sent = way > 1 || way == 1 && !failed && !isLoggedOut;
        Change(ledger => ledger.Play(Computer, play, sent));
        if (sent) Change(ledger => ledger.Leave(Computer));
        // The failure is already accounted for in sent, so the next start is checked in full.
        failed = false;
        Open(hand.Next(1, 4), closes: false);
    }

    /// <summary>By the button, until it has succeeded.</summary>
    private void LeaveTown()
    {
        // Up to eleven tries, with faults cleared from the third on. After each one the program
        // must have ended or come to rest within 6000 steps.
        for (var patience = 12; !Host.Ended; Assert.True(Host.StepUntil(() => Host.Ended || HasArrived, 60 * 100), Sight))
        {
            Assert.True(--patience > 0, Sight);
            if (patience < 10) Services.Faults.Clear();
            if (Question is null or OptionsViewController) Leave();
            else Answer(Question);
        }
    }

    /// <summary>The way may be interrupted by a login whose password has changed.</summary>
    private void GoToTown()
    {
        Acquaintance.Make(PlayerController.Instance.PlayerInfo);
        PlayerController.Instance.PlayerInfo.DailyBonusGot.Add(DailyBonusWindowController.Today);  // its coins would count as plays
        // Goes on until the town is there and nothing is asked. Questions come before the play
        // button, since one may turn up at any point on the way.
        for (var patience = 100; Scenes.ActiveName != "Map" || !HasArrived || Question is not null; Host.Step(20))
        {
            Assert.True(--patience > 0, Sight);
            if (Question is { } question) Answer(question);
            else if (Start is { } start && HasArrived) Click(start, nameof(PlayButtonViewController.OnPlayButtonClicked));
        }
    }

    private void Open(int computer, bool closes, bool mayFail = true)
    {
        Note($"starts {computer}{(closes || Host.Ended ? "" : " after a crash")}");
        if (closes && !Host.Ended)
        {
            // Closing and its entry in the ledgers belong to the computer that is left, so they
            // come before Computer changes. Without closes a running game is simply dropped, as in
            // a crash, and no Leave is entered.
            CloseGame();
            Change(ledger => ledger.Leave(Computer));
        }
        CheckLog();
        Computer = computer;
        Restart();
        if (mayFail)
        {
            choice = null;
            if (hand.Next(8) == 0) Fail();
        }
        Look();
        if (!failed) return;
        // Look could not check this start, so the ledgers only note with Hold that it took place,
        // and Mend starts once more without a fault.
        Change(ledger => ledger.Hold(Computer));
        Mend();
    }

    /// <summary>Answers until the game is there, and finds out which one it is.</summary>
    private void Look()
    {
        // Sixteen passes at most, with faults cleared from the sixth on, so that a failing host
        // can't keep the start waiting for ever.
        for (var patience = 16; ; patience--)
        {
            Assert.True(patience > 0, $"{Sight} asks for ever");
            if (patience < 12) Services.Faults.Clear();
            if (!ComesToRest())
            {
                Assert.True(failed && Window<DownloadProgressViewController>() is not null, Sight);  // which says what to do
                Restart();
            }
            else if (Question is { } question) Answer(question);
            else break;
        }
        CheckLog();
        if (failed) return;
        // What the start has led to: the account, the plays as bits of the coins, and the logins
        // as the buttons and the facade show them.
        var game = new Ledger.Game(Now.Account, Now.Coins - FirstCoins, Facade.IsPlayfabLinked, Start!.playfabLogoutButton.Active, Facade.IsGoogleLinked);
        List<Exception> reasons = [];
        List<Ledger> left = [];
        foreach (var ledger in ledgers)
        {
            // A ledger that contradicts the game fails its own assertion and is dropped. Other
            // exceptions are not caught and end the walk.
            try { left.Add(ledger.Arrive(Computer, game, choice)); }
            catch (Xunit.Sdk.XunitException e) { reasons.Add(e); }
        }
        // One fitting ledger is enough. With none left, the reason of the last one is reported.
        if (left.Count == 0) throw reasons[^1];
        ledgers = left;
    }

    /// <summary>The one error is no surprise when a service was to fail, or a password has changed.</summary>
    private void CheckLog() => Assert.DoesNotContain(TakeErrors(), static error => !error.StartsWith("Failed to set cur device id", StringComparison.Ordinal));

    protected override void Answer(ViewController question)
    {
        Note($"({question.SceneObject.Name} {Message})");
        switch (question)
        {
            case ReplaceSaveFromServerWithVersionsViewController saves:
                var (here, there) = (Now.Coins - FirstCoins, saves.ServerVersion.GetValue(LarkmoorSyncAlgorithm.MetadataVersion.coins) - FirstCoins);
                var takes = hand.Next(3) > 0;
                // The kept game goes first: with 5 here and 3 on the server, taking the server's
                // gives (3, 5). Arrive gets this pair to judge the game by.
                choice = takes ? (there, here) : (here, there);
                Note($"takes {choice}");
                Host.Tap((takes ? saves.serverSource : saves.deviceSource).GetBelow<Button>()!.SceneObject);
                PressLeft();
                break;
            case MultiLoginDetectedViewController elsewhere:
                // The question is right if at least one ledger has the game held by another
                // computer.
                Assert.True(ledgers.Exists(ledger => ledger.IsHeldElsewhere(Computer)), $"{Computer} has to wait for nobody");
                Host.DeviceTime += TimeSpan.FromHours(7);
                Click(elsewhere, nameof(MultiLoginDetectedViewController.OnTryAgainClicked));
                break;
            // The name comes from the first ledger, but the account must exist in all of them.
            // Otherwise the case doesn't match and the window is left with Escape below.
            case PlayFabLoginViewController when ledgers[0][Computer].Name is { } name && ledgers.TrueForAll(ledger => ledger.AccountOf(name) is not null):
                LogInByWindow(name, passwords[name]);
                Change(ledger => ledger.EnterByEmail(Computer, name));
                break;
            case MessageBoxViewController box:
                Host.Step(40);
                // The first button that is active is pressed, from left to close, except after a
                // cancelled login, where only the right one will do. With none active, First
                // throws.
                Button[] buttons = Message == "ID_Text_AuthService_Cancelled" ? [box.ButtonRight] : [box.ButtonLeft, box.ButtonCenter, box.ButtonClose];
                Host.Tap(buttons.First(static button => button.SceneObject.ActiveInScene).SceneObject);
                break;
            default:
                Host.Press(KeyCode.Escape);
                break;
        }
        Host.Step(20);
    }
}

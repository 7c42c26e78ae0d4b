/*
 * Drives the game's facade against a running host and checks how it sends a player's records and
 * statistics in batches, how it notes which device has an account, and when its login windows let
 * a button be pressed. Calls only start something: their answers come as callbacks while Host.Step
 * lets frames pass, so each test calls, steps and then looks. Most callbacks write into one list,
 * and the host's database shows what really arrived.
 */
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>What the facade writes for a player, and how it cuts it up.</summary>
public sealed class PlayerDataTests : ServicesTest
{
    /// <summary>
    /// What the callbacks reported, in order. Tests compare the whole list, so a callback that
    /// comes twice is noticed as well as one that is missing.
    /// </summary>
    private readonly List<string> heard = [];

    private static PlayfabController Facade => PlayfabController.Instance;

    private void LogIn()
    {
        Facade.Login();
        Assert.True(Host.StepUntil(() => Facade.Logged && !Facade.loginInProgress, 1000));
    }

    private static Dictionary<string, string> Entries(int count) => Enumerable.Range(0, count).ToDictionary(i => $"k{i}", i => $"{i}");

    private long Stored() => (long)Services.Database.Value("SELECT count(*) FROM records WHERE account = $1", Facade.playFabID)!;

    /// <summary>
    /// An error without a code is noted as empty text, which is how a write without a login shows
    /// up.
    /// </summary>
    private void Write(int count) => Facade.SetUserData(Entries(count), Permission.Private, _ => heard.Add("success"), error => heard.Add($"{error?.Code}"));

    [Fact]
    public void ManyRecordsGoOutTenASecond()
    {
        // Ten records go at once, the next ten about sixty frames later: 25 are stored as 10, 20
        // and 25, and success is reported once, after the third batch.
        Write(1);
        Assert.Equal([""], heard);  // nobody is logged in
        LogIn();
        Write(25);
        Host.Step(30);
        Assert.Equal(10, Stored());
        Host.Step(60);
        Assert.Equal(20, Stored());
        Host.Step(60);
        Assert.Equal((25, 2), (Stored(), heard.Count));

        Write(25);
        Host.Step(30);
        // The first batch of the second write is already out when the fault is set, so it hits a
        // later one. The write then ends with a single error and no success.
        Services.Faults.Set("WriteRecords", FaultKind.Refuse);
        Host.Step(200);
        Assert.Equal(["", "success", "NoAnswer"], heard);
    }

    [Fact]
    public void AFlushIsDoneWhenEverythingHasArrived()
    {
        LogIn();
        // Twelve statistics need two batches. The refused one has to be sent again before the
        // flush may report True, and the count of twelve shows that it was.
        var statistics = Enumerable.Range(0, 12).ToDictionary(i => $"Place{i}_Leaderboard", i => i);
        Services.Faults.Set("RunScript", FaultKind.Refuse);
        Facade.FlushStatistics(statistics, result => heard.Add($"{result}"));
        Host.Step(30);  // the first batch is refused, the second one arrives
        Services.Faults.Clear();
        Host.Step(200);
        Assert.Equal(["True"], heard);
        Assert.Equal(12L, Services.Database.Value("SELECT count(*) FROM statistics WHERE account = $1", Facade.playFabID));

        statistics["BanFromChat"] = 0;  // refused for good, and with it its batch
        Facade.FlushStatistics(statistics, result => heard.Add($"{result}"));
        Host.Step(400);
        Assert.Equal(["True", "False"], heard);

        statistics.Remove("BanFromChat");
        // Makes the database refuse each insertion, as if it were full. The flush has to end with
        // False instead of trying forever or staying silent.
        Services.Database.Run("CREATE TRIGGER full BEFORE INSERT ON statistics BEGIN SELECT RAISE(ABORT, 'full'); END");
        Facade.FlushStatistics(statistics, result => heard.Add($"{result}"));
        Host.Step(400);
        Services.Database.Run("DROP TRIGGER full");
        Assert.Equal(["True", "False", "False"], heard);
    }

    [Fact]
    public void ADeviceTakesAnAccountThatNobodyHas()
    {
        LogIn();
        (bool Conforms, DateTime Time)? found = null;
        void Check()
        {
            // Clears the earlier answer, as the wait below would otherwise end at once with the
            // old one.
            found = null;
            Facade.CheckDeviceID((conforms, time) => found = (conforms, time), static () => Assert.Fail());
            Assert.True(Host.StepUntil(() => found is not null, 100));
        }
        Check();
        Assert.True(found!.Value.Conforms);
        var taken = found.Value.Time;
        // Nine hours later the account is still this device's, and the time reported is that of
        // the first check, give or take a second: checking again does not renew it.
        Host.DeviceTime += TimeSpan.FromHours(9);
        Host.Step(2);
        Check();
        Assert.True(found.Value.Conforms);
        Assert.InRange((found.Value.Time - taken).TotalSeconds, -1, 1);

        // With another device's id in the record the check fails, until ResetDeviceID gives the
        // account up and this device can take it again.
        Facade.SetDeviceID("another", result => heard.Add($"{result}"));
        Host.Step(3);
        Check();
        Assert.False(found.Value.Conforms);
        Facade.ResetDeviceID(result => heard.Add($"{result}"));
        Host.Step(3);
        Check();
        Assert.True(found.Value.Conforms);
        Assert.Equal(["True", "True"], heard);
        Assert.DoesNotContain(Host.Log, l => l.Message.Contains(Device.Id));
    }

    /// <summary>Everybody who plays the account can read the record, where older versions wrote the id that opens the device's own game.</summary>
    [Fact]
    public void TheRecordOfWhoHasAnAccountLetsNobodyIn()
    {
        LogIn();
        var player = Facade.playFabID;
        Facade.SetDeviceID(LMHelper.GetFirstDeviceID(), null);
        Host.Step(3);
        Facade.CheckDeviceID((conforms, _) => heard.Add($"{conforms}"), null);
        Host.Step(5);
        var holder = (string)Services.Database.Value("SELECT value FROM records WHERE account = $1 AND key = 'CurDID'", player)!;
        // Tries what is written in the record as a device's id. It does open an account, but a
        // different one from the player's.
        ServiceClient.Ask(new LoginWithDevice(holder, "", ""), login => heard.Add(login.PlayerId));
        Host.Step(3);
        // Comparing heard[1] with itself only fixes that there are two entries and that the first
        // is True; which account was opened is checked in the next line.
        Assert.Equal(["True", heard[1]], heard);
        Assert.NotEqual(player, heard[1]);
    }

    [Fact]
    public void ACountdownThatIsOverEndsByItself()
    {
        // Even a countdown of zero does not finish within Show but in the frames after it, so
        // whoever opens the window can still finish setting it up.
        var window = InstancesManager.WindowsManager.CreateWindow<MultiLoginDetectedViewController>(new MultiLoginDetectedWindowStarter(TimeSpan.Zero))!.View!;
        window.OnTimerFinish += () => heard.Add("finished");
        window.Show();
        Assert.Empty(heard);
        Host.Step(2);
        Assert.Equal(["finished"], heard);

        window = InstancesManager.WindowsManager.CreateWindow<MultiLoginDetectedViewController>(new MultiLoginDetectedWindowStarter(TimeSpan.FromHours(4)))!.View!;
        window.OnTimerFinish += () => heard.Add("finished");
        Assert.Equal("04:00:00", window.timerLabel.Text);
        window.Show();
        // 62 frames are just over a second. Closing the window ends its countdown: five hours
        // later there is still only the first window's entry.
        Host.Step(62);
        Assert.Equal("03:59:59", window.timerLabel.Text);
        window.Close();
        Host.DeviceTime += TimeSpan.FromHours(5);
        Host.Step(10);
        Assert.Single(heard);
    }

    [Theory]
    [InlineData("@a.b", true)]
    [InlineData("ada@example.org", true)]
    [InlineData("ada@mail.example.co.uk", true)]
    [InlineData("ada@example", false)]
    [InlineData("ada@.org", false)]
    [InlineData("ada@example.", false)]
    [InlineData("ada@example..org", false)]
    [InlineData("ada@@example.org", false)]
    public void AddressesHaveOneAtSignAndFullStopsBetweenPartsBehindIt(string email, bool conforms) => Assert.Equal(conforms, PlayFabLoginViewController.IsEmailConforms(email));

    [Fact]
    public void ButtonsWaitForWhatIsNeeded()
    {
        var login = InstancesManager.WindowsManager.CreateWindow<PlayFabLoginViewController>(new PlayFabLoginWindowStarter())!.View!;
        login.Show();
        Host.Step(40);
        // Logging in takes an address and a password of 3 to 100 characters, blanks included;
        // recovery needs the address alone. "a@b" has no full stop, so it allows neither.
        foreach (var (email, password, mayLogIn, mayRecover) in new[] { ("a@b", "secret", false, false), ("a@b.c", "", false, true), ("a@b.c", "12", false, true),
            ("a@b.c", "1 3", true, true), ("a@b.c", new string('x', 100), true, true), ("a@b.c", new string('x', 101), false, true) })
        {
            (login.email.Text, login.password.Text) = (email, password);
            Assert.Equal((mayLogIn, mayRecover), (login.loginButton.Enabled, login.recoverButton.Enabled));
        }
        login.Close();
        var window = InstancesManager.WindowsManager.CreateWindow<PlayFabRegistrationViewController>(new PlayFabRegistrationWindowStarter())!.View!;
        window.Show();
        Host.Step(80);
        // Registering is stricter than logging in: both passwords must agree to the letter, have
        // three characters or more and no blank, and the privacy box must be ticked. Each later
        // row breaks one of these.
        foreach (var (password, again, privacy, may) in new[] { ("abc", "abc", true, true), ("abc", "ABC", true, false), ("a c", "a c", true, false), ("abc", "abc", false, false), ("ab", "ab", true, false) })
        {
            (window.email.Text, window.password.Text, window.repeatPassword.Text, window.privacy.Value) = ("a@b.c", password, again, privacy);
            Assert.Equal(may, window.registerButton.Enabled);
        }
    }
}

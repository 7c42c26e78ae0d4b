using System.Text.Json;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>A computer plays with one host and with another, or alone, and the host itself moves.</summary>
public sealed class OtherHostTests : ComputersTest
{
    private readonly string folder = Directory.CreateTempSubdirectory("shared-host-").FullName, theirs = Directory.CreateTempSubdirectory("other-host-").FullName;
    private ServicesHost shared;

    public OtherHostTests() => shared = StartHost(folder);

    protected override bool SharesHost => false;

    private void EndHost() => shared.DisposeAsync().AsTask().Wait();

    private string SettingsOf(int computer) => Path.Combine(Directory.CreateDirectory(Path.Combine(App.PersistentFolder, "..", $"{computer}")).FullName, "services.json");

    private Game StartWithFriends(int computer)
    {
        GoToFriends(computer);
        return Arrive();
    }

    private void GoToFriends(int computer)
    {
        if (!Host.Ended) CloseGame();
        File.WriteAllText(SettingsOf(computer), JsonSerializer.Serialize(shared.Games));
        Computer = computer;
        Restart();
    }

    private void StartAlone(int computer)
    {
        if (!Host.Ended) CloseGame();
        File.Delete(SettingsOf(computer));
        Computer = computer;
        Restart();
    }

    /// <summary>Plays alone, and then logs in to another computer's game.</summary>
    /// <returns>The own game and that one.</returns>
    private (Game Own, Game Adas) VisitAda()
    {
        var games = KnockAtAdas();
        Assert.Equal(games.Adas, Arrive());
        return games;
    }

    private (Game Own, Game Adas) KnockAtAdas()
    {
        Rest();
        var own = Play(5000);
        StartWithFriends(2);
        Register();
        var adas = Play(50);
        StartWithFriends(1);
        LogIn();
        return (own, adas);
    }

    /// <summary>A guest of another's game plays alone meanwhile, in the own one.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void NobodysGameTakesAnothersPlaceWithoutAQuestion(bool visitsSinceEarlierVersion)
    {
        var (own, adas) = VisitAda();
        if (visitsSinceEarlierVersion)
        {
            foreach (var key in (string[])["SST_Game", "SST_CopiedGame", ServiceClient.KeyOfHost("SST_CopiedGame")]) Preferences.Delete(key);
            StartWithFriends(1);
        }
        StartAlone(1);
        Assert.Equal(own, ArriveInCloud());
        GoToFriends(1);
        Assert.Equal(adas, ArriveInCloud());
        Assert.Equal(adas, StartWithFriends(2));
    }

    /// <summary>The pictures that were taken of the own figure stay on the computer.</summary>
    [Fact]
    public void WhoPlaysAnothersGameDoesNotLendItTheOwnFace()
    {
        Rest();
        Play(50);
        StartWithFriends(2);
        Register();
        PlayerController.Instance.PlayerInfo.Avatar = PlayerInfoModel.AvatarType.Male;
        Play(50);
        StartWithFriends(1);
        LogIn();
        Arrive();
        Assert.True(PlayerController.Instance.IsAvatarsShouldBeUpdated());
    }

    /// <summary>The host is slow just when the other game has come down.</summary>
    [Fact]
    public void WhoLeavesWhileAnothersGameArrivesDoesNotLoseTheOwn()
    {
        var (own, _) = KnockAtAdas();
        Assert.True(Host.StepUntil(() => Facade.playfabLogin.Logged, 2000));
        shared.Faults.Set("comp=metadata", FaultKind.Delay, 60);
        var save = File.ReadAllBytes(PlayersManager.SavePath);
        Assert.True(Host.StepUntil(() => !save.SequenceEqual(File.ReadAllBytes(PlayersManager.SavePath)), 2000), Sight);
        StartAlone(1);
        Assert.Equal(own, ArriveInCloud());
    }

    /// <summary>The own game went on here and there, while its player was another's guest.</summary>
    [Fact]
    public void TheOwnGameDoesNotTakeItsOwnPlaceWithoutAQuestion()
    {
        VisitAda();
        StartAlone(1);
        ArriveInCloud();
        var alone = Play(100);
        GoToFriends(1);
        ArriveInCloud();
        LogOut();
        Arrive();
        Play(1000);
        StartAlone(1);
        Assert.Equal(alone, ArriveInCloud());
    }

    /// <summary>Whoever takes another's game along is asked once, and not each time.</summary>
    [Fact]
    public void AGameThatIsTakenAlongGoesOnWithoutQuestions()
    {
        VisitAda();
        StartAlone(1);
        Choose(static games => games.deviceSource);
        var coins = Play(100).Coins;
        Assert.Equal(coins, StartWithFriends(1).Coins);
        coins = Play(100).Coins;
        StartAlone(1);
        Assert.Equal(coins, Arrive().Coins);
    }

    /// <summary>A game in which nothing has happened is nobody's.</summary>
    [Fact]
    public void AGameThatHasHardlyBegunGivesWayWithoutAQuestion()
    {
        StartWithFriends(2);
        Register();
        var adas = Play(50);
        StartAlone(1);
        Rest();
        StartWithFriends(1);
        LogIn();
        Assert.Equal(adas, ArriveInCloud());
        StartAlone(1);
        Assert.Equal(adas.Coins, Arrive().Coins);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoPlaysAloneStaysSignedInWithFriends(bool sinceEarlierVersion)
    {
        Rest();
        StartWithFriends(1);
        LinkGameAccount();
        if (sinceEarlierVersion)
        {
            Preferences.Set("GameServicesAccount", GameServices.Player!.Email);
            foreach (var key in (string[])["GameServicesPlayer", ServiceClient.KeyOfHost("GameServicesPlayer")]) Preferences.Delete(key);
        }
        StartAlone(1);
        Arrive();
        StartWithFriends(1);
        Assert.True(Facade.IsGoogleLinked);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AHostThatMovesIsTheSame(bool isRegistered)
    {
        Rest();
        StartWithFriends(1);
        if (isRegistered) Register();
        var played = Play(50);
        EndHost();
        shared = StartHost(folder);
        Assert.Equal(played, StartWithFriends(1));
        Assert.Equal(isRegistered, Facade.IsPlayfabLinked);
    }

    /// <summary>Where somebody is on a visit, the network may give the same addresses as at home.</summary>
    [Fact]
    public void AnotherHostAtTheSameAddressIsNotTheSame()
    {
        Rest();
        StartWithFriends(1);
        Register();
        var played = Play(50);
        var port = new Uri(shared.Games.ServicesAddress).Port;
        EndHost();
        shared = StartHost(theirs, port);
        Assert.NotEqual(played.Account, StartWithFriends(1).Account);
        CloseGame();
        EndHost();
        shared = StartHost(folder, port);
        Assert.Equal(played, StartWithFriends(1));
        Assert.True(Facade.IsPlayfabLinked);
    }

    /// <summary>A new player's first copy goes up, and the game ends before it hears of that.</summary>
    [Fact]
    public void ACopyThatWentUpUnheardIsNoOtherGame()
    {
        Rest();
        CloseGame();
        shared.Faults.Set("comp=metadata", FaultKind.Lose, ServiceFaults.Forever);
        GoToFriends(2);
        Rest();
        Assert.True(Question is null, Sight);
        EnterTown();
        Earn(10);
        shared.Faults.Clear();
        Restart();
        Arrive();
    }

    /// <summary>Each name may have cost crystals. A slow host takes none away: the next login tries again.</summary>
    [Theory]
    [InlineData(0, "Kim1")]
    [InlineData(25, "Kim")]
    public void ANameChosenAloneGetsANumberWhereFriendsHaveANamesake(float secondsPerAnswer, string name)
    {
        Rest();
        StartWithFriends(1);
        PlayAs("Robin");
        StartAlone(1);
        Arrive();
        PlayAs("Kim");
        using var kim = OtherPlayer.Join(shared.Games.ServicesAddress, "Kim");
        shared.Faults.Set(nameof(SetDisplayName), FaultKind.Delay, secondsPerAnswer);
        StartWithFriends(1);
        EnterTown();
        Host.Step(60 * 60);
        Assert.Equal(name, PlayerController.Instance.PlayerInfo.PlayerName);

        void PlayAs(string name)
        {
            EnterTown();
            PlayerController.Instance.PlayerInfo.Crystals += 100;
            Rename(name);
            Leave();
            Assert.True(Host.StepUntil(() => Host.Ended, 2000), Sight);
        }
    }

    /// <summary>A player's two computers have gone on apart, and the second is cut off while its save goes up.</summary>
    [Fact]
    public void ACopyTellsFromItsFirstMomentHowNewItIs()
    {
        StartWithFriends(1);
        Register();
        Play(10);
        StartWithFriends(2);
        LogIn();
        ArriveInCloud();
        StartAlone(1);
        Rest();
        Play(1000);
        GoToFriends(2);
        Rest();
        EnterTown();
        PlayerController.Instance.PlayerInfo.Energy -= 20;
        shared.Faults.Set("comp=metadata", FaultKind.Drop, ServiceFaults.Forever);
        InstancesManager.Save(true);
        Host.Step(600);
        shared.Faults.Clear();
        Host.DeviceTime += TimeSpan.FromHours(7);  // until then the account counts as being played
        Computer = 1;
        File.WriteAllText(SettingsOf(1), JsonSerializer.Serialize(shared.Games));
        Restart();
        Rest();
        Assert.IsType<ReplaceSaveFromServerWithVersionsViewController>(Question);
    }

    public override void Dispose()
    {
        base.Dispose();
        EndHost();
        foreach (var data in (string[])[folder, theirs]) Directory.Delete(data, recursive: true);
    }
}

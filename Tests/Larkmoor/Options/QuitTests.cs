/*
 * Checks what leaving the game does to the save in the cloud and to the record that says which
 * device holds the account. Quit goes through the game's own quit window and can stop at a message
 * or a question, while CloseGame closes the window from outside. Both ways are compared by reading
 * Services.Database directly, so the result does not rest on what the game believes. Faults make
 * single requests fail.
 */
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>Leaving so that another computer can go on at once.</summary>
public sealed class QuitTests() : VisitTest(player: new() { Coins = 321 })
{
    // Read afresh from the database at each use, by the id the controller has at that moment.
    private object? Holder => Services.Database.Value("SELECT value FROM records WHERE account = $1 AND key = 'CurDID'", PlayfabController.Instance.playFabID);

    private void Quit()
    {
        QuitGameWindowStarter.CreateWindow()!.QuitGame();
        // Waits for any of three outcomes, at most 3600 frames: the game has ended, a message is
        // up, or the player is asked which save to keep. Callers must check which one it was.
        Assert.True(Host.StepUntil(() => Host.Ended || Message is not null || LarkmoorSyncAlgorithm.AsksPlayer, 60 * 60));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheNewestSaveAndTheAccountAreLeftToOtherDevices(bool closesWindow)
    {
        Enter();
        // Differs from the 321 coins at the start, so finding 654 in the cloud proves that the
        // upload happened on leaving.
        Player.Coins = 654;
        if (closesWindow) CloseGame();
        else Quit();
        Assert.True(Host.Ended);
        var player = PlayfabController.Instance.playFabID;
        Assert.Equal("", Holder);
        Assert.Contains("\"654\"", Assert.IsType<string>(Services.Database.Value("SELECT metadata FROM blobs WHERE container = $1 AND snapshot = ''", player.ToLowerInvariant())));
    }

    /// <summary>Before the game has begun there is nothing to upload.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheStartOnlyFreesTheAccount(bool closesWindow)
    {
        // Any upload would now fail and hold up the end, so a game that ends without a message has
        // not tried one.
        Services.Faults.Set("blobs", FaultKind.Refuse);
        if (closesWindow) CloseGame();
        else Quit();
        Assert.True(Host.Ended);
        Assert.Equal("", Holder);
    }

    /// <summary>What another computer has uploaded since is not overwritten, and nothing ends while the player is asked, unless the window is closed.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ANewerSaveInTheCloudIsThePlayersChoice(bool closesWindow)
    {
        Enter();
        var container = PlayfabController.Instance.playFabID.ToLowerInvariant();
        var known = (string)Services.Database.Value("SELECT metadata FROM blobs WHERE container = $1 AND snapshot = ''", container)!;
        // Imitates an upload from another computer: the same metadata with a time 1000 later than
        // now and 999 coins instead of 321. The check below makes sure that the replacement found
        // something.
        var newer = System.Text.RegularExpressions.Regex.Replace(known, "\"time\":\"\\d+\"", $"\"time\":\"{TimeService.CurSystemTimeUTC + 1000}\"").Replace("\"321\"", "\"999\"");
        Assert.NotEqual(known, newer);
        Services.Database.Run("UPDATE blobs SET metadata = $1 WHERE container = $2 AND snapshot = ''", newer, container);
        if (closesWindow)
        {
            CloseGame();
            Assert.Equal(("", newer), (Holder, Services.Database.Value("SELECT metadata FROM blobs WHERE container = $1 AND snapshot = ''", container)));
            return;
        }
        Quit();
        Assert.True(LarkmoorSyncAlgorithm.AsksPlayer);
        Host.Step(60);
        // After another 60 frames the question must still hold everything up: the game runs,
        // saving is still wanted, and the cloud has the other computer's version.
        Assert.Equal((false, true, newer), (Host.Ended, InstancesManager.ShouldSave, Services.Database.Value("SELECT metadata FROM blobs WHERE container = $1 AND snapshot = ''", container)));
    }

    [Fact]
    public void ASessionThatHasEndedKeepsNobodyFromLeaving()
    {
        Enter();
        // Without its tokens the session is no longer valid, yet the game must end and free the
        // account. The errors this logs are expected and taken away.
        Services.Database.Run("DELETE FROM tokens WHERE account = $1", PlayfabController.Instance.playFabID);
        Quit();
        Assert.Equal((true, ""), (Host.Ended, Holder));
        TakeErrors();
    }

    [Fact]
    public void ARefusedUploadKeepsTheAccountAndTheWindowStillCloses()
    {
        Enter();
        Player.Coins = 777;
        Services.Faults.Set("blobs", FaultKind.Refuse);
        Quit();
        // A failed upload must not free the account, since the newest save exists only here. The
        // local save still has to bring back 777 coins after the restart.
        Assert.Equal("ID_Text_MessageBox_SyncFailed", Message);
        CloseGame();
        Assert.NotEqual("", Holder);
        TakeErrors();
        Services.Faults.Clear();
        Restart();
        Load();
        Assert.Equal(777, Player.Coins);
    }

    [Fact]
    public void ClosingTheWindowLeavesAnotherDevicesAccountAlone()
    {
        // The record already names another device, and closing may release only a hold of its own.
        Services.Database.Run("UPDATE records SET value = 'another' WHERE account = $1 AND key = 'CurDID'", PlayfabController.Instance.playFabID);
        CloseGame();
        Assert.Equal("another", Holder);
    }

    [Fact]
    public void TryingAgainGoesOnWhereItFailed()
    {
        Enter();
        // Here the release of the account fails, not the upload. Once the fault is cleared, the
        // message's button must carry the leaving through to its end.
        Services.Faults.Set("WriteRecords", FaultKind.Refuse);
        Quit();
        Assert.Equal("ID_Text_MultiLogin_DeathorizationFailed", Message);
        TakeErrors();
        Services.Faults.Clear();
        PressButton();
        Assert.True(Host.StepUntil(() => Host.Ended, 600));
        Assert.Equal("", Holder);
    }
}

/*
 * Checks who may bear which name, first through the running game and then against the back end
 * alone. NameTests works the name windows or PlayerNameGenerator and compares the game's side,
 * Player, with the services' side, BackEnd.DisplayName, and with the crystals left.
 * OtherPlayer.Join occupies names beforehand so that there is something to clash with.
 * NameServiceTests sends SetDisplayName itself, and starts a host twice on one folder to see
 * stored duplicates renamed.
 */
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>Names that nobody else has, and what changing them costs.</summary>
public sealed class NameTests() : VisitTest(player: new() { Crystals = 100 })
{
    private static PlayfabController BackEnd => PlayfabController.Instance;
    private OtherPlayer Join(string name) => OtherPlayer.Join(Services.Games.ServicesAddress, name);

    // The price shows in the crystals: 25 of the 100 go with "Kim Lee" and 25 more when it is
    // chosen again, while a taken or forbidden name costs nothing. "aNN" clashes with Ann because
    // case does not count.
    [Fact]
    public void ANameIsPaidOnceItIsThePlayers()
    {
        using var ann = Join("Ann");
        var window = Rename("aNN");
        Assert.Equal(("ID_Text_PlayerName_AlreadyExists", 100, "Wren"), (Message, Player.Crystals, Player.PlayerName));
        CloseWindows();
        // The line break must come out as a single blank on both sides, so the game has to keep
        // the same cleaned name that the back end stores.
        window = Rename("Kim\r\nLee");
        Assert.Equal(("Kim Lee", "Kim Lee", 75), (Player.PlayerName, BackEnd.DisplayName, Player.Crystals));
        Assert.False(window.IsVisible);
        Rename("Kim Lee");  // the same again costs again
        Assert.Equal(50, Player.Crystals);
        Rename("A BASTARDly name");
        Assert.Equal(("ID_Text_PlayerName_NotAllowed", 50), (Message, Player.Crystals));
    }

    /// <summary>The next login makes the name the player's, or adds a number.</summary>
    [Fact]
    public void ASilentHostKeepsNobodyOutOfTheTown()
    {
        Player.PlayerNameState = PlayerInfoModel.PlayerNameStateEnum.Unset;
        // The back end turns the name down, yet the proposal must become the local name and the
        // window must close.
        Services.Faults.Set("SetDisplayName", FaultKind.Refuse);
        var window = InstancesManager.WindowsManager.CreateWindow<EnterYourNameViewController>(new EnterYourNameWindowStarter())!.View!;
        window.Show();
        Host.Step(120);
        var proposed = window.Input!.Text;
        Host.Tap(window.OKButton!.SceneObject);
        Host.Step(60);
        Assert.Equal((true, proposed, false), (proposed.Length > 0, Player.PlayerName, window.IsVisible));
    }

    [Fact]
    public void AGameThatEndsBeforeTheAnswerHasLostNoCrystals()
    {
        // The answer is held back so that the game closes while the request is still under way.
        // Had the price been taken and saved on sending, the restarted game would load fewer than
        // 100.
        Services.Faults.Set("SetDisplayName", FaultKind.Delay, 20);
        Rename("Kim");
        CloseGame();
        Restart();
        Load();
        Assert.Equal(100, Player.Crystals);
    }

    [Fact]
    public void AProposalIsFreeAndThePlayersAtOnce()
    {
        // With Robin and Robin1 both gone, the search has to go past the first number and end at
        // Robin2.
        using var other = Join("Robin");
        using var third = Join("Robin1");
        var (proposal, failed) = ("", 0);
        PlayerNameGenerator.GenerateNameWithNumbers("Robin", name => proposal = name, () => failed++);
        Assert.True(Host.StepUntil(() => proposal.Length > 0, 600));
        Assert.Equal(("Robin2", "Robin2", 0), (proposal, BackEnd.DisplayName, failed));
        Assert.Matches("^[A-Z][a-z]+[A-Z][a-z]+$", PlayerNameGenerator.GenerateName());
        // The pattern depends on the language, two capitalised parts before the switch and one in
        // German, so the generator is cleaned up before the locale changes.
        PlayerNameGenerator.CleanUp();
        InstancesManager.LocalizationManager!.SetLocalization(LocalizationManager.Locale.German, load: true);
        Assert.Matches("^[A-Z][a-z]+$", PlayerNameGenerator.GenerateName());
        PlayerNameGenerator.CleanUp();
    }

    [Fact]
    public void ANewPlayerFindsAFreeNameAndTakesItOrAnother()
    {
        Player.PlayerNameState = PlayerInfoModel.PlayerNameStateEnum.Unset;
        var window = InstancesManager.WindowsManager.CreateWindow<EnterYourNameViewController>(new EnterYourNameWindowStarter())!.View!;
        window.Show();
        Host.Step(120);
        var (first, rest) = (window.Input!.Text, window.mainWindow!.Transform.LocalPosition.X);
        Assert.Equal((true, BackEnd.DisplayName), (first.Length > 0, first));
        Assert.Equal(190, rest);
        var buttons = new List<Button>();
        window.SceneObject.AllBelow(buttons);
        // The button is found by the method its click calls, so the test does not depend on its
        // place or caption.
        Host.Tap(buttons.First(static b => b.Clicks.Any(static a => a.Method.Name == nameof(EnterYourNameViewController.SetNewRandomNickname))).SceneObject);
        Host.Step(60);
        Assert.NotEqual(first, window.Input.Text);
        window.Input.Text = "Kim";
        Host.Tap(window.OKButton!.SceneObject);
        Host.Step(60);
        Assert.Equal(("Kim", "Kim", PlayerInfoModel.PlayerNameStateEnum.Set, false), (Player.PlayerName, BackEnd.DisplayName, Player.PlayerNameState, window.IsVisible));
    }
}

public sealed class NameServiceTests : ServicesTest
{
    [Theory]
    [InlineData(" Ann ", BackEndCode.None)]
    [InlineData("aNN", BackEndCode.UserNameTaken)]
    [InlineData("", BackEndCode.InvalidRequest)]
    [InlineData("A\nB", BackEndCode.InvalidRequest)]
    [InlineData("Twenty-six letters are one", BackEndCode.InvalidRequest)]
    public void ANameBelongsToOneAccount(string name, BackEndCode expected)
    {
        // Ann joins only for the case that needs her; otherwise " Ann " would meet a taken name
        // too. Disposing a null in a using declaration does nothing.
        using var ann = expected == BackEndCode.UserNameTaken ? OtherPlayer.Join(Services.Games.ServicesAddress, "Ann") : null;
        Become("Kim");
        Assert.Equal(expected, Refusal(new SetDisplayName(name)));
    }

    /// <summary>As in databases from before names were unique.</summary>
    [Fact]
    public async Task WhoCameLaterGetsANumber()
    {
        // The first run creates the database and puts the duplicates in, the second finds them at
        // its start. Each host is disposed at the end of its turn, before the next one opens the
        // same folder.
        var folder = Directory.CreateTempSubdirectory("names-").FullName;
        for (var run = 0; run < 2; run++)
        {
            await using var host = ServicesHost.Start(new ServicesOptions { Folder = folder });
            await host.Started;
            if (run == 0)
            {
                // The id also serves as the creation value, which makes "1" the earliest. Ann
                // keeps her name, ann becomes ann1, and ANN has to take 2 because ANN1 would equal
                // ann1 but for case.
                foreach (var (id, name) in ((string, string)[])[("1", "Ann"), ("2", "ann"), ("3", "ANN")])
                    host.Database.Run("INSERT INTO accounts (id, created, name) VALUES ($1, $1, $2)", id, name);
            }
            else Assert.Equal(["Ann", "ann1", "ANN2"], host.Database.Rows("SELECT name FROM accounts ORDER BY id", static r => r.GetString(0)));
        }
        Directory.Delete(folder, recursive: true);
    }
}

namespace Larkmoor.Tests;

/// <summary>
/// A game that was saved when there was little more than the town and its rounds: five of them won, level 7 reached, a lens bought that still works.
/// Whatever has come since has to go on with it. The file stays as it is.
/// </summary>
public sealed class EarlierGameTests : VisitTest
{
    [Fact]
    public void AGameFromTheFirstDaysGoesOn()
    {
        using (var kept = new StreamReader(GetType().Assembly.GetManifestResourceStream("first-days.sav")!))
            File.WriteAllBytes(PlayersManager.SavePath, Convert.FromBase64String(kept.ReadToEnd()));
        File.Delete(PlayersManager.SaveBackupPath);
        Restart();
        Load();
        var rounds = UniversalController.Instance.HOStatistics;
        var lens = CurrentGameState.Instance.GetModel<AmuletItemModel>("Items.Amulets.ClearLens")!;
        Assert.Equal((7, 7735, 5, true), (Player.Level, Player.Coins, rounds.GetTotalHOCompletionCount(), PlayerController.Instance.Modifiers.Contains(lens)));
        Assert.Equal(3, PlayerController.Instance.Inventory.GetInventoryItem("Items.Keys.Ladder")!.Count);

        Assert.False(PlayerController.Instance.IsAvatarWasChosen());  // there was only a woman and a man
        Enter();
        Assert.True(PlayerController.Instance.IsAvatarWasChosen());
        var experience = Player.Experience;
        Tap(Place("ClockTower"));
        Assert.True(Host.StepUntil(static () => Preview?.State == ViewController.WindowState.Visible, 600));
        Preview!.StartScene();
        Arrive("HOBaseScene");
        Host.Step(5);
        CloseWindows();
        while (UniversalController.Instance.Game is HOGame { Playable: true } game) FindOne(game);
        Restart();
        Load();
        Enter();
        Assert.Equal(6, UniversalController.Instance.HOStatistics.GetTotalHOCompletionCount());
        Assert.True(Host.StepUntil(() => Player.Experience > experience, 1200));
    }
}

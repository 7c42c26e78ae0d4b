using System.Numerics;
using Engine;
using Larkmoor;

namespace Tour;

/// <summary>What the player does.</summary>
/// <param name="kept">What the player owned at the end of the first evening.</param>
internal sealed class Visit(Player player, string kept)
{
    private const int MostRounds = 6, MostWindows = 60;

    private static PlayerInfoModel Owner => PlayerController.Instance.PlayerInfo;
    private static string Belongings => $"Level {Owner.Level}, {Owner.Experience} experience, {Owner.Coins} coins, {Owner.Crystals} crystals";

    private static bool InTown => !LevelsManager.IsLevelLoading && InterfaceActivator.instance.Exists;
    private static bool InRound => !LevelsManager.IsLevelLoading && UniversalController.Instance.Game is HOGame { Playable: true };
    private static HOGame Round => (HOGame)UniversalController.Instance.Game!;

    internal void FirstEvening(bool withOneRound)
    {
        Start();
        player.Press<AvatarSelectorViewController>(nameof(AvatarSelectorViewController.OnFemaleClick), "who are you");
        player.Press<EnterYourNameViewController>(nameof(EnterYourNameViewController.SavePlayerName), "your name");
        Arrive();
        player.Look("town");
        Win("a round");
        if (!withOneRound)
        {
            Lose();
            for (var round = 0; Owner.Level < 2 && round < MostRounds; round++) Win($"round {round + 2}");
            if (Owner.Level < 2) throw new TimeoutException("The player's level does not rise.");
            player.Look("a level higher");
        }
        File.WriteAllText(kept, Belongings);
    }

    internal void NextDay()
    {
        Start();
        Arrive();
        player.Look("town again");
        if (File.ReadAllText(kept) != Belongings) throw new TimeoutException($"The player had {File.ReadAllText(kept)}, and has {Belongings}.");
    }

    private void Start()
    {
        player.Press<PlayButtonViewController>(nameof(PlayButtonViewController.OnPlayButtonClicked), "start");
        player.Until("the town", static () => InTown);
    }

    /// <summary>Closes whatever opens on the way into the town and there.</summary>
    private void Arrive()
    {
        for (var waited = 0; ; waited++)
        {
            if (waited == MostWindows) throw new TimeoutException("The town does not come to rest.");
            player.Wait(1);
            if (Top() is { } window)
            {
                player.Look(window.SceneObject.Name);
                player.Click(() => Player.ButtonOf(window, nameof(ViewController.Close)), $"a way to close {window.SceneObject.Name}");
            }
            else if (InTown && !InterfaceActivator.WindowSequenceStarted && !DropController.Instance.AreDropsExist()) return;
        }
    }

    /// <summary>The latest window that can be closed.</summary>
    private static ViewController? Top() => InstancesManager.WindowsManager.VisibleViews
        .LastOrDefault(static w => w.State == ViewController.WindowState.Visible && Player.ButtonOf(w, nameof(ViewController.Close)) is { } way && Player.Reaches(way, out _));

    private void Enter(string name)
    {
        player.Click(static () => MapController.Instance.GetSector("ClockTower")?.SceneObject, "the clock tower");
        player.Press<HOPreviewWindowController>(nameof(HOPreviewWindowController.StartScene), $"before {name}");
        player.Until("the round", static () => InRound);
        player.Wait(1);
        while (Top() is { } explanation)
        {
            player.Look(explanation.SceneObject.Name);
            player.Click(() => Player.ButtonOf(explanation, nameof(ViewController.Close)), "the end of the explanation");
            player.Wait(1);
        }
        player.Look(name);
    }

    private void Win(string name)
    {
        Enter(name);
        while (Round.Playable) Find();
        player.Until("the end of the round", static () => Player.Find<HOCompleteWindowViewController>(nameof(ViewController.Close)) is not null);
        Arrive();
    }

    /// <summary>Whatever can be clicked; what lies too close to the interface is looked at from nearer.</summary>
    private void Find()
    {
        var sought = Round.HOActiveObjects;
        if (sought.Exists(Take) || !Round.Playable) return;
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        foreach (var thing in sought.ToArray())
        {
            var seen = UIEvents.CameraOf(thing.SceneObject)!.WorldToScreen(thing.Transform.Position);
            player.Zoom(new Vector2(seen.X, seen.Y), 4);
            var taken = Take(thing);
            player.Zoom(middle, -8);
            if (taken || !Round.Playable) return;
        }
        throw new TimeoutException($"Nobody could click on {string.Join(", ", sought.Select(static t => t.SceneObject.Name))}.");
    }

    private bool Take(HOVisualObject thing)
    {
        if (!Player.Reaches(thing.SceneObject, out var place)) return false;
        player.Click(place);
        player.Wait(0.3);
        if (!thing.ObjectInPickUpProcess && thing.Exists) return false;
        player.Until("the flight of a find", () => !thing.Exists);
        return true;
    }

    /// <summary>Leaves in the middle, which counts as lost.</summary>
    private void Lose()
    {
        Enter("a hard round");
        Find();
        player.Press<HOMainPanelViewController>(nameof(HOMainPanelViewController.OnCloseButtonClick));
        player.Look("leave");
        player.Click(static () => InstancesManager.WindowsManager.VisibleViews.OfType<MessageBoxViewController>().FirstOrDefault(static b => b.IsVisible)?.ButtonRight?.SceneObject, "the way out");
        player.Press<HOFailWindowViewController>(nameof(HOFailWindowViewController.OnExitClick), "lost");
        Arrive();
    }
}

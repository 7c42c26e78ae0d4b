/*
 * Plays the game as a led newcomer would, for tests that derive from it. FollowUntil repeats one
 * turn until a condition holds: wait, let the test look, then tap what the pointer shows. If
 * nothing has been shown for a while and the tutorial stage has not changed, Alone picks a
 * sensible click from the window or game at hand. The fields alone and stage carry that count from
 * one turn to the next.
 */
using Larkmoor.MiniGames.MemoryCards;

namespace Larkmoor.Tests;

/// <summary>A newcomer who clicks on what the golden pointer shows, and plays on alone where there is none.</summary>
public abstract class LedTest(PreparedPlayer player) : VisitTest(player: player)
{
    /// <summary>Half seconds.</summary>
    private const int Patience = 4;

    /// <summary>
    /// The stage seen in the last turn; when it changes, the count in alone starts again from 0.
    /// </summary>
    private string stage = "";

    /// <summary>How often nothing was pointed at.</summary>
    private int alone;

    /// <summary>
    /// A target that exists but is switched off does not count as shown, so the wait for playing
    /// alone goes on.
    /// </summary>
    protected static SceneObject? Shown => TutorialArrow.Windows.Keys.FirstOrDefault(static thing => thing is { Exists: true, ActiveInScene: true });
    protected static string Stage => TutorialController.FirstUncompleted()?.Name ?? "";
    protected static ViewController? Front => InstancesManager.WindowsManager.VisibleViews.FirstOrDefault(static window => window is { InputBlockNeeded: true, IsVisible: true });

    protected void GoTo()
    {
        InstancesManager.LevelsManager!.useFading = true;  // a round ends when the cover comes
        Assert.True(InstancesManager.LevelsManager!.GoTo("Map"));
        Host.StepUntil(static () => Scenes.ActiveName == "Map" && !LevelsManager.IsLevelLoading, 2000);
    }

    /// <summary>Clicks until something is done.</summary>
    /// <param name="between">What else happens before each click.</param>
    protected void FollowUntil(Func<bool> done, Action? between = null)
    {
        // At most 2000 turns of 30 frames, so a lesson that gets stuck ends in the assertion
        // below, whose text tells where.
        for (var i = 0; i < 2000 && !done(); i++)
        {
            Host.Step(30);
            if (LevelsManager.IsLevelLoading || done()) continue;
            between?.Invoke();
            (alone, stage) = (Shown is null && Stage == stage ? alone + 1 : 0, Stage);
            // The turn that resets the count gives 0, so Alone is first asked at 5, which is 150
            // frames later. Loading is checked again because between may have started it.
            if (!LevelsManager.IsLevelLoading && (Shown ?? (alone > Patience ? Alone() : null)) is { } thing) TryTap(thing);
        }
        Assert.True(done(), $"{Stage}: {string.Join(", ", InstancesManager.WindowsManager.VisibleViews.Select(static w => w.SceneObject.Name))} in {Scenes.ActiveName}, at {Shown?.Name}. {refused} active {TutorialController.GetActive()?.Name}, {(Front as QuestViewController)?.data?.Name} {(Front as QuestViewController)?.data?.State} {Front?.State}, energy {Player.Energy}, input {InputHelper.State}, quests {string.Join(", ", GameController.Instance.QuestsInProgress.Select(static q => q.Name))}");
    }

    private SceneObject? Alone()
    {
        // A window in front goes before everything on the map or in a game. Null means no click in
        // this turn: a window is closed here directly, and one that is not yet fully open is
        // waited for.
        switch (Front)
        {
            case AvatarSelectorViewController figures: return figures.GetBelow<Button>()!.SceneObject;
            case EnterYourNameViewController naming: return naming.OKButton!.SceneObject;
            case QuestViewController { doneButton.SceneObject.ActiveInScene: true } quest: return quest.doneButton.SceneObject;
            case QuestViewController quest: return Line(quest)?.find!.SceneObject;
            case HOPreviewWindowController preview: return preview.enterButton!.SceneObject;
            case { State: ViewController.WindowState.Visible } other: other.Close(); return null;
            case not null: return null;
        }
        if (Map.Monsters.Find(static monster => monster.Arrow?.IsShowArrow is true) is { } called) return called.SceneObject;
        if (MapSector.OpenMenu is { HintedLocation: >= 0 and var hinted } menu) return menu.Buttons[hinted].Button!.SceneObject;
        // One card a turn: with a card open, the other card of the same Id is taken, otherwise the
        // first closed one.
        if (UniversalController.Instance.Game is MemoryCardsGame { Playable: true } battle)
            return (battle.Board!.SelectedCard is { } open ? battle.Board.Cards.First(card => card != open && card.Id == open.Id) : battle.Board.Cards.First(static card => card.State == Card.StateType.Closed)).SceneObject;
        // In the first search Exists serves for its early end: objects are tapped in turn until
        // TryTap succeeds on one. Null is returned because the click has already been made.
        if (UniversalController.Instance.Game is HOGame game)
        {
            // The pointer may come back meanwhile, and then only what it shows can be clicked.
            if (TutorialController.IsFirstSearch) _ = game.HOActiveObjects.Exists(thing => TryTap(thing.SceneObject));
            else if (InputHelper.State == InputHelper.StateOfInput.ON && game.HOActiveObjects.Count > 0) FindOne(game);
            return null;
        }
        return InterfaceActivator.instance.Exists && !MapSector.IsHinting ? MainInterfaceViewController.Instance?.questsList?.QuestAliases.FirstOrDefault()?.SceneObject : null;
    }

    /// <summary>
    /// The first condition whose find button can be seen; null when there is none, and then the
    /// turn passes without a click.
    /// </summary>
    private static ConditionGUI? Line(QuestViewController quest)
    {
        var lines = new List<ConditionGUI>();
        quest.AllBelow(lines);
        return lines.Find(static line => line.find is { SceneObject.ActiveInScene: true });
    }
}

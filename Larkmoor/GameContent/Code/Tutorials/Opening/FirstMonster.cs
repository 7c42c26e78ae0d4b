using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.MiniGames;
using Larkmoor.Models;

namespace Larkmoor.Tutorials;

/// <summary>A step on the way into the first battle, the fairy's.</summary>
public abstract class FairyStep : QuestStep
{
    /// <summary>Lessons leave the player's purse in sight, since the tonic is bought on the way.</summary>
    internal override IEnumerable<SceneObject?> Subject => [Screens.Purse];
    protected bool IsOver => IsPast || Screens.HasBeatenFairy || Screens.Battle is not null;

    /// <summary>Gives whoever is short of coins the price of the tonic.</summary>
    protected static void PayForTonic()
    {
        if (Screens.HasTonic || CurrentGameState.Instance.GetModel<ItemModel>(Screens.Tonic) is not { } tonic) return;
        var player = PlayerController.Instance.PlayerInfo;
        player.Coins = Math.Max(player.Coins, tonic.Price);
    }

    protected static NPCWindowView? Talk => Screens.Window<NPCWindowView>();
    protected static ItemInfoWindowViewController? Card => Screens.Window<ItemInfoWindowViewController>();
}

/// <summary>The fairy comes along the streets, from the edge of the view to its middle, and does not stroll away.</summary>
public sealed class TargetTutorial21_0 : FairyStep
{
    /// <summary>Where the town's first view ends, from its middle.</summary>
    public Vector2 entrance = new(-500, -60);

    protected override bool IsDone => IsOver || Screens.Fairy is not null;

    private Monster? led;

    protected override void EachFrame()
    {
        base.EachFrame();
        if (Screens.Fairy is not { } fairy || fairy == led || Screens.HasBeatenFairy) return;
        led = fairy;
        Lead(fairy);
    }

    private void Lead(Monster fairy)
    {
        if (CameraZoomer.Instance is not { } view || IsometricController.Instance?.wayPoints is not { } streets) return;
        var middle = view.Transform.Position.ToVector2();
        if (streets.FindNearestPoint(middle.X + entrance.X, middle.Y + entrance.Y) is not { } from || streets.FindNearestPoint(middle.X, middle.Y) is not { } to) return;
        List<WayPointData> path = [from, .. streets.ShortestPath(from, to)];
        path.RemoveAt(path.Count - 1);  // the end stands there twice
        if (path.Count < 2) return;
        var walk = SceneObject.Add<WayPointsGraph>();
        walk.WayPoints = [.. path.Select((point, i) => new WayPointData
        {
            position = point.position, index = i, next = [i < path.Count - 1 ? i + 1 : i - 1],  // there she strolls up and down
        })];
        fairy.WayGraph = walk;
        fairy.MakeFirstStep(from.position);
    }
}

/// <summary>Points at the fairy wherever she walks, until she is spoken to.</summary>
public sealed class TargetTutorial21 : FairyStep
{
    protected override bool IsDone => IsOver || Talk is not null || Card is not null;
    protected override SceneObject? Target => Screens.Fairy is { } fairy && Screens.IsSeen(fairy.SceneObject) ? fairy.SceneObject : null;

    /// <summary>Points at the fairy, unless the town's own arrow does so already.</summary>
    protected override void Point(SceneObject thing, TutorialStageModel stage, TutorialArrow.TypeOfDirection direction)
    {
        if (Screens.Fairy?.Arrow?.IsShowArrow is true) tutorialArrowWindow = TutorialArrow.ShowObject(thing, TutorialArrow.TypeOfDirection.Invisible, true, false, 1, 1, 0);
        else base.Point(thing, stage, direction);
    }
}

/// <summary>Waits until the fairy's window is open.</summary>
public sealed class TargetTutorial22_0 : FairyStep
{
    protected override bool IsDone => IsOver || Talk is not null || Card is not null;
}

/// <summary>Points at the tonic in the fairy's window, which the player does not have yet.</summary>
public sealed class TargetTutorial22 : FairyStep
{
    protected override bool IsHere => Talk is not null;
    protected override bool IsDone => IsOver || Screens.HasTonic || Card is not null;
}

/// <summary>Waits until the tonic's card is open, and makes sure that the player can pay.</summary>
public sealed class TargetTutorial22_1_0 : FairyStep
{
    protected override bool IsDone => IsOver || Screens.HasTonic || Card is not null;

    public override void Finish(TutorialStageModel stage)
    {
        base.Finish(stage);
        PayForTonic();
    }
}

/// <summary>Points at the price on the tonic's card.</summary>
public sealed class TargetTutorial22_1 : FairyStep
{
    protected override bool IsHere => Card is not null;
    protected override bool IsDone => IsOver || Screens.HasTonic;
}

/// <summary>Back to the fairy. Whoever has left the first battle gets what it cost, and begins it anew.</summary>
public sealed class TargetTutorial23_0 : FairyStep
{
    private const string Attack = "Tutorial23", Cards = "TargetTutorialMemoryCards1", End = "TargetTutorialMemoryCardsEnd";

    protected override bool IsDone => IsOver || Talk is not null;

    internal static void Return()
    {
        if (TutorialController.FindByName("Tutorial23_0") is not { IsComplete: true } stage || TutorialController.FindByName(Attack) is not { IsComplete: true } attack) return;
        if (TutorialController.FindByName(Cards) is not { } cards || TutorialController.IsComplete(End)) return;
        if (Screens.HasBeatenFairy)
        {
            TutorialController.MakeCompleteBranch(cards);
            return;
        }
        TutorialController.ReUncompletedBranch(stage);
        TutorialController.ReUncompletedBranch(attack);
        var (player, fairy) = (PlayerController.Instance, CurrentGameState.Instance.GetModel<NPCModel>(Screens.FairyPath)!);
        if (!Screens.HasTonic)  // the fight took both
        {
            player.Inventory.AddInventoryItem(Screens.Tonic, 1, false);
            player.PlayerInfo.Energy += fairy.NeededEnergy;
        }
        player.PlayerInfo.Energy = Math.Max(player.PlayerInfo.Energy, fairy.NeededEnergy);
    }
}

/// <summary>Points at the button of the fairy's window that begins the battle.</summary>
public sealed class TargetTutorial23 : FairyStep
{
    protected override bool IsHere => Talk is not null && Screens.HasTonic;
    protected override bool IsDone => IsOver;

    /// <summary>Goes on once the battle is paid for and begins to load: the next step gives the price back if the player does not get there.</summary>
    protected override void Look(TutorialStageModel stage)
    {
        if (UniversalController.Instance is { HasLaunched: true, MiniGameType: MiniGameType.MemoryCards }) GoOn();
        else base.Look(stage);
    }
}

using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Tutorials;

/// <summary>The reward may fly home first, unless it dawdles.</summary>
public sealed class TargetTutorial10_0 : QuestStep
{
    private const float Longest = 1.5f;

    protected override bool IsDone => IsPast || Screens.InTown && (!DropController.Instance.HasActiveDrops || ActiveFor > Longest);
    protected override SceneObject? Way => null;
}

/// <summary>The next portrait. Whoever has clicked on it needs no window that opens by itself.</summary>
public sealed class TargetTutorial10 : QuestStep
{
    protected override bool IsHere => Screens.Front is null;
    protected override bool IsDone => IsPast || Screens.JourneyTo(QuestName) > Screens.Journey.Town;

    public override void Finish(TutorialStageModel stage)
    {
        base.Finish(stage);
        TutorialController.MakeComplete("Tutorial11_0");
    }
}

public sealed class TargetTutorial11_0 : QuestWindowStep;

/// <summary>A step of the way from a quest's window into its search.</summary>
public abstract class JourneyStep : QuestStep
{
    private protected abstract Screens.Journey Here { get; }
    protected override bool IsHere => Screens.JourneyTo(QuestName) == Here;
    protected override bool IsDone => IsPast || Screens.JourneyTo(QuestName) > Here;
}

/// <summary>Points at the button of the quest's window that leads to its search.</summary>
public sealed class TargetTutorial11 : JourneyStep
{
    private protected override Screens.Journey Here => Screens.Journey.Window;
}

/// <summary>The camera flies to a ring of light around the place.</summary>
public sealed class TargetTutorial12_0 : JourneyStep
{
    private protected override Screens.Journey Here => Screens.Journey.Shown;
}

/// <summary>Points at the room that is meant, in the menu of a place with several.</summary>
public sealed class TargetTutorial12_1 : JourneyStep
{
    private protected override Screens.Journey Here => Screens.Journey.Menu;
}

/// <summary>What waits there is shown, also when the player was faster than the menu.</summary>
public sealed class TargetTutorial12_2 : QuestStep
{
    protected override bool IsDone => IsPast || Screens.JourneyTo(QuestName) >= Screens.Journey.Preview;
}

/// <summary>Points at the button that begins the search.</summary>
public sealed class TargetTutorial12_3 : JourneyStep
{
    private protected override Screens.Journey Here => Screens.Journey.Preview;
}

/// <summary>Shows how to look closer, and back. Whoever has no wheel to turn goes on after a while.</summary>
public abstract class ZoomStep : QuestStep
{
    private const float Longest = 20;

    protected static CameraZoomer? View => CameraZoomer.Instance;

    /// <summary>Whether the player has zoomed far enough.</summary>
    protected abstract bool IsZoomed { get; }

    protected override bool Moment => Screens.Round is not null && Screens.Front is null;
    protected override SceneObject? Way => Screens.Round is null ? base.Way : null;
    protected override bool IsDone => PlayerController.Instance.PlayerInfo.Level > 1 && !IsShown || IsPast && Screens.Round is null || IsShown && (IsZoomed || ShownFor > Longest);
}

public sealed class TargetTutorialZoomIn : ZoomStep
{
    private const float Whole = 100;

    protected override bool IsZoomed => View is { } view && view.CurrentZoom > Whole + (view.targetZoom - Whole) / 2;
}

/// <summary>Shows how to zoom out again, to those who have zoomed in.</summary>
public sealed class TargetTutorialZoomOut : ZoomStep
{
    private const float AlmostWhole = 110;

    protected override bool IsDone => base.IsDone || Moment && !IsShown && IsZoomed;
    protected override bool IsZoomed => View is not { CurrentZoom: > AlmostWhole };
}

/// <summary>In a message: the wheel of a mouse turns as the player's shall.</summary>
public sealed class TutorialZoomWindow : MonoBehaviourEx
{
    private const float TurnSeconds = 0.9f, Way = 9;

    public SceneObject? wheel;

    protected override void EachFrame() => wheel?.Transform.LocalPosition = wheel.Transform.LocalPosition.Y(Way * (Clock.RealTime / TurnSeconds % 1 * 2 - 1));
}

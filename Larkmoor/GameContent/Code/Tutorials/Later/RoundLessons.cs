using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Models;

namespace Larkmoor.Tutorials;

/// <summary>Explains the clock, in the first search that has one.</summary>
public sealed class TargetTutorialTime : LetterStep
{
    protected override bool Moment => Screens.Round is { Playable: true } round && round.IsTimeRemaining() && Screens.Front is null;
}

/// <summary>A tool explains itself at its first use, and then does what it was clicked on for.</summary>
public class TargetTutorialHint : LetterStep
{
    /// <summary>Path of the item that the tool is.</summary>
    [ListedName("things")] public string Tool = "";

    private Button? button;

    /// <summary>What a click on it did before.</summary>
    private ActionList onClick = [];

    protected virtual bool IsOffered => true;

    protected override void Help()
    {
        if (!IsOffered || Screens.Tool(Tool)?.Get<Button>() is not { } found || found == button) return;
        (button, onClick) = (found, found.Clicks);
        button.Clicks = [];
        button.Clicks.Add(OnFirstClick);
    }

    protected override void Introduce(TutorialMessageWindow letter)
    {
        if (CurrentGameState.Instance.GetModel<ItemModel>(Tool) is { } tool) letter.Introduce(tool.GetDefaultLocalizationID(), tool.Atlas, tool.SpriteName);
    }

    /// <summary>Explains the tool before its first use. A player who has none is offered some, as always.</summary>
    private void OnFirstClick()
    {
        if (Economy.PlayerController.Instance.CountOf(Tool) == 0) onClick.Run(button!);
        else Tell(() =>
        {
            GoOn();
            if (!button.Exists) return;
            button.Clicks = onClick;
            onClick.Run(button);
        });
    }
}

/// <summary>Explains the flare, which only dark rooms offer.</summary>
public sealed class TargetTutorialNightHint : TargetTutorialHint
{
    protected override bool IsOffered => HOController.Plays(SceneAndGUIModifier.SceneModifier.HONightGame);
}

/// <summary>A place's star has filled for the first time. What it gives may cover the lesson for a while; it ends with the results.</summary>
public sealed class TargetTutorialStarForLevelComplete : LaterStep
{
    private HOCompleteWindowViewController? window;
    private bool hasStar, wasSeen;

    protected override SceneObject? Target => hasStar && window.Exists && Screens.Front == window ? window.stars!.SceneObject : null;
    protected override bool IsDone => wasSeen && window is not { Exists: true, IsVisible: true };

    protected override void Look(TutorialStageModel stage)
    {
        wasSeen |= IsShown;
        if (IsDone) GoOn();
        else base.Look(stage);
    }

    protected override void Help()
    {
        if (Screens.Window<HOCompleteWindowViewController>() is not { } shown || shown == window) return;
        (window, hasStar) = (shown, false);
        window.OnNewStar += () => hasStar = true;
    }
}

/*
 * Holds the tools of one running game and lets one work at a time. The constructors fill Hints,
 * and StartHint makes one tool current and hands it FinishHint as its callback. FinishHint may
 * come from the tool, from a button press or from Dispose; it clears currentHint, lets the tool
 * tidy up and releases the battery resources taken at the start.
 */
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.MiniGames;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The tools of a running game. One works at a time.</summary>
public sealed class HOHintManager : IDisposable
{
    /// <summary>By the paths of their items, in the order of their buttons.</summary>
    public readonly Dictionary<string, HOHint> Hints = [];
    public event Action? OnHintStarted, OnHintFinished;

    private readonly BaseGame game;
    private HOHint? currentHint;

    public HOHintManager(HOGame game)
    {
        this.game = game;
        // Without the night modifier the flare's path is missing from Hints, so StartHint ignores
        // it and a press on it is answered with Idle.
        foreach (var (path, make) in GameTools.OfSearches)
            if (path != HOFlareHint.Path || HOController.Plays(SceneAndGUIModifier.SceneModifier.HONightGame)) Hints.Add(path, make(this));
    }

    public HOHintManager(MiniGame game)
    {
        this.game = game;
        foreach (var path in GameTools.Of(game.MiniGameType))
            if (path == TimeHint.Path) Hints.Add(path, new TimeHint(this));
            else if (game.CreateTool(path, this) is { } tool) Hints.Add(path, tool);
    }

    public BaseGame Game => game;
    public HOHint? CurrentHint => currentHint;

    /// <summary>A tool is working.</summary>
    public bool IsProcess => currentHint is not null;

    public void StartHint(string path)
    {
        if (IsProcess || !Hints.TryGetValue(path, out var hint)) return;
        InstancesManager.BatteryManager.AcquireResources();
        Log.Info($"Hint started: {path}");
        // Set before the tool starts, because a tool with nothing to do calls FinishHint at once,
        // which must find it here to release the resources.
        currentHint = hint;
        hint.StartHint(FinishHint);
        GameController.Instance.Notify(hint, GameController.EventType.HintWasUsed);  // it may already have ended
        OnHintStarted?.Invoke();
    }

    public void FinishHint()
    {
        if (currentHint is { } hint)
        {
            // Cleared first, so a nested call finds no tool and cannot release the resources
            // twice.
            currentHint = null;
            hint.FinishHint();
            InstancesManager.BatteryManager.ReleaseResources();
        }
        OnHintFinished?.Invoke();
    }

    /// <summary>Ends all tools, since their game ends.</summary>
    public void Dispose()
    {
        if (IsProcess) FinishHint();
        foreach (var hint in Hints.Values) hint.Dispose();
        Hints.Clear();
        OnHintStarted = OnHintFinished = null;
    }
}

/*
 * Plays through the sample windows in a running game, from the menu to closing, with mouse, finger
 * or keys. Enter prepares the game and goes to a level; Choose opens the menu and presses an
 * entry; Press and Escape act on the window on top and wait for its animation. The names of the
 * visible windows serve as the main check, an empty text meaning that none is open. Further tests
 * compare counts of objects, references, listeners and texture memory before and after use.
 */
using System.Reflection;
using Larkmoor.Demos;

namespace Larkmoor.Tests;

/// <summary>Windows over a scene, used with the mouse as a player would.</summary>
public sealed class SampleWindowTests : GameTest
{
    /// <summary>
    /// Steps to wait after an action, so that a window has opened or closed before the next one.
    /// </summary>
    private const int Opening = 34;

    /// <summary>
    /// The first view is the topmost. It is looked up on each use, so after a window closes it
    /// means the next one.
    /// </summary>
    private static ViewController Top => InstancesManager.WindowsManager.VisibleViews[0];
    private static string Names => string.Join(", ", InstancesManager.WindowsManager.VisibleViews.Select(v => v.SceneObject.Name));

    private void Enter()
    {
        Load();
        SampleTemplates.Mount();
        var queue = (WindowPrioritySettingsModel)CurrentGameState.Instance!.GetModel(WindowPrioritySettingsModel.Path)!;
        // Gives the queued note its priority before any window is shown, as the queue test relies
        // on it.
        queue.Priority.Add(WindowPrioritySettingsModel.PriorityInfo.CreatePriorityInfo(nameof(QueuedNote), 100));
        InstancesManager.LevelsManager!.useFading = true;
        Go("Street");
    }

    private void Go(string level)
    {
        Assert.True(Host.StepUntil(() => !LevelsManager.IsLevelLoading, 100));
        // A level that is already active has to be reloaded, as when Go("Street") is called again
        // at the end of a round.
        Assert.True(Scenes.ActiveName == level ? InstancesManager.LevelsManager!.ReloadLevel() : InstancesManager.LevelsManager!.GoTo(level));
        // The name alone is not enough: on a reload it matches from the start, so the loading
        // state must be idle as well.
        Assert.True(Host.StepUntil(() => Scenes.ActiveName == level && LevelsManager.levelLoadingState == LevelsManager.LoadingState.Idle, 600));
        Host.Step(Opening);
        Assert.Equal("", Names);
    }

    /// <summary>Chooses from the menu, which closes.</summary>
    private void Choose(string name)
    {
        SampleStarter.Show("Menu");
        Host.Step(Opening);
        Press("Grid/" + name);
    }

    /// <summary>Presses a button of the window on top, with a finger where there is no mouse.</summary>
    private void Press(string path)
    {
        var button = Top.SceneObject.Child(path)!;
        if (Host.Mouse.Present) Host.Tap(button);
        else
        {
            // Finger down and finger up each get a step of their own, so that the touch is seen to
            // begin and to end.
            Host.Fingers.Down(0, InstancesManager.SceneLayersManager.GUICamera!.WorldToScreen(button.Transform.Position).ToVector2());
            Host.Step();
            Host.Fingers.Up(0);
            Host.Step();
        }
        Host.Step(Opening);
    }

    private void Escape()
    {
        Host.Press(KeyCode.Escape);
        Host.Step(Opening);
    }

    [Fact]
    public void WindowsOpenAndCloseInAllWays()
    {
        Enter();
        Choose("window");
        Assert.Equal("Note", Names);
        Press("Letter/Frame/close");
        Choose("window");
        Escape();
        Choose("window");
        Host.Mouse.Click(new Vector2(5, 5));
        Host.Step(Opening);
        Assert.Equal("", Names);

        // The rising count, 1 to 3, shows that one note is used again. The star button adds a
        // sixth child, which must be gone at the next opening, when there are five again.
        for (var use = 1; use <= 3; use++)
        {
            Choose("kept");
            var note = (SampleNote)Top;
            Assert.Equal((use.ToString(), 5), (note.count!.Text, note.Transform.ChildCount));
            Press("row/star-button");
            Assert.Equal(6, note.Transform.ChildCount);
            Escape();
        }

        Choose("queue");
        foreach (var number in (ReadOnlySpan<string>)["1", "2", "3"])
        {
            Assert.Equal(("QueuedNote", number), (Names, ((SampleNote)Top).count!.Text));
            Escape();
            // A second wait on top of that in Escape: one window has to close before the next in
            // the queue opens.
            Host.Step(Opening);
        }

        Choose("curtain");
        Assert.Null(Scenes.Find("World"));
        // Pressed without the wait of Escape(), so the world must be back at once and not only
        // after the closing animation.
        Host.Press(KeyCode.Escape);
        Assert.NotNull(Scenes.Find("World"));
    }

    [Fact]
    public void TheInputRestsUntilTheLongerWaitEnds()
    {
        Enter();
        Choose("wait");
        // With the wait inside Press, about 124 steps have passed since the choice. Escape must
        // not end the wait: after 40 more the input is still off, and after another 60 it is on
        // again.
        Host.Step(90);
        Assert.Equal("ActivityView", Names);
        Host.Press(KeyCode.Escape);
        Host.Step(40);
        Assert.Equal(("ActivityView", InputHelper.StateOfInput.OFF), (Names, InputHelper.State));
        Host.Step(60);
        Assert.Equal(("", InputHelper.StateOfInput.ON), (Names, InputHelper.State));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void MessagesOfAllKindsFollowEachOther(bool mouse)
    {
        // Set before the first press, since Press looks at it to choose between mouse and finger.
        Host.Mouse.Present = mouse;
        Enter();
        Choose("messages");
        Press("row/right");
        Press("row/middle/center");
        // The box now on top stops the clock, and answering it starts the clock again. Both
        // presses use the same path, as Press looks up the top window anew.
        Assert.Equal(0, Clock.Scale);
        Press("row/middle/center");
        Assert.Equal(1, Clock.Scale);
        Press("Letter/Frame/close");
        Assert.Equal("", Names);
    }

    /// <summary>A hundred windows and twenty changes of scene leave nothing behind.</summary>
    [Fact]
    public void ALongEveningLeavesNoTrace()
    {
        Enter();
        var after = new List<(int Objects, int References, int Listeners, int Rate, InputHelper.StateOfInput Input)>();
        for (var round = 1; round <= 20; round++)
        {
            foreach (var window in (ReadOnlySpan<string>)["Note", "KeptNote", "Curtain", "Pictures", "Menu"])
            {
                SampleStarter.Show(window);
                InputHelper.ShowActivityView(window);
                // Gives 21, 41 and 1 steps in turn. Against the 34 of Opening, two of the three
                // close a window halfway.
                Host.Step(round % 3 * 20 + 1);  // some are closed while they still open
                InputHelper.HideActivityView(window);
                // The activity view has just been told to hide and may still be visible, so it is
                // passed over.
                InstancesManager.WindowsManager.VisibleViews.First(v => v is not ActivityView).Close();
                Assert.True(Host.StepUntil(() => Names == "", 100));
            }
            Go("Street");
            // Samples follow each second round. The first comes after round two, so what is loaded
            // once on first use does not count as a leak, while any later growth makes a sample
            // differ from it.
            if (round % 2 == 0) after.Add((Count<Transform>(), References(), Listeners(), Clock.TargetRate, InputHelper.State));
        }
        Assert.All(after, trace => Assert.Equal(after[0], trace));
        Assert.Equal(InputHelper.StateOfInput.ON, after[0].Input);
    }

    [Fact]
    public void AtlasesComeAndGoWithTheListOfPictures()
    {
        Enter();
        var before = DynamicResourcesManager.Instance.LoadedTexturesSize;
        SampleStarter.Show("Pictures");
        Host.Step(60);
        var (seen, most) = (new HashSet<string>(), 0L);
        Host.Mouse.MoveTo(new Vector2(512, 384));
        for (var i = 0; i < 100; i++)
        {
            Host.Mouse.Wheel(-3);
            Host.Step(10);
            // Measured against the size before opening, so that only what the list brought in
            // counts.
            most = Math.Max(most, DynamicResourcesManager.Instance.LoadedTexturesSize - before);
            foreach (var drawn in Host.Drawn) if (drawn.Name is { } name) seen.Add(name);
        }
        Assert.InRange(SamplePicture.All.Count(p => seen.Contains(p.Sprite)), 500, 700);
        // The limit is 62,914,560. The lower bound of 1 makes sure that something was loaded at
        // all.
        Assert.InRange(most, 1, 60 << 20);  // all of them take three times as much
        Escape();
        // Time for the textures to be let go after closing; the size must then return to exactly
        // what it was.
        Host.Step(120);
        Assert.Equal(before, DynamicResourcesManager.Instance.LoadedTexturesSize);
    }

    private static int Count<T>() where T : class
    {
        var all = new List<T>();
        Scenes.AllOf(all, inactive: true);
        return all.Count;
    }

    private static int References()
    {
        var collections = new List<SpriteCollection>();
        EngineObject.Loaded(collections);
        return collections.Sum(c => c.References);
    }

    /// <summary>Of all static events.</summary>
    private static int Listeners() => new[] { typeof(GameEntry).Assembly, typeof(Host).Assembly }.SelectMany(a => a.GetTypes())
        .Where(t => !t.ContainsGenericParameters).SelectMany(t => t.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
        .Where(f => f.FieldType.IsSubclassOf(typeof(Delegate)) && !f.IsInitOnly && !f.Name.StartsWith('<'))
        .Sum(f => ((Delegate?)f.GetValue(null))?.GetInvocationList().Length ?? 0);
}

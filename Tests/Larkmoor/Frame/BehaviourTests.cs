/*
 * Checks the shared machinery under the game's objects: disposal of controllers, the command
 * queue, object pools, the lookup of components above and the particle monitor. The small private
 * classes give each test something to register, pool or search from. Scene tests build their
 * objects by hand and step the host where an effect needs frames to show.
 */
namespace Larkmoor.Tests;

/// <summary>Controllers, pools, queues and what all components share.</summary>
public sealed class BehaviourTests() : GameTest(start: false)
{
    private sealed class Controller(List<string> diary) : BaseLogicController
    {
        protected override void InternalDispose()
        {
            diary.Add("disposed");
            // The count stops this at one successor. Without it each disposal would make another
            // controller and DisposeAll would find no end.
            if (diary.Count == 1) _ = new Controller(diary);  // as a disposed controller that asks for another one does
        }
    }

    [Fact]
    public void AllControllersEndTogetherAndEachOnce()
    {
        var diary = new List<string>();
        var controller = new Controller(diary);
        // The successor is disposed without ever being passed to Add, so controllers enter the
        // list on creation. This call therefore enters the first one again, and it must still be
        // disposed once.
        LogicControllersList.Add(controller);
        LogicControllersList.DisposeAll();
        Assert.Equal(["disposed", "disposed"], diary);
        LogicControllersList.DisposeAll();
        Assert.Equal(2, diary.Count);
    }

    [Fact]
    public void CommandsRunOneAfterTheOther()
    {
        var queue = new CommandsQueue();
        var ran = new List<int>();
        // Completing an empty queue does nothing, and the next command still has to be completed
        // itself.
        queue.Complete();
        queue.Process(() => ran.Add(1));
        // A null command takes its turn like any other: the first Complete below moves on to it,
        // and the second is needed to get past it. The third command completes itself, so the
        // fourth runs in the same call.
        queue.Process(null);
        queue.Process(() => { ran.Add(3); queue.Complete(); });
        queue.Process(() => ran.Add(4));
        Assert.Equal([1], ran);
        queue.Complete();
        Assert.Equal([1], ran);
        queue.Complete();
        Assert.Equal([1, 3, 4], ran);
    }

    private sealed class Line : PoolMonoBehaviourEx;

    private sealed class Bubble : PoolMonoBehaviourEx;

    [Fact]
    public void PooledObjectsComeBackToWhoeverAsksForTheirKind()
    {
        var pool = new SceneObject("Pool").Add<PoolManagerEx>();
        var template = new SceneObject("Line").Add<Line>();
        pool.CreatePool(template, 2);
        Assert.Equal(2, pool.Transform.ChildCount);
        // The group exists, but its objects are of another kind, so the answer is null and nothing
        // is taken out.
        Assert.Null(pool.Pop<Bubble>("Line"));

        var line = pool.PopOrCreate(template, new Vector3(1, 2, 3), Quaternion.Identity);
        Assert.Equal((true, new Vector3(1, 2, 3), "Line"), (line.SceneObject.Active, line.Transform.Position, line.PoolGroup));
        // This takes the second of the two prepared objects. The pool is then empty, and the next
        // PopOrCreate has to make a new one.
        pool.PopOrCreate(template);
        Assert.False(pool.Contains("Line"));
        Assert.NotSame(line, pool.PopOrCreate(template));

        Tweens.AfterSeconds(line.SceneObject, 1, () => Assert.Fail("the pool ends tweens"));
        line.Push();
        // The second push must not store the object again, or two callers could later be given the
        // same one. That is why the second Pop below finds nothing.
        line.Push();
        Assert.Equal((false, pool.Transform), (line.SceneObject.Active, line.Transform.Parent));
        // These frames outlast the tween's one second, so it would fail the test if Push had not
        // ended it.
        Host.Step(70);
        Assert.Same(line, pool.Pop("Line"));
        Assert.Null(pool.Pop("Line"));

        line.Push();
        pool.ClearPool(template);
        Assert.False(line.Exists);
    }

    [Fact]
    public void AFullPoolDestroysWhatItIsGiven()
    {
        // The holder stays inactive until the limit is set, so that the pool wakes up with it.
        var holder = new SceneObject("Pool") { Active = false };
        var pool = holder.Add<PoolManagerEx>();
        pool.maxInstanceCount = 3;  // counts groups, and the last one finds no room
        holder.Active = true;
        // Groups go by the object's name and not by its component: Star is a Line too, but has its
        // own group.
        var (line, star, bubble) = (new SceneObject("Line").Add<Line>(), new SceneObject("Star").Add<Line>(), new SceneObject("Bubble").Add<Bubble>());
        for (var i = 0; i < 4; i++) pool.CreateObject(line, default, Quaternion.Identity).Push();
        pool.CreateObject(star, default, Quaternion.Identity).Push();
        var late = pool.CreateObject(bubble, default, Quaternion.Identity);
        late.Push();
        Host.Step();
        // Four lines and one star make the five children. The bubble was refused and destroyed,
        // while PushAndExtend below makes room for it.
        Assert.Equal((5, false), (pool.Transform.ChildCount, late.Exists));
        late = pool.CreateObject(bubble, default, Quaternion.Identity);
        pool.PushAndExtend(late.PoolGroup, late);
        Assert.Same(late, pool.Pop("Bubble"));
    }

    private sealed class Finder : MonoBehaviourEx;

    [Fact]
    public void ComponentsFindTheirWindowAndPanelAbove()
    {
        var window = new SceneObject("Window");
        var (panel, view) = (window.Add<UIPanel>(), window.Add<MessageBoxViewController>());
        var child = new SceneObject("Child", new SceneObject("Middle", window));
        var (finder, label) = (child.Add<Finder>(), child.Add<UILabel>());
        Assert.Equal((panel, view, label), (finder.UIPanel, finder.ViewController, finder.UILabel));
        Assert.Null(finder.InputSink);
        // Arguments are evaluated from left to right, so InputSinkSafe creates the missing sink
        // before InputSink is read. Swapped, the second value would still be null.
        Assert.Same(finder.InputSinkSafe, finder.InputSink);
    }

    /// <summary>
    /// With no particles at all the monitor reports at once, but leaves its object standing even
    /// when told to destroy it. With particles it waits for them to stop. In no case does it report
    /// twice.
    /// </summary>
    [Theory]
    [InlineData(true, true, false)]
    [InlineData(true, false, true)]
    [InlineData(false, true, true)]
    public void TheMonitorTellsWhenAllParticlesAreGone(bool any, bool destroys, bool stays)
    {
        var holder = new SceneObject("Effect") { Active = false };
        var system = any ? new SceneObject("Sparks", holder).Add<ParticleSystem>() : null;
        var monitor = holder.Add<ParticlesMonitor>();
        (monitor.enabledOnStart, monitor.destroyOnClear) = (true, destroys);
        var stopped = 0;
        monitor.OnStopped += _ => stopped++;
        holder.Active = true;
        Host.Step(2);
        Assert.Equal(any ? 0 : 1, stopped);
        system?.Stop();
        Host.Step(2);
        Assert.Equal((1, stays), (stopped, holder.Exists));
    }
}

/*
 * Checks how particle systems give birth, follow their objects, take their place between UI panels
 * and run without allocating. Look describes particles that live for one second, and Add puts a
 * system on a new object. Tests set rates, bursts and positions before the first step, because the
 * effect begins only there, and then read counts and bounds after steps of known length.
 */
using Engine.Tests.UI;

namespace Engine.Tests.Particles;

public class ParticleTests : UITest
{
    /// <summary>
    /// At the default speed of 0 particles stay where they are born, so the bounds of a system tell
    /// its places of birth.
    /// </summary>
    private static ParticleLook Look(float speed = 0) => new()
    {
        Collection = SpriteCollection.FromTexture(new Texture(10, 10, PixelFormat.Rgba32), 1, 2, Pivot.Center),
        Sprites = [""], Seconds = new(1), Headings = new(0), Speeds = new(speed),
    };

    private static ParticleSystem Add(ParticleLook? look = null, SceneObject? parent = null)
    {
        var system = new SceneObject("effect", parent).Add<ParticleSystem>();
        system.Look = look ?? Look();
        return system;
    }

    [Fact]
    public void ParticlesAreBornForAWhileAndFlyOn()
    {
        var system = Add();
        (system.Rate, system.Duration, system.Burst) = (10, 0.5f, 3);
        Host.Step();
        Assert.Equal(3, system.Count);
        Host.Step(5, 0.1f);
        // The burst of 3 plus 10 a second over 0.5 seconds makes 8, and none has yet lived out its
        // second.
        Assert.Equal(8, system.Count);
        Assert.False(system.Playing);
        Assert.True(system.Alive);
        // Eleven steps make 1.1 seconds, longer than the last-born particle lives. Until then the
        // system is alive though no longer playing.
        Host.Step(11, 0.1f);
        Assert.False(system.Alive);
        Assert.Equal(0, system.Count);
    }

    [Fact]
    public void AnEffectBeginsWhereItWasPutAfterItsCreation()
    {
        var system = Add();
        system.Burst = 1;
        Assert.Single(system.Materials);  // a glance at it does not let it begin
        system.Transform.Position = new Vector3(100, 0, 0);
        Host.Step();
        Assert.Equal(100, system.Bounds.Center.X);
    }

    [Fact]
    public void OnlyLocalParticlesGoAlongWithTheObject()
    {
        var (local, free) = (Add(), Add());
        foreach (var system in (ParticleSystem[])[local, free]) system.Burst = 1;
        local.Local = true;
        Host.Step();
        foreach (var system in (ParticleSystem[])[local, free]) system.Transform.Position = new Vector3(100, 0, 0);
        Host.Step();
        Assert.Equal((100, 0), (local.Bounds.Center.X, free.Bounds.Center.X));
        local.Local = false;
        free.Local = true;
        Host.Step();
        Assert.Equal((100, 0), (local.Bounds.Center.X, free.Bounds.Center.X));  // switched while they fly, they stay where they are
    }

    [Fact]
    public void AnEffectTurnsAndScalesWithItsObject()
    {
        var system = Add(Look(speed: 50));
        system.Burst = 1;
        (system.Transform.Angles, system.Transform.Scale) = (new Vector3(0, 0, 90), new Vector3(2));
        Host.Step();
        Host.Step(5, 0.1f);
        // Heading 0 flies along X, which the object turns to Y. In 0.5 seconds a speed of 50
        // covers 25, and the scale of 2 makes it 50. The same scale makes the picture of 10 units
        // 20 wide.
        Assert.Equal(new Vector3(0, 50, 0), system.Bounds.Center, (a, b) => Vector3.Distance(a, b) < 0.01f);
        Assert.Equal(20, system.Bounds.Size.X, 0.01f);
    }

    [Fact]
    public void AMovingObjectLeavesParticlesAllAlongItsWay()
    {
        var system = Add();
        system.RateOverDistance = 0.1f;
        Host.Step();
        system.Transform.Position = new Vector3(400, 0, 0);
        Host.Step();
        // A way of 400 at 0.1 particles per unit gives 40. Had they all been born at the end of
        // the way, the bounds would be only one picture wide.
        Assert.Equal(40, system.Count);
        Assert.InRange(system.Bounds.Size.X, 300, 410);
    }

    [Fact]
    public void TheWholeEffectPlaysAndStopsWithItsTop()
    {
        var top = Add();
        var below = Add(parent: top.SceneObject);
        (top.PlayOnActivation, below.PlayOnActivation, below.Rate) = (false, false, 10);
        top.Stop();
        Host.Step(5, 0.1f);
        Assert.False(top.Alive);
        top.Play();
        Host.Step(5, 0.1f);
        Assert.True(below.Playing);
        // The first of the five steps only begins the effect; the other four, at 10 a second,
        // bring one particle each.
        Assert.Equal(4, below.Count);
        top.Stop();
        // Stopping ends the births only; the particles below live on and keep the top alive until
        // Clear removes them.
        Assert.True(top.Alive);
        top.Clear();
        Assert.False(top.Alive);
    }

    [Fact]
    public void TheRenderQueueOfItsMaterialPutsAnEffectBetweenPanels()
    {
        var (back, front) = (Panel("back"), Panel("front", 1));
        var plates = new[] { front, back }.Select(p => Widget<Plate>(p.SceneObject).SceneObject).ToList();
        // Both effects hang below the front panel, so only the render queue can bring one of them
        // behind that panel's plate.
        var (between, under) = (Add(parent: front.SceneObject), Add(parent: front.SceneObject));
        (between.Burst, under.Burst) = (1, 1);
        // Five above the start of the back panel puts it after that panel's plate and still before
        // the front panel's. The other effect keeps its queue and is drawn before both.
        between.Materials[0].RenderQueue = back.StartingQueue + 5;
        Host.Step();
        Assert.Equal([under.SceneObject, plates[1], between.SceneObject, plates[0]], Host.Drawn.Select(d => d.Object));
    }

    [Fact]
    public void ARunningEffectAllocatesNothing()
    {
        var system = Add(Look(speed: 50));
        system.Rate = 100;
        // Lets whatever is allocated only once be allocated before the measuring begins.
        Host.Step(120);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 60; i++)
        {
            // Called directly instead of through Host.Step, so that only the animation and the
            // bounds are measured.
            Life.Animate();
            _ = system.Bounds;
        }
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }
}

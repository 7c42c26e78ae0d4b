/*
 * Checks hiding an object without losing the state of its parts, and pictures that stay hidden
 * until loaded. DisableWithoutAnimations is added to a shared wonder object, hidden, changed
 * meanwhile and shown again; children and effects are then compared with how they were. The
 * picture test steps the Host to let its loads finish.
 */
namespace Larkmoor.Tests;

public sealed class HidingTests() : GameTest(start: false)
{
    private readonly SceneObject wonder = new("wonder");

    private ParticleSystem Effect(string name, bool byItself)
    {
        // Switched off while the component is set up, so PlayOnActivation is in place before
        // activation can read it.
        var effect = new SceneObject(name, wonder);
        effect.Active = false;
        var particles = effect.Add<ParticleSystem>();
        particles.PlayOnActivation = byItself;
        effect.Active = true;
        particles.Play();
        return particles;
    }

    [Fact]
    public void ChosenChildrenKeepWhatTheyMovedWhileTheObjectWasHidden()
    {
        var wheel = new SceneObject("wheel", wonder);
        wonder.Transform.LocalPosition = new Vector3(100, 50, 0);
        wheel.Transform.LocalPosition = new Vector3(10, 0, 0);
        var hiding = wonder.Add<DisableWithoutAnimations>();
        hiding.ignoreList = [wheel];

        // Hides are counted: two of them need two calls to Show, and after the first the object is
        // still hidden.
        hiding.Hide();
        hiding.Hide();
        Assert.Equal((false, true), (wonder.ActiveInScene, wheel.ActiveInScene));
        // A child in ignoreList stays active, but is parked far away until the last Show puts it
        // back under its parent.
        Assert.True(wheel.Transform.Position.X > 5000);
        // Moved while parked; the 7 has to reappear in the local position, (10, 7, 0).
        wheel.Transform.Position += new Vector3(0, 7, 0);
        hiding.Show();
        Assert.False(wonder.ActiveInScene);
        hiding.Show();
        Assert.Equal((true, wonder.Transform), (wonder.ActiveInScene, wheel.Transform.Parent!));
        Assert.Equal(0, Vector3.Distance(new Vector3(10, 7, 0), wheel.Transform.LocalPosition), 2);
    }

    [Fact]
    public void EffectsThatPlayedPlayAgain()
    {
        var (played, dropped, still) = (Effect("played", false), Effect("dropped", false), Effect("still", false));
        still.Stop();
        var hiding = wonder.Add<DisableWithoutAnimations>();
        hiding.Hide();
        // Taken off after hiding, so it stays silent though it was playing; the third was stopped
        // beforehand and isn't started either.
        hiding.IgnoreParticles(dropped);
        Assert.False(played.Playing);
        hiding.Show();
        Assert.Equal((true, false, false), (played.Playing, dropped.Playing, still.Playing));
    }

    [Fact]
    public void APictureShowsOnceItIsLoaded()
    {
        var (good, bad, gone) = (new SceneObject().Add<PictureWidget>(), new SceneObject().Add<PictureWidget>(), new SceneObject().Add<PictureWidget>());
        var told = 0;
        File.WriteAllBytes(App.PersistentFolder + "/Portrait.png", new Texture(4, 4, PixelFormat.Rgba32).ToPng());
        Assets.MountBundles(App.PersistentFolder);
        var load = BundleHelper.LoadSpriteFromBundle(good, "Portrait", _ => told++);
        BundleHelper.LoadSpriteFromBundle(bad, "Nobody", _ => told++);
        BundleHelper.LoadSpriteFromBundle(gone, "Portrait", _ => told++);
        Assert.False(good.SceneObject.Active);
        // Destroyed while its load is under way. Of three callbacks two arrive, and the load that
        // finds nothing leaves its picture inactive.
        gone.SceneObject.DestroyNow();
        Host.Step(3);
        Assert.Equal((true, false, 2), (good.SceneObject.Active, bad.SceneObject.Active, told));
        Assert.Equal(load.handle.Result, good.Material);
    }
}

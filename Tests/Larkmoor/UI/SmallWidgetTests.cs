/*
 * Tries small UI components on objects built in code rather than from window templates. A test
 * puts the component on a new object, feeds it taps, keys, presses or a changed depth, steps the
 * host so that frames pass, and reads the result from public properties. Host.Step with a second
 * argument sets the length of the frame, which is how the tests with delays control time.
 */
namespace Larkmoor.Tests.UI;

/// <summary>What gives buttons, fields and sliders their feel.</summary>
public sealed class SmallWidgetTests : WindowTest
{
    private SceneObject Root => Windows.UIRoot!.SceneObject;

    /// <summary>A series lasts a second from its first tap.</summary>
    [Theory]
    [InlineData(1, 0f, 0.5f, 0.9f)]
    [InlineData(0, 0f, 0.8f, 1.6f)]
    [InlineData(1, 0f, 0.5f, 0.9f, 0.95f)]
    [InlineData(2, 0f, 0.2f, 0.4f, 1.5f, 1.7f, 1.9f)]
    public void ThreeTapsWithinASecondCount(int times, params float[] taps)
    {
        var (trigger, heard, now) = (new SceneObject("Trigger").Add<UIEventTriggerAdvanced>(), 0, 0f);
        trigger.SceneObject.Add<BoxCollider>();
        trigger.onTripleClick.Add(() => heard++);
        foreach (var tap in taps)
        {
            // The gap passes as one long frame, and a first tap at 0 needs none. Taps at 0, 0.8
            // and 1.6 span more than a second and count for nothing, while a fourth at 0.95 adds
            // no second triple.
            if (tap > now) Host.Step(1, tap - now);
            now = tap;
            trigger.OnPress(true);
            trigger.OnPress(false);
        }
        Assert.Equal(times, heard);
    }

    /// <summary>
    /// A digit is the end of the sprite's name after one more frame: three pictures run 1, 2, 1, 0.
    /// </summary>
    [Theory]
    [InlineData(0, "0000")]
    [InlineData(1, "0000")]  // too few to go anywhere
    [InlineData(2, "1010")]
    [InlineData(3, "1210")]
    public void PicturesGoThereAndBack(int count, string expected)
    {
        var sprite = new SceneObject("Glint", Root).Add<UISprite>();
        sprite.SpriteName = "glint-0";
        var animation = sprite.SceneObject.Add<PingPongSpriteAnimation>();
        (animation.numSprites, animation.delay) = (count, 0.1f);
        Host.Step();
        Assert.Equal(expected, string.Concat(Enumerable.Range(0, 4).Select(_ =>
        {
            // Just over the delay of 0.1, so that one frame moves on by one picture.
            Host.Step(1, 0.11f);
            return sprite.SpriteName[^1];
        })));
    }

    /// <summary>
    /// Without steps a key moves the value by 0.125, and from 0.05 it stops at 0 instead of going
    /// below.
    /// </summary>
    [Theory]
    [InlineData(0, 0.5f, 0.375f, "38%")]
    [InlineData(5, 0.3f, 0f, "0%")]  // 0.25 is the nearest step
    [InlineData(0, 0.05f, 0f, "0%")]
    public void ASliderFollowsTheKeys(int steps, float from, float to, string told)
    {
        var slider = new SceneObject("Slider", Root).Add<UISlider360>();
        var label = new SceneObject("Label", Root).Add<UILabel>().SceneObject.Add<GetSliderValue>();
        (slider.Steps, label.slider) = (steps, slider);
        slider.Value = from;
        slider.OnKey(KeyCode.Left);
        slider.OnKey(KeyCode.Up);  // lies the other way
        Host.Step(2);
        Assert.Equal((to, told), (slider.Value, label.Get<UILabel>()!.Text));
    }

    /// <summary>A tap shorter than the way down plays both movements, and the touch area keeps its size.</summary>
    [Fact]
    public void AButtonSpringsBack()
    {
        var button = new SceneObject("Button", Root).Add<BoxCollider>().SceneObject.Add<ButtonAnimation>();
        var box = button.Get<BoxCollider>()!;
        box.Size = new Vector3(100, 40, 0);
        // Down and up come before any frame, so the button must remember the press to play it at
        // all.
        button.OnPress(true);
        button.OnPress(false);
        var (least, most) = (1f, 1f);
        for (var i = 0; i < 60; i++)
        {
            Host.Step();
            var scale = button.Transform.LocalScale.X;
            (least, most) = (MathF.Min(least, scale), MathF.Max(most, scale));
            // The collider grows as the button shrinks: at a scale of 0.9 its width has to be
            // about 111 to cover 100 on screen.
            Assert.InRange(box.Size.X * scale, 99, 101);
        }
        Assert.Equal((0.9f, 1.15f, 1f, 100f), (least, most, button.Transform.LocalScale.X, box.Size.X));
    }

    /// <summary>Effects lie over the panel that they are in, wherever that moves.</summary>
    [Fact]
    public void EffectsFollowTheirPanel()
    {
        var panel = new SceneObject("Panel", Root).Add<UIPanel>();
        // Created inactive, so that the look and the queue settings are in place before it first
        // wakes.
        var effect = new SceneObject("Effect", panel.SceneObject) { Active = false }.Add<ParticleSystem>();
        effect.Look = Assets.Load<ParticleLook>("Particles/StarSparks");
        var queue = effect.SceneObject.Add<SetRenderQueue>();
        (queue.setQueueFromPanel, queue.monitorQueueFromPanel, queue.panelIncrementrenderQueue) = (true, true, 5);
        effect.SceneObject.Active = true;
        // The second depth comes when the effect is already running, so a queue read only once
        // would fail here.
        foreach (var depth in (int[])[3, 40])
        {
            panel.Depth = depth;
            Host.Step(3);
            Assert.All(effect.SharedMaterials, material => Assert.Equal(panel.StartingQueue + 5, material.RenderQueue));
        }
    }
}

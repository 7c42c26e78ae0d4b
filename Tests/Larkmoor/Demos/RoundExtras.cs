using Engine;
using Engine.Demos;

namespace Larkmoor.Demos;

/// <summary>Parts of rounds that few modes have: a name that shows its picture while it is held, a reel of rewards, a tool's countdown, a pause for wrong taps.</summary>
public sealed class RoundExtras : Demo
{
    public override void Build()
    {
        InstancesManager.CreateInstanceManager();
        SampleTemplates.Mount();
        var page = SceneObject.Copy(Assets.Load<SceneObject>("GUI/Samples/RoundExtras")!, InstancesManager.WindowsManager.UIRoot!.SceneObject);
        page.Add<Countdown>();
        HOPixelization.AddPixelization(page.Child("list/cell0/name")!);
        var reel = page.GetBelow<SlotRouletteItem>()!;
        reel.Init("gift", false);
        page.Child("turn")!.Get<Button>()!.Clicks.Add(Turn);
        Turn();
        page.Child("wrong")!.Get<Button>()!.Clicks.Add(static () => InstancesManager.WindowsManager.CreateWindow(new FailureTapPauseStarter(3))?.View?.Show());

        void Turn()
        {
            if (!reel.IsPlaying) reel.Spinning(["magnet", "coins", "hammer", "crystals"], "trophy", 0);
        }
    }

    private sealed class Countdown : SceneComponent
    {
        private const float Seconds = 15, Rest = 3;
        private HOHintVisualElementTimer? timer;

        protected override void WhenStarted() => timer = this.GetBelow<HOHintVisualElementTimer>();

        protected override void EachFrame()
        {
            var left = Seconds - Clock.Time % (Seconds + Rest);
            timer!.TurnOnOff(left > 0);
            timer.TimerOnTick(Seconds - left, left);
        }
    }
}

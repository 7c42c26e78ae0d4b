/*
 * Counts taps as they are released and runs onTripleClick on the third of a series, which lasts a
 * second from its first tap.
 */
namespace Larkmoor.UI;

/// <summary>Hears three taps within a second.</summary>
public sealed class UIEventTriggerAdvanced : SceneComponent, IPressed
{
    private const int maxClickHistory = 3;
    private const float clickDelay = 1;

    public ActionList onTripleClick = new();

    /// <summary>When the series of each tap began, the newest first.</summary>
    private readonly List<float> previousClickTimes = [];

    public bool isColliderEnabled => this.Get<Collider>() is { Enabled: true };

    public void OnPress(bool press)
    {
        if (press) return;
        var (time, missing) = (Clock.RealTime, maxClickHistory - 1);
        // Taps at 0, 0.4 and 0.8 each store 0, so the third brings missing from 2 to 0; one at 1.2
        // begins a new series.
        foreach (var before in previousClickTimes)
        {
            if (time > before + clickDelay) break;
            missing--;
            time = before;
        }
        if (missing == 0) OnTripleClick();
        previousClickTimes.Insert(0, time);
        // With three entries kept, a fourth tap in the series reaches -1 and does not fire again.
        if (previousClickTimes.Count > maxClickHistory) previousClickTimes.RemoveAt(maxClickHistory);
    }

    private void OnTripleClick()
    {
        if (isColliderEnabled) onTripleClick.Run(this);
    }
}

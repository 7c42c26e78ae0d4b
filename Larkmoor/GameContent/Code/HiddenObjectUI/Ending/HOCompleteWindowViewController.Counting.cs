/*
 * Runs the points of a won round out of the score into the mastery bar, then fills the stars they
 * reach and shows their gifts. Count is the routine that starts once the window is shown; it
 * drives ProgressAnimation, which hands over to FillStars at its end. The points already belong to
 * the player, so cutting the counting short changes only what is seen.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Tutorials;

namespace Larkmoor.HiddenObjectUI;

/// <content>The points are counted into the mastery bar; the stars that they reach fill, jump and show their gifts.</content>
public sealed partial class HOCompleteWindowViewController
{
    private const float StepSeconds = 0.025f, StarSeconds = 0.6f, NameSeconds = 0.25f;
    private const int MaxSteps = 80;

    private bool boosted;

    /// <summary>A star with gifts is on its way, and the player does not want to wait for it.</summary>
    private bool Skipped => rewardedLevel && !inputBlocker!.Active;
    private bool rewardedLevel;

    private IEnumerator<Wait> Count()
    {
        // Passes the inner waits on, so the pad is hidden and the label fades in even when
        // ProgressAnimation breaks off early.
        for (var counting = ProgressAnimation(); counting.MoveNext();) yield return counting.Current;
        if (HOScoreProgressPadController.Instance is { Exists: true } pad) pad.HideScore();
        Tweens.Alpha(asker is { SceneObject.Active: true } ? asker : LocationLabel!, 1, NameSeconds).DelaySeconds(NameSeconds);
    }

    private IEnumerator<Wait> ProgressAnimation()
    {
        var (old, now) = (OldPoints, Session.GetCurrentSkillPoints());
        // Rounds up, for at most 80 steps: 200 points give 279 / 80 = 3 a step and 66 steps, or
        // 198 points; the last 2 are settled after the loop. With 0 points the step is 0 and must
        // not reach the division.
        var step = (model.Points + MaxSteps - 1) / MaxSteps;
        if (step == 0) yield break;
        var steps = model.Points / step;
        if (!TutorialController.IsTutorialLevel)
        {
            if (HOScoreProgressPadController.Instance is not { Exists: true } pad) yield break;
            pad.ShowScoreAnimation(steps * StepSeconds);
            InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "HOScorePoints");
        }
        var (oldStars, newStars) = (Session.GetSkillLevel(old).Stars, Session.GetSkillLevel(now).Stars);
        for (var star = oldStars; star < newStars && !rewardedLevel; star++) rewardedLevel = Session.GetRewardsForLevel(star).Count > 0;
        inputBlocker!.Active = rewardedLevel;
        boosted = true;
        InstancesManager.BatteryManager.AcquireResources();

        // By the time that has passed: a step is no whole number of frames.
        var (done, seconds) = (0, 0f);
        while (done < steps && !Skipped)
        {
            // After 0.06 s this is 1 + 2 = 3: a slow frame takes several steps at once, a quick
            // one may take none.
            var due = Math.Min(1 + (int)(seconds / StepSeconds), steps);
            if (due > done)
            {
                UpdateProgress(old + due * step);
                if (Session.Game?.ScoreLayer is not { } score)
                {
                    ReleaseBoost();
                    yield break;
                }
                score.Score -= (due - done) * step;
                done = due;
            }
            yield return Wait.NextFrame;
            seconds += Clock.Delta;
        }
        FillStars(old, now, oldStars, newStars);
        UpdateProgress(now);
        Session.Game?.ScoreLayer?.Score = 0;
        ReleaseBoost();
    }

    /// <summary>
    /// Also called when the window is destroyed, which can cut the routine off midway; the flag
    /// lets each acquire be released only once.
    /// </summary>
    private void ReleaseBoost()
    {
        if (boosted) InstancesManager.BatteryManager.ReleaseResources();
        boosted = false;
    }

    private void FillStars(int old, int now, int oldStars, int newStars)
    {
        var sequence = new TweenSequence();
        var next = old;
        for (var level = oldStars; level < newStars; level++)
        {
            var high = Session.GetHighSkillPoints(next);
            // Climbs to the upper bound of the level, but not past now: with a bound of 100 and
            // now at 80 it becomes 80, and the loop ends without a star.
            next = CalculateNextPoints(next, now);
            if (next < high) break;
            Guard.Each(OnNewStar);
            // Gifts are looked up by the stars being left: going from 2 to 3 fills star 3 and
            // shows the gifts of 2.
            var (star, gifts) = (level + 1, Session.GetRewardsForLevel(level));
            if (Skipped)
            {
                stars!.ShowStars(star);
                newStar!.Active = true;
                ShowGifts(gifts);
                continue;
            }
            sequence.Append(() =>
            {
                stars!.ShowStars(star, 0);
                stars.SetStarValue(star, 0, true);
                return Tweens.Value(SceneObject, 0f, 1f, StarSeconds, value => stars.SetStarValue(star, value, true)).OnDone(() =>
                {
                    foreach (var effect in effects) SceneObject.Copy(effect, stars.Stars[star - 1]);
                    newStar!.Active = true;
                    stars.AnimateComplete(star, () =>
                    {
                        inputBlocker!.Active = false;
                        ShowGifts(gifts);
                    });
                });
            });
        }
        sequence.Start();
    }

    private static int CalculateNextPoints(int p, int MaxPoints) => Math.Min(Session.GetHighSkillPoints(p), MaxPoints);

    /// <summary>Shows the presents for a new star, which the player has had since the round was won.</summary>
    private void ShowGifts(List<InventoryModel.Item> gifts)
    {
        if (gifts.Count == 0 || !IsVisible) return;
        var shown = gifts.ConvertAll(static item => new InventoryModel.Item(item));
        InstancesManager.WindowsManager.CreateWindow(this, new BoughtWindowStarter(shown, ResourceAnalytics.ItemType.LocationStarReward, noDrop: true, onlyShow: true))?.View?.Show();
    }

    /// <summary>
    /// Makes Skipped true while points are counted, which ends the loop and shows the stars at
    /// once; after FillStars has queued them it only lifts the blocker.
    /// </summary>
    public void OnClickDuringNewSkillLevelAnimation() => inputBlocker!.Active = false;
}

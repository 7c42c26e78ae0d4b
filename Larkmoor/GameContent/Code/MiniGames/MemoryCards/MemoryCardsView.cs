/*
 * Draws a running duel and turns clicks into calls on it. Init subscribes the window and its two
 * HealthBars to the game's Vitals, so a change of health animates the figures and moves the bars
 * without the game calling them. The game calls ShowRoundsView, WinAnimation and LoseAnimation at
 * its turning points and, for the two endings, hands over the action that goes on afterwards.
 * Leaving passes through a box that stops the clock, and WhenDestroyed undoes the subscriptions.
 */
using System.Globalization;
using Larkmoor.Events;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Utilities;

namespace Larkmoor.MiniGames.MemoryCards;

public sealed class MemoryCardsViewStarter(MemoryCardsGame game) : WindowStarter<MemoryCardsView>("MiniGames/MemoryCards", "MemoryCardsView")
{
    /// <summary>
    /// Init reads Game without a null check, so it has to be set here first.
    /// </summary>
    protected override void SetUp(MemoryCardsView view) => view.Game = game;
}

/// <summary>Over a duel for as long as it lasts: how the two are doing, the rest between rounds, both endings, and the way out.</summary>
public sealed class MemoryCardsView : LMViewController
{
    private const float FadeSeconds = 0.25f, EndSeconds = 1, SquashSeconds = 0.2f, LeaveSeconds = 0.3f, LeaveDepth = -1000;

    public HealthBar? playerHealth, monsterHealth;

    /// <summary>Shown while misses cannot hurt, or hurt less.</summary>
    public SceneObject? playerImmortalEffect;

    /// <summary>Bursts over whoever is beaten.</summary>
    public SceneObject? explosion;

    /// <summary>The rest before a round, and the number of the round.</summary>
    public UIWidget? roundsView;
    public UILabel? roundNumLabel, curRoundLabel;
    public SceneObject? buttonExit;

    /// <summary>Wins at once; for developers.</summary>
    public SceneObject? buttonWin;

    [NotAuthored] public MemoryCardsGame? Game;
    private int roundsFade = -1;

    private Transform MonsterRoot => Game!.Activator.MonsterRoot!;
    private Transform PlayerRoot => Game!.Activator.PlayerRoot!;

    public override void Init()
    {
        base.Init();
        playerHealth!.Follow(Game!.PlayerHealth);
        monsterHealth!.Follow(Game.MonsterHealth);
        Game.PlayerHealth.OnValueChanged += PlayerWasHit;
        Game.MonsterHealth.OnValueChanged += MonsterWasHit;
        playerImmortalEffect?.Active = GlobalModifiers.MonsterKill || GlobalModifiers.PlayerLivesInBattle > 1;
        buttonExit?.Active = !Game.IsTutorial;
        DeveloperOverlay.Lend(buttonWin);
        explosion?.Active = false;
        roundsView!.SceneObject.Active = false;
        ShowCurRoundPad(false);
        // A single round is dealt by the game's constructor, so the rest and its button are
        // skipped.
        if (Game.RoundsCount > 1) ShowRoundsView();
    }

    private void PlayerWasHit()
    {
        Play(MonsterRoot, "attack");
        Play(PlayerRoot, "surprise");
    }

    private void MonsterWasHit() => Play(MonsterRoot, "hurt");

    private static void Play(Transform root, string animation)
    {
        if (root.SceneObject.GetBelow<SkeletonFigure>() is not { } figure) return;
        figure.State.SetAnimation(0, animation, loop: false);
        figure.State.AddAnimation(0, "idle", loop: true);
    }

    public void ShowRoundsView()
    {
        roundsView!.SceneObject.Active = true;
        // CurRound counts from 0 and has been raised by the time a cleared board leads here: after
        // the first of 3 rounds this reads 2/3.
        roundNumLabel!.Text = $"{Game!.CurRound + 1}/{Game.RoundsCount}";
        ShowCurRoundPad(false);
        FadeRounds(0, 1);
    }

    public void OnNextRoundClicked()
    {
        // A second call of OnNextRound would destroy the board just dealt and deal the round
        // again.
        if (roundsView!.Alpha < 1) return;  // pressed already, or not there yet
        FadeRounds(1, 0).OnDone(() => roundsView.SceneObject.Active = false);
        Game!.OnNextRound();
        ShowCurRoundPad(true);
        curRoundLabel!.Text = LocalizationManager.Fill("ID_Text_MemoryCards_CurrentRound", Game.CurRound + 1, Game.RoundsCount);
    }

    private Tween FadeRounds(float from, float to)
    {
        // Fading in and out write to the same alpha, so the earlier fade is stopped before a new
        // one sets its start value.
        StopTween(ref roundsFade, false);
        roundsView!.Alpha = from;
        var fade = Tweens.Alpha(roundsView, to, FadeSeconds);
        roundsFade = fade.Id;
        return fade;
    }

    public void ShowCurRoundPad(bool show) => curRoundLabel?.Transform.Parent?.SceneObject.Active = show;

    /// <summary>Shows the monster's defeat: a puff, and it sinks through the floor.</summary>
    public void WinAnimation(Action endAction)
    {
        Explode(MonsterRoot);
        MonsterRoot.SceneObject.GetBelow<SkeletonFigure>()?.TimeScale = 0.1f;
        var monster = MonsterRoot.SceneObject;
        Tweens.Scale(monster, Axis.X, 0.1f, SquashSeconds);
        // Squashing and sinking take 0.2 + 0.3 = 0.5 seconds, so both are over when endAction
        // comes after 1 second.
        Tweens.Scale(monster, Axis.Y, 1.2f, SquashSeconds).OnDone(() => Tweens.MoveLocal(monster, Axis.Y, LeaveDepth, LeaveSeconds));
        Tweens.AfterSeconds(SceneObject, EndSeconds, endAction);
    }

    public void LoseAnimation(Action endAction)
    {
        Explode(PlayerRoot);
        // Replaces the attack that PlayerWasHit began on the same track. The player's figure is
        // left to MemoryCardsGame.Missed, which stuns it.
        Play(MonsterRoot, "gloat");
        Tweens.AfterSeconds(SceneObject, EndSeconds, endAction);
    }

    private void Explode(Transform root)
    {
        InstancesManager.BatteryManager.AcquireResources(EndSeconds);
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "Defeat");
        if (explosion is null) return;
        var place = explosion.Transform;
        // The figures are seen by the scene camera and the puff by the window's, so the position
        // is converted from one to the other; the puff's own depth is passed along.
        place.Position = root.Position.CamToCam_ConvertPosition(InstancesManager.SceneLayersManager.SceneCamera, SceneLayer?.mainCamera, place.Position.Z);
        explosion.Active = true;
    }

    public void GameWin() => Game!.GameWin(0);

    public override void OnBackButton()
    {
        if (!Game!.IsTutorial) OnCloseMessageBoxShow();
    }

    /// <summary>Asks whether to leave the duel, which stands still meanwhile.</summary>
    public void OnCloseMessageBoxShow()
    {
        // After the winning pair the reward is taken and the exit will follow by itself, so there
        // is no duel left to abandon.
        if (Game!.State == MiniGameState.GameWin || LevelsManager.IsLevelLoading) return;
        var timeScale = Clock.Scale;
        var box = MessageBox.ShowMessageBox(this, new MessageBoxViewController.MessageBoxInformation("ID_Text_MessageDoYouReallyExitFromRoullete", bag =>
        {
            Clock.Scale = timeScale;
            bag.MessageBox.Close();
            Leave();
        }, "ID_Text_MessageBox_OK", static bag => bag.MessageBox.Close(), "ID_Text_MessageBox_Cancel", MessageBoxViewController.BackButtonActionSource.Second, useRedColorForLeft: true) { IgnoreTimeScale = true });
        box.OnWindowWasShown += _ =>
        {
            // A level may have begun to load since the box was asked for; the clock is then left
            // running.
            if (!LevelsManager.IsLevelLoading) Clock.Scale = 0;
        };
        box.OnHideWindow += _ => Clock.Scale = timeScale;
    }

    private void Leave()
    {
        // Asked before Lose, so that the way out fits the place where the battle began, whatever
        // Lose changes. On the road, leaving counts as a defeat, just as in GameFail.
        var onRoad = RoadCampaignOrchestra.IsRoadMode(Game!.MonsterState);
        if (onRoad) RoadCampaignOrchestra.Lose();
        MapController.ExitMonsterBattle(onRoad);
    }

    protected override void WhenDestroyed()
    {
        if (Game is not null)
        {
            Game.PlayerHealth.OnValueChanged -= PlayerWasHit;
            Game.MonsterHealth.OnValueChanged -= MonsterWasHit;
        }
        base.WhenDestroyed();
    }
}

/// <summary>The health of one of the two. What was lost fades a moment later.</summary>
public sealed class HealthBar : MonoBehaviourEx
{
    private const float LostDelay = 0.4f, LostSeconds = 0.3f;

    public UISprite? fill, lost;
    public UILabel? label;

    /// <summary>Rises from the bar with each hit. One that follows while it is still to be seen is added to it.</summary>
    public UILabel? hit;
    public TweenPlayer? pulse;
    public ParticleSystem? particles;

    private Vital? vital;
    private SceneObject? rising;

    /// <summary>What was left before the last hit, and before those that are told together.</summary>
    private int before, unhurt;

    public void Follow(Vital followed)
    {
        vital = followed;
        before = vital.Value;
        vital.OnValueChanged += Change;
        Show();
        lost?.FillAmount = vital.NormilizedValue;
    }

    private void Show()
    {
        fill!.FillAmount = vital!.NormilizedValue;
        label!.Text = string.Create(CultureInfo.InvariantCulture, $"{vital.Value}/{vital.MaxValue}");
    }

    private void Change()
    {
        Show();
        pulse?.Rewind();
        pulse?.Play(true);
        particles?.Play();
        // The trail starts from where it stands now, waits 0.4 seconds and takes 0.3 more to reach
        // the new value, while fill has jumped there in Show.
        if (lost is { } trail) Tweens.Value(SceneObject, trail.FillAmount, vital!.NormilizedValue, LostSeconds, share => trail.FillAmount = share).DelaySeconds(LostDelay);
        var last = before;
        // Updated before the return below, so that a rise in health, which shows no label, still
        // becomes the base for the next hit.
        before = vital!.Value;
        if (hit is null || before >= last) return;
        // A hit from 10 to 9 sets unhurt to 10 and the label says −1; another to 8 while that
        // label exists keeps unhurt at 10 and puts −2 in its place. Once the label is gone, a hit
        // from 8 to 7 sets unhurt to 8 and starts again at −1.
        if (rising.Exists) rising.DestroyNow();
        else unhurt = last;
        rising = SceneObject.Copy(hit.SceneObject, SceneObject);
        rising.Active = true;
        RisingLabel.Play(rising.Get<UILabel>()!, $"−{unhurt - before}");
    }

    protected override void WhenDestroyed()
    {
        vital?.OnValueChanged -= Change;
        base.WhenDestroyed();
    }
}

using Larkmoor.HiddenObject;
using Larkmoor.Models;

namespace Larkmoor.Tutorials;

/// <summary>A lesson that comes by itself at its moment, once, in whichever order players meet them.</summary>
public abstract class LaterStep : GuidedStep
{
    /// <summary>Seconds after which the lesson counts as seen.</summary>
    private const float Seen = 1;

    /// <summary>Seconds in which its message has been read; 0 leaves it until it is done.</summary>
    public float reading = 12;

    /// <summary>Whether a player who turns away without having done it meets the lesson again.</summary>
    public bool comesAgain;

    protected override bool HasItsTurn => true;
    protected override bool IsDone => WasClicked;

    private bool HasTurnedAway => Screens.IsLoading || (ArrowAttentedObject is { } thing ? Screens.Free(Target) != thing : !Moment);

    public override void Launch(TutorialStageModel stage) { }

    protected override void Look(TutorialStageModel stage)
    {
        if (IsShown && (IsDone || reading > 0 && ShownFor > reading || !comesAgain && ShownFor > Seen && HasTurnedAway)) GoOn();
        else if (IsShown || !Screens.IsTaken) Guide(stage);
        else if (!Screens.IsLoading) Help();
    }
}

/// <summary>A lesson in a letter, which the player closes. The clock stands still meanwhile.</summary>
public abstract class LetterStep : LaterStep
{
    private const string Letter = "BaseTargetTutorialMessageWithButton", Faces = "Atlases/faces";

    private bool isOpen;

    protected override void Look(TutorialStageModel stage)
    {
        if (isOpen || Screens.IsLoading) return;
        Help();
        if (!Screens.IsTaken && Moment) Tell(GoOn);
    }

    /// <summary>Shows the letter and stops the clock until it closes, in whatever way.</summary>
    protected void Tell(Action read)
    {
        var game = UniversalController.Instance.Game;
        if (isOpen || InstancesManager.WindowsManager.CreateWindow<TutorialMessageWindow>(new TutorialMessageStarter(Letter, Tutorial!.MessageID))?.View is not { } letter) return;
        isOpen = true;
        game?.PauseTimer();
        letter.OnWindowClosed += _ =>
        {
            isOpen = false;
            if (game is not null && UniversalController.Instance.Game == game) game.ResumeTimer();
            if (this.Exists) read();
        };
        Introduce(letter);
        letter.Show();
    }

    /// <summary>Puts the face of the one who speaks into the letter.</summary>
    protected virtual void Introduce(TutorialMessageWindow letter) => letter.Introduce("ID_Text_Topic_Notice", Assets.Load<SpriteCollection>(Faces), speaker);
}

using Larkmoor.Tutorials;

namespace Larkmoor.Map;

/// <summary>A drawing that somebody has left in the town. A tap shows it large.</summary>
public sealed class TownDrawing : MonoBehaviourEx
{
    public string title = "", text = "";

    protected override void WhenCreated()
    {
        base.WhenCreated();
        InputSinkSafe.OnUp += _ => Look();
    }

    private void Look()
    {
        var drawing = this.Get<SceneSprite>()!;
        TutorialMessage.ShowWindow("BaseTargetTutorialMessageWithButton", text);
        TutorialMessage.CurrentWindow?.Introduce(title, drawing.Collection, drawing.SpriteName);
    }
}

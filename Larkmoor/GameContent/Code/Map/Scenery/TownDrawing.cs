using Larkmoor.Tutorials;

namespace Larkmoor.Map;

/// <summary>A drawing that somebody has left in the town. A tap shows it large.</summary>
public sealed class TownDrawing : MonoBehaviourEx
{
    public string title = "", text = "";

    /// <summary>What is on it, seen from near.</summary>
    public SpriteCollection? atlas;
    public string picture = "";

    protected override void WhenCreated()
    {
        base.WhenCreated();
        InputSinkSafe.OnUp += _ => Look();
    }

    private void Look()
    {
        TutorialMessage.ShowWindow("BaseTargetTutorialMessageWithButton", text);
        TutorialMessage.CurrentWindow?.Introduce(title, atlas, picture);
    }
}

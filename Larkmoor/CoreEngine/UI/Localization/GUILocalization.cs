namespace Larkmoor;

/// <summary>Shows a text in the player's language.</summary>
public sealed class GUILocalization : MonoBehaviourEx
{
    [NotAuthored] public string ID = "";

    /// <summary>The id as templates write it: "id" is the element's own there.</summary>
    [Authored] public string LocId { get => ID; set => ID = value; }

    protected override void WhenStarted() => OnLocalize();

    /// <summary>Applies the present id.</summary>
    public void OnLocalize()
    {
        if (UILabel is { } label) label.Text = LocalizationManager.GetLocalizedString(ID, false);
    }
}

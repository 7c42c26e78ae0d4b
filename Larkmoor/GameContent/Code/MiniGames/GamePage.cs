using Larkmoor.HiddenObject;

namespace Larkmoor.MiniGames;

/// <summary>On the dock's page: what is played, and how.</summary>
public sealed class GamePage : MonoBehaviourEx
{
    public UILabel? title, rule;

    protected override void WhenStarted()
    {
        if (UniversalController.Instance.Game is not MiniGame game) return;
        title!.Text = game.Title;
        rule!.Text = LocalizationManager.GetLocalizedString(RuleOf(game.MiniGameType), true);
    }

    /// <summary>The id of a game's rule in a sentence.</summary>
    public static string RuleOf(MiniGameType type) => TipQuestion.Prefix + type;

    /// <summary>The id of what a game counts.</summary>
    public static string CountedIn(MiniGameType type) => $"ID_Text_MiniGame_Counted_{type}";
}

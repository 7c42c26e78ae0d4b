using System.Globalization;
using System.Text;
using Larkmoor.Economy;
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The letters of every word are shuffled, anew for each thing.</summary>
public sealed class HOTextMixPanelViewController : HOTextPanelViewController
{
    public override bool ShouldShowInfoMessage() =>
        IsMetFirst(SceneAndGUIModifier.GUIModifier.TextMixMode) &&
        PlayerController.Instance.PlayerInfo.Level < UniversalController.Instance.HOSettings.TextMixModeMaxLevelInfo;

    /// <summary>Shuffles the letters and digits of each word; blanks and signs between them stay.</summary>
    protected override string GetLabelText(string text)
    {
        var (mixed, word) = (new StringBuilder(text.Length), new List<string>());
        for (var i = 0; i < text.Length;)
        {
            var sign = StringInfo.GetNextTextElement(text, i);
            i += sign.Length;
            if (char.IsLetterOrDigit(sign, 0))
            {
                word.Add(sign);
                continue;
            }
            EndWord();
            mixed.Append(sign);
        }
        EndWord();
        return mixed.ToString();

        void EndWord()
        {
            foreach (var place in Randomizer.CreateRandomOrder(0, word.Count)) mixed.Append(word[place]);
            word.Clear();
        }
    }
}

/// <summary>Names run from right to left.</summary>
public sealed class HOTextRightLeftPanelViewController : HOTextPanelViewController
{
    public override bool ShouldShowInfoMessage() => IsMetFirst(SceneAndGUIModifier.GUIModifier.TextRightLeft);
    protected override string GetLabelText(string text) => StringHelper.Reverse(text);
}

/// <summary>Names stand on their heads; its template sees to that.</summary>
public sealed class HOTextUpDownPanelViewController : HOTextPanelViewController
{
    public override bool ShouldShowInfoMessage() => IsMetFirst(SceneAndGUIModifier.GUIModifier.TextUpDown);
}

/// <summary>One name at a time.</summary>
public sealed class HOTextOneWordPanelViewController : HOTextPanelViewController
{
    public override bool ShouldShowInfoMessage() => IsMetFirst(SceneAndGUIModifier.GUIModifier.TextOneWord);
}

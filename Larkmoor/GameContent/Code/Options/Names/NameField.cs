namespace Larkmoor.Options;

/// <summary>What both name windows do with their field.</summary>
internal static class NameField
{
    internal const int Longest = 25;

    /// <summary>Puts a name into the field and selects it, so that whatever is typed next replaces it.</summary>
    internal static void Prepare(TextInput input, string name, Action change)
    {
        input.CharacterLimit = Longest;
        input.Text = name;
        input.SelectAllOnFocus = true;
        input.SelectionStart = 0;
        input.Redraw();
        input.Changes.Add(change);
        change();
    }

    /// <summary>Pasted lines become one; true when there is a name.</summary>
    internal static bool Clean(TextInput input)
    {
        var text = input.Text.Replace("\r\n", " ").Replace('\n', ' ').Replace("\r", "");
        if (text != input.Text) input.Text = text;  // or the change would be told for ever
        return !string.IsNullOrWhiteSpace(text);
    }

    /// <summary>Clears a name that nobody shall have, and says so; false for any other.</summary>
    internal static bool Refuse(TextInput input, ViewController window)
    {
        if (!PlayerNameGenerator.IsNameBlocked(input.Text)) return false;
        input.Text = "";
        MessageBox.ShowMessageBox(window, "ID_Text_PlayerName_NotAllowed", static bag => bag.MessageBox.Close(), "ID_Text_MessageBox_OK", MessageBoxViewController.BackButtonActionSource.First);
        return true;
    }
}

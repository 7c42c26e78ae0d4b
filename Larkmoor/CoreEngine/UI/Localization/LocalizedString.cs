namespace Larkmoor.UI;

/// <summary>A text and the style that labels show it in. It can show the text of another one, but not that of one which does so itself.</summary>
public class LocalizedString(string id, string text, string refId, string style) : LocalizedItem(id)
{
    private string _text = text, _referenceId = refId;
    private LocalizedString? referencedString;

    /// <summary>The style's id, until the style is found.</summary>
    public string styleID = style;
    public LocalizedBaseStyle? style;

    public LocalizedString(string id, string text) : this(id, text, "", "") { }
    public LocalizedString(string id, string text, string refId) : this(id, text, refId, "") { }

    public string text
    {
        get => referencedString is { referencedString: null } other ? other._text : _text;
        set => _text = value;
    }

    /// <summary>The id of the string whose text is shown, until that string is found.</summary>
    public string referenceId
    {
        get => _referenceId;
        set
        {
            if (_referenceId != value && value.Length == 0) (_text, referencedString) = ("", null);
            _referenceId = value;
        }
    }

    public bool IsEmpty => _text.Length == 0 && _referenceId.Length == 0;

    public override bool Load(Dictionary<string, LocalizedItem> storage, Dictionary<string, LocalizedItem>? sharedStorage)
    {
        LoadPlatforms(storage, sharedStorage);
        FindReference(storage);
        if (style is null && styleID.Length > 0 && storage.GetValueOrDefault(styleID) is LocalizedBaseStyle own)
            (style, styleID) = (own.Instance as LocalizedBaseStyle, "");
        else if (sharedStorage?.GetValueOrDefault(ID) is LocalizedString shared)
            style = shared.style;  // a translation looks like the original
        return true;
    }

    private void FindReference(Dictionary<string, LocalizedItem> storage)
    {
        if (_referenceId.Length == 0 || storage.GetValueOrDefault(_referenceId) is not LocalizedString other) return;
        if (other._referenceId.Length > 0) Log.Warn($"Recursive referencing: {ID} -> {_referenceId}");
        else referencedString = other;
        _referenceId = "";
    }
}

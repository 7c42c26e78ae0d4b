namespace Larkmoor.UI;

/// <summary>A font at one size, which texts of a language are written in.</summary>
public class LocalizedBaseStyle(string id, string font, int size) : LocalizedItem(id)
{
    /// <summary>The id of the font's item.</summary>
    public string fontName = font;
    public LocalizedBaseFont? locFont;
    public int size = size;

    public override bool Load(Dictionary<string, LocalizedItem> storage)
    {
        if (storage.TryGetValue(fontName, out var item)) locFont = item as LocalizedBaseFont;
        return locFont is not null;
    }
}

public class LocalizedStyle(string id, string font, int size, bool bold, bool italic) : LocalizedBaseStyle(id, font, size)
{
    public bool bold = bold, italic = italic;
    public FontStyle fontStyle = (bold ? FontStyle.Bold : 0) | (italic ? FontStyle.Italic : 0);

    public LocalizedStyle(string id, string font, int size) : this(id, font, size, false, false) { }
    public LocalizedStyle(string id, string font, int size, bool bold) : this(id, font, size, bold, false) { }

    public LocalizedFont? LocFont => locFont as LocalizedFont;

    public override bool Load(Dictionary<string, LocalizedItem> storage) => base.Load(storage) && LocFont is not null;
}

/// <summary>A style of signs in scenes, whose fonts have one size each.</summary>
public class LocalizedBitmapStyle(string id, string font, int size) : LocalizedBaseStyle(id, font, size)
{
    public LocalizedBitmapFont? LocFont => locFont as LocalizedBitmapFont;

    public override bool Load(Dictionary<string, LocalizedItem> storage) => base.Load(storage) && LocFont is not null;

    /// <summary>Makes a sign in this style; none when its font is missing.</summary>
    public SceneObject? InstanciateFont(string name, string text = "Template")
    {
        if (LocFont?.LoadFont() is not { } font) return null;
        var sign = new SceneObject(name);
        var mesh = sign.Add<BitmapText>();
        (mesh.Font, mesh.MaxCharacters, mesh.Text) = (font, text.Length, text);
        mesh.Commit();
        var number = 0;
        while (Scenes.Find(name + number) is not null) number++;
        sign.Name = name + number;
        return sign;
    }
}

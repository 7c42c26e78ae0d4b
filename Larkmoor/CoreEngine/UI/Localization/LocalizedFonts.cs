namespace Larkmoor.UI;

public class LocalizedBaseFont(string id, string fontName) : LocalizedItem(id)
{
    /// <summary>The name of its file.</summary>
    public string fontName = fontName;
}

/// <summary>A font of the language's folder. It is loaded while some object uses it.</summary>
/// <param name="relPath">The folder that it lies in.</param>
public class LocalizedFont(string id, string fontName, string relPath) : LocalizedBaseFont(id, fontName)
{
    public Font? font;
    public string path = relPath;

    public SceneObjectUsers FontUsers { get; } = new();

    public Font? LoadFont() => font ??= Assets.Load<Font>($"{path}/{fontName}");

    /// <summary>The font for an object, which from then on counts as a user of it.</summary>
    public Font? UseFont(SceneObject user)
    {
        FontUsers.Add(user);
        return LoadFont();
    }

    public override void CleanUp()
    {
        if (FontUsers.Any() || font is null) return;
        Assets.Unload(font);
        font = null;
    }
}

/// <summary>A font for signs in scenes, drawn for one size.</summary>
/// <param name="relPath">The folder that it lies in; pictures of double resolution lie in one beside it.</param>
public class LocalizedBitmapFont(string id, string fontName, int size, string relPath) : LocalizedBaseFont(id, fontName)
{
    public int size = size;
    public string path = relPath;

    public BitmapFont? LoadFont()
    {
        var fine = Platformer.CurRetinaSuffix;
        return (fine.Length > 0 ? Assets.Load<BitmapFont>($"{path}{fine}/{fontName}{size}{fine}") : null) ?? Assets.Load<BitmapFont>($"{path}/{fontName}{size}");
    }
}

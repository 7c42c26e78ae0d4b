namespace Larkmoor.Tests;

/// <summary>A test with language files of its own in place of the game's. The device speaks German.</summary>
public abstract class LocalizationTest : GameTest
{
    protected const string Fonts = """<font id="Body" name="Nunito"/>""";

    private readonly string folder = Directory.CreateTempSubdirectory("texts-").FullName;

    protected static LocalizationManager Manager => InstancesManager.LocalizationManager!;
    protected static LocalizationData German => Manager.Localizations[LocalizationManager.Locale.German];
    protected static LocalizationData English => Manager.Localizations[LocalizationManager.Locale.English];

    /// <param name="files">Folders such as "German/Strings", and what stands in the file there: elements, or a whole document.</param>
    protected LocalizationTest(params (string Folder, string Content)[] files) : base(start: false, language: "de")
    {
        foreach (var (name, content) in files) Write(name, content);
        Write("English", "");
        Write("German", "");
        Assets.MountBundles(App.DataFolder);
        Assets.MountBundles(folder);
        InstancesManager.CreateInstanceManager();
    }

    private void Write(string name, string content)
    {
        var path = Path.Combine(folder, "Localized", name, "localization.xml");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, content.StartsWith("<?") ? content : $"<Resources>{content}</Resources>");
    }

    protected List<string> Warnings() => [.. Host.Log.Where(l => l.Kind == LogKind.Warning).Select(l => l.Message)];

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}

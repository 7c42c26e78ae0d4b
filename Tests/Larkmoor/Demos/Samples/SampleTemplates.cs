using Engine;

namespace Larkmoor.Demos;

/// <summary>The demonstrations' own windows. They are written like those in <c>Content/templates</c> and may use their parts and styles, but no player gets them.</summary>
public static class SampleTemplates
{
    private static readonly Lazy<string> folder = new(Compile);

    /// <summary>Lets the running game load them by their paths.</summary>
    public static void Mount()
    {
        ComponentRegistry.Announce(typeof(SampleTemplates).Assembly);
        _ = Assets.Names;  // the game's own come first
        Assets.MountBundles(folder.Value);
    }

    private static string Compile()
    {
        var output = Directory.CreateTempSubdirectory("samples-").FullName;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(output, recursive: true);
        var written = Path.Combine(AppContext.BaseDirectory, "templates");
        var samples = Directory.EnumerateFiles(written, "*.xml", SearchOption.AllDirectories)
            .ToDictionary(file => Path.ChangeExtension(Path.GetRelativePath(written, file), null).Replace('\\', '/'), file => Read(file));
        var content = new TemplateFolder(Path.Combine(App.DataFolder, "..", "..", "Content"), static problem => throw new FormatException(problem.ToString()), samples);
        using var bundle = new BundleWriter(Path.Combine(output, "samples.bundle"), new string('0', 64));
        foreach (var path in samples.Keys) bundle.Add(path, AssetKinds.Template, content.Link(path)!.ToBytes());
        bundle.Complete();
        return output;
    }

    private static TemplateElement Read(string file)
    {
        using var stream = File.OpenRead(file);
        return TemplateElement.FromXml(stream, file);
    }
}

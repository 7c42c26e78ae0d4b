/*
 * Gives each test its own content repository in a temporary folder, with a few basic files already
 * in it. A test adds or replaces sources with Write, runs Build, and then opens what came out at
 * BundleOf. Build can be called again on the same folder, so a later run meets the bundles of an
 * earlier one.
 */
using System.Globalization;
using ContentBuilder;

namespace Engine.Tests.Assets;

/// <summary>Builds small repositories whose packages need no fetching.</summary>
public abstract class ContentBuildTest : IDisposable
{
    protected const string Box = """<svg xmlns="http://www.w3.org/2000/svg" width="60" height="50" viewBox="0 0 60 50"><rect x="10" y="10" width="40" height="20" fill="#f00"/></svg>""";

    private readonly CultureInfo system = CultureInfo.CurrentCulture;
    protected readonly string root = Directory.CreateTempSubdirectory("content-").FullName;

    protected ContentBuildTest()
    {
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;  // as the builder runs, whatever the system speaks
        Write("package-lock.json", "{}");
        // This has to be the hash of the lock file's text, or the packages would not count as
        // installed.
        Write("node_modules/.installed", ContentBuild.Hash("{}"));
        Write("data/pictures.tsv", "code\tname\tgroup\thidden");
        Write("fonts.tsv", "name\tpackage\tfile");
        Write("styles/text.xml", "<Styles><Label name='title' fontSize='30' fontStyle='Bold'/></Styles>");
    }

    public void Dispose()
    {
        CultureInfo.CurrentCulture = system;
        Directory.Delete(root, recursive: true);
    }

    protected string Write(string file, string text)
    {
        var path = Path.Combine(root, "Content", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
        return path;
    }

    /// <summary>
    /// Problems come with paths relative to Content; an empty array means that all went well.
    /// </summary>
    protected string[] Build()
    {
        var build = new ContentBuild(root, null) { Alone = true };
        build.Problems.Collect(build.Run);
        return build.Problems.Lines(Path.Combine(root, "Content"));
    }

    protected string BundleOf(string name) => Path.Combine(root, "artifacts", "content", name + ".bundle");
}

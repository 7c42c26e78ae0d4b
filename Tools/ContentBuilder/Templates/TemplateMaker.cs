/*
 * Collects the templates and records of the content folder and of build, enters their paths as
 * assets and bundles their bytes. Plan settles the names itself and leaves linking, checking and
 * writing to the callback that it gives to Bundle. There TemplateFolder links the sources,
 * KnownContent answers for the names, and TemplateBuilder checks the result; folder and builder
 * share Report, which turns their places into places below the content folder.
 */
using System.Reflection;
using Engine;

namespace ContentBuilder;

/// <summary>Compiles templates, scenes and records. Every word of them is checked against the classes of the game and the names of all content.</summary>
public sealed class TemplateMaker : IMaker
{
    static readonly string[] folders = ["templates", "scenes", "records", "styles"];

    public void Plan(ContentBuild build)
    {
        var files = folders.SelectMany(build.In).Where(f => f.Extension == ".xml").ToList();
        if (files.Count == 0) return;
        // Serves to list the paths; its problems are dropped, since the callback opens the folder
        // again with Report.
        var names = new TemplateFolder(build.ContentFolder, _ => { });
        var (paths, records) = (names.Paths.Concat(build.Templates.Keys).ToList(), names.Records.Concat(build.Records.Keys).ToList());
        foreach (var (path, kind) in paths.Select(p => (p, AssetKinds.Template)).Concat(records.Select(r => (r, AssetKinds.Record))))
            if (!build.Assets.TryAdd(path, kind)) build.Problems.Add(ProblemCode.Duplicate, new(build.ContentFolder), $"another asset is called {path}, too");

        // A change of any class or name may break a template that did not change itself.
        var rest = string.Join('\n', [.. Assemblies(build).Select(ContentBuild.VersionOfAssembly), .. build.Assets.Keys, .. build.Sprites.Values.Concat(build.NameLists.Values).SelectMany(names => names),
            .. build.Templates.Values.Concat(build.Records.Values).Select(t => Convert.ToHexString(t.ToBytes()))]);
        build.Bundle("templates", files, rest, (bundle, problems) =>
        {
            // The classes must be announced before the first check or build below, which looks
            // them up.
            foreach (var assembly in Assemblies(build)) ComponentRegistry.Announce(Assembly.LoadFrom(assembly));
            var folder = new TemplateFolder(build.ContentFolder, Report, build.Templates);
            var content = new KnownContent(build, folder);
            folder.CheckStyles(content);
            foreach (var path in paths)
            {
                if (folder.Link(path) is not { } linked) continue;
                // What Build returns is not needed: it runs for the problems it reports, and the
                // bytes come from linked.
                new TemplateBuilder(content, Report).Build(linked);
                bundle.Add(path, AssetKinds.Template, linked.ToBytes());
            }
            foreach (var path in records)
            {
                // A record held by build goes before one of the same path in the folder.
                if ((build.Records.GetValueOrDefault(path) ?? folder.ReadRecord(path)) is not { } record) continue;
                new TemplateBuilder(content, Report).BuildRecord(record);
                bundle.Add(path, AssetKinds.Record, record.ToBytes());
            }

            void Report(TemplateProblem p) =>
                problems.Add(ProblemCode.Template, new(Path.Combine(build.ContentFolder, p.Place.File), p.Place.Line, p.Place.Column), p.Text);
        });
    }

    /// <summary>Where the classes are that templates may name.</summary>
    static string[] Assemblies(ContentBuild build) => [typeof(ComponentRegistry).Assembly.Location, .. (string[])(build.GameAssembly is { } game ? [game] : [])];
}

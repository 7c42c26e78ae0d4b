/*
 * Plans one bundle for each skeleton description. The XML is read while planning, because its
 * 'art' attribute names the joints table and the atlas that the bundle needs; SkeletonDraft does
 * its work later, in the bundle's callback, with the root read here. Each file has its own Collect
 * call, within which unreadable XML or missing art is thrown as a ContentException.
 */
using System.Text;
using System.Xml;
using Engine;

namespace ContentBuilder;

/// <summary>Makes skeletons of the files in <c>Content/skeletons/</c> and the pictures and joints in the art folders that they name.</summary>
public sealed class SkeletonMaker : IMaker
{
    const string Folder = "skeletons";

    public void Plan(ContentBuild build)
    {
        foreach (var file in build.In(Folder))
        {
            // "skeletons/birds/owl.xml" becomes "Skeletons/birds/owl".
            var path = "Skeletons/" + Path.ChangeExtension(file.Name[(Folder.Length + 1)..], null);
            build.Problems.Collect(() =>
            {
                var root = Read(file);
                var art = Required(file, root, "art");
                var atlas = "Atlases/" + art.Value;
                // The atlas must already be in build.Sprites when Plan runs, so whatever enters it
                // has to plan earlier.
                if (build.Files.FirstOrDefault(f => f.Name == $"art/{art.Value}/joints.tsv") is not { } joints || !build.Sprites.TryGetValue(atlas, out var sprites))
                    throw new ContentException(ProblemCode.UnknownReference, PlaceOf(file, art.Place), $"there is no table art/{art.Value}/joints.tsv with drawings beside it");
                build.Assets[path] = AssetKinds.Skeleton;
                // Sorting makes the same drawings give the same text, whatever order the set has.
                build.Bundle(path.ToLowerInvariant().Replace('/', '.'), [file, joints], string.Join(' ', sprites.Order()), (bundle, problems) =>
                {
                    var draft = new SkeletonDraft(atlas, sprites, new Table(joints), (place, text) => problems.Add(ProblemCode.WrongValue, PlaceOf(file, place), text));
                    bundle.Add(path, AssetKinds.Skeleton, Encoding.UTF8.GetBytes(Stored.Json.Write(draft.Make(root))));
                });
            });
        }
    }

    static TemplateElement Read(SourceFile file)
    {
        try
        {
            using var stream = File.OpenRead(file.FullPath);
            return TemplateElement.FromXml(stream, file.Name);
        }
        catch (XmlException e)
        {
            throw new ContentException(ProblemCode.Unreadable, file.At(e.LineNumber, e.LinePosition), e.Message);
        }
    }

    /// <summary>
    /// Only an absent attribute throws; an empty one passes.
    /// </summary>
    static TemplateAttribute Required(SourceFile file, TemplateElement element, string name) =>
        element.Find(name) ?? throw new ContentException(ProblemCode.WrongValue, PlaceOf(file, element.Place), $"{element.Name} needs '{name}'");

    static Place PlaceOf(SourceFile file, SourcePlace place) => file.At(place.Line, place.Column);
}

using Engine;

namespace ContentBuilder;

/// <summary>Makes a texture of each drawing below <c>textures/</c>, for pictures that take the place of one another. Large windows ask for it by a name of their own.</summary>
public sealed class TextureMaker : IMaker
{
    const string Folder = "textures", Large = "@2x";

    public void Plan(ContentBuild build)
    {
        var files = build.In(Folder).Where(f => f.Extension == ".svg").ToList();
        if (files.Count == 0) return;
        var pictures = build.Pictures;
        var drafts = new DraftReader(pictures, build.Problems).Read(files);
        foreach (var draft in drafts)
            foreach (var name in NamesOf(draft)) build.Assets.Add(name, AssetKinds.Texture);
        build.Bundle(Folder, files, build.Packages.Version, (bundle, _) =>
        {
            foreach (var draft in drafts)
            {
                var drawn = new Artist(pictures).Draw(draft)[0];
                var names = NamesOf(draft);
                bundle.Add(names[0], AssetKinds.Texture, PackedPixels.Pack(drawn.Width, drawn.Height, drawn.Pixels), packed: true, names[1]);
            }
        });
    }

    static string[] NamesOf(SpriteDraft draft)
    {
        var name = Path.ChangeExtension(draft.Drawing!.Name[(Folder.Length + 1)..], null);
        return [name, name + Large];
    }
}

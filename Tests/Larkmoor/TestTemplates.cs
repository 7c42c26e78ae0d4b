namespace Larkmoor.Tests;

/// <summary>Templates that a test writes itself, in the form in which the game loads them.</summary>
public static class TestTemplates
{
    /// <param name="folder">Takes the files; it has to last as long as the game.</param>
    public static void Mount(string folder, params (string Address, string Xml)[] templates)
    {
        Directory.CreateDirectory(Path.Combine(folder, "templates"));
        using (var bundle = new BundleWriter(Path.Combine(folder, "test.bundle"), new string('0', 64)))
        {
            foreach (var (address, xml) in templates)
            {
                File.WriteAllText(Path.Combine(folder, "templates", "Template.xml"), xml);
                var template = new TemplateFolder(folder, p => Assert.Fail(p.ToString())).Link("Template")!;
                bundle.Add(address, AssetKinds.Template, template.ToBytes());
            }
            bundle.Complete();
        }
        Assets.MountBundles(App.DataFolder);
        Assets.MountBundles(folder);
    }
}

using System.Reflection;

namespace Engine;

/// <summary>What the running program is and where its files lie.</summary>
public static class App
{
    private static Assembly? program;
    private static string? persistentFolder, dataFolder;

    private static Assembly Program => program ?? Assembly.GetEntryAssembly() ?? typeof(App).Assembly;

    public static string ProductName => Program.GetCustomAttribute<AssemblyProductAttribute>()?.Product ?? Program.GetName().Name!;
    public static string Version => Program.GetName().Version!.ToString(3);

    /// <summary>Rises with every version: 1.2.3 is 10203.</summary>
    public static int VersionCode => Program.GetName().Version is { } v ? v.Major * 10000 + v.Minor * 100 + v.Build : 0;

    /// <summary>The program's name in stores, set as assembly metadata.</summary>
    public static string BundleId =>
        Program.GetCustomAttributes<AssemblyMetadataAttribute>().FirstOrDefault(m => m.Key == "BundleId")?.Value ?? ProductName.ToLowerInvariant();

    /// <summary>The content that came with the program; read only. A developer's build has it in the repository instead of beside the program.</summary>
    public static string DataFolder => dataFolder ??= FindContent();

    /// <summary>What belongs to this player and has to last: saves, preferences, downloads, the log. By default where the system keeps such data.</summary>
    public static string PersistentFolder => persistentFolder ??= Path.Combine(
        // Not verified, or the answer for a new user, whose folder is still to be made, would be empty.
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), ProductName);

    private static string FindContent()
    {
        var beside = Path.Combine(AppContext.BaseDirectory, "content");
        for (var folder = Directory.Exists(beside) ? null : new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
            if (Path.Combine(folder.FullName, "artifacts", "content") is var built && Directory.Exists(built)) return built;
        return beside;
    }

    internal static void Describe(Assembly? program, string? persistentFolder, string? dataFolder) =>
        (App.program, App.persistentFolder, App.dataFolder) = (program, persistentFolder, dataFolder);
}

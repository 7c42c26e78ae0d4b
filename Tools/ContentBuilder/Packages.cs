using System.ComponentModel;
using System.Diagnostics;
using System.Security.Cryptography;

namespace ContentBuilder;

/// <summary>The packages with pictures and fonts, fetched once for each state of the lock file.</summary>
public sealed class Packages
{
    readonly string modules;

    /// <summary>Changes whenever any package does.</summary>
    public string Version { get; }

    Packages(string modules, string version) => (this.modules, Version) = (modules, version);

    public string PathOf(string package, string file) => Path.Combine(modules, package, file);

    public static Packages Install(string folder)
    {
        var lockFile = Path.Combine(folder, "package-lock.json");
        var version = Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(lockFile)));
        var modules = Path.Combine(folder, "node_modules");
        var stamp = Path.Combine(modules, ".installed");
        if (!File.Exists(stamp) || File.ReadAllText(stamp) != version)
        {
            Console.WriteLine("Content: fetching pictures and fonts (once)");
            RunNpm(folder, lockFile);
            File.WriteAllText(stamp, version);
        }
        return new(modules, version);
    }

    static void RunNpm(string folder, string lockFile)
    {
        var npm = OperatingSystem.IsWindows() ? new ProcessStartInfo("cmd", ["/c", "npm", "ci"]) : new ProcessStartInfo("npm", ["ci"]);
        npm.WorkingDirectory = folder;
        npm.RedirectStandardError = npm.RedirectStandardOutput = true;
        try
        {
            using var process = Process.Start(npm)!;
            var output = process.StandardOutput.ReadToEndAsync();
            var errors = process.StandardError.ReadToEnd();
            process.WaitForExit();
            if (process.ExitCode == 0) return;
            if (OperatingSystem.IsWindows() && process.ExitCode == 9009) throw new Win32Exception();
            // Short lines hold codes and numbers, the first longer one says it in words.
            var reason = (errors + output.Result).Split('\n').FirstOrDefault(line => line.StartsWith("npm error") && line.Split(' ').Length > 4);
            throw new ContentException(ProblemCode.Setup, new(lockFile), $"the packages with pictures and fonts could not be fetched: {reason ?? errors}");
        }
        catch (Win32Exception)
        {
            throw new ContentException(ProblemCode.Setup, new(lockFile),
                "npm is missing: install Node.js 20 or later (it includes npm) and build again; it fetches the pictures and fonts once");
        }
    }
}

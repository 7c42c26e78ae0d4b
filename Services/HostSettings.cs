using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Larkmoor.Services;

/// <summary>What the one who runs the services decides. The file is made at the first start, with secrets of its own.</summary>
public sealed class HostSettings
{
    private static readonly JsonSerializerOptions form = new() { WriteIndented = true };

    public string TitleId { get; set; } = "larkmoor";
    public string RecoveryMailTemplate { get; set; } = "recovery";

    /// <summary>Player ids of those who may ban others from the chat and publish news and promo codes.</summary>
    public List<string> Moderators { get; set; } = [];

    /// <summary>Texts that every player may read.</summary>
    public Dictionary<string, string> TitleData { get; set; } = [];

    /// <summary>The account that holds the blobs: this host's own while the address is empty.</summary>
    public string BlobAddress { get; set; } = "";
    public string BlobAccount { get; set; } = "larkmoor";
    public string BlobKey { get; set; } = Secret(64);

    /// <summary>The game's tournaments, in the order in which they take turns, from Thursday to Sunday. None: there are none.</summary>
    public List<string> Tournaments { get; set; } = ["Searchers", "Collectors", "MonsterHunters"];

    /// <summary>What opens the tournaments' calendar.</summary>
    public string TournamentsCode { get; set; } = "Pq6Wx-Tz3NbRm8Ky_Hc1LvJs9FdGu4AeWo7Zk2MiBt5YnQx0VhCr3p==";
    public string FunctionsCode { get; set; } = Secret(42);

    /// <summary>What opens each function of the chat's history, beside the player's login.</summary>
    public Dictionary<string, string> ChatCodes { get; set; } = new()
    {
        ["OnChatMessagePublished"] = "Hd2NqWz7KmYb4TrPx9LvGs1CjF6UeAo3Rk8MwBi5ZtQn0VhXyJ2pDc==",
        ["GetChatVersion"] = "Qm7vTzR2pLw9XkYc4HbN8sFd3GjU6aWe1ZrKo5MiVt0Cy2BxhEnPqA==",
        ["GetHistory"] = "Lp3RxNw8TbQ2vKj6YcHm9DsFg4ZuWe7AoP1iGt5nMkXy0BrVhC3qJd==",
        ["GetLastHistory"] = "Vy6KbTq1NzRm8PwXs3HdLc5FjG0AeUo2Ti9YkMr4BnWh7QxZpE1sCa==",
        ["RemoveMessage"] = "Tz5MxRb8QwNk2HyLp7VcFd4GsJ9UaEo1Wi6KtYn3BmZq0ChXvP8rSg==",
    };
    public string ChatId { get; set; } = "a4e07c95-3f1b-4d62-b8e9-2c6f0d7a1b54";

    /// <summary>A service that answers "?text=…&amp;loc=…" with the text in that language; none translates while this is empty.</summary>
    public string TranslatorAddress { get; set; } = "";
    public string DeveloperCode { get; set; } = Secret(24);

    private string path = "";

    public static HostSettings Load(string path)
    {
        var settings = Read(path);
        settings.path = path;
        return settings;
    }

    /// <summary>Makes an account a moderator, or one no more, also after the next start.</summary>
    internal void SetModerator(string id, bool may)
    {
        Moderators = [.. Moderators.Where(other => other != id), .. may ? [id] : Array.Empty<string>()];  // others may be reading the former list
        Save(path);
    }

    private static HostSettings Read(string path)
    {
        if (File.Exists(path))
        {
            try
            {
                return JsonSerializer.Deserialize<HostSettings>(File.ReadAllText(path)) ?? new HostSettings();
            }
            catch (JsonException e)
            {
                throw new UnreadableSettingsException(path, e);  // a new file would have other secrets
            }
        }
        var made = new HostSettings();
        made.Save(path);
        return made;
    }

    public void Save(string path) => OwnFile.Write(path, JsonSerializer.Serialize(this, form));

    private static string Secret(int bytes) => Convert.ToBase64String(RandomNumberGenerator.GetBytes(bytes));
}

/// <summary>Somebody has to mend or remove a file with settings.</summary>
public sealed class UnreadableSettingsException(string path, Exception cause) : Exception($"{path} cannot be read: {cause.Message}", cause)
{
    public string Path => path;
}

public static class OwnFile
{
    /// <summary>Writes a file that no other user of the computer can read.</summary>
    public static void Write(string path, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var beside = path + ".new";
        File.Delete(beside);
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var file = new FileStream(beside, options))
        {
            file.Write(Encoding.UTF8.GetBytes(text));
            file.Flush(flushToDisk: true);
        }
        for (var tries = 100; ; tries--)
        {
            try
            {
                File.Move(beside, path, overwrite: true);
                return;
            }
            // On Windows, virus scanners and backups keep others off a file while they read it.
            catch (Exception e) when (e is IOException or UnauthorizedAccessException && OperatingSystem.IsWindows() && tries > 0) { Thread.Sleep(20); }
        }
    }
}

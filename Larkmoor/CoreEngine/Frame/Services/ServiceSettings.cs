using Newtonsoft.Json;

namespace Larkmoor.Frame;

/// <summary>
/// What an installation decides, beside the addresses that <see cref="ServiceClient"/> knows. The values come with the content, as
/// "Settings/services"; a file "services.json" beside the player's data replaces single ones of them.
/// </summary>
public sealed class ServiceSettings
{
    /// <summary>Who gets the support mails.</summary>
    public string SupportAddress = "";

    /// <summary>The game's numbers in the stores of other platforms.</summary>
    public string AppStoreId = "", WindowsStoreId = "";

    /// <summary>The host that collects problem reports; while it is empty, that of the other services.</summary>
    public string UserReportsAddress = "";

    /// <summary>Where players meet. A page without an address is not offered.</summary>
    public string FacebookPage = "", InstagramPage = "", TwitterPage = "", WikiPage = "";

    public string? CryptKey, CryptIV;

    internal const string OwnFile = "services.json";
    private static ServiceSettings? current;

    public static ServiceSettings Current => current ??= Load();

    private static ServiceSettings Load()
    {
        var settings = new ServiceSettings();
        Take(Assets.Load<TextAsset>("Settings/services")?.Text);
        var own = Path.Combine(App.PersistentFolder, OwnFile);
        try
        {
            if (File.Exists(own)) Take(File.ReadAllText(own));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Warn($"{own} is left out: {e.Message}");
        }
        return settings;

        void Take(string? text)
        {
            if (text is not null) JsonConvert.PopulateObject(text, settings, Stored.Outside.Settings);
        }
    }
}

namespace Larkmoor.Frame;

/// <content>What lies outside the game.</content>
public static partial class Extensions
{
    private const string StoreScheme = "market:";

    /// <summary>Whether the device reports any network.</summary>
    public static bool CheckInternet() => Device.Reachability != Reachability.NotReachable;

    /// <summary>Opens a web, mail or store address in the player's own program for it. Anything else is refused.</summary>
    public static void OpenURL(string url)
    {
        // There is no store on a desktop: its links lead to the game's page.
        if (url.StartsWith(StoreScheme, StringComparison.OrdinalIgnoreCase)) url = ServiceClient.Addresses.StorePage;
        if (!Device.OpenAddress(url)) Log.Warn($"This address cannot be opened: {url}");
    }
}

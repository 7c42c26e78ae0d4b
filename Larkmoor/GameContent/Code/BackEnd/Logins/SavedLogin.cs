using System.Text;

namespace Larkmoor.BackEnd;

/// <summary>
/// What lets the player in by e-mail without a question: the address in the preferences, and a token of the service, never the password, in a file
/// that only this user of the computer can read.
/// </summary>
internal static class SavedLogin
{
    private static string SavedKey => ServiceClient.KeyOfHost("PF_PlayfabLogin_CredsSaved");
    private static string AddressKey => ServiceClient.KeyOfHost("PF_PlayfabLogin_l");
    private static string TokenPath => Path.Combine(App.PersistentFolder, string.Concat(ServiceClient.KeyOfHost("login-token").Select(static c => char.IsAsciiLetterOrDigit(c) ? c : '-')));

    /// <summary>None when nothing is saved, or part of it is lost.</summary>
    internal static (string Email, string Token)? Load()
    {
        if (Preferences.Get(SavedKey, 0) != 1) return null;
        try
        {
            return (Preferences.Get(AddressKey, ""), File.ReadAllText(TokenPath));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The saved login cannot be read: {e.Message}");
            return null;
        }
    }

    internal static void Save(string email, string? token)
    {
        if (token is null) return;
        try
        {
            Files.Replace(TokenPath, file => file.Write(Encoding.ASCII.GetBytes(token)), ownerOnly: true);
            Keep(1, email);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The login cannot be saved: {e.Message}");  // the player will be asked again
        }
    }

    internal static void Clear()
    {
        Keep(0, "");
        try
        {
            File.Delete(TokenPath);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The saved login cannot be deleted: {e.Message}");
        }
    }

    private static void Keep(int saved, string email)
    {
        Preferences.Set(SavedKey, saved);
        Preferences.Set(AddressKey, email);
        Preferences.Save();
    }
}

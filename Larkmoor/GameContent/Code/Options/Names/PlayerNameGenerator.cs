using Larkmoor.BackEnd;

namespace Larkmoor.Options;

/// <summary>Proposes names of two words, and finds out which are free. A name that was found free is the player's already.</summary>
public static class PlayerNameGenerator
{
    private const string Folder = "DisplayNames/";
    private const int MostNumbers = 20;

    /// <summary>Seconds after which the search for a free name ends, since a slow host could make it last for minutes.</summary>
    private const float LongestSearch = 20;

    private static string[]? adjectives, nouns, blocked;

    /// <summary>Empty when there are no words.</summary>
    public static string GenerateName() => Words() is var (first, second) ? first[Chance.Range(0, first.Length)] + second[Chance.Range(0, second.Length)] : "";

    /// <summary>The same name for the same number.</summary>
    public static string NameOf(int number) => Words() is var (first, second) ? first[number % first.Length] + second[number / first.Length % second.Length] : "";

    /// <summary>Makes a random name the player's.</summary>
    public static void GenerateName(Action<string> onSuccess, Action onFail) => GenerateNameWithNumbers(GenerateName(), onSuccess, onFail);

    /// <summary>Makes a name the player's, or if it is taken the first free one with a number.</summary>
    /// <param name="onSilence">Nobody answers, or not soon enough to go on.</param>
    public static void GenerateNameWithNumbers(string nickname, Action<string> onSuccess, Action onFail, Action? onSilence = null)
    {
        var (number, latest) = (0, Clock.RealTime + LongestSearch);
        onSilence ??= onFail;
        Try(nickname);

        void Try(string name) => CheckName(name, claimed =>
        {
            if (claimed) onSuccess(name);
            else if (++number > MostNumbers) onFail();
            else if (Clock.RealTime < latest) Try($"{nickname}{number}");
            else onSilence();
        }, onSilence);
    }

    /// <summary>Makes a name the player's; false when it is refused.</summary>
    /// <param name="onFail">Nobody is logged in, or nobody answers.</param>
    public static void CheckName(string name, Action<bool> onSuccess, Action onFail) =>
        PlayfabController.Instance.SetUserDisplayName(name, _ => onSuccess(true), _ => onSuccess(false), onFail);

    /// <summary>Whether a word that nobody shall be called stands anywhere in the name.</summary>
    public static bool IsNameBlocked(string name)
    {
        blocked ??= Load("blockedGlobal") ?? [];
        return Array.Exists(blocked, name.ToLowerInvariant().Contains);
    }

    public static void CleanUp() => adjectives = nouns = blocked = null;

    private static (string[], string[])? Words()
    {
        adjectives ??= LoadOwn("adjectives");
        nouns ??= LoadOwn("nouns");
        return adjectives is { Length: > 0 } first && nouns is { Length: > 0 } second ? (first, second) : null;
    }

    /// <summary>Loads a list of words: that of the player's language where there is one, as German makes one word of two.</summary>
    private static string[]? LoadOwn(string name)
    {
        var own = $"{name}_{InstancesManager.LocalizationManager?.CurLocalization?.LanguageCode}";
        return Load(Assets.Has(Folder + own) ? own : name);
    }

    private static string[]? Load(string name)
    {
        if (Assets.Load<TextAsset>(Folder + name) is { } list) return list.Text.Split(['\n', '\r'], StringSplitOptions.RemoveEmptyEntries);
        Log.Warn($"There is no list {Folder}{name}.");
        return null;
    }
}

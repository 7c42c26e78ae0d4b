namespace Larkmoor.UI;

/// <summary>
/// The game's texts, with their fonts and pictures, in the player's language. It is chosen at the start and stays; English stands in for whatever it lacks.
/// </summary>
public sealed partial class LocalizationManager : SceneComponent, ICoreManager
{
    /// <summary>The names are those of the languages' folders, too.</summary>
    public enum Locale
    {
        None, English, Russian, French, Italian, German, Spanish, Portuguese, Brazilian, Japanese, Korean, Chinese, Dutch, Sweden, Polish, Turkish,
    }

    public static List<ILocalizedAssetLoader> Loaders { get; } = [];

    /// <summary>The languages' codes, as devices and services write them.</summary>
    public static Dictionary<string, Locale> LocalesOverrides { get; } = new()
    {
        ["en"] = Locale.English, ["ru"] = Locale.Russian, ["fr"] = Locale.French, ["it"] = Locale.Italian, ["de"] = Locale.German,
        ["es"] = Locale.Spanish, ["pt-pt"] = Locale.Portuguese, ["pt"] = Locale.Brazilian, ["ja"] = Locale.Japanese, ["ko"] = Locale.Korean,
        ["zh"] = Locale.Chinese, ["nl"] = Locale.Dutch, ["sv"] = Locale.Sweden, ["pl"] = Locale.Polish, ["tr"] = Locale.Turkish,
    };

    private const string Folder = "Localized", Marker = "/localization";

    private readonly List<ILocalizedAssetLoader> ownLoaders = [];
    private LocalizationData? sharedLocalization;

    /// <summary>Shows the game in <see cref="overridenLanguage"/>, whatever the device speaks.</summary>
    public bool overrideSystemLanguage = true;
    public Locale overridenLanguage = Locale.English;

    /// <summary>The languages that the game has.</summary>
    public Dictionary<Locale, LocalizationData> Localizations { get; } = [];
    public LocalizationData? CurLocalization { get; private set; }

    public bool Init()
    {
        ownLoaders.AddRange([new LocalizedStringLoader(), new LocalizedFontLoader(), new LocalizedStyleLoader(), new LocalizedBitmapFontLoader(), new LocalizedAtlasSpriteLoader()]);
        Loaders.AddRange(ownLoaders);
        var loaded = Load();
        SetLocalization(overrideSystemLanguage ? overridenLanguage : GetLocale(GetSystemLocale()), false);
        if (CurLocalization is not null) loaded = CurLocalization.Load();
        Log.Info($"CurLocalization {CurLocalization is not null}");
        return loaded;
    }

    public bool ReInit()
    {
        Forget();
        return Init();
    }

    /// <summary>Finds out which languages there are, and loads English.</summary>
    public bool Load()
    {
        Log.Info("Loading localizations ...");
        foreach (var locale in Enum.GetValues<Locale>())
        {
            if (!AddNewLocalization(Folder, locale.ToString(), locale) || locale != Locale.English) continue;
            sharedLocalization = Localizations[locale];
            sharedLocalization.Load();
        }
        Log.Info($"Loading localizations finished. Loaded locs: {Localizations.Count}");
        return Localizations.Count > 0;
    }

    /// <summary>Adds a language; false when it has no folder with a file "localization".</summary>
    /// <param name="path">Where the languages' folders lie.</param>
    /// <param name="lname">The name of this language's folder.</param>
    public bool AddNewLocalization(string path, string lname, Locale language)
    {
        var folder = $"{path}/{lname}";
        if (!Assets.Has(folder + Marker)) return false;
        Localizations[language] = new LocalizationData(language, GetLocaleCode(language), folder) { SharedLocalization = sharedLocalization };
        return true;
    }

    public void LoadAllLocalizationData()
    {
        foreach (var table in Localizations.Values) table.Load();
    }

    /// <summary>Makes a language the current one; false when the game does not have it.</summary>
    public bool SetLocalization(Locale lang, bool load)
    {
        if (!Localizations.TryGetValue(lang, out var table)) return false;
        CurLocalization = table;
        if (load) table.Load();
        return true;
    }

    /// <summary>Lets go of fonts and pictures that no object shows.</summary>
    public void CleanUp()
    {
        foreach (var table in Localizations.Values)
            if (table.IsLoaded) table.CleanUp();
    }

    protected override void WhenDestroyed() => Forget();

    private void Forget()
    {
        (CurLocalization, sharedLocalization) = (null, null);
        Localizations.Clear();
        // Only these: the next manager may have set itself up before this one is destroyed.
        Loaders.RemoveAll(ownLoaders.Contains);
        ownLoaders.Clear();
    }
}

/*
 * Covers the manager's choice of a language, the writing of numbers, dates and sentences, the
 * lookup of texts by id, and the table of currencies. The base class sets the device to German, so
 * amounts and dates are expected in German form. The empty Portuguese and Brazilian files make
 * those languages available without texts of their own, which the tests on device codes and on
 * loaded languages need.
 */
using Locale = Larkmoor.UI.LocalizationManager.Locale;

namespace Larkmoor.Tests;

public sealed class LocalizationManagerTests() : LocalizationTest(
    ("English/Strings", """<string id="ID_Text_Yes" text="Yes"/><string id="ID_Text_Language_Sweden" text="Swedish"/>"""),
    ("German/Strings", """<string id="ID_Text_Yes" text="Ja"/><string id="ID_Text_Date" text="{0}. {1} {2}"/><string id="ID_Text_Month_3" text="März"/>"""),
    ("Portuguese", ""), ("Brazilian", ""))
{
    /// <summary>
    /// A region that is not known by itself falls back to its language, so "de-AT" becomes German.
    /// Plain "pt" means Brazilian, and only "pt-PT" leads to Portuguese. Codes that are too short
    /// or empty have to end in English without an exception.
    /// </summary>
    [Theory]
    [InlineData("de", Locale.German)]
    [InlineData("de-AT", Locale.German)]
    [InlineData("pt-PT", Locale.Portuguese)]
    [InlineData("pt-BR", Locale.Brazilian)]
    [InlineData("pt", Locale.Brazilian)]
    [InlineData("ru", Locale.English)]  // known, but not in the game
    [InlineData("xx", Locale.English)]
    [InlineData("d", Locale.English)]
    [InlineData("", Locale.English)]
    public void TheDeviceChoosesTheLanguage(string device, Locale locale) => Assert.Equal(locale, Manager.GetLocale(device));

    /// <summary>
    /// Grouping starts at four digits, with the German point: 999 stays as it is and 1000 becomes
    /// "1.000".
    /// </summary>
    [Fact]
    public void AmountsAreWrittenAsTheLanguageDoes() => Assert.Equal(("999", "1.000", "-1.234.567"), (999.ToText(), 1000.ToText(), (-1234567).ToText()));

    /// <summary>
    /// The number already counts hundredths and is not multiplied: 30 gives "30 %", with a space at
    /// which no line may break.
    /// </summary>
    [Fact]
    public void HundredthsAreWrittenAsTheLanguageDoes() => Assert.Equal(("30\u00A0%", "-25\u00A0%"), (30.ToPercent(), (-25).ToPercent()));

    /// <summary>
    /// The pattern comes from "ID_Text_Date" and the month's name from "ID_Text_Month_3": day 5,
    /// month 3 and year 2026 fill its three gaps in that order.
    /// </summary>
    [Fact]
    public void DatesNameTheirMonth() => Assert.Equal("5. März 2026", new DateTime(2026, 3, 5).ToDateText());

    /// <summary>The test's language is German.</summary>
    [Theory]
    [InlineData("Noch {0:eine Suche|# Suchen}", 1, "Noch eine Suche")]
    [InlineData("Noch {0:eine Suche|# Suchen}", 0, "Noch 0 Suchen")]
    [InlineData("Noch {0:eine Suche|# Suchen}", 1200, "Noch 1.200 Suchen")]
    [InlineData("{0} von {0:einer|#}", 1, "1 von einer")]
    [InlineData("{0} wartet", "Ada", "Ada wartet")]
    [InlineData("{0} wartet", null, " wartet")]
    public void GapsAreFilled(string text, object? word, string expected) => Assert.Equal(expected, Sentence.Fill(text, Extensions.Culture, word));

    [Fact]
    public void ALanguageCanBeForced()
    {
        Assert.Equal(Locale.German, Manager.CurLocalization!.Language);
        // From here on the device's German no longer counts, and setting up again ends in English.
        Manager.overrideSystemLanguage = true;
        Assert.True(Manager.ReInit());
        Assert.Equal((Locale.English, 5), (Manager.CurLocalization.Language, LocalizationManager.Loaders.Count));
        // Russian is not among the loaded languages, so the call is refused and the English texts
        // stay in use.
        Assert.False(Manager.SetLocalization(Locale.Russian, load: true));
        Assert.Equal("Yes", LocalizationManager.GetLocalizedString("ID_Text_Yes"));
    }

    [Fact]
    public void TextsAreFound()
    {
        // The beginning "ID_Text_" may be given or left out.
        Assert.Equal(("Ja", "Ja"), (LocalizationManager.GetLocalizedStringUseID("Yes"), LocalizationManager.GetLocalizedStringUseID("ID_Text_Yes")));
        Assert.Equal("Swedish", LocalizationManager.GetLocalizedLanguage(Locale.Sweden));
        Assert.Equal("Plain words", LocalizationManager.TryGetLocalizedString("Plain words", out var exists));
        Assert.Equal((false, true), (exists, Manager.IsIDExists("ID_Text_Yes")));
        // Has to stand before the next lookup, which is the one that causes this warning.
        Assert.DoesNotContain("This id: None is not existed!", Warnings());
        Assert.Equal("#None#", LocalizationManager.GetLocalizedString("None", true));
        Assert.Contains("This id: None is not existed!", Warnings());
        // Without a table to search, the id itself comes back between two signs, as for an unknown
        // text.
        Assert.Equal("#ID_Text_Yes#", LocalizationManager.GetLocalizedString(null, "ID_Text_Yes", out _, false));

        // The lookups above have already done whatever happens only the first time, so a hundred
        // more must not allocate a single byte on this thread.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) LocalizationManager.GetLocalizedString("ID_Text_Yes");
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    [Fact]
    public void LanguagesHaveCodes()
    {
        // A code can be had for a language that is not loaded, such as Swedish; None has an empty
        // one.
        Assert.Equal(("sv", "pt-pt", ""), (LocalizationManager.GetLocaleCode(Locale.Sweden), LocalizationManager.GetLocaleCode(Locale.Portuguese), LocalizationManager.GetLocaleCode(Locale.None)));
        Assert.Equal(Locale.Sweden, LocalizationManager.GetLocaleByName("Sweden"));
        Assert.Equal(["en", "de", "pt-pt", "pt"], Manager.GetLoadedLocalizationsCodes());
        Assert.Equal(Manager.GetLoadedLocalizationsCodes(), LocalizationManager.GetSupportedLanguages());
    }

    /// <summary>The old manager is destroyed at the end of the frame, when the new one has set itself up.</summary>
    [Fact]
    public void AManagerTakesTheOtherOnesPlace()
    {
        // For a short while both managers exist. The frames stepped below let the old one go,
        // which must not empty the static list of loaders that the new one relies on.
        InstancesManager.Reset();
        Assert.Equal("Ja", LocalizationManager.GetLocalizedString("ID_Text_Yes"));
        Host.Step(2);
        Assert.Equal(5, LocalizationManager.Loaders.Count);
        Assert.Equal("Ja", LocalizationManager.GetLocalizedString("ID_Text_Yes"));
    }

    /// <summary>
    /// Symbols are compared to the letter, so the semicolon in "kr;" is part of the value.
    /// </summary>
    [Theory]
    [InlineData("USD", "$", true)]
    [InlineData("ISK", "kr;", false)]
    [InlineData("CZK", "Kč;", true)]
    [InlineData("LTL", "Lt;", false)]
    [InlineData("RUB", "p.", false)]
    [InlineData("KES", "Ksh", false)]  // known to the system only
    public void CurrenciesHaveSymbols(string code, string symbol, bool pre) =>
        Assert.Equal(new LocalizationManager.CurrencyData(symbol, pre), LocalizationManager.CurrencyDataTable[code]);
}

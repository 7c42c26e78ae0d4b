/*
 * Maps a currency code to its symbol and the side it stands on, in one table that is built on
 * first use and kept for later calls. The entries written out here come first; the system's
 * regions then only fill in codes that are missing. Keys are in capitals and the lookup minds
 * letter case, so "EUR" is found but "eur" is not.
 */
using System.Globalization;

namespace Larkmoor.UI;

/// <content>How amounts of money are written, by the currency's ISO 4217 code.</content>
public sealed partial class LocalizationManager
{
    /// <param name="pre">The symbol stands before the amount.</param>
    public readonly record struct CurrencyData(string symbol, bool pre)
    {
        /// <summary>
        /// Not blank: it holds the dollar sign, placed before the amount.
        /// </summary>
        public static CurrencyData Empty => new("$", true);
    }

    private static Dictionary<string, CurrencyData>? currencyDataTable;

    public static Dictionary<string, CurrencyData> CurrencyDataTable => currencyDataTable ??= WithSystemCurrencies(new()
    {
        ["USD"] = new("$", true), ["SGD"] = new("S$", true), ["RON"] = new("LEU", false), ["EUR"] = new("€", true), ["TRY"] = new("₺", true),
        ["SEK"] = new("kr", false), ["ZAR"] = new("R", true), ["BHD"] = new("BD", true), ["HKD"] = new("HK$", true), ["CHF"] = new("Fr.", false),
        ["NIO"] = new("C$", true), ["JPY"] = new("¥", true), ["ISK"] = new("kr;", false), ["TWD"] = new("NT$", true), ["NZD"] = new("NZ$", true),
        ["CZK"] = new("Kč;", true), ["AUD"] = new("A$", true), ["THB"] = new("฿", true), ["BOB"] = new("Bs", true), ["BRL"] = new("B$", true),
        ["MXN"] = new("Mex$", true), ["ILS"] = new("₪", true), ["JOD"] = new("JD", false), ["HNL"] = new("L", true), ["MOP"] = new("MOP$", true),
        ["COP"] = new("$", true), ["UYU"] = new("$U", true), ["CRC"] = new("₡", true), ["DKK"] = new("kr", false), ["QAR"] = new("QR", false),
        ["PYG"] = new("₲", true), ["EGP"] = new("E£", true), ["CAD"] = new("C$", true), ["LVL"] = new("Ls", true), ["INR"] = new("₹", true),
        ["LTL"] = new("Lt;", false), ["KRW"] = new("₩", true), ["GTQ"] = new("Q", true), ["AED"] = new("AED", false), ["VEF"] = new("Bs.F.", true),
        ["SAR"] = new("SR", false), ["NOK"] = new("kr", false), ["UAH"] = new("₴", true), ["DOP"] = new("RD$", true), ["CNY"] = new("¥", true),
        ["BGN"] = new("lev", false), ["ARS"] = new("$", true), ["PLN"] = new("zł", false), ["GBP"] = new("£", true), ["PEN"] = new("S/.", false),
        ["PHP"] = new("PhP", false), ["VND"] = new("₫", false), ["RUB"] = new("p.", false), ["RSD"] = new("RSD", false), ["HUF"] = new("Ft", false),
        ["MYR"] = new("RM", true), ["CLP"] = new("$", true), ["HRK"] = new("kn", false), ["IDR"] = new("Rp", true),
    });

    /// <summary>Adds what else the system knows.</summary>
    private static Dictionary<string, CurrencyData> WithSystemCurrencies(Dictionary<string, CurrencyData> table)
    {
        foreach (var culture in CultureInfo.GetCultures(CultureTypes.SpecificCultures))
        {
            // The try stands inside the loop so that a culture without a region is skipped and the
            // rest are still read.
            try
            {
                var region = new RegionInfo(culture.Name);
                // TryAdd keeps what is there: a euro region leaves "EUR" with its symbol in front,
                // while a code absent above, such as "KZT", gets the region's symbol after the
                // amount. Where several regions share a code, the first one met decides the
                // symbol.
                table.TryAdd(region.ISOCurrencySymbol.ToUpperInvariant(), new(region.CurrencySymbol, false));
            }
            catch (ArgumentException)
            {
                // A culture without a country has no money.
            }
        }
        return table;
    }
}

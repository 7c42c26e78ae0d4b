using System.Globalization;

namespace Larkmoor.BackEnd;

/// <summary>Codes that give the player something.</summary>
/// <remarks>Stand-in: codes are stored, and none can be entered.</remarks>
public sealed class PromoCodeProcessor
{
    public sealed class PromoCodeItem
    {
        public string ItemPath = "";
        public int Count = 1;
    }

    public sealed class PromoCodeData
    {
        public List<PromoCodeItem> Items = [];

        /// <summary>A line for each item: path and count.</summary>
        public string Serialize() => string.Join("\r\n", Items.Select(static i => string.Create(CultureInfo.InvariantCulture, $"{i.ItemPath};{i.Count}")));
    }
}

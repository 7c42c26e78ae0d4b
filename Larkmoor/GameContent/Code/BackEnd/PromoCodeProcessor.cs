using System.Globalization;
using Larkmoor.Economy;

namespace Larkmoor.BackEnd;

/// <summary>Codes that give the player something: reads and uses them up, and makes new ones.</summary>
public sealed class PromoCodeProcessor
{
    private const string CountName = "count", PersonalCountName = "p_count", Expires = "exp_date", SaveEntry = "#save#";

    /// <summary>Codes write their dates with the day first, whatever the player's language.</summary>
    public static readonly CultureInfo Dates = new("de-DE", useUserOverride: false) { DateTimeFormat = { LongTimePattern = "H:mm:ss" } };

    private static PromoCodeHistory History => CurrentGameState.Instance.GenericDataStorage.GetSafeData(nameof(PromoCodeHistory), static () => new PromoCodeHistory());
    private (string Id, string[] Words)? tooEarly;

    public sealed class PromoCodeItem
    {
        public string ItemPath = "";
        public int Count = 1;

        /// <summary>What old codes name in a line "#save#". Nobody is given a save any more, so both are passed over.</summary>
        public string? SaveName;
    }

    public sealed class PromoCodeData
    {
        /// <summary>How often the code can be used: by all together, and by one player.</summary>
        public int Count = 1, PersonalCount = 1;
        public DateTime ExpDate;
        public List<PromoCodeItem> Items = [];

        /// <summary>A line for each item: path and count.</summary>
        public string Serialize() => string.Join("\r\n", Items.Select(static i => string.Create(CultureInfo.InvariantCulture, $"{i.ItemPath};{i.Count}{(i.SaveName is null ? "" : $"\r\n{i.SaveName};1")}")));
    }

    /// <summary>How often the player has used which code.</summary>
    [TypeTag("PromoCodeHistory")]
    public sealed class PromoCodeHistory
    {
        public Dictionary<string, int> ActivationHistory = [];
    }

    /// <summary>Whether a typed text can be the name of a code. It becomes part of an address, so it must not lead anywhere else.</summary>
    public static bool IsCode(string code) => code.Length is > 0 and <= 100 && !code.Contains("..", StringComparison.Ordinal) && code.All(static c => char.IsLetterOrDigit(c) || "-_ .!+".Contains(c));

    /// <summary>Says why the code that was tried last gives nothing: it is no good, or not yet.</summary>
    public void Explain(ViewController? window)
    {
        if (tooEarly is { } pass) MessageBox.ShowNotice(window, pass.Id, pass.Words);
        else MessageBox.ShowMessageBox(window, "ID_Text_PromoCode_Fail");
    }

    /// <param name="onComplete">Gets the code, and what it gives; none when it gives nothing to this player, or nothing now.</param>
    public void ProcessPromoCode(string codeName, Action<string, PromoCodeData?> onComplete)
    {
        tooEarly = null;
        if (!IsCode(codeName))
        {
            onComplete(codeName, null);
            return;
        }
        var azure = AzureManager.Instance;
        azure.GetPromoCode(codeName, (metadata, text) =>
        {
            if (metadata is null || string.IsNullOrEmpty(text)) onComplete(codeName, null);
            else if (metadata.TryGetValue(Expires, out var end) && DateTime.TryParse(end, Dates, out var date) && TimeService.CurSystemTimeDT > date)
            {
                azure.DeletePromoCode(codeName);
                onComplete(codeName, null);
            }
            else
            {
                try
                {
                    Use(codeName, metadata, Read(metadata, text), onComplete);
                }
                catch (Exception e) when (e is FormatException or OverflowException or KeyNotFoundException or IndexOutOfRangeException)
                {
                    Log.Error($"Failed to deserialize promo code {codeName}:{e.Message}");
                    onComplete(codeName, null);
                }
            }
        });
    }

    public void Send(string codeName, PromoCodeData data, Action<bool> onComplete) => AzureManager.Instance.SendPromoCode(codeName, data, sent =>
    {
        if (!sent) onComplete(false);
        else
        {
            AzureManager.Instance.UpdatePromoCode(codeName, new()
            {
                [CountName] = Text(data.Count), [PersonalCountName] = Text(data.PersonalCount), [Expires] = data.ExpDate.ToString("G", Dates),
            }, onComplete);
        }
    });

    private void Use(string codeName, Dictionary<string, string> metadata, PromoCodeData data, Action<string, PromoCodeData?> onComplete)
    {
        var used = History.ActivationHistory.GetValueOrDefault(codeName);
        if (used >= data.PersonalCount || (tooEarly = GameController.WhyNotNow(data)) is not null) onComplete(codeName, null);  // and nothing is taken from the others
        else if (--data.Count <= 0)
        {
            AzureManager.Instance.DeletePromoCode(codeName);
            onComplete(codeName, data);
        }
        else
        {
            AzureManager.Instance.UpdatePromoCode(codeName, new(metadata) { [CountName] = Text(data.Count), [PersonalCountName] = Text(data.PersonalCount) }, written =>
            {
                if (written) History.ActivationHistory[codeName] = used + 1;
                onComplete(codeName, written ? data : null);
            });
        }
    }

    private static PromoCodeData Read(Dictionary<string, string> metadata, string text)
    {
        var data = new PromoCodeData { Count = Number(metadata[CountName]), PersonalCount = Number(metadata[PersonalCountName]) };
        var lines = text.Split("\r\n", StringSplitOptions.RemoveEmptyEntries).Select(static line => line.Split(';')).ToList();
        for (var i = 0; i < lines.Count; i++)
        {
            if (lines[i][0] == SaveEntry)
            {
                Log.Warn("A promo code names a save; saves are not given away.");
                i++;  // the save's name
                continue;
            }
            data.Items.Add(new PromoCodeItem { ItemPath = lines[i][0], Count = Number(lines[i][1]) });
        }
        return data;
    }

    private static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}

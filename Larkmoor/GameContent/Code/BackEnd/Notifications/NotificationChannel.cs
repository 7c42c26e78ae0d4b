/*
 * Lists the kinds of notices and keeps an on or off choice for each in the preferences, which
 * Allows looks up by id.
 */
namespace Larkmoor.BackEnd;

/// <summary>A kind of notices, which the player can switch off by itself. The choice belongs to the device.</summary>
public sealed record NotificationChannel(string Id, string NameId)
{
    public const string SpecialOffers = "special_offers", Amulets = "amulets", Common = "common", Reminders = "reminders", Social = "social";

    public static readonly IReadOnlyList<NotificationChannel> All =
    [
        new(SpecialOffers, "ID_Text_NotificationChannel_SpecialOffers"), new(Amulets, "ID_Text_NotificationChannel_Amulets"), new(Common, "ID_Text_NotificationChannel_Common"),
        new(Reminders, "ID_Text_NotificationChannel_Reminders"), new(Social, "ID_Text_NotificationChannel_Social"),
    ];

    public string DescriptionId => NameId + "_Description";
    /// <summary>
    /// The id is part of the stored key, so renaming one loses the player's choice.
    /// </summary>
    private string Key => "notificationChannel." + Id;

    public bool IsOn
    {
        get => Preferences.Get(Key, 1) == 1;
        set => Preferences.Set(Key, value ? 1 : 0);
    }

    /// <summary>
    /// Only a listed channel that is switched off gives false; an unknown id finds null, which does
    /// not match the pattern, and is allowed.
    /// </summary>
    public static bool Allows(string id) => All.FirstOrDefault(channel => channel.Id == id) is not { IsOn: false };
}

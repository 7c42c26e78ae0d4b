namespace Larkmoor.Services;

/// <summary>What a game needs to know to use a host: the content of the file that the host writes for it.</summary>
public sealed record GameSettings
{
    /// <summary>The address of accounts, records and functions, without a slash at the end.</summary>
    public string ServicesAddress { get; init; } = "";
    public string TitleId { get; init; } = "";
    public string RecoveryMailTemplate { get; init; } = "";

    /// <summary>The game's own functions, such as the time, and the code that they want to see.</summary>
    public string FunctionsAddress { get; init; } = "";
    public string FunctionsCode { get; init; } = "";

    /// <summary>What the function that tells when there are tournaments wants to see instead.</summary>
    public string TournamentsCode { get; init; } = "";

    /// <summary>Where players get their own invite code, and learn whose another one is.</summary>
    public string InvitesAddress { get; init; } = "";

    /// <summary>Where players talk, what the chat is called there, and the codes of its functions.</summary>
    public string ChatAddress { get; init; } = "";
    public string ChatId { get; init; } = "";
    public Dictionary<string, string> ChatCodes { get; init; } = [];

    /// <summary>The host has somebody who translates.</summary>
    public bool Translates { get; init; }

    /// <summary>Where the bundles are; ends with a slash.</summary>
    public string BundlesAddress { get; init; } = "";

    /// <summary>The store's page of the game; "/version" behind it tells the newest version's number.</summary>
    public string StorePage { get; init; } = "";

    /// <summary>Where developers look into the services. Holds a key.</summary>
    public string DeveloperPage { get; init; } = "";
}

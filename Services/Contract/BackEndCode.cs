namespace Larkmoor.Services;

/// <summary>Why the back end refused a call. The numbers are part of the contract.</summary>
public enum BackEndCode
{
    None = 0,

    /// <summary>Made by the caller's side: nothing came back, or nothing that could be read.</summary>
    NoAnswer = 1,

    /// <summary>A function of the game's own failed; the report holds its message.</summary>
    FunctionFailed = 2,

    InvalidRequest = 1000, UnknownAccount = 1001, AccountBanned = 1002,
    InvalidEmail = 1005, EmailTaken = 1006, InvalidUserName = 1007, InvalidPassword = 1008, UserNameTaken = 1009,

    /// <summary>The account has an identity of this kind already.</summary>
    AlreadyLinked = 1011,

    /// <summary>Another account has this identity.</summary>
    IdentityTaken = 1012,
    NotLinked = 1014,
    NotLoggedIn = 1074, NotAllowed = 1089, Unavailable = 1110, WrongCredentials = 1142, TooManyTries = 1199,

    /// <summary>The identity changed hands while it was being linked.</summary>
    IdentityInUse = 1238,
}

/// <param name="Report">For developers and the log; holds no secret.</param>
public sealed record BackEndError(BackEndCode Code, string Report);

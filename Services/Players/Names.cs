/*
 * Registers the call that sets a player's display name: Check vets it against the limit of 25,
 * then Claim takes it for the caller or the call is refused as taken.
 */
namespace Larkmoor.Services;

/// <summary>What players are called.</summary>
internal sealed class Names
{
    private const int Longest = 25;

    internal Names(BackEnd backEnd, Database database)
    {
        var names = new UniqueNames(database, "accounts", Longest);
        names.TellApart();
        backEnd.On<SetDisplayName, DisplayName>((caller, call) =>
        {
            var name = names.Check(call.Name);
            return names.Claim(caller.Id, name) ? new DisplayName(name) : throw new RefusedException(BackEndCode.UserNameTaken, "Another player has this name.");
        });
    }
}

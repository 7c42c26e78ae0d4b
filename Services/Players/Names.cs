namespace Larkmoor.Services;

/// <summary>What players are called. A name belongs to one account, whatever its case.</summary>
internal sealed class Names
{
    private const int Longest = 25;

    private readonly Database database;

    internal Names(BackEnd backEnd, Database database)
    {
        this.database = database;
        backEnd.On<SetDisplayName, DisplayName>((caller, call) =>
        {
            var name = call.Name.Trim();
            if (name.Length is < 1 or > Longest || name.Any(char.IsControl)) throw new RefusedException(BackEndCode.InvalidRequest, $"A name has 1 to {Longest} letters.");
            if (!Claim(caller.Id, name)) throw new RefusedException(BackEndCode.UserNameTaken, "Another player has this name.");
            return new DisplayName(name);
        });
        TellApart();
    }

    private bool Claim(string id, string name) => database.Together(() =>
    {
        if (database.Value("SELECT id FROM accounts WHERE folded = $1", Fold(name)) is string owner && owner != id) return false;
        database.Run("UPDATE accounts SET name = $1, folded = $2 WHERE id = $3", name, Fold(name), id);
        return true;
    });

    /// <summary>Names that were given when two players could have the same: whoever came later gets a number.</summary>
    private void TellApart()
    {
        foreach (var (id, name) in database.Rows("SELECT id, name FROM accounts WHERE name <> '' AND folded IS NULL ORDER BY created, id", static r => (r.GetString(0), r.GetString(1))))
        {
            var free = name;
            for (var number = 1; !Claim(id, free); number++) free = $"{name[..Math.Min(name.Length, Longest - $"{number}".Length)]}{number}";
        }
    }

    private static string Fold(string name) => name.Normalize().ToUpperInvariant();
}

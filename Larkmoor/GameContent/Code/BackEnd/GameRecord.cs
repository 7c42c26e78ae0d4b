/*
 * Keeps a player's progress and scores as a JSON file, and shows lists of names and values in a
 * window. Of loads the record or begins an empty one, and Save writes it whole to the path that Of
 * has set. The starter hands title and rows to the view, whose Init reads them, so they must be
 * set before it runs.
 */
using System.Text;
using Newtonsoft.Json;

namespace Larkmoor.BackEnd;

/// <summary>What the platform keeps of a player, in a file of this computer.</summary>
internal sealed class GameRecord
{
    public Dictionary<string, float> Progress = [];
    public Dictionary<string, long> Scores = [];

    private string path = "";

    /// <summary>None when nobody is signed in.</summary>
    internal static GameRecord? Of(GameAccount? player)
    {
        if (player is null) return null;
        var path = Path.Combine(App.PersistentFolder, $"game-record-{StableHash.Of(player.Email):x8}");
        GameRecord? record = null;
        try { record = File.Exists(path) ? JsonConvert.DeserializeObject<GameRecord>(File.ReadAllText(path)) : null; }
        catch (JsonException e) { Log.Warn($"The game services' record cannot be read: {e.Message}"); }
        // Still null after a missing, empty or unreadable file; the next Save then replaces what
        // was there.
        record ??= new GameRecord();
        // Json.NET leaves private fields out, so a loaded record does not know its path yet.
        record.path = path;
        return record;
    }

    internal void Save() => Files.Replace(path, file => file.Write(Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(this))));
}

public sealed class GameServicesListStarter(string title, List<(string Name, string Value)> rows) : WindowStarter<GameServicesListView>("GameServices", "ListWindow")
{
    protected override void SetUp(GameServicesListView view) => (view.Heading, view.Entries) = (title, rows);
}

/// <summary>The platform's own lists.</summary>
public sealed class GameServicesListView : LMViewController
{
    public UILabel? title;
    public RowList? list;

    [NotAuthored] public string Heading = "";
    [NotAuthored] public List<(string Name, string Value)> Entries = [];

    public override void Init()
    {
        base.Init();
        title!.Text = Heading;
        // Looks the entry up when its row is shown, so Entries must not become shorter than Count.
        list!.RowShown += (row, i) => (row.Child("name")!.UILabel()!.Text, row.Child("value")!.UILabel()!.Text) = Entries[i];
        list.Count = Entries.Count;
    }
}

using Larkmoor.Models;

namespace Larkmoor.Guilds;

/// <summary>Announces a tournament.</summary>
/// <remarks>Stand-in: the window is not there yet.</remarks>
public sealed class TournamentStartWindowStarter : IWindowStarter
{
    public string GetGroup() => "Tournament";
    public string GetName() => "TournamentStartWindow";
    public void SetupModels(ViewController view) { }
}

/// <summary>Tells how a tournament has ended.</summary>
/// <remarks>Stand-in: the window is not there yet.</remarks>
public sealed class TournamentEndWindowStarter(List<List<InventoryModel.Item>> guildRewards, bool postMessage) : IWindowStarter
{
    public string GetGroup() => "Tournament";
    public string GetName() => "TournamentEndWindow";
    public void SetupModels(ViewController view) => ((TournamentEndViewController)view).GuildRewards = postMessage ? guildRewards : [];
}

public sealed class TournamentEndViewController : LMViewController
{
    /// <summary>One is open.</summary>
    public static bool IsActive { get; private set; }

    public List<List<InventoryModel.Item>> GuildRewards = [];
}

/*
 * Opens the guild window on a chosen tab: ShowWindow hands a GuildStarter to the windows manager,
 * and the starter's SetupModels casts the view to GuildView and sets its CurrentTab.
 */
using Larkmoor.BackEnd;

namespace Larkmoor.Guilds;

/// <summary>The guild's window.</summary>
/// <remarks>Stand-in: the window is not there yet.</remarks>
public sealed class GuildView : LMViewController
{
    public enum GuildCategories { Quests = 0, Rating = 1, Members = 2, MyGuild = 3, Chat = 4, Start = 5 }

    public int CurrentTab = (int)GuildCategories.Start;
}

public sealed class GuildStarter(GuildView.GuildCategories startTab) : IWindowStarter
{
    public string GetGroup() => "Guild";
    public string GetName() => "GuildWindow";
    public void SetupModels(ViewController view) => ((GuildView)view).CurrentTab = (int)startTab;

    /// <summary>None without the host.</summary>
    public static GuildView? ShowWindow(GuildView.GuildCategories startTab = GuildView.GuildCategories.Start)
    {
        // Null comes back offline, before login or when no window was made, so a caller has to
        // check the result.
        if (!Extensions.CheckInternet() || !PlayfabController.Instance.Logged) return null;
        var window = InstancesManager.WindowsManager.CreateWindow<GuildView>(new GuildStarter(startTab))?.View;
        window?.Show();
        return window;
    }
}

using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.UI;

public sealed class NoInternetWindowStarter() : WindowStarter<LMViewController>("Common", "NoInternetMessage");

public static class NoInternetMessageBox
{
    /// <summary>Whether there is a network; without one the player is told.</summary>
    public static bool CheckInternet(ViewController? parent)
    {
        if (Extensions.CheckInternet()) return true;
        ShowMessageBox(parent);
        return false;
    }

    public static ViewController ShowMessageBox(ViewController? parent)
    {
        var window = InstancesManager.WindowsManager.CreateWindow(parent, new NoInternetWindowStarter())!.View!;
        window.Show();
        return window;
    }
}

public static class FriendLimitMessageBox
{
    /// <summary>Whether the player may have as many friends as there are; if not, the player is told.</summary>
    public static bool CheckLimit(ViewController? parent)
    {
        var limit = (CurrentGameState.Instance?.GetModel(GameSettingsModel.Path) as GameSettingsModel ?? new GameSettingsModel()).MaxFriendsCount;
        if (PlayfabController.Instance.friends.friendsCache.Count(static friend => !friend.IsRequested) <= limit) return true;
        ShowFriendsLimit(parent, limit);
        return false;
    }

    public static MessageBoxViewController ShowFriendsLimit(ViewController? parent, int limit)
    {
        var text = "ID_Text_FriendsWindow_AddError";
        try { text = LocalizationManager.Fill("ID_Text_MaxFriendsMessage", limit); }
        catch (FormatException) { }  // a translation with a broken placeholder
        return MessageBox.ShowMessageBox(parent, text);
    }
}

public static class NPCAbsenceMessageBox
{
    /// <summary>A monster is wanted that is not on the map: whoever may call it gets to, others are told.</summary>
    public static ViewController? ShowMessageBox(ViewController? parent, DataNode monster) => PlayerController.Instance.PlayerInfo.SummoningEnabled
        ? MonsterSummonWindowStarter.ShowSummonWindow(parent, monster as NPCModel)
        : MessageBox.ShowMessageBox(parent, "ID_Text_MonsterAbsent");
}

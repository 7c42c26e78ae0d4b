using Larkmoor.BackEnd;
using Larkmoor.Models;

namespace Larkmoor.Social;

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

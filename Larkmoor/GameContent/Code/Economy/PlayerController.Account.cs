using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Larkmoor.Models;
using Larkmoor.Options;

namespace Larkmoor.Economy;

/// <content>Who the player is, here and for the back end.</content>
public sealed partial class PlayerController
{
    private const string DefaultName = "ID_Text_Player";

    /// <summary>Runs to the end of a day on which gifts were asked for.</summary>
    private Timer? RequestsLimitTimer { get; set; }

    /// <summary>Whether the player has chosen a figure. In the first versions there was no skin to choose: those players choose once more.</summary>
    public bool IsAvatarWasChosen() => PlayerInfo.Avatar != PlayerInfoModel.AvatarType.None && PlayerInfo.GetDressed(ItemModel.ItemType.AvatarGender).Count > 0;
    public bool IsDisplayNameWasChosen() => PlayerInfo.PlayerNameState == PlayerInfoModel.PlayerNameStateEnum.Set;
    public bool IsDefaultPlayerName() => PlayerInfo.PlayerName.Length == 0 || PlayerInfo.PlayerName == LocalizationManager.GetLocalizedString(DefaultName);

    /// <summary>Whether new pictures of the figure are needed: the old ones are on another device, or show other clothes.</summary>
    public bool IsAvatarsShouldBeUpdated() => AvatarPictures.AreOutdated(PlayerInfo);

    private void TakeOffWhatIsGone()
    {
        foreach (var (slot, paths) in PlayerInfo.DressedClone)
        {
            if (slot == ItemModel.ItemType.AvatarGender) continue;
            foreach (var path in paths)
                if (CurrentGameState.Instance.GetModel<ClothingItemModel>(path) is null || Inventory.GetInventoryItem(path) is not { Count: > 0 })
                    PlayerInfo.SetUnDressed(slot, path);
        }
    }

    /// <summary>After the login, sends the chosen name to the back end, or takes over the one that it knows.</summary>
    private void SetupPlayfab(bool success)
    {
        var server = PlayfabController.Instance;
        if (!success || !server.Logged) return;
        server.OnPlayFabLoggedIn -= SetupPlayfab;
        if (!IsDefaultPlayerName() || server.DisplayName.Length == 0) SetUserNameOnPlayfab();
        else PlayerInfo.PlayerName = server.DisplayName;
        ReceivePushes();
        Analytics.SetUserProperty("PlayfabID", server.PlayFabID);
        if (server.Email.Length > 0) Analytics.SetUserProperty("Email", server.Email);
        PlayerInfo.PublishAll();
        PlayerStatisticsCache.Instance.Flush();
    }

    /// <summary>Has friends' notices come to this device. Called after the login and after the registration, since either may end last.</summary>
    private static void ReceivePushes()
    {
        if (PlayfabController.Instance.Logged) InstancesManager.PushManager?.SetExternalID(PlayfabController.Instance.PlayFabID);
    }

    private void SetUserNameOnPlayfab()
    {
        var (server, name) = (PlayfabController.Instance, PlayerInfo.PlayerName);
        if (!server.Logged || IsDefaultPlayerName()) return;
        // Who was alone when choosing it, and may have paid for it, can meet a namesake.
        PlayerNameGenerator.GenerateNameWithNumbers(name, own =>
        {
            Log.Info($"DisplayName applied: {own}");
            Analytics.SetUserProperty("Name", own);
            PlayerInfo.PlayerName = own;
        }, () =>
        {
            if (server.DisplayName.Length > 0) PlayerInfo.PlayerName = server.DisplayName;
        }, static () => { });  // the next login tries again
    }

    /// <summary>Counts a gift that was asked for. The count goes back to 0 at midnight.</summary>
    public void OnRequestSent()
    {
        if (PlayerInfo.TodayRequestsCount == 0 && PlayerInfo.GetLinkedTimer(PlayerInfoModel.RequestsLimitTimer) is null)
        {
            RequestsLimitTimer = new Timer(PlayerInfoModel.RequestsLimitTimer, SecondsToMidnight);
            RequestsLimitTimer.OnTimerFinished += ResetRequests;
            PlayerInfo.AddLinkedTimer(RequestsLimitTimer.Start());
        }
        PlayerInfo.TodayRequestsCount++;
    }

    public void OnRequestFailedToSend() => PlayerInfo.TodayRequestsCount = Math.Max(PlayerInfo.TodayRequestsCount - 1, 0);

    private void ResumeRequestsDay()
    {
        RequestsLimitTimer = PlayerInfo.GetLinkedTimer(PlayerInfoModel.RequestsLimitTimer);
        if (RequestsLimitTimer is null) PlayerInfo.TodayRequestsCount = 0;
        else RequestsLimitTimer.OnTimerFinished += ResetRequests;
    }

    private void ResetRequests(Timer timer) => PlayerInfo.TodayRequestsCount = 0;
}

using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Services;
using Larkmoor.Social;
using Friend = Larkmoor.Social.FriendsController.Friend;

[assembly: TypeTag("FriendsInTown", typeof(List<Larkmoor.Map.FriendCitizensGenerator.FriendCitizenData>))]

namespace Larkmoor.Map;

/// <summary>Sends friends into the streets, some at a time. Each comes once a day with a present, and makes way for the next when it is taken.</summary>
public sealed class FriendCitizensGenerator : BaseLogicController
{
    private const string DataTypeName = "FriendCitizensData", DayTimer = "FriendsCitizensTimer";

    private static FriendCitizensGenerator? instance;

    /// <summary>The friends whose figures are in the streets, or on their way there.</summary>
    public readonly List<FriendCitizenData> Spawned = [];

    private readonly List<FriendCitizenData> records = CurrentGameState.Instance.GenericDataStorage.GetSafeData(DataTypeName, static () => new List<FriendCitizenData>());
    private List<Friend> friends = [];
    private Timer? dayTimer;

    public static FriendCitizensGenerator Instance => instance ??= new FriendCitizensGenerator();
    public static bool IsExists => instance is not null;

    /// <summary>What is saved of a friend who comes to town. Times are milliseconds of the player's clock.</summary>
    [TypeTag("FriendInTown")]
    public sealed class FriendCitizenData
    {
        public string FriendID = "";

        /// <summary>When the friend began to look for the present, and when it was taken last.</summary>
        public long LastSpawnTime, LastClickTime;
        public Friend Friend = new();

        /// <summary>Zero before the figure was first placed.</summary>
        public Vector3 position;

        /// <summary>When a monster caught the friend; 0 while free.</summary>
        public long LastAttackTime;
        public bool UnderAttack;
    }

    public static FriendsSettingsModel Settings => CurrentGameState.Instance.GetModel<FriendsSettingsModel>(FriendsSettingsModel.Path)!;

    private static long Midnight => TimeService.MillisecondsFromDateTime(TimeService.CurSystemTimeDT.Date);
    private static bool InTown => GameController.GameStage == GameController.GameStageType.Map;

    /// <summary>Begins to send friends through the town that has been entered.</summary>
    public void Init()
    {
        Spawned.Clear();  // the figures went with the last visit, and so did those that had not arrived yet
        if (PlayerController.Instance.PlayerInfo.Level < GameController.Instance.GameSettings!.FacebookButtonMinLevel) return;
        PlayfabController.Instance.OnPlayFabLoggedIn -= OnPlayFabLoggedIn;
        PlayfabController.Instance.OnPlayFabLoggedIn += OnPlayFabLoggedIn;
        if (PlayfabController.Instance.Logged) OnPlayFabLoggedIn(true);
    }

    private void OnPlayFabLoggedIn(bool success)
    {
        if (!success || !InTown) return;
        if (dayTimer is null) CheckTimer(null);
        GiftsController.Instance.OnUpdateFriendsComplete -= OnFriendsLoad;
        GiftsController.Instance.OnUpdateFriendsComplete += OnFriendsLoad;
        GiftsController.Instance.GetFriends();
    }

    /// <summary>Begins a day, and waits for the next.</summary>
    public void CheckTimer(Timer? ended)
    {
        ShowFriendCitizens();
        var now = TimeService.CurSystemTimeDT;
        dayTimer = new Timer(DayTimer, Math.Max((float)(now.Date.AddDays(1) - now).TotalSeconds, 1)) { DontSave = true };
        dayTimer.OnTimerFinished += CheckTimer;
        dayTimer.Start();
    }

    private void OnFriendsLoad(List<Friend>? loaded, BackEndError error)
    {
        if (loaded is null)
        {
            Log.Info($"Failed to get friends for citizens on map:{error.Report}");
            return;
        }
        if (!InTown) return;
        friends = loaded.FindAll(static friend => friend.IsFriend);
        foreach (var friend in friends)
            if (records.Find(record => record.FriendID == friend.ID) is { } known) known.Friend = friend;
            else records.Add(new FriendCitizenData { FriendID = friend.ID, Friend = friend });
        records.RemoveAll(record => !friends.Exists(friend => friend.ID == record.FriendID));
        MapController.Instance.UpdateFriendCitizens(records);
        ShowFriendCitizens();
    }

    public void ShowFriendCitizens()
    {
        var midnight = Midnight;
        if (records.Count > 0 && records.Max(static record => Moments.Passed(ref record.LastSpawnTime)) < midnight)
            foreach (var record in records.Take(Settings.ActiveFriendsNum)) record.LastSpawnTime = midnight;
        for (var free = Settings.ActiveFriendsNum - Spawned.Count; free > 0; free--) SpawnFriendCitizen();
    }

    /// <summary>The next friend whose present was not taken today.</summary>
    public void SpawnFriendCitizen()
    {
        if (!NPCGenerator.IsSceneReady || Spawned.Count >= Settings.ActiveFriendsNum) return;
        var midnight = Midnight;
        if (records.Find(record => !Spawned.Contains(record) && Moments.Passed(ref record.LastClickTime) <= midnight) is not { } next || friends.Find(friend => friend.ID == next.FriendID) is not { } friend) return;
        if (Moments.Passed(ref next.LastSpawnTime) + Settings.DelayMinutes * 60_000L < midnight) next.LastSpawnTime = TimeService.CurSystemTime;
        Spawned.Add(next);
        AddNewFriendCitizen(friend, "Man01", next);
    }

    private void AddNewFriendCitizen(Friend friend, string citizen, FriendCitizenData record) => NPCGenerator.Make(LoadableResources.FriendCitizen, (made, handle) =>
    {
        if (!Spawned.Contains(record) || MapController.Instance.FriendCitizens.Exists(figure => figure.FriendDataForCitizen == record)) return false;
        var figure = made();
        figure.Name = friend.NameToShow;
        figure.Get<FriendCitizen>()!.Init(new NPCModel(citizen), null, handle, friend, record);
        return true;
    }, () => Spawned.Remove(record));

    protected override void InternalDispose()
    {
        dayTimer?.Stop(false);
        if (PlayfabController.IsExists) PlayfabController.Instance.OnPlayFabLoggedIn -= OnPlayFabLoggedIn;
        if (GiftsController.IsExists) GiftsController.Instance.OnUpdateFriendsComplete -= OnFriendsLoad;
        instance = null;
    }
}

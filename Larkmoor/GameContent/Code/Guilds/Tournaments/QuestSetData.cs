using Larkmoor.Models;
using Newtonsoft.Json;

namespace Larkmoor.Guilds;

public sealed partial class QuestSetController
{
    /// <summary>What the save keeps of tournaments.</summary>
    [TypeTag(nameof(QuestSetData))]
    public sealed class QuestSetData
    {
        public const string DataTypeName = "QuestSetData";

        /// <summary>Path of the tournament that runs.</summary>
        public string CurrentQuestSet = "";

        /// <summary>When it began: the same tournament comes again.</summary>
        public long Start;
        public List<QuestUniqueTask> QuestTasksList = [];
        public bool IsVip;

        /// <summary>With which accounts the player takes part, since each host has its own; cups and history are those of the last. Who has had the guild's prize is taken off.</summary>
        public List<string> Accounts = [];

        /// <summary>The player's cups in it as the host has last told them, and what has been done and taken; none when there is nothing to pay at its end.</summary>
        public int Cups;
        public QuestSetHistoryData? History;

        /// <summary>The prizes of a tournament that has ended, until the player has been told; none when nothing is due.</summary>
        public List<List<InventoryModel.Item>>? GuildRewards;
        public bool TournamentEndMessagePosted;

        /// <summary>The task that was drawn last as a replacement.</summary>
        public int CurMaxTaskID;

        /// <summary>Cups that the host has not confirmed.</summary>
        public List<Booking> Unsent = [];

        /// <summary>What of the history no host has confirmed, by account.</summary>
        public Dictionary<string, string> UnsentHistories = [];

        public void InitModels() => QuestTasksList.RemoveAll(static task => !task.InitModel());

        public void Reset()
        {
            (IsVip, GuildRewards, TournamentEndMessagePosted, CurMaxTaskID) = (false, null, false, 0);
            Accounts.Clear();
            Unsent.Clear();
            UnsentHistories.Clear();
        }
    }

    /// <summary>Cups on their way to the host. By its name it counts once, however often it is sent.</summary>
    /// <param name="Account">Who has won them; none in an older save.</param>
    public sealed record Booking(string Name, int Cups, string Source, string? Account = null)
    {
        public bool IsOf(string? player) => Account is null || Account == player;
    }

    /// <summary>A task that was drawn, under a number of its own.</summary>
    [JsonObject(MemberSerialization.OptIn)]
    public sealed class QuestUniqueTask
    {
        [JsonProperty] private int id = -1;
        [JsonProperty] public int InstanceID = -1;
        [JsonProperty] private string taskPath = "";
        private QuestSetItem? task;

        public QuestUniqueTask() { }
        public QuestUniqueTask(int id, QuestSetItem task) => (this.id, this.task, taskPath) = (id, task, task.GetFullPath());

        public int ID => id;
        public QuestSetItem Task => task!;
        public string TaskPath => taskPath;

        /// <summary>False for a task that there is no more.</summary>
        public bool InitModel()
        {
            task = CurrentGameState.Instance.GetModel<QuestSetItem>(taskPath);
            task?.Init();
            return task is not null;
        }
    }

    /// <summary>What the player has done in the running tournament. The host keeps it, too.</summary>
    public sealed class QuestSetHistoryData
    {
        public List<int> CompletedTasks = [], StandardRewardReceived = [], VipRewardReceived = [];
        public int LapNum;
    }

    public sealed class ServerDateContainer
    {
        public string Name = "";
        public List<QuestSet.DateTimeInterval> Dates = [];
    }
}

using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.MiniGames;
using Larkmoor.Models;

[assembly: TypeTag("ChapterPictures", typeof(Dictionary<string, string>))]

namespace Larkmoor.Quests;

/// <summary>The chapters that the player has lived through so far.</summary>
public sealed class DiaryContentProvider : BaseLogicController
{
    private static DiaryContentProvider? instance;

    // Asked for once: each time adds to what it tells.
    private readonly List<QuestsChainModel> questChains = GameController.Instance.GetQuestChainsInOrder();
    private List<QuestsChainModel>? headings;
    private readonly List<float> progresses = [];

    public static DiaryContentProvider Instance => instance ??= new DiaryContentProvider();

    public List<QuestsChainModel> GetHeadingsList()
    {
        if (headings is not null) return headings;
        headings = [];
        foreach (var chain in questChains)
        {
            if (chain.SortedQuestsNames.Count == 0) continue;
            var progress = chain.GetProgress();
            if (progress <= 0 && GameController.Instance.GetQuest(chain.SortedQuestsNames[0]) is not { IsInProgress: true }) continue;
            headings.Add(chain);
            progresses.Add(progress);
        }
        return headings;
    }

    public static List<QuestModel> GetQuestsList(QuestsChainModel chain)
    {
        _ = Instance;  // it has put them in order
        return [.. chain.SortedQuestsNames.Select(static name => GameController.Instance.QuestsStorage.GetQuest(name, temporary: true)).OfType<QuestModel>()];
    }

    /// <summary>The first that is not done; after the end, the last.</summary>
    public int GetCurrentHeadingsNum()
    {
        var chapters = GetHeadingsList();
        var open = progresses.FindIndex(static progress => progress != 1);
        return open >= 0 ? open : Math.Max(chapters.Count - 1, 0);
    }

    public float GetHeadingProgress(int num) => progresses[num];

    /// <summary>
    /// The room in which one of the chapter's things lay, one that no other chapter shows where there is a choice; once found it stays. None when it sought
    /// in no room.
    /// </summary>
    public static string? GetRoomForQuestChain(QuestsChainModel chain)
    {
        var known = CurrentGameState.Instance.GenericDataStorage.GetSafeData("BackgroundsForQuestModels", static () => new Dictionary<string, string>());
        if (known.TryGetValue(chain.Name, out var room)) return room;
        var quests = GetQuestsList(chain);
        var hidden = quests.SelectMany(static quest => quest.StartTasks).OfType<AddItemTask>().ToList();
        var places = quests.SelectMany(static quest => quest.CompleteConditions).OfType<FindItemCondition>().SelectMany(PlacesOf).Where(static found => found.GameType == GameType.HO).ToList();
        var place = places.Find(found => !known.ContainsValue(found.Name)) ?? places.FirstOrDefault();
        return place is null ? null : known[chain.Name] = place.Name;

        // Where a quest has hidden a thing, it lies only while the quest runs.
        IEnumerable<LocationModel> PlacesOf(FindItemCondition find) =>
            hidden.Where(task => task.InvItem.ItemName == find.ItemToFind.ItemName).Select(static task => CurrentGameState.Instance.GetModel<LocationModel>(task.Destination)).OfType<LocationModel>()
                .Concat(MapController.FindLocationsContainingItem(find.ItemToFind.ItemName, ignoreLevel: true, ignorePriority: true));
    }

    /// <summary>Forgets what is known of the chapters, so that the next look finds them anew.</summary>
    public void ResetProgresses()
    {
        headings = null;
        progresses.Clear();
    }

    protected override void InternalDispose() => instance = null;
}

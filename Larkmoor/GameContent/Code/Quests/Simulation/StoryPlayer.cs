using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>Plays the whole story as a determined player would who spends no crystals. The game is of no use afterwards.</summary>
public sealed class StoryPlayer
{
    /// <summary>How often a thing is tried at most; who needs more will never get it.</summary>
    private const int MostTries = 300;

    /// <param name="Rounds">Won since the quest before.</param>
    /// <param name="Change">From the quest's beginning to its reward.</param>
    public sealed record Line(string Quest, int Rounds, int Level, int Coins, SimulationDiff Change);

    private readonly Dictionary<QuestModel.QuestData, int> failedAt = [];
    private int rounds;

    /// <summary>The quests in the order in which they were finished.</summary>
    public List<Line> Told { get; } = [];

    /// <summary>What could not be finished, and what stood in the way.</summary>
    public List<string> Stuck { get; } = [];

    private static GameController Game => GameController.Instance;
    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    private static int Won => UniversalController.Instance.HOStatistics.GetTotalHOCompletionCount();

    public void Play()
    {
        Game.Init();
        PlayerController.Instance.Init();
        GameController.IsSimulation = true;
        try
        {
            Game.InitQuests();
            do
            {
                OpenGates();
                while (Visible().Find(Finish) is not null) OpenGates();
            }
            while (Game.StorylineData.Storyline.Any(static quest => !quest.IsCompleted) && RiseALevel());
            foreach (var quest in Visible()) Stuck.Add(Explain(quest));
        }
        finally { GameController.IsSimulation = false; }
    }

    private static List<QuestModel.QuestData> Visible() => [.. Game.QuestsCompleted.Concat(Game.QuestsInProgress).Where(static quest => quest.IsVisible)];

    /// <summary>Closes the invisible quests whose conditions hold by now, as a start of the game does.</summary>
    private static void OpenGates()
    {
        foreach (var gate in Game.QuestsInProgress.FindAll(static quest => !quest.IsVisible))
            if (gate.SourceModel!.CompleteConditions.TrueForAll(static condition => condition.Init()) && gate.IsInProgress) gate.Dismiss();
    }

    private bool Finish(QuestModel.QuestData quest)
    {
        if (failedAt.TryGetValue(quest, out var level) && level == Player.Level) return false;
        Player.Crystals = 0;
        var context = new SimulationContext(quest.Name);
        context.TakeSnapshotBefore();
        foreach (var condition in quest.SourceModel!.CompleteConditions.OfType<BasicQuestCondition>())
            for (var tries = 0; !condition.Completed && quest.IsInProgress; tries++)
            {
                if (condition is CompleteHOCondition game) Unlock(game.LocationPath, context);
                if (tries < MostTries && (condition.Simulate(context) || condition.Completed)) continue;
                failedAt[quest] = Player.Level;
                return false;
            }
        quest.Dismiss();
        context.TakeSnapshotAfter();
        context.TakeDiff();
        Told.Add(new(quest.Name, Won - rounds, Player.Level, Player.Coins, context.Diff));
        rounds = Won;
        return true;
    }

    /// <summary>Opens a place, if it asks for a key: it may do so again when the player has got more stars there.</summary>
    private static void Unlock(string path, SimulationContext context)
    {
        if (CurrentGameState.Instance.GetModel<LocationModel>(path) is not { } place || place.LocationData.GetItemsNeeded().Count == 0) return;
        var door = new UnlockLocationCondition { LocationPath = path };
        door.SetLinkedModel(place);
        door.Simulate(context);
    }

    /// <summary>Searches where it pays most, and elsewhere when that place wants a key.</summary>
    private static bool RiseALevel()
    {
        var (before, context) = (Player.Level, new SimulationContext("experience"));
        for (var tries = 0; Player.Level == before && tries < MostTries; tries++)
        {
            var open = MapController.Instance.Locations.Where(static place => place.GameType == GameType.HO && MapController.IsLocationAvailable(place));
            if (open.MaxBy(static place => place.NeededLevel) is not { } best) return false;
            ItemSearch.SimulateCompleteHO(best, null, context);
        }
        return Player.Level > before;
    }

    private static string Explain(QuestModel.QuestData quest)
    {
        var context = new SimulationContext(quest.Name);
        foreach (var condition in quest.SourceModel!.CompleteConditions.OfType<BasicQuestCondition>().Where(static condition => !condition.Completed)) condition.Simulate(context);
        return $"{quest.Name} at level {Player.Level}:{context.DebugLog}";
    }
}

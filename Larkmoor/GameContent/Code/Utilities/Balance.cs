using System.Globalization;
using System.Text;
using Larkmoor.HiddenObject;
using Larkmoor.Models;
using Larkmoor.Quests;

namespace Larkmoor.Utilities;

/// <summary>Plays the town as an average player would, evening after evening, and tells when each level is reached.</summary>
internal sealed class Balance
{
    /// <summary>How long people play on the first day, and on each day after it.</summary>
    private const float FirstMinutes = 60, EveningMinutes = 70;

    /// <summary>Of an average player: for each find, and for the way through the town and its windows.</summary>
    internal const float FindSeconds = 8, TownSeconds = 30;

    /// <summary>One round in so many is lost.</summary>
    internal const int RoundsToALoss = 8;

    /// <summary>Few finds follow each other quickly enough to count double.</summary>
    private const float ComboOfFinds = 1.5f;

    /// <summary>Searches that it takes to fill an album, with all that is found twice; energy in what searches bring to drink, for each.</summary>
    private const float SearchesToAnAlbum = 15, FoundEnergy = 1;

    /// <summary>A quest pays ten times its level, takes from one search or two up to six, and is read in between.</summary>
    private const int RewardForLevel = 10, LeastReward = 20;
    private const float FirstQuestSearches = 1.5f, LastQuestSearches = 6, LastLevelOfTheStory = 30, QuestMinutes = 0.75f;

    /// <param name="Experience">Where the level begins.</param>
    /// <param name="Rounds">Played until then.</param>
    /// <param name="Minutes">Played until then.</param>
    /// <param name="Days">Gone by until then; the first counts from 0.</param>
    /// <param name="Early">Minutes by which an evening before has ended for want of energy, at most.</param>
    /// <param name="Opens">What the player could not have before.</param>
    internal sealed record Row(int Level, int Experience, int Rounds, float Minutes, float Days, int Energy, int RoundEnergy, float Early, IReadOnlyList<string> Opens);

    private readonly PlayerSettingsModel player = Model<PlayerSettingsModel>(PlayerSettingsModel.Path);
    private readonly HOSettingsModel rounds = Model<HOSettingsModel>(HOSettingsModel.Path);
    private readonly Dictionary<LocationModel, int> points = CurrentGameState.Instance.GetAllModelsInGroup<LocationModel>("Locations").Where(static l => l.GameType == GameType.HO).ToDictionary(static l => l, static _ => 0);
    private readonly ILookup<int, string> openings = FindOpenings().Distinct().ToLookup(static o => o.Level, static o => o.Name);

    public IReadOnlyList<Row> Rows { get; }

    /// <summary>Whether the player ever had to wait in the first session.</summary>
    public bool RanOutAtFirst { get; private set; }

    /// <param name="story">Without it, only searches and albums pay.</param>
    public Balance(PrebuiltProgress? story, int highestLevel = 50) => Rows = Play(highestLevel, LevelsOf(story));

    /// <summary>From which level on each quest of a chapter can be closed.</summary>
    private static Queue<int> LevelsOf(PrebuiltProgress? story)
    {
        if (story is null) return [];
        var (quests, levels) = (story.Quests.ToDictionary(static quest => quest.Name), new Dictionary<string, int>());
        return new(story.Quests.Where(static quest => quest.Chain.Length > 0).Select(static quest => quest.Name).Select(LevelOf).Order());

        int LevelOf(string quest)
        {
            if (levels.TryGetValue(quest, out var known)) return known;
            var own = quest.StartsWith("Level", StringComparison.Ordinal) && int.TryParse(quest.AsSpan("Level".Length), CultureInfo.InvariantCulture, out var waitedFor) ? waitedFor : 1;
            return levels[quest] = Math.Max(own, quests[quest].ParentsNames.Select(LevelOf).DefaultIfEmpty(1).Max());
        }
    }

    private static T Model<T>(string path) where T : DataNode => CurrentGameState.Instance.GetModel<T>(path)!;

    private List<Row> Play(int highestLevel, Queue<int> quests)
    {
        var rows = new List<Row>();
        var (experience, level, played, evening, minutes, left, early, searched) = (0f, 1, 0, 0, 0f, FirstMinutes, 0f, 0f);
        var album = (float)CurrentGameState.Instance.GetAllModelsInGroup<CollectionModel>("Collections").Average(static album => album.ExperienceReward);
        float energy = player.GetMaxEnergyForLevel(1);
        rows.Add(RowOf(1, 0, 0, 0, 0));
        while (level < highestLevel)
        {
            var full = player.GetMaxEnergyForLevel(level);
            var place = points.Where(p => p.Key.neededLevel <= level).MinBy(static p => p.Value).Key;  // as quests lead through the town
            var skill = rounds.GetCurrentSkillLevel(points[place]);
            var (cost, takes) = (MathF.Round(full * place.NeededEnergyPortion), (skill.ItemsCount * FindSeconds + TownSeconds) / 60);
            if (energy < cost || left < takes)
            {
                RanOutAtFirst |= evening == 0 && energy < cost;
                if (energy < cost) early = Math.Max(early, left);
                (evening, left, energy) = (evening + 1, EveningMinutes, Math.Max(energy, full));  // a new day fills the bar
                continue;
            }
            energy += FoundEnergy - cost;
            if (energy < full) energy = Math.Min(energy + takes * 60 / player.EnergyRecoveryTime, full);
            (played, minutes, left) = (played + 1, minutes + takes, left - takes);
            if (played % RoundsToALoss == 0) continue;
            points[place] += (int)(skill.ItemsCount * rounds.HowMuchPointsAreGivenFromEachHO * ComboOfFinds);
            experience += (place.LocationLevels ?? rounds.LocLevels).GetCurrentLocationLevel(skill.Stars)!.Experience + album / SearchesToAnAlbum;
            searched++;
            if (quests.TryPeek(out var next) && next <= level && searched >= float.Lerp(FirstQuestSearches, LastQuestSearches, next / LastLevelOfTheStory))
            {
                experience += Math.Max(quests.Dequeue() * RewardForLevel, LeastReward);
                (minutes, left, searched) = (minutes + QuestMinutes, left - QuestMinutes, 0);
                energy += QuestMinutes * 60 / player.EnergyRecoveryTime;
            }
            while (level < highestLevel && player.GetLevelForXP((int)experience) > level)
            {
                level++;
                energy = Math.Max(energy, player.GetMaxEnergyForLevel(level)) + player.LevelCompleteRewardEnergy;
                rows.Add(RowOf(level, played, minutes, evening == 0 ? minutes / 1440 : evening, early));
                early = 0;
            }
        }
        return rows;
    }

    private Row RowOf(int level, int played, float minutes, float days, float early)
    {
        var full = player.GetMaxEnergyForLevel(level);
        return new Row(level, player.GetXPForLevel(level), played, minutes, days, full, (int)MathF.Round(full * points.Keys.Average(static place => place.NeededEnergyPortion)), early, [.. openings[level]]);
    }

    private static IEnumerable<(int Level, string Name)> FindOpenings()
    {
        var game = Model<GameSettingsModel>(GameSettingsModel.Path);
        (int, string)[] features =
        [
            (game.CraftPlayerLevel, "crafting"), (game.FacebookButtonMinLevel, "friends"), (game.LeaderboardButtonMinLevel, "rankings"),
            (game.DailyQuestsButtonMinLevel, "daily tasks"), (game.GuildsButtonMinLevel, "guilds"), (game.MiraclesMinLevel, "wonders"),
            (Model<SmartOffersModel>(SmartOffersModel.Path).StartLevel, "offers"),
        ];
        var state = CurrentGameState.Instance;
        return
        [
            .. features,
            .. state.GetAllModelsInGroup<LocationModel>("Locations").Select(static place => (place.neededLevel, place.Name)),
            .. state.GetAllModelsInGroup<NPCModel>("NPC").Where(static npc => npc.Type == NPCModel.NPCType.Enemy).Select(static monster => (monster.NeededLevel, monster.Name)),
            .. state.GetAllModelsInGroup<ItemModel>("Items").Where(static item => item.Visible && item.CanBeBought()).Select(static item => (item.NeededLevel, item.Name)),
        ];
    }

    public override string ToString()
    {
        var text = new StringBuilder("Level  Experience  Rounds  Played  Day  Energy  a round  Too early  Opens\n");
        foreach (var row in Rows)
            text.Append(CultureInfo.InvariantCulture, $"{row.Level,5}  {row.Experience,10}  {row.Rounds,6}  {(int)row.Minutes / 60,3}:{(int)row.Minutes % 60:00}  {(int)row.Days + 1,3}  {row.Energy,6}  {row.RoundEnergy,7}  {row.Early,5:0} min  {string.Join(", ", row.Opens)}\n");
        return text.ToString();
    }
}

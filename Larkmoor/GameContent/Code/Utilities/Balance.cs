using System.Globalization;
using System.Text;
using Larkmoor.HiddenObject;
using Larkmoor.Models;
using Larkmoor.Quests;

namespace Larkmoor.Utilities;

/// <summary>Plays the town as an average player would, evening after evening, and tells when each level is reached.</summary>
internal sealed partial class Balance
{
    /// <summary>How long people play on the first day, and on each day after it.</summary>
    private const float FirstMinutes = 60, EveningMinutes = 70;

    /// <summary>Seconds that an average player takes for each find, and for the way through the town and its windows.</summary>
    internal const float FindSeconds = 8, TownSeconds = 30;

    /// <summary>One round in so many is lost, and one in so many takes a tool of somebody who searches well.</summary>
    internal const int RoundsToALoss = 8, RoundsToATool = 6;

    /// <summary>Few finds follow each other quickly enough to count double.</summary>
    private const float ComboOfFinds = 1.5f;

    /// <summary>Searches that it takes to fill an album, with all that is found twice.</summary>
    private const float SearchesToAnAlbum = 15;

    /// <summary>Energy that small tasks, albums, wonders and the calendar give on each evening after the first.</summary>
    private const int GivenEnergy = 50;

    /// <summary>A game at the fair takes as long as so many finds. Quests are read in between.</summary>
    private const int FindsInAGame = 12;
    private const float DuelMinutes = 2, QuestMinutes = 0.75f;

    /// <summary>Crystals for which the table tells what they buy.</summary>
    private const int Purse = 10;

    /// <param name="Experience">Where the level begins.</param>
    /// <param name="Rounds">Played until then.</param>
    /// <param name="Minutes">Played until then.</param>
    /// <param name="Days">Gone by until then; the first counts from 0.</param>
    /// <param name="Early">Minutes by which an evening before has ended for want of energy, at most.</param>
    /// <param name="Bought">The share of the level that ten crystals bring, at most.</param>
    /// <param name="Opens">What the player could not have before.</param>
    internal sealed record Row(int Level, int Experience, int Rounds, float Minutes, float Days, int Energy, int RoundEnergy, float Early, float Bought, IReadOnlyList<string> Opens);

    /// <param name="Level">At its end.</param>
    /// <param name="ForTheStory">Rounds that quests of the diary asked for.</param>
    /// <param name="Quests">Of the diary, that were worked on.</param>
    /// <param name="LastQuest">Minutes until there was none left.</param>
    /// <param name="LowestEnergy">As a share of the full bar.</param>
    internal sealed record Evening(int Number, int Level, int Rounds, int ForTheStory, int Quests, int QuestsClosed, float LastQuest, float LowestEnergy, float ToolsWon, float ToolsUsed);

    private readonly PlayerSettingsModel player = Model<PlayerSettingsModel>(PlayerSettingsModel.Path);
    private readonly HOSettingsModel rounds = Model<HOSettingsModel>(HOSettingsModel.Path);
    private readonly Dictionary<LocationModel, int> points = CurrentGameState.Instance.GetAllModelsInGroup<LocationModel>("Locations").Where(static l => l.GameType == GameType.HO).ToDictionary(static l => l, static _ => 0);
    private readonly ILookup<int, string> openings = FindOpenings().Distinct().ToLookup(static o => o.Level, static o => o.Name);
    private readonly Dictionary<string, List<InventoryModel.Item>> stock;

    private readonly List<Row> rows = [];
    private readonly List<Evening> evenings = [];
    private int level = 1;
    private float experience, minutes, left = FirstMinutes, energy, tools;

    public IReadOnlyList<Row> Rows => rows;
    public IReadOnlyList<Evening> Evenings => evenings;

    /// <summary>Whether the player ever had to wait in the first session.</summary>
    public bool RanOutAtFirst { get; private set; }

    /// <param name="story">Without it, only searches and albums pay.</param>
    public Balance(PrebuiltProgress? story = null, QuestsStorage? storage = null, PrebuiltLocations? locations = null, int highestLevel = 50)
    {
        (quests, stock) = (Read(story, storage), locations?.Locations ?? []);
        Play(highestLevel);
    }

    private static T Model<T>(string path) where T : DataNode => CurrentGameState.Instance.GetModel<T>(path)!;

    private void Spend(float time)
    {
        var full = player.GetMaxEnergyForLevel(level);
        (minutes, left) = (minutes + time, left - time);
        if (energy < full) energy = Math.Min(energy + time * 60 / player.EnergyRecoveryTime, full);
    }

    private void Play(int highestLevel)
    {
        var (played, early) = (0, 0f);
        var album = (float)CurrentGameState.Instance.GetAllModelsInGroup<CollectionModel>("Collections").Average(static album => album.ExperienceReward);
        energy = player.GetMaxEnergyForLevel(1);
        rows.Add(RowOf(1, 0, 0));
        GoOnWithTheStory();
        var tonight = new Evening(1, 1, 0, 0, 0, 0, 0, 1, 0, 0);
        while (level < highestLevel)
        {
            var full = player.GetMaxEnergyForLevel(level);
            var next = NextOfTheStory();
            var place = next?.Task.Place ?? points.Where(p => p.Key.neededLevel <= level).MinBy(static p => p.Value).Key;
            var skill = rounds.GetCurrentSkillLevel(points.GetValueOrDefault(place));
            var monster = next?.Task.Monster;
            var cost = MathF.Round(full * (monster?.First.EnergyPortion ?? place.NeededEnergyPortion));
            var takes = monster is not null ? DuelMinutes : ((place.GameType == GameType.HO ? skill.ItemsCount : FindsInAGame) * FindSeconds + TownSeconds) / 60;
            if (energy < cost || left < takes)
            {
                RanOutAtFirst |= evenings.Count == 0 && energy < cost;
                if (energy < cost) early = Math.Max(early, left);
                evenings.Add(tonight with { Level = level, Quests = quests.Count(static quest => quest.Followed > 0) });
                tonight = new(evenings.Count + 1, level, 0, 0, 0, 0, 0, 1, 0, 0);
                foreach (var quest in quests) quest.Followed = 0;
                (left, energy) = (EveningMinutes, Math.Max(energy, full) + GivenEnergy);  // a new day fills the bar
                continue;
            }
            energy -= cost;
            tonight = tonight with { Rounds = tonight.Rounds + 1, LowestEnergy = Math.Min(tonight.LowestEnergy, energy / full) };
            Spend(takes);
            played++;
            if (next is { Quest: { } followed })
            {
                followed.Followed++;
                tonight = tonight with { ForTheStory = tonight.ForTheStory + 1, LastQuest = (evenings.Count == 0 ? FirstMinutes : EveningMinutes) - left };
            }
            if (played % RoundsToATool == 0 && monster is null) tonight = tonight with { ToolsUsed = tonight.ToolsUsed + 1 };
            if (played % RoundsToALoss == 0) continue;
            var had = tools;
            if (monster is not null) experience += monster.First.Experience;
            else Win(place, skill, album);
            if (next is { Task: { } task } && (task.Place is not null || task.Monster is not null)) task.Rounds--;
            if (monster is null)
                foreach (var filling in quests.Where(static quest => quest is { IsOpen: true, IsClosed: false }).SelectMany(static quest => quest.Tasks).Where(static task => task is { Place: null, Monster: null })) filling.Rounds--;
            int before;
            do
            {
                tonight = tonight with { QuestsClosed = tonight.QuestsClosed + GoOnWithTheStory() };
                for (before = level; level < highestLevel && player.GetLevelForXP((int)experience) > level; early = 0)
                {
                    level++;
                    energy = Math.Max(energy, player.GetMaxEnergyForLevel(level)) + player.LevelCompleteRewardEnergy;
                    rows.Add(RowOf(level, played, early));
                }
            }
            while (level > before);
            tonight = tonight with { ToolsWon = tonight.ToolsWon + tools - had };
        }
    }

    private void Win(LocationModel place, HOSettingsModel.HOSkillLevel skill, float album)
    {
        var levels = place.LocationLevels ?? rounds.LocLevels;
        var pays = levels.GetCurrentLocationLevel(skill.Stars)!;
        experience += pays.Experience + album / SearchesToAnAlbum;
        tools += FoundIn(place, pays, IsTool);
        energy += FoundIn(place, pays, Drunk);
        if (place.GameType != GameType.HO) return;
        points[place] += (int)(skill.ItemsCount * rounds.HowMuchPointsAreGivenFromEachHO * ComboOfFinds);
        if (rounds.GetCurrentSkillLevel(points[place]).Stars == skill.Stars) return;
        tools += pays.Rewards.Sum(static gift => gift.Count * IsTool(ModelOf(gift)));
        energy += pays.Rewards.Sum(static gift => gift.Count * Drunk(ModelOf(gift)));
    }

    /// <summary>All that is neither for albums nor against monsters shares the slots of a search.</summary>
    private float FoundIn(LocationModel place, HOSettingsModel.LocationLevel pays, Func<ItemModel, float> worth)
    {
        var others = stock.GetValueOrDefault(place.Name)?.Select(ModelOf).Where(item => item.Type is not (ItemModel.ItemType.Collection or ItemModel.ItemType.Weapon) && item.NeededLevel <= level).ToList() ?? [];
        var chances = others.Sum(static item => item.GlobalHORewardProbability);
        return chances == 0 ? 0 : pays.OtherSlots * (1 - MathF.Exp(-chances / pays.OtherSlots)) * others.Sum(item => item.GlobalHORewardProbability * worth(item)) / chances;
    }

    private Row RowOf(int level, int played, float early)
    {
        var full = player.GetMaxEnergyForLevel(level);
        var days = evenings.Count == 0 ? minutes / 1440 : evenings.Count;
        return new Row(level, player.GetXPForLevel(level), played, minutes, days, full, (int)MathF.Round(full * points.Keys.Average(static place => place.NeededEnergyPortion)), early, BoughtAt(level), [.. openings[level]]);
    }

    private float BoughtAt(int level) => ShareBought(CurrentGameState.Instance.GetAllModelsInGroup<CollectionModel>("Collections")
        .Where(album => points.Keys.Any(place => place.neededLevel <= level && stock.GetValueOrDefault(place.Name)?.Exists(item => item.ItemName == album.RawItemsNeeded[0].ItemName) is true)), level);

    /// <summary>The share of a level that ten crystals bring, at most: each buys the piece that an album lacked.</summary>
    internal static float ShareBought(IEnumerable<CollectionModel> albums, int level)
    {
        var player = Model<PlayerSettingsModel>(PlayerSettingsModel.Path);
        return albums.SelectMany(static album => album.RawItemsNeeded.Select(piece => (album.ExperienceReward, Piece: Model<ItemModel>(piece.ItemName))))
            .Where(static last => last.Piece is { PriceResource: ItemModel.PriceType.Crystals, Price: > 0 }).Select(static last => Purse / last.Piece.Price * last.ExperienceReward)
            .DefaultIfEmpty().Max() / (float)(player.GetXPForLevel(level + 1) - player.GetXPForLevel(level));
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
        var text = new StringBuilder("Level  Experience  Rounds  Played  Day  Energy  a round  Too early  10 crystals  Opens\n");
        foreach (var row in rows)
            text.Append(CultureInfo.InvariantCulture, $"{row.Level,5}  {row.Experience,10}  {row.Rounds,6}  {(int)row.Minutes / 60,3}:{(int)row.Minutes % 60:00}  {(int)row.Days + 1,3}  {row.Energy,6}  {row.RoundEnergy,7}  {row.Early,5:0} min  {100 * row.Bought,9:0} %  {string.Join(", ", row.Opens)}\n");
        if (quests.Count == 0) return text.ToString();
        text.Append("\nEvening  Level  Rounds  for the story  Quests  closed  until minute  Lowest energy  Tools won  used\n");
        foreach (var evening in evenings)
            text.Append(CultureInfo.InvariantCulture, $"{evening.Number,7}  {evening.Level,5}  {evening.Rounds,6}  {100f * evening.ForTheStory / evening.Rounds,11:0} %  {evening.Quests,6}  {evening.QuestsClosed,6}  {evening.LastQuest,12:0}  {100 * evening.LowestEnergy,11:0} %  {evening.ToolsWon,9:0.0}  {evening.ToolsUsed,4:0}\n");
        return text.ToString();
    }
}

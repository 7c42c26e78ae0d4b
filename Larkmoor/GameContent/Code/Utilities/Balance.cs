using System.Globalization;
using System.Text;
using Larkmoor.HiddenObject;
using Larkmoor.Models;

namespace Larkmoor.Utilities;

/// <summary>Plays the town as an average player would and tells when each level is reached.</summary>
internal sealed class Balance
{
    // How people play: an hour at first, then twenty minutes twice a day. Only searches pay.
    private const float FirstMinutes = 60, SessionMinutes = 20, SessionsADay = 2;

    /// <summary>Of an average player: for each find, and for the way through the town and its windows.</summary>
    internal const float FindSeconds = 8, TownSeconds = 30;

    /// <summary>One round in so many is lost.</summary>
    internal const int RoundsToALoss = 8;

    /// <summary>Few finds follow each other quickly enough to count double.</summary>
    private const float ComboOfFinds = 1.5f;

    /// <param name="Experience">Where the level begins.</param>
    /// <param name="Rounds">Played until then.</param>
    /// <param name="Minutes">Played until then.</param>
    /// <param name="Days">Gone by until then; the first counts from 0.</param>
    /// <param name="RefillMinutes">Until an empty bar is full.</param>
    /// <param name="Opens">What the player could not have before.</param>
    internal sealed record Row(int Level, int Experience, int Rounds, float Minutes, float Days, int Energy, int RoundEnergy, float RefillMinutes, IReadOnlyList<string> Opens);

    private readonly PlayerSettingsModel player = Model<PlayerSettingsModel>(PlayerSettingsModel.Path);
    private readonly HOSettingsModel rounds = Model<HOSettingsModel>(HOSettingsModel.Path);
    private readonly Dictionary<LocationModel, int> points = CurrentGameState.Instance.GetAllModelsInGroup<LocationModel>("Locations").Where(static l => l.GameType == GameType.HO).ToDictionary(static l => l, static _ => 0);
    private readonly ILookup<int, string> openings = FindOpenings().Distinct().ToLookup(static o => o.Level, static o => o.Name);

    public IReadOnlyList<Row> Rows { get; }

    /// <summary>Whether the player ever had to wait in the first session.</summary>
    public bool RanOutAtFirst { get; private set; }

    public Balance(int highestLevel = 50) => Rows = Play(highestLevel);

    private static T Model<T>(string path) where T : DataNode => CurrentGameState.Instance.GetModel<T>(path)!;

    private List<Row> Play(int highestLevel)
    {
        var rows = new List<Row>();
        var (experience, level, played, session, minutes, left) = (0f, 1, 0, 0, 0f, FirstMinutes);
        float energy = player.GetMaxEnergyForLevel(1);
        rows.Add(RowOf(1, 0, 0, 0));
        while (level < highestLevel)
        {
            var full = player.GetMaxEnergyForLevel(level);
            var place = points.Where(p => p.Key.neededLevel <= level).MinBy(static p => p.Value).Key;  // as the town's pin leads
            var skill = rounds.GetCurrentSkillLevel(points[place]);
            var (cost, takes) = (MathF.Round(full * place.NeededEnergyPortion), (skill.ItemsCount * FindSeconds + TownSeconds) / 60);
            if (energy < cost || left < takes)
            {
                RanOutAtFirst |= session == 0 && energy < cost;
                var rest = 24 / SessionsADay * 3600 / player.EnergyRecoveryTime;
                (session, left, energy) = (session + 1, SessionMinutes, Math.Max(energy, Math.Min(energy + rest, full)));
                continue;
            }
            energy -= cost;
            if (energy < full) energy = Math.Min(energy + takes * 60 / player.EnergyRecoveryTime, full);
            (played, minutes, left) = (played + 1, minutes + takes, left - takes);
            if (played % RoundsToALoss == 0) continue;
            points[place] += (int)(skill.ItemsCount * rounds.HowMuchPointsAreGivenFromEachHO * ComboOfFinds);
            experience += (place.LocationLevels ?? rounds.LocLevels).GetCurrentLocationLevel(skill.Stars)!.Experience;
            while (level < highestLevel && player.GetLevelForXP((int)experience) > level)
            {
                level++;
                energy = Math.Max(energy, player.GetMaxEnergyForLevel(level)) + player.LevelCompleteRewardEnergy;
                rows.Add(RowOf(level, played, minutes, session == 0 ? minutes / 1440 : (session - 1) / SessionsADay + 1));
            }
        }
        return rows;
    }

    private Row RowOf(int level, int played, float minutes, float days)
    {
        var full = player.GetMaxEnergyForLevel(level);
        return new Row(level, player.GetXPForLevel(level), played, minutes, days, full, (int)MathF.Round(full * points.Keys.Average(static place => place.NeededEnergyPortion)),
            full * player.EnergyRecoveryTime / 60, [.. openings[level]]);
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
        var text = new StringBuilder("Level  Experience  Rounds  Days   Energy  a round  Refill  Opens\n");
        foreach (var row in Rows)
        {
            var opens = string.Join(", ", row.Opens.Take(6)) + (row.Opens.Count > 6 ? $" and {row.Opens.Count - 6} more" : "");
            var days = row.Days < 1 ? $"{row.Minutes,3:0} min" : string.Create(CultureInfo.InvariantCulture, $"{row.Days,5:0.0}  ");
            text.Append(CultureInfo.InvariantCulture, $"{row.Level,5}  {row.Experience,10}  {row.Rounds,6}  {days}  {row.Energy,5}  {row.RoundEnergy,7}  {row.RefillMinutes,3:0} min  {opens}\n");
        }
        return text.ToString();
    }
}

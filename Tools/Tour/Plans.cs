/*
 * Turns an order into one day's play. Play runs inside the game that Performance opens, joins the
 * prepared player before GameEntry starts, and lets Follow choose the day's course. The courses
 * act through one Visit, whose ledger path is the same on each day, so a later start can be held
 * against earlier ones. The last day of a plan only starts the game.
 */
using Engine;

namespace Tour;

/// <summary>What is played on each day of each plan.</summary>
internal static class Plans
{
    private const int Rounds = 50, Kills = 20, MostRoundsToALevel = 12;

    /// <summary>How much faster the long plans let the game's time go by, since nobody looks at the motion in them.</summary>
    internal const float Haste = 3;

    /// <summary>
    /// One day more than there are kills, so that a start follows the last of them: 20 kills make
    /// days 0 to 20.
    /// </summary>
    internal static int DaysOf(Order order) => order.Plan == Plan.Kills ? (order.Count ?? Kills) + 1 : 2;

    /// <summary>Plays a day; returns the program's exit code.</summary>
    internal static int Play(Order order) => Performance.Give(order, player =>
    {
        using var rough = order.Plan == Plan.Rough ? new Rough(player, order.DataFolder) : null;
        var visit = new Visit(player, Path.Combine(order.Folder, "ledger.json"));
        var seen = new HashSet<string>();
        visit.Seen += screen =>
        {
            // The set lasts for one start, so a screen is pictured or shaken once a day at most.
            if (!seen.Add(screen) || order.Plan is Plan.Rounds or Plan.Kills) return;
            if (rough is null) player.Look(order.Day == 0 ? screen : $"next day, {screen}");
            else rough.Shake(screen);
        };
        new PreparedPlayer { Welcomed = false, Seed = order.Seed }.Join();
        GameEntry.Start();
        Follow(order, player, visit);
        visit.Quit();
    });

    private static void Follow(Order order, Player player, Visit visit)
    {
        // Asked before the plan is: with two days, day 1 plays no round, whatever the plan.
        if (order.Day == DaysOf(order) - 1) visit.Start();  // and finds everything again
        else if (order.Plan == Plan.Short) OneRound(visit);
        else if (order.Plan == Plan.Rounds) ManyRounds(player, visit, order.Count ?? Rounds);
        else if (order.Plan == Plan.Kills) UntilKilled(player, visit, order);
        else Evening(visit);
    }

    private static void OneRound(Visit visit)
    {
        visit.Start();
        visit.BuyTool();
        visit.Enter(Visit.OpenPlaces[0]);
        visit.UseTool(HOMagnetHint.Path);
        visit.Win();
    }

    /// <summary>A new player's first, up to the next level.</summary>
    internal static void Evening(Visit visit)
    {
        OneRound(visit);
        visit.LookAtOptions();
        visit.Enter(Visit.OpenPlaces[0]);
        visit.UseUp(HOHammerHint.Path);
        visit.Pause();
        visit.Lose();
        for (var round = 0; Ledger.Owner.Level == 1; round++)
        {
            // Twelve wins are allowed; the thirteenth pass throws before a place is entered.
            if (round == MostRoundsToALevel) throw new Stuck("The player's level does not rise.");
            visit.Enter(LeastKnown);
            visit.Win();
        }
        visit.LookAtAlbums();
    }

    /// <summary>
    /// Chosen anew at each call; among equal points the first open place is taken.
    /// </summary>
    internal static LocationModel LeastKnown => Visit.OpenPlaces.MinBy(static place => place.HOData.Points)!;

    /// <summary>All places in turn. Now and then a tool is used or bought, or a round is lost.</summary>
    private static void ManyRounds(Player player, Visit visit, int count)
    {
        player.Haste = Haste;
        visit.Start();
        var leaks = new Leaks();
        for (var round = 1; round <= count; round++)
        {
            visit.Enter(Visit.OpenPlaces[round % Visit.OpenPlaces.Count]);
            // Round 3 takes the magnet, 6 the hammer, 9 the bulb, and 12 the magnet again.
            if (round % 3 == 0) visit.UseTool(((string[])[HOBulbHint.Path, HOMagnetHint.Path, HOHammerHint.Path])[round / 3 % 3]);
            // Lost are rounds 4, 12, 20 and so on; round 12 is also one that buys.
            if (round % 8 == 4) visit.Lose();
            else visit.Win();
            if (round % 10 == 2)
            {
                visit.BuyTool();
                visit.LookAtAlbums();
            }
            // Judge compares early with late rounds only from 15 weighings on; a smaller count
            // leaves just the limit for the town.
            var load = leaks.Weigh(player);
            if (round % 10 == 0) Guide.Tell($"Round {round}: level {Ledger.Owner.Level}, {Ledger.Owner.Coins} coins as due; {load}");
        }
        player.Look($"town after {count} rounds");
        leaks.Judge();
    }

    private static void UntilKilled(Player player, Visit visit, Order order)
    {
        player.Haste = Haste;
        // The killer has to listen before the visit starts, since on days 0 and 1 its moment is
        // Start or Welcome.
        var killer = new Killer(order.Seed, order.Day!.Value);
        visit.Reached += killer.Notice;
        visit.Start();
        for (var round = 0; round < 3 * MostRoundsToALevel; round++)
        {
            if (round == 0) visit.BuyTool();
            if (killer.NeedsWorkshop) visit.Craft();
            if (killer.NeedsQuest) visit.CloseAChapter();
            if (killer.NeedsLevel) visit.ComeCloseToALevel();
            if (killer.NeedsTower || killer.NeedsRoad) visit.EnterSeason(killer.NeedsTower);
            visit.Enter(LeastKnown);
            visit.UseTool(HOMagnetHint.Path);
            visit.Win();
        }
        // A kill ends the process from another thread, so only 36 rounds without one lead here.
        throw new Stuck("The moment for the kill does not come.");
    }
}

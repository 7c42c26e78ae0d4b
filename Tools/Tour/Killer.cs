using System.Diagnostics;

namespace Tour;

/// <summary>Where something could be lost or doubled. A new player meets the first two only once.</summary>
internal enum Moment { Start, Welcome, Town, Purchase, Round, Win, Saving, FlyingRewards, Level, Crafting, Crafted, Quest, Chapter, Tower, Road }

/// <summary>Ends the program without a warning, at a random time after a kind of moment, wherever the game's thread is then.</summary>
internal sealed class Killer
{
    private readonly Moment moment;
    private readonly TimeSpan delay;
    private bool armed;

    internal Killer(int seed, int day)
    {
        // Each kind has its turn before any has another.
        Moment[] turns = [.. Enum.GetValues<Moment>().Where(static m => m != Moment.Welcome)];
        new Random(seed + (day - 2) / turns.Length).Shuffle(turns);
        moment = day < 2 ? (Moment)day : turns[(day - 2) % turns.Length];
        var longest = moment switch { Moment.Saving => 0.02, Moment.Start or Moment.Round => 4, Moment.Purchase or Moment.Welcome or Moment.Crafting or Moment.Tower or Moment.Road => 0.6, _ => 1.5 };
        delay = TimeSpan.FromSeconds(longest * new Random(seed * 1000 + day).NextDouble());
        InstancesManager.OnPreSave += () => Notice(Moment.Saving);
        InstancesManager.OnPostSave += () => Saving = false;
    }

    /// <summary>Whether the day has to lead to the workshop.</summary>
    internal bool NeedsWorkshop => moment is Moment.Crafting or Moment.Crafted;

    /// <summary>Whether somebody has to want something.</summary>
    internal bool NeedsQuest => moment is Moment.Quest or Moment.Chapter;

    /// <summary>Whether the next win has to bring a level: later ones take many.</summary>
    internal bool NeedsLevel => moment is Moment.Level;

    /// <summary>Whether the tower or a road has to be entered, and which.</summary>
    internal bool NeedsTower => moment is Moment.Tower;
    internal bool NeedsRoad => moment is Moment.Road;

    private bool Saving { get; set; }

    internal void Notice(Moment now)
    {
        Saving |= now == Moment.Saving;
        // A slow first day may have got past the welcome.
        if (armed || now != moment && (moment, now) != (Moment.Welcome, Moment.Purchase)) return;
        armed = true;
        var self = Process.GetCurrentProcess();
        new Thread(() =>
        {
            Thread.Sleep(delay);
            Guide.Tell($"Killed {delay.TotalMilliseconds:0} ms after {now}{(Saving ? ", in the middle of a save" : "")}.");
            self.Kill();
        }) { IsBackground = true }.Start();
    }
}

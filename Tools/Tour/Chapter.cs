using System.Diagnostics;
using System.Reflection;
using Engine;
using Larkmoor.Services;

namespace Tour;

/// <summary>
/// A part of the game that is played and pictured: a class in the folder Chapters, which nothing else lists. Its player has just arrived in the town.
/// What the chapter is about it does with the mouse; each step waits for its effect. Any exception fails it.
/// </summary>
internal abstract class Chapter
{
    /// <summary>The names of all chapters.</summary>
    internal static IReadOnlyList<string> Names { get; } = [.. Types.Select(static type => type.Name).Order(StringComparer.Ordinal)];

    private static IEnumerable<Type> Types => Assembly.GetExecutingAssembly().GetTypes().Where(static type => type.IsSubclassOf(typeof(Chapter)) && type is { IsAbstract: false, IsNested: false });

    internal static Chapter Make(string name) => (Chapter)Activator.CreateInstance(Types.Single(type => type.Name == name), nonPublic: true)!;

    /// <summary>The chapter, or the one who plays along in it.</summary>
    internal static Chapter Make(Order order) => order.Host is null ? Make(order.Chapters[0]) : Make(order.Chapters[0]).Companion!;

    private ChapterTime time = null!;
    private Order order = null!;
    private OtherGame? otherGame;

    /// <summary>The player with whom the chapter begins.</summary>
    internal virtual PreparedPlayer Who => new();

    /// <summary>What is played each time the game is started. In between, it is closed for <see cref="Pause"/>.</summary>
    internal virtual IReadOnlyList<Action> Days => [Play];

    internal virtual TimeSpan Pause => TimeSpan.FromDays(1);

    /// <summary>Who plays along in another game on the same services, once <see cref="StartOtherGame"/> has been called: a class within that of the chapter.</summary>
    internal virtual Chapter? Companion => null;

    /// <summary>The host has a translator.</summary>
    internal virtual bool HasTranslator => false;

    /// <summary>The size of the window, for a chapter that is about that.</summary>
    internal virtual string? Size => null;

    /// <summary>The player comes into the town before each day begins. Who wants to see the way there calls <see cref="Visit.Start"/>.</summary>
    internal virtual bool BeginsInTown => true;

    /// <summary>All that the player gets and spends goes through steps of the visit, so the books must be right to the coin.</summary>
    internal virtual bool KeepsBooks => false;

    /// <summary>For what the methods below do not do: to drag, to zoom, to click on things of the scene.</summary>
    protected Player Player { get; private set; } = null!;

    /// <summary>Longer steps: to find a place in the town, to play a round in it.</summary>
    protected Visit Visit { get; private set; } = null!;

    /// <summary>The chapter's own online services: other players join them, and their calls can be made to fail.</summary>
    protected ServicesHost Services => time.Services;

    protected abstract void Play();

    /// <summary>From now on the game knows that others play on the chapter's services.</summary>
    protected void ShareHost()
    {
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"), Newtonsoft.Json.JsonConvert.SerializeObject(Services.Games));
        ServiceClient.Addresses = null!;  // the file says where they are
    }

    /// <summary>Starts the companion's game; disposing of it waits until that has ended well.</summary>
    protected IDisposable StartOtherGame() => otherGame = new OtherGame(order, Services.Games);

    /// <summary>Waits for what the other game does, however busy the machine is.</summary>
    protected void Meet(string what, Func<bool> there)
    {
        var start = Stopwatch.GetTimestamp();
        while (!Player.Wait(1, there))
            if (otherGame is { HasEnded: true } || Stopwatch.GetElapsedTime(start).TotalMinutes > 5) throw new Stuck($"The other game does not bring {what}.");
    }

    /// <summary>Ends the services and starts them again, with what they have kept, after some seconds of the game.</summary>
    protected void RestartServices(float seconds, Action meanwhile)
    {
        time.EndServices();
        Player.Wait(seconds);
        meanwhile();
        time.StartServices();
    }

    /// <summary>Clicks on the button that calls a method, in a window of the kind.</summary>
    protected void Press<TWindow>(string method) where TWindow : ViewController => Player.Press<TWindow>(method);

    /// <summary>Waits for a window of the kind.</summary>
    protected TWindow Await<TWindow>() where TWindow : ViewController => Player.Await<TWindow>();

    /// <summary>Takes a picture as soon as everything has come to rest.</summary>
    protected void See(string name) => Player.Look(name);

    /// <summary>Waits for a window of the kind and takes a picture of it.</summary>
    protected TWindow See<TWindow>(string name) where TWindow : ViewController
    {
        var window = Await<TWindow>();
        See(name);
        return window;
    }

    /// <summary>Clicks on a window's cross and waits until it has gone.</summary>
    protected void Close<TWindow>() where TWindow : ViewController
    {
        var window = Await<TWindow>();
        Player.Press(window, nameof(ViewController.Close));
        Until($"the end of {window.SceneObject.Name}", () => !window.Exists || !window.SceneObject.Active);
    }

    protected void Until(string what, Func<bool> there) => Player.Until(what, there);

    /// <summary>Lets seconds of the game go by in long frames; false when the condition has not come by then.</summary>
    protected bool Hurry(float seconds, Func<bool>? until = null) => Player.Hurry(seconds, until);

    /// <summary>Lets time pass as if the player had looked elsewhere: what takes hours is done then.</summary>
    protected void PutForward(TimeSpan duration)
    {
        time.PutForward(duration);
        Player.Wait(1);  // the game asks its services what the time is
        Until("the game to know the time", static () => TimeService.Initialized && Sight.Calm);
    }

    /// <summary>Plays one of the days in the game's window.</summary>
    internal void Spend(int day, Order order, Player player)
    {
        this.order = order;
        time = new ChapterTime(Who.Date + day * Pause, order, player, HasTranslator);
        (Player, Visit) = (player, new Visit(player, Path.Combine(order.Folder, "ledger.json"), KeepsBooks));
        Who.Join();
        GameEntry.Start();
        if (BeginsInTown) Visit.Start();
        var seen = new HashSet<string>();
        Visit.Seen += screen =>
        {
            if (seen.Add(screen)) See(day == 0 ? screen : $"day {day + 1}, {screen}");
        };
        Days[day]();
        Visit.Quit();
    }
}

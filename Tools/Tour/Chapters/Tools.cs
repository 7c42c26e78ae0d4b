/*
 * Tries the search tools in two rounds begun with the inherited Begin. Use clicks a tool on the
 * main panel and pictures it at given moments, while Try works with tools found by name in the
 * scene and holds the pointer over a thing. RunOut then lets the first round's time expire twice
 * before it is given up. All tools are watched through the round's IsProcess, so one has to end
 * before the next is clicked.
 */
using Engine;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>Each tool at work, and the time runs out.</summary>
internal sealed class Tools : Searches
{
    internal override PreparedPlayer Who => new()
    {
        Level = 9, Energy = 90, Coins = 2000,
        Items = { [HOBulbHint.Path] = 5, [HOMagnetHint.Path] = 5, [HOHammerHint.Path] = 5, [HOFlareHint.Path] = 5, [TimeHint.Path] = 1 },
    };

    protected override void Play()
    {
        Begin("OldWard");
        Use(HOBulbHint.Path, 0.8f, 1.3f);
        Use(HOHammerHint.Path, 0.25f, 0.6f);
        // Try finds its tools in the scene by name, so the tab is pressed before them and again
        // after them.
        CheatController.Instance.OnTabPress();
        foreach (var tool in (string[])["Beetle", "Pendant", "Boomerang"]) Try(tool);
        CheatController.Instance.OnTabPress();
        Use(HOMagnetHint.Path, 1.4f, 3);
        RunOut();
        Visit.Lose();
        Begin("BakeryAtDawn", "night");
        Use(HOFlareHint.Path, 3);
        Visit.Lose();
    }

    /// <summary>Pictures what a tool does, so many seconds after its button was clicked.</summary>
    private void Use(string tool, params ReadOnlySpan<float> moments)
    {
        var button = Await<HOMainPanelViewController>().GetHitElement(tool)!.SceneObject;
        Player.Click(tool, () => button, static () => Sight.Round!.HintManager!.IsProcess);
        var since = 0f;
        foreach (var moment in moments)
        {
            // The moments count from the click, so only the difference is waited: for 0.8 and 1.3
            // that is 0.8 and then 0.5 seconds. They have to be given in rising order.
            Player.Wait(moment - since);
            Player.Snap($"{tool.Split('.')[^1]} after {moment} s");
            since = moment;
        }
        // A tool still at work would at once satisfy the next click's check, so its end is
        // awaited.
        Until("the end of the tool's work", static () => !Sight.Round!.HintManager!.IsProcess);
    }

    /// <summary>Uses a tool with the pointer over a thing, where lenses have to be held; the boomerang goes by itself.</summary>
    private void Try(string tool)
    {
        Player.Click(tool, () => Scenes.Find(tool), static () => Sight.Round!.HintManager!.IsProcess);
        // Picks the active thing with the greatest Y; at least one has to be left in the round.
        var thing = Sight.Round!.HOActiveObjects.MaxBy(static v => v.Transform.Position.Y)!;
        Player.Point(thing.MyHOObject!.SuitableCamera!.WorldToScreen(thing.Transform.Position).ToVector2());
        foreach (var moment in (float[])[0.6f, 1.2f])
        {
            Player.Wait(moment);
            Player.Snap($"{tool} {moment}");
        }
        Hurry(30, static () => !Sight.Round!.HintManager!.IsProcess);
    }

    /// <summary>
    /// Lets the clock run out twice to show both ways to go on: the first time by using the one
    /// time hint the player has, the second time by buying with coins.
    /// </summary>
    private void RunOut()
    {
        // Time is hurried only when nothing moves, so that no animation is caught in the middle.
        Until("a quiet moment", static () => Sight.Calm && !Sight.Round!.InAnimation);
        Hurry(400, static () => Sight.Front is TimeIsUpViewController);
        var window = See<TimeIsUpViewController>("time is up");
        Player.Click("more time", () => window.useButton!.SceneObject, static () => Sight.Front is null);
        Hurry(60, static () => Sight.Front is TimeIsUpViewController);
        // The window is fetched again, because the first one was closed by the click on more time.
        window = See<TimeIsUpViewController>("time is up again");
        Player.Click("the price of more", () => window.buyButton!.SceneObject, static () => Sight.Front is null);
    }
}

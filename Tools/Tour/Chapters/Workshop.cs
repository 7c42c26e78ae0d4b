/*
 * Follows the workshop over two starts of the game. On the first day searches bring a battery, a
 * tonic is made, hurried and taken, and light bulbs are begun and left unfinished when the window
 * closes. FetchTheRest relies on that work being done at the next start: it takes the bulbs and
 * uses one in a search. Enter, Turn and Click must come in this order, because a recipe is looked
 * for among the rows that the open window shows.
 */
using Engine;
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>A search brings what is missing. Work is begun, hurried and refused, goes on overnight, and what it has made serves in the next search.</summary>
internal sealed class Workshop : Chapter
{
    private const int MostSearches = 3;
    private const string Tonic = "Items.Weapon.Poison", Pepper = "Items.Weapon.Pepper", Bulbs = "Items.HOTools.LightBulb", Battery = "Items.Materials.Battery";

    internal override PreparedPlayer Who => new()
    {
        Level = 6, Coins = 500, Crystals = 20, Energy = 500,
        Items = { ["Items.Materials.Herbs"] = 4, ["Items.Materials.Vinegar"] = 1, ["Items.Materials.ClayJar"] = 1, ["Items.Materials.Hook"] = 3, ["Items.Materials.Chain"] = 2 },
    };

    internal override IReadOnlyList<Action> Days => [Play, FetchTheRest];

    private static LocationModel Attic => CurrentGameState.Instance.GetModel<LocationModel>("Locations.OldWard")!;

    protected override void Play()
    {
        CurrentGameState.Instance.GetModel<ItemModel>(Battery)!.GlobalHORewardProbability = 1;  // as a quest does that wants it found
        // The player starts without a battery, so at least one search is made. Rounds 0, 1 and 2
        // search; if the third has brought none either, the next round throws.
        for (var searches = 0; Held(Battery) == 0; searches++)
        {
            if (searches == MostSearches) throw new Stuck($"{searches} searches have brought no battery.");
            Visit.Enter(Attic);
            Visit.Win();
        }
        HearTheDiary();
        Enter();
        Turn(CraftView.FilterType.Keys);
        See("keys, one of them for coins, too");
        Turn(CraftView.FilterType.Weapons);
        // The arrow is looked for among all windows, not only the front one.
        Click("for what there is no material", "Items.Weapon.Garlic", static row => row.CraftButton!, static () => Sight.Windows.Any(static w => w is TutorialArrowWindow));
        See("what is missing");
        Click("to make a tonic", Tonic, static row => row.CraftButton!, static () => Bench.CraftInProgressCount == 1);
        Hurry(2);
        See("at work");
        // The tonic is still being made, so this click has to end in a message box and not in a
        // second piece of work.
        Click("a second thing", Pepper, static row => row.CraftButton!, static () => Sight.Front is MessageBoxViewController);
        See("both hands are busy");
        // Gives null while no message box is in front, rather than throwing as a cast would.
        Player.Press("its cross", static () => (Sight.Front as MessageBoxViewController)?.ButtonClose);
        Click("to hurry", Tonic, static row => row.SpeedUpButton!, static () => Bench.IsAnyDone);
        See("done");
        Click("to take it", Tonic, static row => row.TakeButton!, static () => !Bench.IsAnyDone);
        Until("the tonic in the bag", static () => Held(Tonic) == 2 && Sight.Calm);
        HearTheDiary();
        Enter();
        Turn(CraftView.FilterType.Other);
        // Left running on purpose: the second day begins with this work finished.
        Click("to make light bulbs", Bulbs, static row => row.CraftButton!, static () => Bench.CraftInProgressCount == 1);
        Press<CraftView>(nameof(CraftView.OnCloseButtonPressed));
    }

    private void FetchTheRest()
    {
        Player.Approach(MapCraftButton.Instance!.SceneObject);
        See("finished work is waiting");
        Enter();
        See("the next day");
        // Bulbs may already be in the bag, so the gain of two is measured against the count before
        // the taking.
        var before = Held(Bulbs);
        Click("to take the bulbs", Bulbs, static row => row.TakeButton!, static () => !Bench.IsAnyDone);
        Until("the bulbs in the bag", () => Held(Bulbs) == before + 2 && Sight.Calm);
        HearTheDiary();
        Visit.Enter(Attic);
        Visit.UseTool(Bulbs);
        See("the light of a bulb");
        Visit.Win();
    }

    /// <summary>Closes the diary if it opens, which it does when a daily task was done on the way.</summary>
    private void HearTheDiary()
    {
        // The diary need not come. If nothing is in front within the time given, Hurry returns
        // false and nothing is read.
        if (Hurry(6, static () => Sight.Front is not null)) Visit.Read();
    }

    private static int Held(string path) => PlayerController.Instance.CountOf(path);
    private static CraftController Bench => CraftController.Instance;

    private void Enter()
    {
        Player.Approach(MapCraftButton.Instance!.SceneObject);
        Player.Click("Nell's workshop", static () => MapCraftButton.Instance!.SceneObject, static () => Sight.Front is CraftView);
        Await<CraftView>();
    }

    private void Turn(CraftView.FilterType kind)
    {
        // The filter's numeric value serves as the index, so the toggles have to stand in the
        // order of the enum.
        var tab = Await<CraftView>().toggles[(int)kind];
        Player.Click($"the tab of {kind}", () => tab.SceneObject, () => tab.Value);
        Player.Wait(1);
    }

    /// <summary>
    /// Waits for a calm screen and a row whose Makes equals the result, and keeps that row for the
    /// click. The button is fetched from it only when the target is asked for, so the caller picks
    /// which of the row's buttons is meant.
    /// </summary>
    private void Click(string what, string result, Func<CraftRow, SceneComponent> button, Func<bool> done)
    {
        CraftRow? row = null;
        Until($"the recipe of {result}", () => Sight.Calm && (row = Sight.AllIn<CraftRow>(Await<CraftView>()).Find(shown => shown.Makes == result)) is not null);
        Player.Click(what, () => button(row!).SceneObject, done);
    }
}

using Engine;
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>Work is begun, hurried and refused, goes on overnight, and its results are fetched and used.</summary>
internal sealed class Workshop : Chapter
{
    private const string Tonic = "Items.Weapon.Poison", Pepper = "Items.Weapon.Pepper";

    internal override PreparedPlayer Who => new()
    {
        Level = 6, Coins = 500, Crystals = 20,
        Items = { ["Items.Materials.Herbs"] = 4, ["Items.Materials.Vinegar"] = 1, ["Items.Materials.ClayJar"] = 1, ["Items.Materials.Hook"] = 3, ["Items.Materials.Chain"] = 2 },
    };

    internal override IReadOnlyList<Action> Days => [Play, FetchTheRest];

    protected override void Play()
    {
        Enter();
        Turn(CraftView.FilterType.Keys);
        See("keys, one of them for coins, too");
        Turn(CraftView.FilterType.Weapons);
        Click("for what there is no material", "Items.Weapon.Garlic", static row => row.CraftButton!, static () => Sight.Windows.Any(static w => w is TutorialArrowWindow));
        See("what is missing");
        Click("to make a tonic", Tonic, static row => row.CraftButton!, static () => Bench.CraftInProgressCount == 1);
        Hurry(2);
        See("at work");
        Click("a second thing", Pepper, static row => row.CraftButton!, static () => Sight.Front is MessageBoxViewController);
        See("both hands are busy");
        Player.Press("its cross", static () => (Sight.Front as MessageBoxViewController)?.ButtonClose);
        Click("to hurry", Tonic, static row => row.SpeedUpButton!, static () => Bench.IsAnyDone);
        See("done");
        Click("to make pepper", Pepper, static row => row.CraftButton!, static () => Bench.CraftInProgressCount == 1);
        Click("to take it", Tonic, static row => row.TakeButton!, static () => !Bench.IsAnyDone);
        Until("the tonic in the bag", static () => PlayerController.Instance.CountOf(Tonic) == 2 && Sight.Calm);
    }

    private void FetchTheRest()
    {
        Player.Approach(MapCraftButton.Instance!.SceneObject);
        See("finished work is waiting");
        Enter();
        See("the next day");
        Click("to take the pepper", Pepper, static row => row.TakeButton!, static () => !Bench.IsAnyDone);
        Until("the pepper in the bag", static () => PlayerController.Instance.CountOf(Pepper) == 2 && Sight.Calm);
    }

    private static CraftController Bench => CraftController.Instance;

    private void Enter()
    {
        Player.Approach(MapCraftButton.Instance!.SceneObject);
        Player.Click("the Curiosity Shop", static () => MapCraftButton.Instance!.SceneObject, static () => Sight.Front is CraftView);
        Await<CraftView>();
    }

    private void Turn(CraftView.FilterType kind)
    {
        var tab = Await<CraftView>().toggles[(int)kind];
        Player.Click($"the tab of {kind}", () => tab.SceneObject, () => tab.Value);
        Player.Wait(1);
    }

    private void Click(string what, string result, Func<CraftRow, SceneComponent> button, Func<bool> done)
    {
        CraftRow? row = null;
        Until($"the recipe of {result}", () => Sight.Calm && (row = Sight.AllIn<CraftRow>(Await<CraftView>()).Find(shown => shown.Makes == result)) is not null);
        Player.Click(what, () => button(row!).SceneObject, done);
    }
}

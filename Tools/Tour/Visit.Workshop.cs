/*
 * Takes the first recipe from whatever state its bench is in to a collected result, with every
 * gain and cost entered in the ledger. Craft raises the level if need be, lets Provide fill up the
 * ingredients, then works the window by clicks. The steps follow the recipe's state, Ready,
 * InProgress, Done and back to Ready, and each click waits for the next one.
 */
using Engine;

namespace Tour;

/// <content>Nell's workshop.</content>
internal sealed partial class Visit
{
    /// <summary>Has the first recipe made and hurried, and takes the result. What an earlier day has left at the bench is finished first.</summary>
    internal void Craft()
    {
        if (!CraftController.IsCraftAvailable)
        {
            Afford(Ledger.Experience, Ledger.Owner.Settings!.GetXPForLevel(CraftController.RequiredPlayerLevel));
            // The new experience can bring up level windows; they are answered here, before the
            // town is clicked.
            Arrive();
        }
        var recipe = CraftController.Instance.GetCraftModels()[0];
        var data = CraftController.Instance.GetData(recipe.GetFullPath());
        // Work already begun needs no ingredients, so none are given.
        if (data.State == CraftData.StateType.Ready)
        {
            foreach (var needed in recipe.ItemsNeeded) Provide(needed);
            InstancesManager.PlayersManager.Save();
            ledger.Seal();
        }
        var workshop = MapCraftButton.Instance!.SceneObject;
        player.Approach(workshop);
        player.Click("Nell's workshop", () => workshop, static () => Sight.Front is CraftView);
        var window = player.Await<CraftView>();
        player.Click("the remedies", () => window.toggles[0].SceneObject, () => window.toggles[0].Value);
        if (data.State == CraftData.StateType.Ready)
        {
            Reached?.Invoke(Moment.Crafting);
            Deal("work at the bench", [.. recipe.ItemsNeeded.Select(static needed => (needed.ItemName, -needed.Count))], () => Do("to begin", static row => row.CraftButton!, CraftData.StateType.InProgress));
        }
        // Not an else: the state is read anew, so work begun just above is hurried too, while work
        // already Done skips both steps.
        if (data.State == CraftData.StateType.InProgress)
        {
            Afford(Ledger.Crystals, recipe.SpeedUpPrice);
            Deal("hurry", [(Ledger.Crystals, -recipe.SpeedUpPrice)], () => Do("to hurry", static row => row.SpeedUpButton!, CraftData.StateType.Done));
        }
        Reached?.Invoke(Moment.Crafted);
        // Entered before the click, so that the closing Arrive checks a ledger that already
        // expects it.
        ledger.Enter("what was made", (recipe.ItemReward.ItemName, recipe.ItemReward.Count));
        Do("to take it", static row => row.TakeButton!, CraftData.StateType.Ready);
        Arrive();

        // The row is looked up by what it makes inside the lambda, not once beforehand; without a
        // match there is null to click.
        void Do(string what, Func<CraftRow, SceneComponent> button, CraftData.StateType next) =>
            player.Click(what, () => Sight.AllIn<CraftRow>(window).Find(row => row.Makes == recipe.ItemReward.ItemName) is { } row ? button(row).SceneObject : null, () => data.State == next);
    }

    /// <summary>Gives the player what a recipe lacks, as a tour does with energy and levels, too: it does not search for hours.</summary>
    private void Provide(InventoryModel.Item needed)
    {
        // With 5 needed and 2 held, 3 are entered and added; an item not held counts as 0.
        var missing = needed.Count - Held(needed.ItemName);
        if (missing <= 0) return;
        ledger.Enter("the tour's own present", (needed.ItemName, missing));
        PlayerController.Instance.Inventory.AddInventoryItem(needed.ItemName, missing, fromShop: false);
    }
}

/*
 * Checks the panels that list required items. Show opens a message box, copies a panel template
 * into it, initialises the panel with the wanted items and a target model, and lets 40 steps pass
 * before the test looks. The target decides the extras: a monster brings an energy cost and a
 * limit on amounts, which the tests with another target or none do not see. Several tests compare
 * the label text, which reads held / needed.
 */
using Larkmoor.Economy;

namespace Larkmoor.Tests;

/// <summary>What places, monsters and exchanges ask for.</summary>
public sealed class RequirementTests : EconomyTest
{
    private const string Coins = "Items.Resources.Coins", Troll = "NPC.Troll";

    public RequirementTests() => Begin(("Items.Salt", """{ "$type": "Item", "Price": 45, "PriceResource": "Coins" }"""), (Coins, """{ "$type": "Item", "Type": 7 }"""), ("Settings.NPCGeneratorSettings", """{ "$type": "Walkers" }"""),
        (Troll, """{ "$type": "Character", "neededEnergyPortion": 0.1 }"""));

    private T Show<T>(string template, DataNode? target, params (string Path, int Count)[] needed) where T : ARequirementItemsPanel
    {
        var window = MessageBox.ShowMessageBox(null, "ID_Text_Yes")!;
        var panel = SceneObject.Copy(Assets.Load<SceneObject>($"GUI/Requirements/{template}")!, window.SceneObject).Get<T>()!;
        panel.Init(new RequirementItemsPanelProxy { Items = [.. needed.Select(static n => new InventoryModel.Item(n.Path, n.Count))], TargetModel = target, SourceController = window });
        Host.Step(40);
        return panel;
    }

    /// <summary>
    /// Follows the order of the panels, so a comparison also checks their sequence.
    /// </summary>
    private static string Texts(ARequirementItemsPanel panel) => string.Join(", ", panel.ItemPanels.Cast<NPCNeededItemPanel>().Select(static p => p.CountLabel!.Text));

    [Theory]
    [InlineData("Items.Rope", 7, 2, 5)]
    [InlineData("Items.Rope", 7, 7, 0)]
    [InlineData("Items.Rope", 7, 0, 7)]
    [InlineData(Coins, 150, 100, 50)]
    public void WhatIsNeededIsTaken(string path, int held, int needed, int left)
    {
        // One number fills both stores, and CountOf picks the one that belongs to the path: 7 - 2
        // leaves 5 ropes, 150 - 100 leaves 50 coins. Needing 0 takes nothing.
        Inventory.AddInventoryItem("Items.Rope", held, false);
        Player.Coins = held;
        var panel = Show<RequirementItemsPanel>("RequirementItems", null, (path, needed));
        Assert.True(panel.IsAllItemsAcquired());
        panel.ItemPanels[0].UseItem();
        Assert.Equal(left, PlayerController.Instance.CountOf(path));
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("0 / 1", false, "Rope")]
    [InlineData("0 / 1, 0 / 9", false, "Rope", "Lamp")]
    [InlineData("0 / 1, 0 / 9", false, "Rope", "Lamp", "Map")]
    public void TwoAreShownAtMost(string expected, bool enough, params string[] items)
    {
        // The amounts run 1, 9, 17, so the labels can be told apart. The third item, 17 maps, must
        // not appear. An empty list counts as fulfilled.
        var panel = Show<RequirementItemsPanel>("RequirementItems", null, [.. items.Select(static (name, i) => ($"Items.{name}", 1 + 8 * i))]);
        Assert.Equal((expected, enough, items.Length > 1), (Texts(panel), panel.IsAllItemsAcquired(), panel.separator.Exists));
        if (items.Length > 0) Assert.Equal(expected, Texts(Show<RequirementNPCWindowItemsPanel>("UnlockItems", null, [.. items.Select(static (name, i) => ($"Items.{name}", 1 + 8 * i))])));
    }

    [Fact]
    public void AnItemThatThereIsNotIsNeverEnough()
    {
        // 0 are needed and 0 are held, which would pass by number alone; the unknown path has to
        // fail it.
        var panel = Show<RequirementItemsPanel>("RequirementItems", null, ("Items.Gone", 0));
        Assert.Equal((false, false), (panel.IsAllItemsAcquired(), panel.ItemPanels[0].SceneObject.Active));
        Assert.Single(TakeErrors());
    }

    [Fact]
    public void OnlyAFightCostsEnergy()
    {
        var troll = Get<NPCModel>(Troll);
        var label = Show<RequirementItemsPanel>("RequirementItems", troll, ("Items.Rope", 1)).energyConsumption!.GetBelow<UILabel>()!;
        // The spaces keep a 10 from being found inside a 100.
        Assert.Contains($" {troll.NeededEnergy} ", label.Text);
        Assert.False(Show<RequirementItemsPanel>("RequirementItems", Get<ItemModel>("Items.Lamp"), ("Items.Rope", 1)).energyConsumption.Exists);
    }

    [Fact]
    public void AnAmuletMakesOnlyMonstersAskForLess()
    {
        // The limit of 2 cuts the troll's 5 ropes; without a monster the 5 stay.
        GlobalModifiers.MonsterMaxItemsAmount = 2;
        Assert.Equal("0 / 2", Texts(Show<RequirementNPCWindowItemsPanel>("UnlockItems", Get<NPCModel>(Troll), ("Items.Rope", 5))));
        Assert.Equal("0 / 5", Texts(Show<RequirementNPCWindowItemsPanel>("UnlockItems", null, ("Items.Rope", 5))));
    }

    /// <summary>Over the window that asks for it, which stays.</summary>
    [Theory]
    [InlineData("Items.Salt", true)]
    [InlineData("Items.Rope", false)]
    public void WhatOnlyTheShopHasIsFoundOnItsCard(string path, bool sold)
    {
        // Salt has a price in the design data above, so its card opens and the box from Show
        // remains the only one. For the rope a second box appears instead, which makes 2.
        var panel = (NPCNeededItemPanel)Show<RequirementItemsPanel>("RequirementItems", null, (path, 1)).ItemPanels[0];
        panel.OnFindButtonPressed();
        Host.Step(40);
        Assert.Equal((false, sold), (panel.LeadsToItem, InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().Any()));
        Assert.Equal(sold ? 1 : 2, InstancesManager.WindowsManager.VisibleViews.OfType<MessageBoxViewController>().Count());
    }

    [Fact]
    public void AFindEndsThePointing()
    {
        var panel = (NPCNeededItemPanel)Show<RequirementItemsPanel>("RequirementItems", null, ("Items.Rope", 1)).ItemPanels[0];
        panel.AnimateRequirementItem();
        Host.Step(40);
        Assert.Equal((true, 1), (panel.IsLaunchArrow, panel.Arrow!.Alpha));
        // Adding the rope has to end the pointing by itself: the arrow fades and returns to its
        // place, and the item's picture replaces the disabled one.
        Inventory.AddInventoryItem("Items.Rope", 1, false);
        Host.Step(40);
        Assert.Equal((false, 0, true, panel.LocalArrowPosition), (panel.IsLaunchArrow, panel.Arrow.Alpha, panel.IsEnough, panel.Arrow.Transform.LocalPosition));
        Assert.Equal((true, false), (panel.ItemSprite!.SceneObject.Active, panel.ItemSpriteDisable!.SceneObject.Active));
    }
}

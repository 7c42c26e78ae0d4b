/*
 * Counts duels won with lives to spare, monsters beaten and monsters called back. StepOf turns the
 * event's source into a step where one event is not simply one. OnWard closes the window and looks
 * for a suitable monster; the two fighting kinds show a message box when none can be shown, while
 * the summoning kind opens nothing.
 */
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.MiniGames;
using Larkmoor.Models;

namespace Larkmoor.DailyQuests;

/// <summary>Monsters beaten.</summary>
[TypeTag(nameof(KillMiniQuest))]
public sealed class KillMiniQuest : EventMiniQuest
{
    public override bool Available => PlayerController.Instance.PlayerInfo.SummoningEnabled;
    protected override GameController.EventType Event => GameController.EventType.MonsterKilled;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        // Takes the first living monster in the list.
        if (NPCGenerator.Instance.npcData.NPCList.Find(static monster => monster.IsAlive) is { } monster) MapController.Instance.ShowNPC(monster.NPCPath, "", -1);
        else NPCAbsenceMessageBox.ShowMessageBox(null, DataNode!);
    }
}

/// <summary>Lives left over in duels.</summary>
[TypeTag(nameof(SaveBattleLivesMiniQuest))]
public sealed class SaveBattleLivesMiniQuest : EventMiniQuest
{
    protected override GameController.EventType Event => GameController.EventType.BattleWon;
    protected override int StepOf(object? source) => (source as Vital)?.Value ?? 0;
    /// <summary>
    /// One duel can add several lives and carry the counter past the target, so equality would not
    /// do.
    /// </summary>
    protected override bool Reached() => Counter >= Target;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        // The monster is picked at random, and ShowNPC answers whether it could be shown.
        if (!MapController.Instance.ShowNPC(Randomizer.GetRandomElement(MapController.Instance.Monsters))) NPCAbsenceMessageBox.ShowMessageBox(null, DataNode!);
    }
}

/// <summary>Monsters called back, of one group or of all.</summary>
[TypeTag(nameof(SummonMonstersMiniQuest))]
public sealed class SummonMonstersMiniQuest : EventMiniQuest
{
    public string TargetMonsterGroup = "";

    /// <summary>
    /// At least one monster of the group must be in the player's history, or OnWard would have none
    /// to offer.
    /// </summary>
    public override bool Available => PlayerController.Instance.PlayerInfo.SummoningEnabled && Group.Exists(IsKnown);
    protected override GameController.EventType Event => GameController.EventType.MonsterSummoned;
    /// <summary>
    /// The group is the name of the monster's parent node; the name None lets every monster count.
    /// </summary>
    protected override int StepOf(object? source) =>
        source is NPCModel monster && (TargetMonsterGroup == InventoryModel.Item.None || monster.Parent?.Name == TargetMonsterGroup) ? 1 : 0;

    private List<NPCModel> Group => State.GetAllModelsInGroup<NPCModel>($"NPC.Enemies.{TargetMonsterGroup}");
    private static bool IsKnown(NPCModel monster) => GameController.Instance.QuestMonstersHistory.Contains(monster.GetFullPath());

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        // Picks only among known monsters.
        if (Randomizer.GetRandomElement(Group.FindAll(IsKnown)) is { } monster) MonsterSummonWindowStarter.ShowSummonWindow(null, monster);
    }
}

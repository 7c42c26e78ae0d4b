/*
 * Checks quest conditions about the story and the player: a finished chapter, the state of another
 * quest, or one of the player's numbers. Init works out the present state, and OnNotify brings it
 * up to date when a matching event arrives. The conditions on finished chapters and quests keep a
 * success once they have it. PlayerParameterCondition reads its number through Current and judges
 * it in Holds, each time anew.
 */
using Larkmoor.Economy;
using Larkmoor.Models;
using Newtonsoft.Json;
using static Larkmoor.Quests.QuestModel;
using ParameterType = Larkmoor.Models.PlayerInfoModel.ParameterType;

namespace Larkmoor.Quests;

/// <summary>Met when a whole chapter is closed.</summary>
[TypeTag(nameof(CompleteQuestChainCondition))]
[WrittenAs(@"(?<QuestsChainPath>[\w.]+)", "QuestsChains.Arrival")]
public sealed class CompleteQuestChainCondition : BasicQuestCondition, IModelLink
{
    [PathTo(typeof(QuestsChainModel))] public string QuestsChainPath = "";

    [JsonIgnore] public QuestsChainModel? QuestsChain;

    protected override IEnumerable<string> Words => [QuestsChainPath];
    public string GetLinkPath() => QuestsChainPath;
    /// <summary>
    /// A model of another type gives null, and Init then leaves Completed unchanged instead of
    /// asking the chapter.
    /// </summary>
    public void SetLinkedModel(DataNode? model) => QuestsChain = model as QuestsChainModel;
    public override string GetGUIType() => "CompleteQuestsChain";
    public override bool Init() => QuestsChain is null ? Completed : Completed = QuestsChain.IsCompleted();

    /// <summary>
    /// The |= keeps an earlier success: news of another chapter, or any other event, does not undo
    /// it.
    /// </summary>
    public override bool OnNotify(object? source, GameController.EventType etype) =>
        Completed |= etype == GameController.EventType.QuestChainCompleted && (source as QuestsChainModel)?.GetFullPath() == QuestsChainPath;
}

/// <summary>Holds while another quest is not finished. Like all gates it has no text, and is looked at when the game starts.</summary>
[TypeTag(nameof(BlockByQuestCondition))]
[WrittenAs(@"(?<QuestName>\w+)", "Gerald")]
public class BlockByQuestCondition : BasicQuestCondition
{
    public string QuestName = "";

    protected QuestData? Quest => GameController.Instance.GetQuest(QuestName);
    protected override IEnumerable<string> Words => [QuestName];
    /// <summary>
    /// A quest that cannot be found fails the pattern, so the condition does not hold; an unknown
    /// name is not treated as an unfinished quest.
    /// </summary>
    public override bool Init() => Completed = Quest is { IsCompleted: false };
}

/// <summary>Met when another quest is finished, or has run out.</summary>
[TypeTag(nameof(CompleteQuestCondition))]
[WrittenAs(@"(?<QuestName>\w+)", "Gerald")]
public sealed class CompleteQuestCondition : BlockByQuestCondition
{
    /// <summary>
    /// Asks for the opposite state, yet an unknown quest fails here as well, so this is not simply
    /// the negation of the inherited check.
    /// </summary>
    public override bool Init() => Completed = Quest is { IsCompleted: true };

    /// <summary>
    /// Compares the name in the event and does not look the quest up again; a success from Init or
    /// an earlier event stays.
    /// </summary>
    public override bool OnNotify(object? source, GameController.EventType etype) =>
        Completed |= etype == GameController.EventType.QuestCompleted && (source as QuestModel)?.Name == QuestName;
}

/// <summary>Compares one of the player's numbers.</summary>
[TypeTag(nameof(PlayerParameterCondition))]
[WrittenAs(@"(?<Parameter>\w+)(?: (?<Item>[\w.]+\.\w+))? (?<Value>-?\d+)", "Level 5")]
public sealed class PlayerParameterCondition : BasicQuestCondition
{
    public ParameterType Parameter;
    public int Value;

    /// <summary>Larger or smaller; without it, equal or not.</summary>
    public bool SignCompare = true;
    /// <summary>
    /// With these defaults the comparison is strict: for Value 5 the number has to be 6 or more.
    /// Equal lets 5 itself pass.
    /// </summary>
    public bool More = true, Equal;

    /// <summary>For the player's level: how much of the way to the next one has to be done, too.</summary>
    public float Share;

    /// <summary>The path of what is counted.</summary>
    public string Item = "";

    public override bool Init() => Completed = Holds(Current);
    protected override IEnumerable<string> Words => [Parameter.ToString(), Item];

    /// <summary>
    /// Finds and changed parameters lead to a new comparison; other events just return the last
    /// result.
    /// </summary>
    public override bool OnNotify(object? source, GameController.EventType etype) =>
        etype is GameController.EventType.ItemWasFound or GameController.EventType.PlayerParameterChanged ? Completed = Holds(Current) : Completed;

    private int Current
    {
        get
        {
            var player = PlayerController.Instance.PlayerInfo;
            // Share matters only while the level equals Value. With Value 5 and Share 0.5, an
            // exact level of 5.3 is reported as 4, and from 5.5 on as 5, which passes if Equal is
            // set. An item that the player does not own counts as 0. For a parameter not listed, a
            // larger-or-smaller comparison gets a number that fails it: for Value 5, 4 when more
            // is wanted and 6 when less is.
            return Parameter switch
            {
                ParameterType.XP => player.Experience,
                ParameterType.Level => player.Level - (player.Level == Value && Share > 0 && player.Settings!.GetExactLevel(player.Experience) < Value + Share ? 1 : 0),
                ParameterType.Energy => player.Energy,
                ParameterType.Crystals => player.Crystals,
                ParameterType.Coins => player.Coins,
                ParameterType.Coupons => player.Coupons,
                ParameterType.Rating => player.Rating,
                ParameterType.TotalRating => player.TotalRating,
                ParameterType.Item => PlayerController.Instance.Inventory.GetInventoryItem(Item)?.Count ?? 0,
                _ => SignCompare ? More ? Value - 1 : Value + 1 : Value,
            };
        }
    }

    /// <summary>
    /// &amp;&amp; binds before ||, so Equal only adds the limit itself to the larger or smaller
    /// side. Without SignCompare, Equal chooses between the two: for Value 5, true accepts 5 alone
    /// and false accepts everything else.
    /// </summary>
    private bool Holds(int value) => SignCompare ? More ? value > Value || Equal && value == Value : value < Value || Equal && value == Value : Equal == (value == Value);

    public override bool Simulate(SimulationContext context)
    {
        // Init compares again, so the simulation sees the player's present numbers and not the
        // result of the last event. A note is left only on failure.
        if (!Init()) context.Note($"Player parameter {Parameter}({Current}) does not meet requirements ({Value})");
        return Completed;
    }
}

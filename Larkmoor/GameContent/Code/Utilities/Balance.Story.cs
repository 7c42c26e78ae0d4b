/*
 * Turns the quests of a story into rounds for the simulated player and pays for them when they
 * close. Play asks NextOfTheStory for a task, counts its Rounds down after a win, and then calls
 * GoOnWithTheStory, which closes finished quests and opens those that waited for them. Rewards go
 * into the experience and tools that the class shares, so Play raises the level afterwards and
 * calls again until it stays the same.
 */
using Larkmoor.Models;
using Larkmoor.Quests;
using ParameterType = Larkmoor.Models.PlayerInfoModel.ParameterType;

namespace Larkmoor.Utilities;

/// <content>The quests of the diary, as somebody follows them.</content>
internal sealed partial class Balance
{
    /// <summary>Searches for a thing that turns up in the first or the second.</summary>
    private const float SearchesToAFind = 1.5f;

    /// <summary>What is left to be done: at a place until so many rounds are won or it has the stars, against a monster, or anywhere.</summary>
    private sealed class Task
    {
        /// <summary>
        /// With neither Place nor Monster, any won round that is not against a monster counts,
        /// whichever quest was followed.
        /// </summary>
        public LocationModel? Place;
        public NPCModel? Monster;
        /// <summary>
        /// Play takes one off for each won round that counts, so a fraction costs a whole round:
        /// 1.5 goes to 0.5, then to -0.5, and is done after two.
        /// </summary>
        public float Rounds;
        public int Stars;
    }

    private sealed class Quest(PrebuiltQuestData data, QuestModel? model)
    {
        public string Name => data.Name;
        public List<string> Parents => data.ParentsNames;
        public QuestModel? Model => model;

        /// <summary>Errands come and go, and nothing waits for them.</summary>
        public bool IsTold => data.Chain.Length > 0 && model is { Visible: true };
        /// <summary>
        /// Only a hidden quest waits for a level: a gate with value 5 and share 0.5 gives 5.5,
        /// which is held against the player's exact level.
        /// </summary>
        public float Level { get; } = model is { Visible: false } && model.CompleteConditions.OfType<PlayerParameterCondition>().FirstOrDefault(static gate => gate.Parameter == ParameterType.Level) is { } gate ? gate.Value + gate.Share : 0;
        public bool IsOpen, IsClosed;
        public List<Task> Tasks = [];

        /// <summary>How often it was followed this evening.</summary>
        public int Followed;
    }

    private readonly List<Quest> quests;

    private static List<Quest> Read(PrebuiltProgress? story, QuestsStorage? storage) =>
        story is null || storage is null ? [] : story.Quests.ConvertAll(data => new Quest(data, storage.GetQuest(data.Name, temporary: true)));

    /// <summary>Opens and closes what can be, and pays. Gives how many quests of the diary were closed.</summary>
    private int GoOnWithTheStory()
    {
        var closed = 0;
        var done = quests.Where(static quest => quest.IsClosed).Select(static quest => quest.Name).ToHashSet();
        // Closing a quest can free one earlier in the list, so passes repeat until one closes
        // nothing. If A stands before its parent B, the first pass closes B and the second opens
        // A.
        for (var goesOn = true; goesOn;)
        {
            goesOn = false;
            foreach (var quest in quests.Where(static quest => !quest.IsClosed))
            {
                if (!quest.IsOpen)
                {
                    if (!quest.Parents.TrueForAll(done.Contains)) continue;
                    quest.IsOpen = true;
                    // Tasks are made once, on opening, because their Rounds are counted down from
                    // then on; a quest that is not told gets none.
                    if (quest is { IsTold: true, Model: { } model }) quest.Tasks = [.. model.CompleteConditions.SelectMany(condition => TasksOf(model, condition))];
                }
                if (quest.Level > player.GetExactLevel((int)experience) || quest.IsTold && quest.Tasks.Exists(IsLeft) || quest.Model?.CompleteConditions.Exists(Waits) is true) continue;
                (quest.IsClosed, goesOn) = (true, true);
                done.Add(quest.Name);
                if (!quest.IsTold) continue;
                closed++;
                experience += quest.Model!.ExperienceReward;
                tools += quest.Model.ItemsReward.Sum(static item => item.Count * IsTool(ModelOf(item)));
                Spend(QuestMinutes);
            }
        }
        return closed;

        bool Waits(IQuestCondition condition) => condition switch
        {
            CompleteQuestCondition other => !done.Contains(other.QuestName),
            CompleteQuestChainCondition { QuestsChain: { } chapter } => !chapter.QuestsNames.TrueForAll(done.Contains),
            _ => false,
        };
    }

    /// <summary>
    /// A task with stars ignores Rounds and looks at the points its place has gathered, so searches
    /// made there for other quests help too. It needs a Place, as a null key throws.
    /// </summary>
    private bool IsLeft(Task task) => task.Stars > 0 ? rounds.GetCurrentSkillLevel(points.GetValueOrDefault(task.Place!)).Stars < task.Stars : task.Rounds > 0;

    /// <summary>The quest that was followed least this evening.</summary>
    private (Quest Quest, Task Task)? NextOfTheStory()
    {
        // The sort is stable, so quests followed equally often keep the story's order. One whose
        // tasks are done but which still waits for other quests is passed over.
        foreach (var quest in quests.Where(static quest => quest is { IsOpen: true, IsClosed: false, IsTold: true }).OrderBy(static quest => quest.Followed))
            if (quest.Tasks.Find(IsLeft) is { } task) return (quest, task);
        return null;
    }

    /// <summary>
    /// A condition without a case gives no task, so only the other gates in GoOnWithTheStory can
    /// still hold the quest back.
    /// </summary>
    private static IEnumerable<Task> TasksOf(QuestModel quest, IQuestCondition condition)
    {
        switch (condition)
        {
            case LocationSkillLevelCondition stars:
                yield return new() { Place = Model<LocationModel>(stars.LocationPath), Stars = stars.SkillLevel };
                break;
            case UnlockLocationCondition:
                yield return new() { Rounds = SearchesToAFind };
                break;
            case CompleteHOCondition wins:
                yield return new() { Place = Model<LocationModel>(wins.LocationPath), Rounds = wins.Count };
                break;
            case KillMonsterCondition hunt:
                yield return new() { Monster = hunt.Monster, Rounds = hunt.Count };
                break;
            case MiracleOfTheWorldBuildCondition wonder when Model<MiracleOfTheWorldModel>(wonder.MiraclePath) is { } model:
                // Two items from albums and one that is bought make 15 + 15 + 0 = 30 rounds; how
                // many of each are needed plays no part.
                yield return new() { Rounds = model.ItemsNeeded.Sum(RoundsFor) };
                break;
            case BuyItemCondition: break;
            case FindItemCondition { ItemToFind: var sought }:
                var hidden = quest.StartTasks.OfType<AddItemTask>().FirstOrDefault(task => task.InvItem.ItemName == sought.ItemName && CurrentGameState.Instance.GetModel(task.Destination) is LocationModel);
                // Three things that may fail to turn up take 3 * 1.5 = 4.5, thus five won rounds
                // there; with TriesPercentage at 1 or more they take three.
                if (hidden is not null) yield return new() { Place = Model<LocationModel>(hidden.Destination), Rounds = sought.Count * (hidden.InvItem.TriesPercentage >= 1 ? 1 : SearchesToAFind) };
                else if (!quest.StartTasks.OfType<AddMonsterTask>().Any()) yield return new() { Rounds = Math.Max(RoundsFor(sought), 1) };  // else it comes with the monster
                break;
        }
    }

    /// <summary>What a full album gives takes searches; all else is bought.</summary>
    private static float RoundsFor(InventoryModel.Item item) => CurrentGameState.Instance.GetAllModelsInGroup<CollectionModel>("Collections").Any(album => album.ItemReward.ItemName == item.ItemName) ? SearchesToAnAlbum : 0;

    private static ItemModel ModelOf(InventoryModel.Item item) => Model<ItemModel>(item.ItemName);
    /// <summary>
    /// A number rather than a bool, so that sums can multiply it by counts and chances.
    /// </summary>
    private static float IsTool(ItemModel item) => item.Type == ItemModel.ItemType.HOTool ? 1 : 0;

    /// <summary>The energy that an item gives when it is drunk.</summary>
    private static float Drunk(ItemModel item) => item is EnergyItemModel drink ? drink.Energy : 0;
}

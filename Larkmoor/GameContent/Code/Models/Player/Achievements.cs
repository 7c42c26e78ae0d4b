/*
 * Pairs the design of an achievement with the player's progress on it. GetData asks for the
 * progress object under AchieveDataPath, with MakeData as the factory, and points it back at these
 * settings, which its star checks need. The concrete classes differ in their Subject, which goes
 * into the localization IDs, and in the readable name they hand to GetDescription. That method
 * adds the value which the current star asks for. FindMistakes checks the design data, and a
 * derived class extends it by first passing on what the base found.
 */
using System.ComponentModel.DataAnnotations;
using Larkmoor.HiddenObject;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>
/// Both name and number matter: settings and progress are serialised with this type, and NameID
/// puts the member's name into the localization ID. Renaming a member therefore changes which texts
/// are looked up.
/// </summary>
public enum AchievementTypes
{
    None = 0, PlayerGetLevel = 1, EnergySpent = 2, LocationUnlocked = 3, LocationFailed = 4, LocationCompletedSceneModifier = 5, LocationCompletedGUIModifier = 6,
    LocationCompleted = 7, QuestCompleted = 8, MonsterKilled = 9, PlayerKilled = 10, ItemInGroupBought = 11, ItemInGroupCollected = 12, ItemInGroupUsed = 13,
    AmuletUsed = 14, CollectionCollected = 15,
}

/// <summary>The design of an achievement: what it counts, and the stars on the way.</summary>
[Shown]
public abstract class AchievementsSettingsBaseModel : DataNode
{
    [JsonProperty] public AchievementTypes Type;
    [JsonProperty] public string SpriteCollectionName = "GUI_Achievements", SpriteName = "";
    [JsonProperty] public List<AchieveStarSettingsItem> AchieveStars = [];
    [JsonProperty] public bool Incremental;

    /// <summary>Whether the achievement is in use; otherwise it neither counts nor gives stars.</summary>
    [JsonProperty] public bool Enabled = true;

    /// <summary>
    /// Looked up by name on each read and not kept here.
    /// </summary>
    public SpriteCollection? Atlas => DynamicResourcesManager.Instance.LoadCollectionByName(SpriteCollectionName);
    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    /// <summary>
    /// Collects the reward items of all stars, so a reward added to any star is among the node's
    /// links without further code.
    /// </summary>
    public override IReadOnlyList<IModelLink> GetLinks() => [.. AchieveStars.SelectMany(static star => star.ItemsReward)];

    /// <summary>What it counts in particular; empty where there is nothing to choose.</summary>
    protected virtual string Subject => "";

    /// <summary>
    /// Type AmuletUsed without a Subject gives "ID_Text_Achievements.AmuletUsed"; with one, a dot
    /// and the Subject follow. DescriptionID builds on the result, so overriding this moves both
    /// texts.
    /// </summary>
    public virtual string NameID => Subject == "" ? $"ID_Text_Achievements.{Type}" : $"ID_Text_Achievements.{Type}.{Subject}";
    public virtual string DescriptionID => $"{NameID}.Description";
    public abstract AchieveBaseData MakeData(AchievementTypes type);
    public virtual string GetAchieveDescription() => GetDescription();

    /// <summary>The player's progress.</summary>
    public AchieveBaseData GetData()
    {
        // The progress class is chosen by MakeData from Type, so Type decides whether the value is
        // counted up or read from the player.
        var data = GetSafeDynamicModelData(AchieveBaseData.AchieveDataPath, () => MakeData(Type))!;
        // Settings is left out of the JSON, so progress that was loaded comes without it. While it
        // is null, the progress object sees no stars, AddValue counts nothing and no star is
        // announced.
        data.Settings ??= this;
        return data;
    }

    /// <summary>The description with what the current star asks for, then the given words.</summary>
    public string GetDescription(params object[] parameters)
    {
        // Star equals the number of stars once all rewards are taken, so it is held to the last
        // index: with three stars and Star 3, the text shows the value of star 2. The list must
        // not be empty, as Math.Clamp throws when the upper bound is below the lower one.
        var star = AchieveStars[Math.Clamp(GetData().Star, 0, AchieveStars.Count - 1)];
        return LocalizationManager.Fill(DescriptionID, [star.AchieveValue, .. parameters]);
    }

    /// <summary>
    /// An iterator: the checks run only as the caller enumerates, and one pass can give several
    /// mistakes. Each pair holds the field concerned, or "" for the achievement as a whole, and a
    /// message.
    /// </summary>
    public override IEnumerable<(string, string)> FindMistakes()
    {
        if (Type == AchievementTypes.None) yield return (nameof(Type), $"{Name} counts nothing");
        if (AchieveStars.Count == 0) yield return ("", $"{Name} has no stars");
        // Starts at 1 because each star is compared with the one before it. Equal values count as
        // a mistake too: 10, 20, 20 reports AchieveStars[2].
        for (var i = 1; i < AchieveStars.Count; i++)
            if (AchieveStars[i].AchieveValue <= AchieveStars[i - 1].AchieveValue)
                yield return ($"{nameof(AchieveStars)}[{i}]", $"each star asks for more than the one before: {AchieveStars[i].AchieveValue} follows {AchieveStars[i - 1].AchieveValue}");
    }

    public sealed class AchieveStarSettingsItem : ICloneable
    {
        /// <summary>
        /// AchieveValue is a total and not a step from the star before: progress compares the whole
        /// value with it, so stars of 10 and 25 are done at 10 and 25.
        /// </summary>
        [Range(1, int.MaxValue)] public int AchieveValue;
        public List<InventoryModel.Item> ItemsReward = [];
        public string ID = "";

        /// <summary>
        /// Builds the copy field by field, so a field added to this class must be added here or
        /// clones lose it.
        /// </summary>
        public object Clone() => new AchieveStarSettingsItem { AchieveValue = AchieveValue, ItemsReward = Extensions.CloneList(ItemsReward), ID = ID };
    }
}

[TypeTag("Achievement")]
public class AchievementsSettingsCounterModel : AchievementsSettingsBaseModel
{
    public override AchieveBaseData MakeData(AchievementTypes type)
    {
        // Level and energy spent are read from the player whenever the value is asked for. The
        // other types have no such source and need a counter that is raised through AddValue.
        AchieveBaseData data = Type switch
        {
            AchievementTypes.PlayerGetLevel => new AchievePlayerLevelData(),
            AchievementTypes.EnergySpent => new AchieveEnergySpentData(),
            _ => new AchieveCounterData(),
        };
        // The switch goes by the Type field, while the label comes from the parameter; GetData
        // passes Type, which keeps the two equal.
        data.Type = type;
        return data;
    }

    /// <summary>
    /// Turns a model's path into its text ID: "Items.Weapon.Poison" asks for
    /// "ID_Text_Items.Weapon.Poison".
    /// </summary>
    protected static string NameOf(string path) => LocalizationManager.GetLocalizedString($"ID_Text_{path}", true);
}

/// <summary>Counts uses of one amulet.</summary>
[TypeTag("AmuletAchievement")]
public sealed class AchievementsSettingsAmuletCounterModel : AchievementsSettingsCounterModel
{
    [JsonProperty, PathTo(typeof(AmuletItemModel))] public string AmuletType = "";

    protected override string Subject => AmuletType;
    public override string GetAchieveDescription() => GetDescription(NameOf(AmuletType));
}

/// <summary>Counts items of one group, as "Weapon" in "Items.Weapon.Poison".</summary>
[TypeTag("ItemAchievement")]
public sealed class AchievementsSettingsItemGroupCounterModel : AchievementsSettingsCounterModel
{
    private const string Items = "Items.";

    [JsonProperty] public string ItemGroup = "";

    protected override string Subject => ItemGroup;
    public override string GetAchieveDescription() => GetDescription(ItemGroup);

    public static string? GetItemGroupFromFullPath(DataNode? item) => item is null ? null : GetItemGroupFromFullPath(item.GetFullPath());
    /// <summary>
    /// "Items.Weapon.Poison" splits into three parts and gives "Weapon"; a path outside "Items."
    /// gives null. The prefix ends in a dot, so a second part exists after the check and the index
    /// cannot fail.
    /// </summary>
    public static string? GetItemGroupFromFullPath(string itemFullPath) => itemFullPath.StartsWith(Items, StringComparison.Ordinal) ? itemFullPath.Split('.')[1] : null;

    public override IEnumerable<(string, string)> FindMistakes()
    {
        foreach (var mistake in base.FindMistakes()) yield return mistake;
        // Needs the node to be in a tree: without a root the search gives null as well, and the
        // group is reported as missing.
        if (GetRoot()?.Find(Items + ItemGroup) is null) yield return (nameof(ItemGroup), $"there is no group {Items}{ItemGroup}");
    }
}

/// <summary>Counts rounds in one place.</summary>
[TypeTag("PlaceAchievement")]
public sealed class AchievementsSettingsLocationCounterModel : AchievementsSettingsCounterModel
{
    [JsonProperty, PathTo(typeof(LocationModel))] public string Location = "";

    protected override string Subject => Location;
    public override string GetAchieveDescription() => GetDescription(NameOf(Location));
}

/// <summary>Counts rounds whose list was shown in one way.</summary>
[TypeTag("ListAchievement")]
public sealed class AchievementsSettingsLocationGUIModifierModel : AchievementsSettingsCounterModel
{
    [JsonProperty] public SceneAndGUIModifier.GUIModifier Modifier = SceneAndGUIModifier.GUIModifier.PictureMode;

    /// <summary>
    /// The enum member's name becomes part of the text IDs, so renaming a modifier needs its
    /// localization entries renamed too.
    /// </summary>
    protected override string Subject => Modifier.ToString();
    public override string GetAchieveDescription() => GetDescription(Modifier);
}

/// <summary>Counts rounds whose scene was changed in one way.</summary>
[TypeTag("SceneAchievement")]
public sealed class AchievementsSettingsLocationSceneModifierModel : AchievementsSettingsCounterModel
{
    [JsonProperty] public SceneAndGUIModifier.SceneModifier Modifier = SceneAndGUIModifier.SceneModifier.HOClassicGame;

    protected override string Subject => Modifier.ToString();
    public override string GetAchieveDescription() => GetDescription(Modifier);
}

/// <summary>Counts fights with one monster.</summary>
[TypeTag("MonsterAchievement")]
public sealed class AchievementsSettingsNPCCounterModel : AchievementsSettingsCounterModel
{
    [JsonProperty, PathTo(typeof(NPCModel))] public string NPCType = "";

    protected override string Subject => NPCType;
    /// <summary>
    /// Unlike NameOf, this takes the text ID from the monster's own model and not from its path, so
    /// the model has to be found first.
    /// </summary>
    public override string GetAchieveDescription() =>
        GetDescription(LocalizationManager.GetLocalizedString(CurrentGameState.Instance.GetModel(NPCType)?.GetDefaultLocalizationID() ?? "", true));
}

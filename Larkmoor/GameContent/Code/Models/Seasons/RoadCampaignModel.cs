using System.ComponentModel.DataAnnotations;
using Larkmoor.BackEnd;
using Larkmoor.Events;
using Larkmoor.Quests;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>A season with a road of locations and monsters, played one after the other with a reward at each step.</summary>
[Shown]
[TypeTag("RoadCampaign")]
public class RoadCampaignModel() : DataNode("RoadCampaignModel")
{
    [JsonProperty, Range(1, int.MaxValue)] public int MinLevel = 3;

    /// <summary>The item that each try on the road costs.</summary>
    [JsonProperty] public InventoryModel.Item HeartItem = new();

    /// <summary>Lives at the start.</summary>
    [JsonProperty] public int StartingItemCount = 3;

    /// <summary>The steps in their order.</summary>
    [JsonProperty] public List<RoadLocationSettings> RoadLocationSettings = [];
    [JsonProperty] public DateTimeIntervals DateTimeIntervals = new();
    [JsonProperty] public string AnalyticsPrefix = "HW";
    [JsonProperty, TextId] public string QuestEndString = "ID_Text_Halloween_QuestEndName";
    [JsonProperty] public string StartWindowGroup = "Halloween", StartWindowName = "HalloweenStartWindow";

    /// <summary>The reminder in <see cref="PushSettingsModel"/>.</summary>
    [JsonProperty] public string PushID = "";
    [JsonProperty] public string ScenePrefabName = "HalloweenCampaignScene_Prefab";
    [JsonProperty, TextId] public string ReturnToMapID = "ID_Text_Halloween_ReturnToHalloween";
    [JsonProperty] public string PadSpriteCollectionName = "", PadSpriteName = "";

    private RoadSettingsData? roadSettingsData;

    public RoadSettingsData RoadSettingsData =>
        roadSettingsData ??= GetSafeDynamicModelData(CampaignModelData.DataTypeName(this), static () => new RoadSettingsData())!;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => [HeartItem, .. RoadLocationSettings.Select(static s => s.Reward)];

    public override IEnumerable<(string, string)> FindMistakes()
    {
        foreach (var (i, step) in RoadLocationSettings.Index())
        {
            var isMonster = step.Type == Larkmoor.Models.RoadLocationSettings.GameType.Monster;
            var path = isMonster ? step.MonsterPath : step.Task.LocationPath;
            var level = isMonster ? CurrentGameState.Instance.GetModel<NPCModel>(path)?.NeededLevel : CurrentGameState.Instance.GetModel<LocationModel>(path)?.neededLevel;
            if (path.Length == 0) yield return ($"{nameof(RoadLocationSettings)}[{i}]", $"which {step.Type} is it?");
            else if (level > MinLevel) yield return ($"{nameof(RoadLocationSettings)}[{i}]", $"{path} opens at level {level}, the road at {MinLevel}");
        }
    }

    public virtual ResourceAnalytics.ItemType RewardType => ResourceAnalytics.ItemType.RoadReward;
    public SpriteCollection? PadSpriteCollection => DynamicResourcesManager.Instance.LoadCollectionByName(PadSpriteCollectionName);
    public SpriteCollection? PadAtlas => PadSpriteCollection;
}

/// <summary>How far the player has come on a road.</summary>
[TypeTag("RoadCampaignData")]
public sealed class RoadSettingsData
{
    public bool IsActive;

    /// <summary>Steps done.</summary>
    public int Level;
    public bool IsVip, IsVipCollected;

    /// <summary>The last step's reward is still to be given.</summary>
    public bool LastGameWasWin;
}

/// <summary>A step of a road.</summary>
public sealed class RoadLocationSettings
{
    public enum GameType { Location = 0, Monster = 1 }

    public GameType Type;
    public InventoryModel.Item Reward = new();

    /// <summary>What a step of a location plays.</summary>
    public SetHOModeTask Task = new();
    [PathTo(typeof(NPCModel))] public string MonsterPath = "";

    /// <summary>The reward is for holders of the road's pass.</summary>
    public bool IsVip;

    /// <summary>Any other reward is taken as soon as it is seen.</summary>
    public bool AutoReward;
}

using System.Globalization;
using Larkmoor.HiddenObjectUI;
using Newtonsoft.Json;

namespace Larkmoor.MiniGames.Pairs;

/// <summary>The jumble stall: a rug, and what may lie on it.</summary>
public sealed class PairsGameActivator : MiniGameActivator<PairsGame>
{
    /// <summary>The part of the rug that pictures keep to.</summary>
    public float MinX, MaxX, MinY, MaxY;
    public List<SetAlias> sets = [];
    public SceneObject? itemPrefab, background;

    /// <summary>Holds the pictures.</summary>
    public Transform? heap;

    public PolygonsController PolygonsController => heap!.SceneObject.Get<PolygonsController>()!;
    public InputSink BackgroundInputSink => background!.AddInputSinkIfNeeded();

    /// <summary>Where a picture may lie without reaching beyond the rug, turned as it is.</summary>
    public (Vector2 Min, Vector2 Max) RoomFor(MeshColliderToPolygonsAdapter shape)
    {
        var reach = shape.GetLocalBounds();
        return (new Vector2(MinX, MinY) - reach.Min.ToVector2(), new Vector2(MaxX, MaxY) - reach.Max.ToVector2());
    }

    protected override void CreateGame()
    {
        PairsGameController.Instance!.InitGameActivator(this);
        game = new PairsGame(this);
    }

    /// <summary>Pictures that go well together.</summary>
    public sealed class SetAlias
    {
        public PairsLevelSettings.SetType SetNum = PairsLevelSettings.SetType.First;

        /// <summary>Their sprites; there are two of each.</summary>
        public string Names = "";

        public string[] Pictures => Names.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
    }
}

/// <summary>On the plate above the rug: how many pairs were found.</summary>
public sealed class PairsCountView : MonoBehaviourEx
{
    public SceneText? label;

    private int prevCount = -1, maxCount;

    protected override void WhenStarted() => maxCount = PairsGameController.Instance?.Settings?.CurrentLevelSettings.PairsCount ?? 0;

    protected override void EachFrame()
    {
        if (PairsGameController.Instance?.Info.ItemsCount is not { } count || count == prevCount) return;
        prevCount = count;
        label!.Text = string.Create(CultureInfo.InvariantCulture, $"{LocalizationManager.GetLocalizedString("ID_Text_FoundPairsCount", true)} {count}/{maxCount}");
    }
}

[TypeTag("Pairs")]
public sealed class PairsGameSettings() : MiniGameSettings("PairsSettings")
{
    public const string Path = "Settings.PairsSettings";

    [JsonProperty] public List<PairsLevelSettings> Settings = [];
    [JsonProperty("scorePerPair")] public int ScorePerPair;
    [JsonProperty("bonusTime")] public float BonusTime;

    /// <summary>A picture counts as covered when another lies on so much of it.</summary>
    [JsonProperty("overlapPercent")] public float OverlapPercent = 0.3f;

    public PairsLevelSettings CurrentLevelSettings => ForStars(Settings);
}

/// <summary>What lies on the rug, and how many pairs win.</summary>
public abstract class PairsLevelSettings
{
    public enum SetType { Random = 0, First = 1, Second = 2, Third = 3, Fourth = 4, Fifth = 5 }

    public int PairsCount = 10;
}

[TypeTag("PairsOfSet")]
public sealed class StrictPairsLevelSettings : PairsLevelSettings
{
    public SetType Set = SetType.First;
}

[TypeTag("PairsOfAnySet")]
public sealed class RandomPairsLevelSettings : PairsLevelSettings;

[TypeTag("PairsOfTwoSets")]
public sealed class MixedPairsLevelSettings : PairsLevelSettings
{
    public SetType Set1 = SetType.First, Set2 = SetType.Second;

    /// <summary>The share that is taken of the first; of the second it is the rest.</summary>
    public float MixValue = 0.5f;
}

[TypeTag("PairsRound")]
public sealed class PairsGameInfo : MiniGameInfo;

public sealed class PairsGameController : MiniGameController<PairsGame, PairsGameInfo, PairsGameSettings, PairsGameActivator, PairsGameController>
{
    public override MiniGameType MiniGameType => MiniGameType.Pairs;
    public override string SettingsPath => PairsGameSettings.Path;
}

public sealed class PairsGameScoreLayer : MiniGameScoreLayer
{
    public PairsGameScoreLayer(PairsGame game)
    {
        var settings = PairsGameController.Instance!.Settings!;
        game.OnMatch += () => AddScore(settings.ScorePerPair, settings.BonusTime);
    }
}

/// <summary>Takes a pair out of the heap.</summary>
public sealed class PairsHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.PairsTools.PairsHint";

    public override void StartHint(Action finish)
    {
        ((PairsGame)hintManager!.Game).OnPairsHint();
        finish();
    }

    public override void FinishHint() { }
    public override void Dispose() { }
}

/*
 * Describes one tutorial step, with its pointer, its message and the steps after it, and keeps the
 * player's progress apart from that design. Deserialized turns the names in Children into links,
 * GetLinks offers these for resolving, and FindMistakes reports those that found no stage.
 * Progress goes through IsComplete into TutorialStageData.
 */
using Larkmoor.Tutorials;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>A step in which a tutorial points at something.</summary>
[TypeTag("TutorialStage")]
public sealed class TutorialStageModel() : DataNode("TutorialStage")
{
    [JsonProperty] public bool UseArrow;
    [JsonProperty] public TutorialArrow.TypeOfDirection Direction = TutorialArrow.TypeOfDirection.ToBottom;

    /// <summary>Everything else can be touched, too.</summary>
    [JsonProperty] public bool NonBlocking;
    [JsonProperty] public bool UseDarkHole = true;
    [JsonProperty] public float HoleSizeCoeff = 1.4f;
    [JsonProperty] public bool UseMessageWindow;
    [JsonProperty] public string MessageWindow = "";
    [JsonProperty, TextId] public string MessageID = "";
    /// <summary>
    /// Part of the design and returned by Upgrade; the player's own progress is IsComplete.
    /// </summary>
    [JsonProperty] private bool Complete = false;

    /// <summary>The names of the stages that follow.</summary>
    [JsonProperty] public List<string> Children = [];

    /// <summary>
    /// Empty until Deserialized fills it; later changes to Children do not show here.
    /// </summary>
    public List<SimpleModelLink<TutorialStageModel>> ChildrenModels { get; private set; } = [];

    public TutorialStageData Data => GetSafeDynamicModelData(TutorialStageData.DataTypeName, static () => new TutorialStageData())!;
    public bool IsComplete { get => Data.Completed; set => Data.Completed = value; }
    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => ChildrenModels;

    protected override void Deserialized()
    {
        // Makes one link per name, in the same order: "Intro" becomes "Tutorials.Intro".
        ChildrenModels = Children.ConvertAll(static name => SimpleModelLinkCache.Create<TutorialStageModel>(PathOf(name)));
        base.Deserialized();
    }

    /// <summary>
    /// Means something only after the links were resolved, since a link without a model counts as a
    /// mistake.
    /// </summary>
    public override IEnumerable<(string, string)> FindMistakes() => ChildrenModels.FindAll(static child => child.Model is null).Select(static child => (nameof(Children), $"there is no stage '{child.Path}'"));

    public static string PathOf(string name) => $"Tutorials.{name}";

    /// <summary>Whether the design counts it as done.</summary>
    public bool Upgrade() => Complete;
}

[TypeTag("TutorialStageData")]
public sealed class TutorialStageData
{
    public const string DataTypeName = "Data";

    public bool Completed;
}

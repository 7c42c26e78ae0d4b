using Larkmoor.State;
using Newtonsoft.Json;

[assembly: TypeTag("Crafts", typeof(Dictionary<string, Larkmoor.Economy.CraftData>))]

namespace Larkmoor.Economy;

/// <summary>How far a recipe is. Only what runs or waits to be taken is saved.</summary>
[TypeTag("Craft"), JsonObject(MemberSerialization.OptIn)]
public sealed class CraftData : ICloneable
{
    /// <summary>Ready to begin; its timer runs; the result waits.</summary>
    public enum StateType { Unknown = 0, Ready = 1, InProgress = 2, Done = 3 }

    [JsonProperty] private readonly string path = "";
    [JsonProperty] private StateType state;

    public event Action<CraftData>? OnStateChanged;

    public CraftData() { }
    public CraftData(string itemPath, StateType curState = StateType.Ready) => (path, state) = (itemPath, curState);

    /// <summary>The recipe's.</summary>
    public string Path => path;

    public StateType State
    {
        get => state;
        set
        {
            if (state == value) return;
            state = value;
            OnStateChanged?.Invoke(this);
        }
    }

    public object Clone() => new CraftData(path, state);
}

using Larkmoor.HiddenObject;
using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>Makes a location play its next rounds in a mode; an empty one leaves the choice to the location.</summary>
public sealed class SetHOModeTask
{
    [PathTo(typeof(LocationModel))] public string LocationPath = "";
    public SceneAndGUIModifier HOMode = new();

    /// <summary>In won rounds.</summary>
    public int ModeLifeTime = 1;
    public int InActiveObjectsInScene = -1;
}

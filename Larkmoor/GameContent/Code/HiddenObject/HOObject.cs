#pragma warning disable CS0067 // raised once the rules of a round are in
namespace Larkmoor;

/// <summary>A thing that a round asks for.</summary>
public sealed class HOObject : MonoBehaviourEx, IDisposable
{
    public event Action<HOObject>? ObjectStartAction, ObjectEndAction;

    /// <summary>The picture that plays.</summary>
    public HOVisualObject? VisualObject;

    /// <summary>The pictures it can show, each in a place of its own.</summary>
    public List<HOVisualObject> VisualObjects = [];
    public HOGroup? Group;

    public string LocalizationName => "";

    /// <summary>The camera that shows it; none while it is out of all views.</summary>
    public Camera? SuitableCamera => SceneObject.GetCameraThatContainsObject();

    /// <summary>From now on it can be found.</summary>
    public void ConnectInputSink() { }
    public void DisconnectInputSink() { }

    /// <summary>Found by a tool instead of a tap.</summary>
    public void ForcedStart() { }
    public void Dispose() { }
}

/// <summary>What a find shows: a burst, a leap forward.</summary>
public abstract class HOVisualObjectEffect : MonoBehaviourEx
{
    private HOObject? myHOObject;

    /// <summary>The object that the picture belongs to: one or two levels above.</summary>
    public HOObject? MyHOObject
    {
        get
        {
            if (!myHOObject.Exists) myHOObject = Transform.Parent?.SceneObject.Get<HOObject>() ?? Transform.Parent?.Parent?.SceneObject.Get<HOObject>();
            return myHOObject;
        }
    }

    /// <summary>An object of its own, for pictures that are sought in pairs.</summary>
    public void CreateMyHOObject() { }
}

/// <summary>One of the pictures that an object can show.</summary>
public class HOVisualObject : HOVisualObjectEffect, IDisposable
{
    public event Action<HOVisualObject>? VisualObjectStartAction, VisualObjectEndAction;

    /// <summary>On its way from the tap to the list.</summary>
    public bool ObjectInPickUpProcess { get; set; }

    public void ClearCollider() { }
    public virtual void Dispose() => ObjectInPickUpProcess = false;
}

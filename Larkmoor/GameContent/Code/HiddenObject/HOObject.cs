namespace Larkmoor;

/// <summary>A thing that a round asks for.</summary>
public sealed class HOObject : MonoBehaviourEx
{
    /// <summary>The camera that shows it; none while it is out of all views.</summary>
    public Camera? SuitableCamera => SceneObject.GetCameraThatContainsObject();
}

/// <summary>One of the pictures that an object can show.</summary>
public sealed class HOVisualObject : MonoBehaviourEx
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
}

using System.Numerics;

namespace Engine;

/// <summary>A finger or mouse button at work on the interface. Positions and ways are screen pixels.</summary>
public sealed class PointerTouch
{
    public const int LeftButton = -1, RightButton = -2, MiddleButton = -3, None = -100;

    internal PointerTouch(int id) => Id = id;

    /// <summary>Fingers count from 0.</summary>
    public int Id { get; }
    public Vector2 Position { get; internal set; }

    /// <summary>The way since the frame before.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>The way since the press.</summary>
    public Vector2 TotalDelta { get; internal set; }

    /// <summary>What was pressed and will get the release.</summary>
    public SceneObject? PressedObject { get => field.Exists ? field : null; internal set; }

    /// <summary>Falls when the pointer has moved too far; whoever lowers it earlier prevents the click.</summary>
    public bool MayClick { get; set; }

    /// <summary>A finger or the left mouse button: the ones that controls answer to.</summary>
    public bool IsMain => Id >= LeftButton;

    internal Camera? Camera;
    internal bool Down, Dragging;

    /// <summary>What may be clicked twice; none once it was.</summary>
    internal SceneObject? LastClicked;
    internal SceneObject? LastTarget;
    internal Vector2 LastClickPlace;
    internal float LastClickTime;
}

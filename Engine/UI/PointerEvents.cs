using System.Numerics;

namespace Engine;

// Components of the interface object that a pointer meets receive what they implement.

public interface IPressed { void OnPress(bool pressed); }

public interface IClicked { void OnClick(); }

/// <summary>Comes after the second click.</summary>
public interface IDoubleClicked { void OnDoubleClick(); }

/// <summary>The way of the pointer since the frame before, in screen pixels.</summary>
public interface IDragged { void OnDrag(Vector2 delta); }

public interface IDragEnds
{
    void OnDragStart();
    void OnDragEnd();
}

/// <summary>The object pressed last is the selected one.</summary>
public interface ISelected { void OnSelect(bool selected); }

/// <summary>Keys that go down, or repeat, while the object is selected.</summary>
public interface IKeyed { void OnKey(KeyCode key); }

public interface IHovered { void OnHover(bool over); }

/// <summary>Text typed while the object is selected; it comes before the keys of the same frame.</summary>
internal interface ITyped
{
    /// <summary>Where the text is written, in pixels of the screen.</summary>
    RectInt Field { get; }
    void OnTyped(string text);
}

/// <summary>The press was taken away and its release will never come.</summary>
public interface IPressLost { void OnPressLost(); }

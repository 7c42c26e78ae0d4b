using System.Numerics;

namespace Engine;

/// <summary>The mouse of a headless game. Positions are screen pixels from the lower left; what is set here counts from the next frame.</summary>
public sealed class FakePointer
{
    private readonly Host host;
    private readonly bool[] buttons = new bool[3];
    private float wheel;
    private bool left;

    internal FakePointer(Host host) => this.host = host;

    public Vector2 Position { get; private set; }

    /// <summary>A game for fingers only has none.</summary>
    public bool Present { get; set; } = true;

    public void MoveTo(Vector2 position) => Position = position;
    public void Down(MouseButton button = MouseButton.Left) => buttons[(int)button] = true;
    public void Up(MouseButton button = MouseButton.Left) => buttons[(int)button] = false;

    /// <summary>Leaves the window with the buttons held down, as Alt+Tab does.</summary>
    public void Leave()
    {
        Array.Clear(buttons);
        left = true;
    }

    /// <summary>Turns the wheel for one frame; positive is away from the player.</summary>
    public void Wheel(float notches) => wheel += notches;

    /// <summary>A whole click: it takes two frames.</summary>
    public void Click(Vector2 position, MouseButton button = MouseButton.Left)
    {
        MoveTo(position);
        Down(button);
        host.Step();
        Up(button);
        host.Step();
    }

    /// <summary>Presses, moves evenly in a number of frames, and releases in the frame after the last move.</summary>
    public void Drag(Vector2 from, Vector2 to, int frames = 10)
    {
        MoveTo(from);
        Down();
        host.Step();
        for (var i = 1; i <= frames; i++)
        {
            MoveTo(Vector2.Lerp(from, to, (float)i / frames));
            host.Step();
        }
        Up();
        host.Step();
    }

    internal void Tell(InputSnapshot into)
    {
        into.HasMouse = Present;
        into.MousePosition = Position;
        into.Wheel = wheel;
        into.LetGo |= left;
        (wheel, left) = (0, false);
        buttons.CopyTo(into.Buttons, 0);
    }
}

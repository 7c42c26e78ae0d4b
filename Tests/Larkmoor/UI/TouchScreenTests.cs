/*
 * Feeds SDL events through DesktopInput into the game and checks the clicks, drags and zoom that
 * come out. The constructor starts SDL on its dummy driver and replaces the headless window's
 * Input, so that a poll empties SDL's queue into DesktopInput and deals the result out. Touch,
 * Click and Move push events onto that queue, where they wait until Host.Step runs. Positions are
 * given with y upwards and turned over for SDL, which counts from the top.
 */
using SDL;
using static SDL.SDL3;

namespace Larkmoor.Tests.UI;

/// <summary>Fingers and clicks as the window's library tells of them, without a window.</summary>
public sealed unsafe class TouchScreenTests : ZoomTest
{
    public TouchScreenTests()
    {
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy"u8);
        Assert.True(SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO));
        // SDL's queue belongs to the whole process, so events left from start-up or an earlier
        // test must go first.
        SDL_FlushEvents(SDL_EventType.SDL_EVENT_FIRST, SDL_EventType.SDL_EVENT_LAST);
        var input = new DesktopInput { Size = new Vector2(Screen.Width, Screen.Height) };
        ((HeadlessWindow)Engine.BackEnd.Window).Input = into =>
        {
            SDL_Event e;
            while (SDL_PollEvent(&e)) input.Take(e);
            input.Queue.Deal(into, Screen.Height);
        };
    }

    [Fact]
    public void ATapIsAClickHoweverShort()
    {
        Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, 7, At(0));
        // SDL marks mouse events made from a touch with this id; if they counted as well, the tap
        // would give 2 clicks.
        Click(At(0), SDL_TOUCH_MOUSEID);  // what the library makes of the tap besides
        Touch(SDL_EventType.SDL_EVENT_FINGER_UP, 7, At(0));
        Host.Step(4);
        Assert.Equal(1, Clicks);
    }

    /// <summary>
    /// Of four clicks the three at At(0) count and the one at At(300) does not, so a click must
    /// keep its own position even though the pointer ends elsewhere.
    /// </summary>
    [Fact]
    public void ClicksWithinAFrameAllCountWhereTheyHappened()
    {
        Click(At(0));
        Click(At(300));
        Click(At(0));
        Click(At(0));
        Move(At(300));
        Host.Step(9);
        Assert.Equal(3, Clicks);
        Assert.Equal(At(300), RawInput.MousePosition);
    }

    [Fact]
    public void AFingerDragsTheSceneAndTwoPinchIt()
    {
        Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, 3, At(0));
        Host.Step(2);
        foreach (var x in (ReadOnlySpan<int>)[10, 40, 60])
        {
            Touch(SDL_EventType.SDL_EVENT_FINGER_MOTION, 3, At(x));
            Host.Step();
        }
        // Of the 60 that the finger has moved, only 50 reach the scene.
        Assert.Equal(-MathF.Round(50 * Pixel), Place.X);  // as with the mouse, in DragTests
        Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, 4, At(-60));
        Host.Step(2);
        Touch(SDL_EventType.SDL_EVENT_FINGER_MOTION, 3, At(150));
        Touch(SDL_EventType.SDL_EVENT_FINGER_MOTION, 4, At(-60));
        Host.Step(2);
        // The fingers go from 120 apart (60 and -60) to 210 (150 and -60), a factor of 1.75.
        Assert.InRange(Zoomer.CurrentZoom, 150, 190);
        Touch(SDL_EventType.SDL_EVENT_FINGER_UP, 3, At(150));
        Touch(SDL_EventType.SDL_EVENT_FINGER_UP, 4, At(-60));
        Host.Step(2);
        Assert.Empty(RawInput.Touches);
        Assert.Equal(0, Clicks);
    }

    /// <summary>
    /// SDL gives finger positions as fractions of the window, from 0 to 1.
    /// </summary>
    private static void Touch(SDL_EventType what, ulong finger, Vector2 at) => Push(new SDL_Event
    {
        tfinger = new SDL_TouchFingerEvent { type = what, touchID = (SDL_TouchID)5, fingerID = (SDL_FingerID)finger, x = at.X / Screen.Width, y = 1 - at.Y / Screen.Height },
    });

    private static void Click(Vector2 at, SDL_MouseID mouse = default)
    {
        foreach (var down in (ReadOnlySpan<bool>)[true, false])
            Push(new SDL_Event
            {
                button = new SDL_MouseButtonEvent
                {
                    type = down ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, which = mouse, button = (byte)SDLButton.SDL_BUTTON_LEFT, down = down,
                    x = at.X, y = Screen.Height - at.Y,
                },
            });
    }

    private static void Move(Vector2 to) => Push(new SDL_Event { motion = new SDL_MouseMotionEvent { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = to.X, y = Screen.Height - to.Y } });
    private static void Push(SDL_Event e) => Assert.True(SDL_PushEvent(&e));
}

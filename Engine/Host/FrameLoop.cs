namespace Engine;

/// <summary>One frame, in the order that everything else relies on.</summary>
internal static class FrameLoop
{
    /// <summary>What the window's devices say in this frame.</summary>
    internal static InputSnapshot Input { get; } = new();

    internal static void Step(float realSeconds)
    {
        Clock.Advance(realSeconds);
        var window = BackEnd.Window.Poll(Input);
        MainThread.Deliver();
        Screen.Follow(window);

        Scenes.ApplyPending();
        Life.RunStarts();

        while (Clock.TakeFixedStep()) Life.FixedStep();
        Life.EachFrame();
        Routines.Advance();
        Life.Animate();
        Tweens.Advance();
        Life.EachFrameLate();

        Life.RunStarts();
        Camera.DrawAll();
        Routines.RunFrameEnd();
        Destruction.Run();
        BackEnd.Graphics.Present();
    }
}

namespace Engine;

/// <summary>One frame, in the order that everything else relies on.</summary>
internal static class FrameLoop
{
    /// <summary>What the window's devices say in this frame.</summary>
    internal static InputSnapshot Input { get; } = new();

    private static float slept;

    /// <summary>Runs a frame, unless the game sleeps or has ended; false then.</summary>
    /// <param name="beforePresent">Runs while the finished picture can still be read.</param>
    internal static bool Step(float realSeconds, Action? beforePresent = null)
    {
        var window = BackEnd.Window.Poll(Input);
        if (!Device.Awake(window))
        {
            slept += realSeconds;
            return false;
        }
        Clock.Advance(realSeconds + slept);
        slept = 0;
        RawInput.Take(Input);
        MainThread.Deliver();
        WebRequest.Deliver();
        Assets.Deliver();
        Screen.Follow(window);
        Device.RaiseNotices();

        Scenes.ApplyPending();
        Life.RunStarts();
        UIEvents.Step();
        ColliderPointers.Step();

        while (Clock.TakeFixedStep()) Life.FixedStep();
        Life.EachFrame();
        Routines.Advance();
        Life.Animate();
        Tweens.Advance();
        Life.EachFrameLate();

        Life.RunStarts();
        UILayout.Run();
        if (!Device.Unseen)
        {
            Audio.Advance(realSeconds);
            Camera.DrawAll();
        }
        Routines.RunFrameEnd();
        Destruction.Run();
        Device.CollectIfAsked();
        Guard.Run(beforePresent);
        if (!Device.Unseen) BackEnd.Graphics.Present();  // some displays never call for the picture of a hidden window
        return true;
    }
}

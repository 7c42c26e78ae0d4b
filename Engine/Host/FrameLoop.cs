namespace Engine;

/// <summary>One frame, in the order that everything else relies on.</summary>
internal static class FrameLoop
{
    internal static void Step(float realSeconds)
    {
        Clock.Advance(realSeconds);
        MainThread.Deliver();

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
    }
}

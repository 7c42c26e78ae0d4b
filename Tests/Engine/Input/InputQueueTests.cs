/*
 * Checks how InputQueue spreads events that arrive between two frames over as many frames as they
 * need, so that none is lost or misplaced. Tests fill the queue through Press, Move, Type or
 * LetGo; Deal then moves one frame's share into the snapshot, which is refilled each time. Frames
 * does this repeatedly and turns the snapshots into text.
 */
namespace Engine.Tests.Input;

public sealed class InputQueueTests : EngineTest
{
    private readonly InputQueue queue = new();
    private readonly InputSnapshot seen = new();

    [Fact]
    public void QuickKeysKeepTheirOrder()
    {
        // "x", taken back, then "y", all before the next frame.
        Strike(KeyCode.X, "x");
        Strike(KeyCode.Backspace, "");
        Strike(KeyCode.Y, "y");
        Assert.Equal(["X x", "Backspace", "Y y", ""], Frames(4));
        Assert.False(queue.IsPressing);
    }

    [Fact]
    public void APointerThatGoesOnDoesNotTakeThePressAlong()
    {
        queue.Move(new Vector2(5, 5));
        queue.Press(MouseButton.Left, true, new Vector2(10, 10));
        queue.Move(new Vector2(50, 10));
        queue.Move(new Vector2(90, 10));
        queue.Press(MouseButton.Left, false, new Vector2(90, 10));
        queue.Move(new Vector2(200, 10));
        // The press is dealt where it happened, at 10, although the pointer has moved on. The next
        // deal joins the later moves to the release at 90, and the last move waits for a third.
        Deal();
        Assert.Equal((10, true), (seen.MousePosition.X, seen.Buttons[0]));
        Deal();
        Assert.Equal((90, false), (seen.MousePosition.X, seen.Buttons[0]));
        Deal();
        Assert.Equal(200, seen.MousePosition.X);
    }

    /// <summary>Ctrl and C can come and go within one frame.</summary>
    [Fact]
    public void AKeyGoesUpOnlyAfterTheFrameInWhichAnotherWentDown()
    {
        queue.Press(KeyCode.LeftControl, true);
        Strike(KeyCode.C, "");
        queue.Press(KeyCode.LeftControl, false);
        // Control is still held in the frame that brings C, so the shortcut can be recognised,
        // though both were released before the first deal.
        Assert.Equal(["LeftControl", "LeftControl C", ""], Frames(3));
    }

    [Fact]
    public void WhoeverLeavesTheWindowReleasesNothing()
    {
        queue.Press(MouseButton.Left, true, new Vector2(10, 10));
        queue.LetGo();
        Deal();
        // The press comes first, even though the pointer's leaving was already queued.
        Assert.Equal((true, false), (seen.Buttons[0], seen.LetGo));
        Deal();
        Deal();  // nobody has asked in between: the window is minimised
        // The mark must outlast a deal after which nobody looked at it.
        Assert.Equal((false, true), (seen.Buttons[0], seen.LetGo));
    }

    private void Strike(KeyCode key, string text)
    {
        queue.Press(key, true);
        if (text != "") queue.Type(text);
        queue.Press(key, false);
    }

    /// <summary>
    /// Runs lazily: a deal happens only as the caller reads on. A frame without keys or text gives
    /// an empty string.
    /// </summary>
    private IEnumerable<string> Frames(int count)
    {
        for (; count > 0; count--)
        {
            Deal();
            yield return $"{string.Join(' ', seen.Keys)} {seen.Typed}".Trim();
        }
    }

    private void Deal() => queue.Deal(seen, Screen.Height);
}

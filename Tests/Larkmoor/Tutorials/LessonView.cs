/*
 * Resizes the window through three shapes while a lesson is shown, and asserts that its bubble and
 * arrows stay on the screen and cover nothing that matters. For each shape it gathers the areas of
 * the bubble and the visible arrows, then compares them with the screen and with the caller's
 * subject. A lesson must be showing at the call, because its StringID is used to find the stage.
 */
using Direction = Larkmoor.Tutorials.TutorialArrow.TypeOfDirection;

namespace Larkmoor.Tests;

/// <summary>Measures what a lesson's bubble and arrow hide, in windows of every shape.</summary>
internal static class LessonView
{
    private const int Pause = 30;

    private static readonly (int Width, int Height)[] shapes = [(1024, 768), (1366, 768), (1792, 768)];

    /// <param name="subject">What the shown lesson speaks of, beside the thing that it points at.</param>
    public static void AssertNothingIsHidden(Host host, Func<IEnumerable<SceneObject?>>? subject = null)
    {
        // Taken before the loop, since the bubble may go while the window changes. It serves the
        // failure messages.
        var stage = TutorialController.Tutorials.Find(static stage => stage.MessageID == TutorialMessage.CurrentWindow!.StringID)!.Name;
        var (width, height) = (Screen.Width, Screen.Height);
        foreach (var shape in shapes)
        {
            host.Resize(shape.Width, shape.Height);
            host.Step(Pause);
            if (TutorialMessage.CurrentWindow is not LessonBubble { Exists: true, IsVisible: true } bubble) break;  // it was read
            var what = $"{stage} at {shape}";
            var parts = new List<Rect> { bubble.Area };
            foreach (var (thing, window) in TutorialArrow.Windows)
            {
                var direction = window.ArrowProxy!.direction;
                // A thing without an area is passed over, together with its arrow.
                if (FreeSpace.AreaOf(thing) is not { } area) continue;
                Assert.False(area.Overlaps(bubble.Area), $"{what}: the bubble {bubble.Area} hides {thing.Name} {area}");
                // An invisible arrow takes no room, but its thing has already been compared with
                // the bubble.
                if (direction != Direction.Invisible) parts.Add(FreeSpace.ArrowArea(area, direction, GuidedStep.ArrowRoom));
            }
            Assert.All(parts, part => Assert.True(FreeSpace.IsOnScreen(part), $"{what}: {part} is not on the screen"));
            // The subject is asked again for each shape, so its areas belong to the current size.
            foreach (var thing in subject?.Invoke() ?? [])
                if (FreeSpace.AreaOf(thing) is { } area) Assert.All(parts, part => Assert.False(part.Overlaps(area), $"{what}: {part} hides {thing!.Name} {area}"));
        }
        // Also reached when the loop was left early.
        host.Resize(width, height);
        host.Step(Pause);
    }
}

namespace Larkmoor.Tutorials;

/// <summary>Words that are not seen while a lesson speaks.</summary>
public sealed class QuietInLessons : SceneComponent
{
    /// <summary>Whether the words are hidden only while the lesson's bubble lies over them, from under which they would peep out.</summary>
    public bool whenBelow;

    protected override void EachFrame()
    {
        var widget = this.Get<UIWidget>()!;
        var isQuiet = TutorialMessage.CurrentWindow is LessonBubble { Exists: true, IsVisible: true } bubble && (!whenBelow || FreeSpace.AreaOf(SceneObject) is { } area && bubble.Area.Overlaps(area));
        widget.Alpha = isQuiet ? 0 : 1;
    }
}

namespace Larkmoor.Tutorials;

/// <summary>Small talk, which is not seen while a lesson speaks.</summary>
public sealed class QuietInLessons : SceneComponent
{
    protected override void EachFrame() => this.Get<UIWidget>()!.Alpha = TutorialMessage.CurrentWindow is LessonBubble { Exists: true, IsVisible: true } ? 0 : 1;
}

using Larkmoor.Options;

namespace Larkmoor.Tutorials;

/// <summary>Says something to the player, one message at a time.</summary>
public static class TutorialMessage
{
    public static TutorialMessageWindow? CurrentWindow { get; private set; }

    public static void ShowWindow(string nameOfWindow, string messageId)
    {
        if (CurrentWindow is { Exists: true, IsVisible: true } open && open.SceneObject.Name == nameOfWindow) return;
        CurrentWindow = InstancesManager.WindowsManager.CreateWindow<TutorialMessageWindow>(new TutorialMessageStarter(nameOfWindow, messageId))?.View;
        CurrentWindow?.Show();
    }

    public static void HideWindow()
    {
        if (CurrentWindow.Exists) CurrentWindow.Close();
        CurrentWindow = null;
    }
}

/// <summary>Explains something to the player.</summary>
/// <param name="windowName">The kind of message.</param>
public sealed class TutorialMessageStarter(string windowName, string stringID) : WindowStarter<TutorialMessageWindow>("Tutorial/Messages", windowName)
{
    protected override void SetUp(TutorialMessageWindow view) => view.StringID = stringID;
}

public class TutorialMessageWindow : LMViewController
{
    public UILabel? Message;
    public GUILocalization? title;
    public UISprite? picture;

    [NotAuthored] public string StringID = "";

    public override void Init()
    {
        base.Init();
        Message!.Text = LocalizationManager.GetLocalizedString(StringID, true);
    }

    /// <summary>The lesson stays: who does not leave the game goes on with it.</summary>
    public override void OnBackButton() => QuitGameWindowStarter.CreateWindow();

    /// <summary>Puts what the message is about in place of the general title and the lens.</summary>
    public void Introduce(string titleID, SpriteCollection? atlas, string sprite)
    {
        title!.Enabled = false;  // the names of things have the small type of their cells
        title.SceneObject.UILabel()!.Text = LocalizationManager.GetLocalizedString(titleID, true);
        (picture!.Atlas, picture.SpriteName) = (atlas, sprite);
    }
}

/// <summary>A message that the player closes.</summary>
public class TutorialMessageCancelableWindow : TutorialMessageWindow
{
    public override void OnBackButton() => Close();
    public virtual void OnOkButtonClicked() => Close();
}

/// <summary>Somebody's speech bubble over the scene. It stands where it hides nothing of what it speaks of.</summary>
public sealed class LessonBubble : TutorialMessageWindow
{
    public UIWidget? bubble;

    /// <summary>Its other size, for where the wide one has no room; none for a bubble with more than text.</summary>
    public Vector2 narrow;

    private Vector2 wide;

    public override bool IsRemark => true;

    /// <summary>The part of the screen that the message covers, for what has to look for free room.</summary>
    internal Rect Area => FreeSpace.AreaOf(bubble!.SceneObject) ?? default;

    /// <param name="word">Stands in the text for {0}.</param>
    internal void Speak(string portrait, string word, FreeSpace space)
    {
        picture!.SpriteName = portrait;
        if (word.Length > 0) Message!.Text = Message.Text.Replace("{0}", word, StringComparison.Ordinal);
        if (wide == default) wide = bubble!.LocalSize;
        var (place, size) = space.Find(narrow == default ? [wide] : [wide, narrow]);
        bubble!.Transform.LocalPosition = place.ToVector3();
        (bubble.Width, bubble.Height) = size == 0 ? ((int)wide.X, (int)wide.Y) : ((int)narrow.X, (int)narrow.Y);
    }
}

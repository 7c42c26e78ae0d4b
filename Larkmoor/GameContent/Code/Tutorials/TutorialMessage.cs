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
public sealed class TutorialMessageStarter(string windowName, string stringID) : IWindowStarter
{
    public string GetGroup() => "Tutorial/Messages";
    public string GetName() => windowName;
    public void SetupModels(ViewController view) => ((TutorialMessageWindow)view).StringID = stringID;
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

    /// <summary>Puts what the message is about in place of the general title and the lens.</summary>
    public void Introduce(string titleID, SpriteCollection? atlas, string sprite)
    {
        title!.ID = titleID;
        title.OnLocalize();
        (picture!.Atlas, picture.SpriteName) = (atlas, sprite);
    }
}

/// <summary>Somebody's speech bubble over the scene. It stays where the player is not looking for anything.</summary>
public sealed class LessonBubble : TutorialMessageWindow
{
    public UIWidget? bubble;

    /// <summary>How far above or below the middle it stands.</summary>
    public float distance = 250, distanceFromWindows = 325;

    public void Speak(string portrait) => picture!.SpriteName = portrait;

    /// <param name="above">What the player is to click lies in the lower half.</param>
    /// <param name="overWindow">There is more to be read than the town.</param>
    public void Stand(bool above, bool overWindow)
    {
        var y = overWindow ? distanceFromWindows : distance;
        bubble!.Transform.LocalPosition = bubble.Transform.LocalPosition with { Y = above ? y : -y };
    }

    public override bool IsRemark => true;
    public override void OnBackButton() => QuitGameWindowStarter.CreateWindow();
}

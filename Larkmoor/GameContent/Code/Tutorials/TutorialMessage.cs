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

    /// <summary>The lesson stays: who does not leave the game goes on with it.</summary>
    public override void OnBackButton() => QuitGameWindowStarter.CreateWindow();

    /// <summary>Puts what the message is about in place of the general title and the lens.</summary>
    public void Introduce(string titleID, SpriteCollection? atlas, string sprite)
    {
        title!.ID = titleID;
        title.OnLocalize();
        (picture!.Atlas, picture.SpriteName) = (atlas, sprite);
    }
}

/// <summary>A message that the player closes.</summary>
public class TutorialMessageCancelableWindow : TutorialMessageWindow
{
    public override void OnBackButton() => Close();
    public virtual void OnOkButtonClicked() => Close();
}

/// <summary>Somebody's speech bubble over the scene. It stands where it covers neither what it speaks of nor the list of a search.</summary>
public sealed class LessonBubble : TutorialMessageWindow
{
    public UIWidget? bubble;

    /// <summary>How far above or below the middle it stands.</summary>
    public float distance = 250, distanceFromWindows = 325;

    /// <summary>The dock begins there, with the list of what is sought.</summary>
    public float lowest = -205;

    public override bool IsRemark => true;

    /// <param name="word">Stands in the text for {0}.</param>
    /// <param name="about">What the player is to click; none while that is up to them.</param>
    public void Speak(string portrait, string word, SceneObject? about)
    {
        picture!.SpriteName = portrait;
        if (word.Length > 0) Message!.Text = Message.Text.Replace("{0}", word, StringComparison.Ordinal);
        var isAbove = about is null || Screens.PlaceOf(about).Y < 0.5f;
        var y = Screens.Front is null ? isAbove ? distance : lowest : isAbove ? distanceFromWindows : -distanceFromWindows;
        bubble!.Transform.LocalPosition = bubble.Transform.LocalPosition with { Y = y };
    }
}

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
    private const float Margin = 8, ArrowHeight = 110, Importance = 10;

    /// <summary>Parts of the way from the middle to the screen's edges, the best first.</summary>
    private static readonly Vector2[] edges = [new(0, 1), new(0, -1), new(1, 1), new(-1, 1), new(1, -1), new(-1, -1), new(1, 0), new(-1, 0)];

    public UIWidget? bubble;

    /// <summary>How far above the middle it stands.</summary>
    public float distance = 250;

    /// <summary>The dock begins there, with the list of what is sought.</summary>
    public float lowest = -205;

    /// <summary>Over the dock, which is empty in the first battle: above the cards stands who is how well.</summary>
    public float inBattle = -320;

    public override bool IsRemark => true;

    private SceneObject? about;
    private Vector2 screen;

    protected override void EachFrameLate()
    {
        base.EachFrameLate();
        if (screen != new Vector2(Screen.Width, Screen.Height)) Stand();
    }

    /// <param name="word">Stands in the text for {0}.</param>
    /// <param name="about">What the player is to click; none while that is up to them.</param>
    public void Speak(string portrait, string word, SceneObject? about)
    {
        picture!.SpriteName = portrait;
        if (word.Length > 0) Message!.Text = Message.Text.Replace("{0}", word, StringComparison.Ordinal);
        this.about = about;
        Stand();
    }

    private void Stand()
    {
        screen = new Vector2(Screen.Width, Screen.Height);
        bubble!.Transform.LocalPosition = Screens.Front is { } window ? PlaceOver(window)
            : new Vector3(0, Screens.Battle is { IsTutorial: true } ? inBattle : !about.Exists || Screens.PlaceOf(about).Y < 0.5f ? distance : lowest, 0);
    }

    /// <summary>At the edge where it hides least of what a window says and offers, and nothing of what is to be clicked.</summary>
    private Vector3 PlaceOver(ViewController window)
    {
        List<UILabel> words = [];
        List<Button> buttons = [];
        window.AllBelow(words);
        window.AllBelow(buttons);
        List<(Bounds Area, float Weight)> parts = [.. words.Select(static label => label.SceneObject).Concat(buttons.Select(static button => button.SceneObject))
            .Where(static part => part.ActiveInScene).Select(part => (WidgetMath.Relative(Transform, part), 1f))];
        if (about.Exists && WidgetMath.Relative(Transform, about) is var thing) parts.Add((Bounds.FromCorners(thing.Min, thing.Max + new Vector3(0, ArrowHeight, 0)), Importance));
        var size = new Vector2(bubble!.Width, bubble.Height);
        var reach = (screen * this.GetUpwards<UIRoot>()!.PixelSizeAdjustment - size) / 2 - new Vector2(Margin);
        return edges.Select(edge => edge * reach).MinBy(place => parts.Sum(part => part.Weight * Overlap(part.Area, place, size))).ToVector3();
    }

    private static float Overlap(Bounds area, Vector2 place, Vector2 size)
    {
        var shared = Vector2.Min(area.Max.ToVector2(), place + size / 2) - Vector2.Max(area.Min.ToVector2(), place - size / 2);
        return Math.Max(shared.X, 0) * Math.Max(shared.Y, 0);
    }
}

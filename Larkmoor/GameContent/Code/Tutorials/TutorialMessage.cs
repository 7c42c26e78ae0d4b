namespace Larkmoor.Tutorials;

/// <summary>Explains something to the player.</summary>
/// <param name="windowName">The kind of message.</param>
public sealed class TutorialMessageStarter(string windowName, string stringID) : IWindowStarter
{
    public string GetGroup() => "Tutorial/Messages";
    public string GetName() => windowName;
    public void SetupModels(ViewController view) => ((TutorialMessageWindow)view).StringID = stringID;
}

public sealed class TutorialMessageWindow : LMViewController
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

/*
 * Shows a message window with one or two buttons and hands each click to the caller's action.
 * ShowMessageBox wraps the caller's information in a starter, which tells the window manager the
 * group and name to create and passes the information to the view. Init then fills in texts and
 * buttons from it, so SetupModels has to run before Init. The information's bag travels along and
 * gives the actions their way back to the box.
 */
namespace Larkmoor;

/// <summary>Short messages with up to two buttons. A button only calls its action, and the action closes the box.</summary>
public static class MessageBox
{
    /// <summary>A box with one button that stands above everything, also while the game is frozen.</summary>
    public static MessageBoxViewController ShowErrorMessageBox(ViewController? parent, string id,
        Action<MessageBoxViewController.MessageBoxBag> firstAction, string firstTextId) =>
        ShowMessageBox(parent, new MessageBoxViewController.MessageBoxInformation(id)
        {
            OnFirstButtonAction = firstAction,
            idFirstButtonText = firstTextId,
        });

    public static MessageBoxViewController ShowMessageBox(ViewController? parent, MessageBoxViewController.MessageBoxInformation information)
    {
        var box = InstancesManager.WindowsManager.CreateWindow<MessageBoxViewController>(new MessageBoxWindowStarter(information))!.View!;
        box.Show();
        return box;
    }
}

public sealed class MessageBoxWindowStarter(MessageBoxViewController.MessageBoxInformation msgInfo) : IWindowStarter
{
    public string GetGroup() => "Common";
    public string GetName() => "MessageBox";
    public void SetupModels(ViewController view) => ((MessageBoxViewController)view).MessageInfo = msgInfo;
}

public sealed class MessageBoxViewController : LMViewController
{
    /// <summary>What an action gets: the box, and room for the caller's own data.</summary>
    public sealed class MessageBoxBag
    {
        public MessageBoxViewController MessageBox = null!;
        public List<object> Baggage = [];
    }

    public sealed class MessageBoxInformation(string id)
    {
        public string idMessageText = id.Trim();
        public string idFirstButtonText = "", idSecondButtonText = "";
        public Action<MessageBoxBag>? OnFirstButtonAction, OnSecondButtonAction;
        /// <summary>
        /// One bag belongs to one information: showing the same information twice makes the bag
        /// point to the later box.
        /// </summary>
        public MessageBoxBag Bag = new();
    }

    public UILabel messageLabel = null!;
    public Button ButtonLeft = null!, ButtonRight = null!, ButtonCenter = null!, ButtonClose = null!;

    [NotAuthored] public MessageBoxInformation MessageInfo = new("");

    public override void Init()
    {
        // Set before any button can be clicked, because the actions close the box through the bag.
        MessageInfo.Bag.MessageBox = this;
        DestroyOnLevelEnd = false;
        ShowBackground = true;
        messageLabel.Text = LocalizationManager.GetLocalizedString(MessageInfo.idMessageText, true);
        // The second action decides the layout, not the second text: a text without an action
        // leaves the single centre button.
        var two = MessageInfo.OnSecondButtonAction is not null;
        Tune(two ? ButtonLeft : ButtonCenter, MessageInfo.idFirstButtonText);
        if (two) Tune(ButtonRight, MessageInfo.idSecondButtonText);
        ButtonLeft.SceneObject.Active = ButtonRight.SceneObject.Active = two;
        ButtonCenter.Transform.Parent!.SceneObject.Active = !two;
        ButtonClose.SceneObject.Active = false;
    }

    public void OnFirstButtonClicked() => MessageInfo.OnFirstButtonAction?.Invoke(MessageInfo.Bag);
    public void OnSecondButtonClicked() => MessageInfo.OnSecondButtonAction?.Invoke(MessageInfo.Bag);

    /// <summary>
    /// The search includes inactive labels, because Init writes the texts before it switches the
    /// buttons on or off.
    /// </summary>
    private static void Tune(Button button, string textId) =>
        button.GetBelow<UILabel>(inactive: true)!.Text = LocalizationManager.GetLocalizedString(textId, true);
}

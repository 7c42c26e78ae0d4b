/*
 * Builds message boxes from an id or a ready description of texts, actions and back key behaviour.
 * The shorter overloads only fill in a MessageBoxInformation and pass it on to the one overload
 * that creates and shows the window. That one wraps the description in a MessageBoxWindowStarter,
 * which hands it to the new view before the view lays out its buttons. Clicks and the back key
 * then run the stored actions with the description's Bag, through which an action reaches its box
 * to close it.
 */
namespace Larkmoor.UI;

/// <summary>Short messages with up to two buttons. A button only calls its action, and the action closes the box.</summary>
public static class MessageBox
{
    /// <summary>How many boxes are open.</summary>
    public static int ActiveMessages =>
        InstancesManager.WindowsManager.GetAllWindows(WindowsManager.GetFullWindowTypeName(new MessageBoxWindowStarter()), onlyActive: true).Count;

    /// <summary>A notice that can only be closed.</summary>
    public static MessageBoxViewController ShowMessageBox(ViewController? parent, string id) =>
        ShowMessageBox(parent, new MessageBoxViewController.MessageBoxInformation(id)
        {
            OnCloseButtonAction = static bag => bag.MessageBox.Close(),
            BackButtonAction = MessageBoxViewController.BackButtonActionSource.Close,
        });

    /// <summary>A notice whose text has gaps.</summary>
    public static MessageBoxViewController ShowNotice(ViewController? parent, string id, params object[] words) =>
        ShowMessageBox(parent, new MessageBoxViewController.MessageBoxInformation(id)
        {
            Words = words,
            OnCloseButtonAction = static bag => bag.MessageBox.Close(),
            BackButtonAction = MessageBoxViewController.BackButtonActionSource.Close,
        });

    /// <summary>
    /// Give each box its own information: its Bag points to one box only, so a second box with the
    /// same object would take over the first one's Bag.
    /// </summary>
    public static MessageBoxViewController ShowMessageBox(ViewController? parent, MessageBoxViewController.MessageBoxInformation information)
    {
        var box = InstancesManager.WindowsManager.CreateWindow<MessageBoxViewController>(parent, new MessageBoxWindowStarter(information))!.View!;
        // The window queue may hold the box back here, so the caller can get a box that is not on
        // the screen yet.
        box.Show();
        return box;
    }

    /// <summary>
    /// The one button is the centre one. No close action is set, so the close button is removed and
    /// a back key set to Close does nothing, while First runs the same action as the button.
    /// </summary>
    public static MessageBoxViewController ShowMessageBox(ViewController? parent, string idmessage,
        Action<MessageBoxViewController.MessageBoxBag>? OnFirstButton, string idFirstButtonInformation,
        MessageBoxViewController.BackButtonActionSource backButtonAction) =>
        ShowMessageBox(parent, new MessageBoxViewController.MessageBoxInformation(idmessage, OnFirstButton, idFirstButtonInformation, backButtonAction));

    /// <summary>
    /// First is the left button, Second the right. With neither text nor action for the second, the
    /// first moves to the centre, where the red flags have no effect.
    /// </summary>
    public static MessageBoxViewController ShowMessageBox(ViewController? parent, string idmessage,
        Action<MessageBoxViewController.MessageBoxBag>? OnFirstButton, string idFirstButtonInformation,
        Action<MessageBoxViewController.MessageBoxBag>? OnSecondButton, string idSecondButtonInformation,
        MessageBoxViewController.BackButtonActionSource backButtonAction, bool useRedColorForLeft = false, bool useRedColorForRight = false) =>
        ShowMessageBox(parent, new MessageBoxViewController.MessageBoxInformation(idmessage, OnFirstButton, idFirstButtonInformation,
            OnSecondButton, idSecondButtonInformation, backButtonAction, useRedColorForLeft, useRedColorForRight));

    /// <summary>A box with one button that stands above everything, also while game time stands still. The back key does nothing to it.</summary>
    public static MessageBoxViewController ShowErrorMessageBox(ViewController? parent, string idmessage,
        Action<MessageBoxViewController.MessageBoxBag>? OnFirstButton, string idFirstButtonInformation) =>
        ShowMessageBox(parent, new MessageBoxViewController.MessageBoxInformation(idmessage, OnFirstButton, idFirstButtonInformation,
            MessageBoxViewController.BackButtonActionSource.None) { IsTopMost = true, IgnoreTimeScale = true });

    /// <summary>
    /// Yes is on the left and No on the right. Both actions have to close the box themselves, and
    /// the back key runs OnNo.
    /// </summary>
    public static MessageBoxViewController ShowAreYouSure(ViewController? parent, Action<MessageBoxViewController.MessageBoxBag> OnYes,
        Action<MessageBoxViewController.MessageBoxBag> OnNo, bool useRedColorForLeft = false, bool useRedColorForRight = false) =>
        ShowAreYouSure(parent, "ID_Text_AreYouSure", OnYes, OnNo, useRedColorForLeft, useRedColorForRight);

    /// <summary>The back key says no.</summary>
    public static MessageBoxViewController ShowAreYouSure(ViewController? parent, string idmessage, Action<MessageBoxViewController.MessageBoxBag> OnYes,
        Action<MessageBoxViewController.MessageBoxBag> OnNo, bool useRedColorForLeft = false, bool useRedColorForRight = false) =>
        ShowMessageBox(parent, idmessage, OnYes, "ID_Text_Yes", OnNo, "ID_Text_No", MessageBoxViewController.BackButtonActionSource.Second,
            useRedColorForLeft, useRedColorForRight);
}

/// <summary>
/// The description may be left out where the starter only serves to name the window type, as in
/// ActiveMessages.
/// </summary>
public sealed class MessageBoxWindowStarter(MessageBoxViewController.MessageBoxInformation? msgInfo = null) : WindowStarter<MessageBoxViewController>("Common", "MessageBox")
{
    private readonly MessageBoxViewController.MessageBoxInformation msgInfo = msgInfo ?? new("");

    /// <summary>
    /// The property's setter also ties the Bag to this view, and Init reads the texts and actions
    /// from it, so this has to come first.
    /// </summary>
    protected override void SetUp(MessageBoxViewController view) => view.MessageInfo = msgInfo;
}

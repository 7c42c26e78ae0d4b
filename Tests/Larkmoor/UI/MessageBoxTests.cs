/*
 * Checks message boxes from their opening to the action a button or the back key runs. Boxes are
 * made through the static MessageBox calls, shown by stepping the host past the animation, and
 * then judged by their buttons, their state and the count of active messages. Actions made by
 * Press leave their names in a list and close the box, so a test can tell what ran.
 */
using static Larkmoor.UI.MessageBoxViewController;

namespace Larkmoor.Tests;

public sealed class MessageBoxTests() : WindowTest(("Plain", "animatedShow=\"false\"", ""))
{
    /// <summary>
    /// xUnit makes a new instance for each test case, so the list starts empty every time.
    /// </summary>
    private readonly List<string> pressed = [];

    /// <summary>An action that notes its name and closes the box.</summary>
    private Action<MessageBoxBag> Press(string name) => bag =>
    {
        pressed.Add(name);
        bag.MessageBox.Close();
    };

    private MessageBoxViewController Show(MessageBoxInformation information)
    {
        var box = MessageBox.ShowMessageBox(null, information);
        Host.Step(Animation + 1);
        return box;
    }

    [Fact]
    public void ANoticeCanOnlyBeClosed()
    {
        // The first round closes by the button, the second by Escape. The count of one inside the
        // second round also shows that the first box was taken off the count.
        for (var byKey = 0; byKey < 2; byKey++)
        {
            var box = MessageBox.ShowMessageBox(null, " No such id ");
            Host.Step(Animation + 1);
            Assert.Equal((false, false, false), (box.ButtonLeft.Exists, box.ButtonRight.Exists, box.ButtonCenter.Exists));
            Assert.Equal(1, MessageBox.ActiveMessages);
            // A click in the corner, beside the box, must leave it open.
            Host.Mouse.Click(new Vector2(5, 5));
            Assert.Equal(ViewController.WindowState.Visible, box.State);
            if (byKey == 1) Host.Press(KeyCode.Escape);
            else Host.Tap(box.ButtonClose.SceneObject);
            Host.Step(Animation);
            Assert.False(box.Exists);
        }
        Assert.Equal(0, MessageBox.ActiveMessages);
    }

    /// <summary>
    /// A button is there if it has a text or an action, but the second depends on the first. One
    /// alone sits in the center, two take left and right: an action without text beside a text
    /// without action still gives "left right".
    /// </summary>
    [Theory]
    [InlineData("", false, "", true, "")]  // without a first button there is none, whatever the second
    [InlineData("", true, "", false, "center")]
    [InlineData("ID_Text_Yes", false, "", false, "center")]
    [InlineData("", true, "", true, "left right")]
    [InlineData("", true, "ID_Text_No", false, "left right")]
    public void TheButtonsFollowFromTextsAndActions(string firstText, bool firstAction, string secondText, bool secondAction, string buttons)
    {
        // These actions note a name without closing the box, so the right button can still be
        // tapped after the left.
        var box = Show(new MessageBoxInformation("Text", firstAction ? _ => pressed.Add("first") : null, firstText,
            secondAction ? _ => pressed.Add("second") : null, secondText, BackButtonActionSource.None));
        var there = new[] { (box.ButtonLeft, "left"), (box.ButtonRight, "right"), (box.ButtonCenter, "center") }.Where(b => b.Item1.Exists).ToList();
        Assert.Equal(buttons, string.Join(' ', there.Select(b => b.Item2)));
        Assert.All(there, b => Assert.True(b.Item1.SceneObject.ActiveInScene));
        Assert.False(box.ButtonClose.Exists);
        foreach (var (button, _) in there) Host.Tap(button.SceneObject);
        // An action can run only through a button that is there. In the first case a second action
        // is given but no button exists, so both sides are false.
        Assert.Equal((firstAction && there.Count > 0, secondAction && there.Count == 2), (pressed.Contains("first"), pressed.Contains("second")));
    }

    [Fact]
    public void TheBackKeyMeansNo()
    {
        MessageBox.ShowAreYouSure(null, Press("yes"), Press("no"));
        Host.Step(Animation + 1);
        Host.Press(KeyCode.Escape);
        Assert.Equal(["no"], pressed);
    }

    /// <summary>An error box works while the game stands still, and nothing opens over it; two of them leave each other alone.</summary>
    [Fact]
    public void AnErrorStaysOnTop()
    {
        Clock.Scale = 0;
        var box = MessageBox.ShowErrorMessageBox(null, "Text", Press("first"), "ID_Text_Yes");
        Host.Step(Animation + 1);
        Assert.Equal(ViewController.WindowState.Visible, box.State);
        // Opened after the error box, this window must still end up beneath it; VisibleViews runs
        // from the top down, so it is expected last.
        Open("Plain");
        InputHelper.ShowActivityView(this);
        MessageBox.ShowErrorMessageBox(null, "Text", Press("second"), "ID_Text_Yes");
        Host.Step(5);
        var order = Windows.VisibleViews.ToList();
        Assert.IsType<NotedWindow>(order[^1]);
        // The plain window, the activity view and two error boxes.
        Assert.Equal(4, order.Count);
        var changes = 0;
        // If each error box kept claiming the top, the two would change depth in turn, step after
        // step; ten steps without a change show that the order has settled.
        foreach (var view in order) view.OnDepthChanged += _ => changes++;
        Host.Step(10);
        Assert.Equal(0, changes);
        InputHelper.HideActivityView(this);
        Host.Step(Animation + 1);
        // With only a first action given, Escape must not run it in place of a refusal.
        Host.Press(KeyCode.Escape);
        Assert.Empty(pressed);
    }

    [Fact]
    public void ABoxOpensAcrossAChangeOfScene()
    {
        var box = MessageBox.ShowMessageBox(null, "Text");
        // The scene changes before the opening animation has been stepped through; full opacity
        // afterwards shows that it still came to its end.
        ChangeScene();
        Host.Step(Animation + 1);
        Assert.Equal((ViewController.WindowState.Visible, 1f), (box.State, box.CachedPanel!.Alpha));
        Host.Tap(box.ButtonClose.SceneObject);
        Host.Step(Animation);
        Assert.False(box.Exists);
    }

    [Fact]
    public void TheNumberOfFriendsIsChecked()
    {
        // Filled to exactly the limit the check passes, and one friend more fails it. The single
        // active message at the end shows that only the failed check opened a box.
        var (friends, limit) = (PlayfabController.Instance.friends.friendsCache, new GameSettingsModel().MaxFriendsCount);
        while (friends.Count < limit) friends.Add(new FriendsController.Friend());
        Assert.True(FriendLimitMessageBox.CheckLimit(null));
        friends.Add(new FriendsController.Friend());
        Assert.False(FriendLimitMessageBox.CheckLimit(null));
        Assert.Equal(1, MessageBox.ActiveMessages);
    }

    [Fact]
    public void WithoutANetworkThePlayerIsTold()
    {
        Assert.True(NoInternetMessageBox.CheckInternet(null));
        Host.Faults.Offline = true;
        Assert.False(NoInternetMessageBox.CheckInternet(null));
        // One view in all, so the check made while online opened nothing.
        Assert.Single(Windows.VisibleViews);
    }
}

/*
 * Shows what the player shares with others, who are real participants on the same host, driven
 * from here through OtherPlayer. Play looks at the empty book, lets the others join, makes two
 * friends, and hands the first of them to Ask and Answer. Ask leaves a parcel and a request on the
 * host, which Answer then unwraps and fulfils, so the two must run in this order. Greet comes
 * last, because it needs friends to walk in the streets. Book and Turn serve the steps that happen
 * inside the friends' window.
 */
using Engine;
using Larkmoor.Prepared;
using Larkmoor.Services;
using Gifts = Larkmoor.Social.Gifts;

namespace Tour.Chapters;

/// <summary>Friends are found, asked, helped and met in the streets. Five others share the host.</summary>
internal sealed class Friends : Chapter
{
    private const string Rope = "Items.Keys.Rope", Praline = "Items.Others.Praline";

    /// <summary>
    /// The ropes are there to be sent when a friend asks for one in Answer.
    /// </summary>
    internal override PreparedPlayer Who => new()
    {
        Date = new DateTime(2026, 1, 5, 0, 4, 0, DateTimeKind.Utc), Level = 8, Coins = 500, Items = { [Praline] = 3, [Rope] = 2 },
    };

    private static string Own => PlayfabController.Instance.playFabID;
    /// <summary>
    /// Each read awaits the window, so it must be open or about to open.
    /// </summary>
    private FriendsView Book => Await<FriendsView>();

    protected override void Play()
    {
        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnFriendsButtonClick));
        See<FriendsView>("no friends yet");
        Turn(0);
        See("nobody else is here");
        Close<FriendsView>();

        // The pictures of an empty book have to be taken before this, as the others join right
        // after it.
        ShareHost();
        // The collection is filled at once, so all five have joined before the next line; their
        // last arguments are 5, 8, 11, 14 and 17.
        List<OtherPlayer> others = [.. new[] { "Ann", "Bartholomew", "Cleo", "Dilip", "WWWWWWWWWWWWWWWWWWWW" }.Select((name, i) => OtherPlayer.Join(Services.Games.ServicesAddress, name, 5 + i * 3))];
        others[0].Found("Larks");
        others[1].Found("Owls of the Upper Lane");
        AddByCode(others[0]);
        // Players 1 and 2 invite, which makes the two who wait in the book.
        for (var i = 1; i < 3; i++) others[i].Invite(Own);
        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnFriendsButtonClick));
        See<FriendsView>("two ask to be friends");
        Press<FriendsView>(nameof(WaitingFriendPosition.OnAcceptClick));
        // One friend came by code and one by this acceptance, hence two.
        Until("another friend", static () => PlayfabController.Instance.friends.RealFriendsCount == 2);
        See("one is accepted");
        // One invitation is still open, and its tile is a FriendPosition too, so waiting tiles are
        // passed over to reach a real friend.
        Player.Click("a friend", () => Sight.AllIn<FriendPosition>(Book).First(static tile => tile is not WaitingFriendPosition).SceneObject, static () => Sight.Window<ProfileViewController>() is not null);
        See<ProfileViewController>("a profile");
        Close<ProfileViewController>();
        Turn(2);
        See("no gifts");
        Close<FriendsView>();

        Ask(others[0]);
        Answer(others[0]);
        Greet();
        // Answer still reads the first player's requests, so the others stay joined until
        // everything is done.
        foreach (var other in others) other.Dispose();
    }

    /// <summary>
    /// A tab is known by the name of its scene object, which is its number: Turn(2) looks for "2".
    /// </summary>
    private void Turn(int tab) => Player.Press($"tab {tab}", () => Sight.AllIn<Button>(Book).Find(button => button.SceneObject.Name == $"{tab}"));

    private void AddByCode(OtherPlayer friend)
    {
        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnFriendsButtonClick));
        // The tab is turned only when the list has finished loading.
        Until("the book", static () => Sight.Window<FriendsView>() is not null && !FriendsList.IsLoading);
        Turn(0);
        See("others to be invited");
        Press<FriendsView>(nameof(InviteFriends.OnAddCode));
        // The code is typed in small letters between blanks, "AB1" as " ab1 ", so this step also
        // needs the window to accept such input.
        Await<AddCodeViewController>().Input!.Text = $" {friend.Code.ToLowerInvariant()} ";
        See("a friend's code");
        Press<AddCodeViewController>(nameof(AddCodeViewController.OnOkClick));
        See<MessageBoxViewController>("a new friend");
        Press<MessageBoxViewController>(nameof(MessageBoxViewController.OnButtonCloseClicked));
        Close<BoughtWindowViewController>();
        Close<FriendsView>();
    }

    /// <summary>
    /// Asks all friends for an item and lets the given friend respond on the host, where Answer
    /// picks it up.
    /// </summary>
    private void Ask(OtherPlayer friend)
    {
        // First throws if the collection holds nothing that may be asked for.
        var item = CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items.Collection").First(static item => item.AskItem);
        InstancesManager.WindowsManager.CreateWindow(new ItemInfoWindowStarter(item, null, null, 0))!.View!.Show();
        Press<ItemInfoWindowViewController>(nameof(ItemInfoWindowViewController.AskItemFunction));
        See<AskItemWindow>("whom to ask");
        Player.Click("all", static () => Sight.Window<AskItemWindow>()!.AllCheck!.SceneObject, static () => Sight.Window<AskItemWindow>()!.AllCheck!.Value);
        See("all are ticked");
        Press<AskItemWindow>(nameof(AskItemWindow.AskObjects));
        See<MessageBoxViewController>("asked");
        Player.Press("OK", static () => Sight.Window<MessageBoxViewController>()?.ButtonCenter);
        Close<ItemInfoWindowViewController>();
        // The friend gives the very item that was asked for, then asks for a rope. If the gift is
        // refused, the request is not tried, and the refusal becomes the exception's text.
        if (!friend.Give(item.GetFullPath(), Own) || !friend.AskFor(Rope, Own)) throw new InvalidOperationException($"{friend.Refusal}");
    }

    private void Answer(OtherPlayer friend)
    {
        // Both alerts are awaited, because the parcel and the friend's request are both used
        // below.
        Hurry(60, static () => GiftsController.Instance.FriendRequestGiftsData.ShowMyGiftRequestAlert && GiftsController.Instance.FriendRequestGiftsData.ShowGiftRequestAlert);
        See("the friends' button has news");
        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnFriendsButtonClick));
        See<FriendsView>("a parcel");
        Press<FriendsView>(nameof(GiftFriendPosition.OnTakeButton));
        // Other requests may stay in the cache; it is enough that no answer is left, and an empty
        // cache passes as well.
        Until("the parcel to be unwrapped", static () => GiftsController.Instance.FriendRequestGiftsData.GiftRequestsCache.All(static request => !request.IsAnswer));
        See("unwrapped");
        Player.Click("what friends need", () => Sight.AllIn<Gifts>(Book).Single().requestRadioButton!.SceneObject, () => Sight.AllIn<GiftRequestFriendPosition>(Book).Count > 0);
        See("a friend needs a rope");
        Press<FriendsView>(nameof(GiftRequestFriendPosition.OnSendButton));
        See<ItemInfoWindowViewController>("one to spare");
        Press<ItemInfoWindowViewController>(nameof(ItemInfoWindowViewController.ToSendPress));
        // This looks at the friend's side: the rope counts as sent once an entry with the id
        // "answer" is there.
        Until("the rope to arrive", () => friend.Requests.Exists(static item => item.ItemId == "answer"));
        Player.Click("the own asks", () => Sight.AllIn<Gifts>(Book).Single().myRequestRadioButton!.SceneObject, () => Sight.AllIn<OwnAskPosition>(Book).Count > 0);
        See("what was asked for");
        Close<FriendsView>();
    }

    private void Greet()
    {
        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnFriendsButtonClick));
        Close<FriendsView>();
        // Friends are put in the streets again after the new friendships, and one can be tapped
        // only when fully loaded.
        FriendCitizensGenerator.Instance.Init();
        Until("friends in the streets", static () => MapController.Instance.FriendCitizens.Exists(static friend => friend.FullLoaded == 2));
        var friend = MapController.Instance.FriendCitizens.Find(static friend => friend.FullLoaded == 2)!;
        var tap = friend.GetBelow<FriendCitizenAvatar>()!.inputSink!.SceneObject;
        Player.Approach(tap);
        See("a friend in the street");
        // A friend whose present is ready at once has no waiting window to show, so this part is
        // skipped.
        if (!friend.IsReady)
        {
            Player.Click("the friend", () => tap, static () => Sight.Window<FriendCitizenWindowView>() is not null);
            See<FriendCitizenWindowView>("still looking for a present");
            Close<FriendCitizenWindowView>();
            // The present needs time, so the clock is moved on by 16 minutes and IsReady is
            // awaited below.
            PutForward(TimeSpan.FromMinutes(16));
        }
        Until("the present", () => friend.IsReady);
        Player.Approach(tap);
        See("a friend with a present");
        Player.Click("the present", () => tap, static () => Sight.Window<BoughtWindowViewController>() is not null);
        See<BoughtWindowViewController>("the present");
        Close<BoughtWindowViewController>();
    }
}

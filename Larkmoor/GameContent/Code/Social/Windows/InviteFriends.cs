/*
 * Runs the page for making friends: it shares the player's own code, adds friends by a typed code,
 * proposes players to invite, and shows progress towards prizes for the number of friends. Init
 * draws at once from stored data and then asks the server, whose answers redraw only what they
 * change. Answers may come after the page was destroyed, so callbacks still update the stored data
 * but check Exists before touching the page. Proposals live in the stored InvitedFriendsData,
 * while FriendsNum holds the last count and feeds both the bar and the prizes. Prizes are paid
 * when the whole window closes, not when the tab changes.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Services;
using Friend = Larkmoor.Social.FriendsController.Friend;

namespace Larkmoor.Social;

/// <summary>The page that makes friends: the own code, those of others, players who might be known, and what many friends bring.</summary>
public sealed class InviteFriends : MonoBehaviourEx, IInitable
{
    /// <summary>So many players are proposed where there are as many.</summary>
    private const int MostProposed = 8;

    public ProgressBar? progressBar;

    /// <summary>For each prize: how many friends it takes, how many crystals it is, and a seal for one that was paid.</summary>
    public List<UILabel> numFrinendsLabels = [], rewardLabels = [];
    /// <summary>
    /// Needs as many entries as rewardLabels, and so does numFrinendsLabels, because the loop that
    /// fills them checks only the length of rewardLabels.
    /// </summary>
    public List<SceneObject> paidMarks = [];
    public UILabel? code, friendsCount, friendsMax, addByCodeRewardLabel;
    public SceneObject? progress, codeLoading, friendsCountLoading, suggestionsLoading, refreshObject, buttonsRoot, maxFriendsButtonsPos, nobodyMessage;
    public InviteFriendPosition? inviteFriendPositionTemplate;
    public BuyButton? refreshButton;
    public ScrollView? scrollView;
    public Grid? table;

    /// <summary>
    /// The button is set up with the same item that OnRefresh buys, so the two can't differ.
    /// </summary>
    private readonly ShopModel.ShopItem refreshItem = new("RefreshItems", 1, 1, ItemModel.PriceType.Crystals);
    /// <summary>
    /// The tiles now on the page. An empty list decides whether loading marks and messages may
    /// show.
    /// </summary>
    private readonly List<InviteFriendPosition> positions = [];
    private InvitedFriendsData invitedFriendsData = new();
    /// <summary>
    /// Empty until the server has answered, and OnSendCode does nothing until then.
    /// </summary>
    private string inviteCode = "";
    /// <summary>
    /// Init runs each time the tab is opened, but the window and button handlers must be added
    /// once, or one click would ask for new players several times.
    /// </summary>
    private bool attached;

    /// <summary>-1 until they were counted.</summary>
    [NotAuthored] public int FriendsNum = -1;

    private static FriendsController Friends => PlayfabController.Instance.friends;
    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    private static PlayerSettingsModel Settings => Player.Settings!;

    public void Init()
    {
        inviteFriendPositionTemplate!.SceneObject.Active = refreshObject!.Active = nobodyMessage!.Active = false;
        Clear();
        code!.Text = "";
        codeLoading!.Active = true;
        addByCodeRewardLabel!.Text = $"+{Settings.AddByCodeReward.ToText()}";
        Friends.GetInviteCode((ok, own) =>
        {
            if (!this.Exists) return;
            codeLoading.Active = false;
            if (ok) code.Text = inviteCode = own;
        });
        invitedFriendsData = CurrentGameState.Instance.GenericDataStorage.GetSafeData(InvitedFriendsData.DataTypeName, static () => new InvitedFriendsData());
        // Goes before the count below, because it strikes out those who have become friends and
        // may bring the stored list under MostProposed.
        ShowSuggestions();
        // Eight proposals from three hours ago are left alone; five of them, or eight from 25
        // hours ago, lead to a new search.
        if (Proposed.Count < MostProposed || Moments.Since(ref invitedFriendsData.RefreshTime).TotalDays > 1) LookForNewcomers();
        // Shows the last known count, or 0 in place of -1, until CountFriends brings the new one.
        DrawProgress(Math.Max(FriendsNum, 0));
        CountFriends();
        if (attached) return;
        attached = true;
        ViewController!.OnWindowClosed += _ => PayPrizes();
        refreshButton!.Init(refreshItem);
        refreshButton.OnBuyClicked += OnRefresh;
    }

    // The code

    public void OnSendCode()
    {
        if (inviteCode.Length == 0) return;
        var link = CurrentGameState.Instance.GetModel<AdsSettingsModel>(AdsSettingsModel.Path)?.CrossPlatformLink;
        AndroidNativeAPI.shareText(InstancesManager.Settings.productName, LocalizationManager.Fill("ID_Text_InviteCode_Share", link, inviteCode));
        MessageBox.ShowMessageBox(ViewController, "ID_Text_InviteCode_Copied");
    }

    public void OnAddCode()
    {
        if (!FriendLimitMessageBox.CheckLimit(ViewController)) return;
        if (InstancesManager.WindowsManager.CreateWindow<AddCodeViewController>(ViewController, new AddCodeWindowStarter())?.View is not { } window) return;
        window.OnCodeAdded += OnCodeAdded;
        window.Show();
    }

    private void OnCodeAdded(string typed)
    {
        InputHelper.ShowActivityView(this);
        // Spaces and dashes are dropped, so "AB-12 cd" is looked up as "AB12cd".
        Friends.GetPlayerFromInviteCode(string.Concat(typed.Where(char.IsLetterOrDigit)), (ok, id, _) =>
        {
            var own = id.Length > 0 && id == PlayfabController.Instance.playFabID;
            // The activity view stays up on this path, and OnFriendAdded hides it.
            if (ok && id.Length > 0 && !own) Friends.ReadAnew(() => Friends.AddFriend(id, OnFriendAdded));  // who has left the list may come back
            else
            {
                InputHelper.HideActivityView(this);
                // The player's own code comes first. Otherwise an id with a failed answer blames
                // the code, and no id at all is reported as a failed request.
                Tell(own ? "ID_Text_InviteCode_Own" : id.Length > 0 ? "ID_Text_InviteCode_Error" : "ID_Text_Request_Failed");
            }
        });
    }

    /// <summary>
    /// The last argument is the friend's name on success and an error code on failure.
    /// </summary>
    private void OnFriendAdded(bool ok, bool newFriend, string? nameOrError)
    {
        InputHelper.HideActivityView(this);
        if (!ok)
        {
            Tell(nameOrError == "-4" ? "ID_Text_FriendsWindow_FriendAlreadyAdded" : "ID_Text_FriendsWindow_AddError");
            return;
        }
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "friend_new");
        GameController.Instance.Notify(null, GameController.EventType.InviteFriendByCode);
        Analytics.SendEvent("Friends", ("Type", "AddByCode"));
        // Before the first count FriendsNum is -1, and raising it would pass off 0 as a real
        // number.
        if (FriendsNum >= 0) DrawProgress(++FriendsNum);
        LeaveOutFriends();
        var window = this.Exists ? ViewController : null;
        // The crystals are given with the same save that remembers the friend; the windows only show them.
        var reward = new InventoryModel.Item(PlayerController.CrystalsResource, Settings.AddByCodeReward);
        var news = MessageBox.ShowMessageBox(window, new MessageBoxViewController.MessageBoxInformation("ID_Text_FriendsWindow_Added")
        {
            messageText = $"{Markup.Escape(nameOrError ?? "")}\n{LocalizationManager.GetLocalizedString("ID_Text_FriendsWindow_Added", true)}",
            OnCloseButtonAction = static bag => bag.MessageBox.Close(),
            BackButtonAction = MessageBoxViewController.BackButtonActionSource.Close,
        });
        // Somebody who was added before brings no crystals, only the notice below.
        if (newFriend)
        {
            Player.Crystals += reward.Count;
            PlayerController.Instance.SendItemAnalytic(reward, reward.Count, ResourceAnalytics.ItemType.AddFriendByCode);
        }
        // Comes after the crystals were added, so that one save holds both them and the friend.
        InstancesManager.Save(false);
        // The second window waits for the first to close, so they don't cover each other.
        news.OnWindowClosed += _ =>
        {
            if (!newFriend) Tell("ID_Text_FriendsWindow_NoRewardForCode");
            else InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter(reward, ResourceAnalytics.ItemType.AddFriendByCode, noDrop: true, onlyShow: true))?.View?.Show();
        };
    }

    private void Tell(string id) => MessageBox.ShowMessageBox(this.Exists ? ViewController : null, id);

    // Players who might be known

    private List<Friend> Proposed => invitedFriendsData.Friends;

    private bool IsProposed(Friend player) => Proposed.Exists(known => known.ID == player.ID);
    private static bool IsListed(Friend player) => Friends.Find(player.ID) is not null;

    /// <summary>
    /// Stores the people even if the page is gone, and the next opening shows them. The new time
    /// puts off the daily search.
    /// </summary>
    private void Propose(List<Friend> people)
    {
        (invitedFriendsData.RefreshTime, invitedFriendsData.Friends) = (TimeService.CurSystemTimeDT, people);
        if (this.Exists && SceneObject.ActiveInScene) ShowSuggestions();
    }

    /// <summary>Looks whether others have come. Until then those stay whom the player has seen.</summary>
    private void LookForNewcomers()
    {
        (suggestionsLoading!.Active, nobodyMessage!.Active) = (positions.Count == 0, false);
        Friends.GetPeopleForInvite(people =>
        {
            // With A, B and C stored, an answer of A and B changes nothing, while A and D replaces
            // all three. An empty answer also counts as nothing new; if no tile is shown,
            // ShowSuggestions then ends the loading mark and says that nobody was found.
            if (!people.TrueForAll(IsProposed)) Propose(people);
            else if (this.Exists && positions.Count == 0) ShowSuggestions();
        }, _ =>
        {
            // With tiles on view a failure stays silent, since the player still has people to
            // choose from.
            if (!this.Exists || positions.Count > 0) return;
            suggestionsLoading.Active = false;
            SayNobody("ID_Text_FriendsWindow_Failed");
        });
    }

    private void SayNobody(string why)
    {
        nobodyMessage!.GUILocalization()!.ID = why;
        nobodyMessage!.Active = true;
    }

    /// <summary>Takes away those who have come into the list meanwhile.</summary>
    private void LeaveOutFriends()
    {
        // Rebuilding scrolls back to the start, so it is done only when a proposed player has
        // really become listed.
        if (Proposed.Exists(IsListed) && this.Exists && SceneObject.ActiveInScene) ShowSuggestions();
    }

    private void ShowSuggestions()
    {
        Clear();
        // Changes the stored list itself, so those struck out don't return at the next opening.
        Proposed.RemoveAll(IsListed);
        suggestionsLoading!.Active = false;
        foreach (var friend in Proposed)
        {
            var tile = SceneObject.Copy(inviteFriendPositionTemplate!.SceneObject, table!.SceneObject).Get<InviteFriendPosition>()!;
            tile.inviteFriends = this;
            tile.Init(friend);
            positions.Add(tile);
        }
        refreshObject!.Active = positions.Count > 0;
        nobodyMessage!.Active = false;
        if (positions.Count == 0) SayNobody("ID_Text_FriendsWindow_Nobody");
        // Puts the refresh button behind the new tiles; it has to happen before the table is laid
        // out.
        refreshObject.Transform.SiblingIndex = table!.Transform.ChildCount - 1;
        table.Reposition();
        scrollView!.ResetPosition();
    }

    private void Clear()
    {
        foreach (var tile in positions) tile.SceneObject.DestroyNow();
        positions.Clear();
    }

    /// <summary>Proposes others. They are paid for when there are some.</summary>
    private void OnRefresh(SceneObject button)
    {
        InputHelper.ShowActivityView(this);
        Friends.GetPeopleForInvite(people =>
        {
            InputHelper.HideActivityView(this);
            // Nobody new, or nobody at all, means a refusal on the button and no purchase.
            if (people.TrueForAll(IsProposed)) Flourish.Refuse(button);
            else PlayerController.Instance.BuyItem(refreshItem, paid =>
            {
                if (!paid) return;
                // Only a completed purchase replaces the proposals, and the save follows so that
                // what was paid for is kept.
                Propose(people);
                InstancesManager.SaveSoon();
            }, ViewController, 1);
        }, _ =>
        {
            InputHelper.HideActivityView(this);
            Tell("ID_Text_Request_Failed");
        });
    }

    /// <returns>False when the list of friends is full.</returns>
    public bool OnInviteFriendClick(InviteFriendPosition tile)
    {
        // A tile that holds no friend also gives false, before the limit is checked.
        if (tile.FriendData is not { } friend || !FriendLimitMessageBox.CheckLimit(ViewController)) return false;
        tile.Invite(() =>
        {
            // Only the stored proposal goes. The tile stays in place to show that the invitation
            // was sent.
            Proposed.RemoveAll(known => known.ID == friend.ID);
            // Counted afresh instead of raised by one, because an invitation makes a friend at
            // once only if the other had asked first.
            if (this.Exists && FriendsNum >= 0) DrawProgress(FriendsNum = Friends.RealFriendsCount);
        });
        return true;
    }

    // How many friends there are, and what that brings

    private void CountFriends()
    {
        friendsCountLoading!.Active = FriendsNum < 0;
        // Subscribes before asking, so that even an immediate answer is heard.
        GiftsController.Instance.OnUpdateFriendsComplete += OnCounted;
        GiftsController.Instance.GetFriendsAnew();
    }

    private void OnCounted(List<Friend>? friends, BackEndError error)
    {
        friendsCountLoading!.Active = false;
        // No list means that counting failed, and the former number stays.
        if (friends is null) return;
        DrawProgress(FriendsNum = friends.Count(static friend => friend.IsFriend));
        LeaveOutFriends();
    }

    private void DrawProgress(int count)
    {
        var (limit, prizes) = (Settings.FriendsLimit, Settings.FaceBookRewardItems);
        // The bar never falls below the number remembered from before: with 3 friends counted, 10
        // remembered and a limit of 50, it shows 10 and stands at 0.2.
        count = Math.Max(count, Player.PrevFriendsNum);
        progress!.Active = count < limit;
        // With a full list there is nothing left to reach, so the bar is hidden and the buttons
        // move to their other place.
        if (count >= limit)
        {
            buttonsRoot!.Transform.LocalPosition = maxFriendsButtonsPos!.Transform.LocalPosition;
            return;
        }
        for (var i = 0; i < prizes.Count && i < rewardLabels.Count; i++)
        {
            rewardLabels[i].Text = prizes[i].reward.ToText();
            numFrinendsLabels[i].Text = prizes[i].friends.ToTimes();
            // Paid prizes are remembered by the number of friends they take, the same key that
            // PayPrizes adds.
            paidMarks[i].Active = Player.FaceBookRewardItems.ContainsKey(prizes[i].friends);
        }
        // Without the cast, whole-number division would give 0 for every count below the limit.
        progressBar!.Value = (float)count / limit;
        (friendsCount!.Text, friendsMax!.Text) = ($"{count}", $"/{limit}");
    }

    /// <summary>Gives the prizes for the number of friends, each once. The crystals fly when the window has gone.</summary>
    private void PayPrizes()
    {
        var paid = false;
        foreach (var prize in Settings.FaceBookRewardItems)
        {
            // The number is checked first, so a prize out of reach isn't recorded as paid. TryAdd
            // then fails for one already recorded: with prizes at 5, 10 and 20, 12 friends and the
            // first paid, only the second is given.
            if (FriendsNum < prize.friends || !Player.FaceBookRewardItems.TryAdd(prize.friends, true)) continue;
            DropController.Instance.AddAndShowDrop(PlayerController.CrystalsResource, prize.reward, ResourceAnalytics.ItemType.FB, "Invite", false);
            paid = true;
        }
        Player.PrevFriendsNum = FriendsNum;
        if (paid) InstancesManager.Save(false);
    }

    public void DeInit(bool destroy)
    {
        // CountFriends subscribes at each opening; without this, one answer would be handled once
        // for every time the tab was opened.
        if (GiftsController.IsExists) GiftsController.Instance.OnUpdateFriendsComplete -= OnCounted;
    }

    protected override void WhenDestroyed()
    {
        DeInit(true);
        base.WhenDestroyed();
    }
}

/// <summary>Somebody whom the player might know.</summary>
public sealed class InviteFriendPosition : FriendPosition
{
    public SceneObject? inviteButton, inviteSent;

    [NotAuthored] public InviteFriends? inviteFriends;

    public override void Init(Friend friend)
    {
        base.Init(friend);
        (inviteButton!.Active, inviteSent!.Active) = (true, false);
    }

    public void OnInviteClick() => inviteFriends!.OnInviteFriendClick(this);
    public override void OnProfileClick() => ShowProfileWindowWithoutInviteToGuild();

    /// <summary>
    /// The page is told first, since the stored proposal must go even if this tile was destroyed
    /// while the server answered. Only a living tile then swaps its button for the mark.
    /// </summary>
    internal void Invite(Action done) => Run(friendData!, Friends.InviteFriend, "Invited", () =>
    {
        done();
        if (!this.Exists) return;
        // Whoever had asked first is a friend now.
        if (Friends.Find(friendData!.ID) is { IsFriend: true }) inviteSent!.GUILocalization()!.ID = "ID_Text_FriendsWindow_Accepted";
        (inviteButton!.Active, inviteSent!.Active) = (false, true);
    });
}

public sealed class AddCodeWindowStarter() : WindowStarter<AddCodeViewController>("FriendsWindow", "AddCodeWindow");

/// <summary>Takes the code of a friend.</summary>
public sealed class AddCodeViewController : LMViewController
{
    public TextInput? Input;

    /// <summary>Raised with the code as it was typed.</summary>
    public event Action<string>? OnCodeAdded;

    public void OnOkClick()
    {
        // Blank input is ignored and the window stays open.
        if (Input!.Text.Trim().Length == 0) return;
        // Passes the text on untrimmed; InviteFriends strips it down to letters and digits.
        OnCodeAdded?.Invoke(Input.Text);
        Close();
    }
}

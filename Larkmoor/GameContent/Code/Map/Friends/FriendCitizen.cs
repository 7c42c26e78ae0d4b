/*
 * Walks a friend's figure through the town and gives the player a present once the wait is over.
 * Init binds the friend and the saved record and must come before WhenStarted, which builds the
 * portrait, sets up the wait and asks for looks and picture. A click on the portrait opens a
 * window during the wait or a monster's hold; otherwise OnHello gives the present, and closing its
 * window leads through HideCitizen and RemoveCitizen to the generator's next friend. The record
 * outlives the figure and carries its place and times to the next visit.
 */
using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Social;
using Friend = Larkmoor.Social.FriendsController.Friend;

namespace Larkmoor.Map;

/// <summary>A friend of the player who walks the town, under a portrait that says how long the present still takes.</summary>
public sealed partial class FriendCitizen : Citizen
{
    private const float BadgeDepth = 15, ShrinkSeconds = 0.25f, LeaveSeconds = 1;

    public SceneText? nameLabel;
    public SlicedSprite? namePlate;
    public MonsterHideEffect? hideEffect;
    public SceneObject? avatarRoot, attackParticles;

    private FriendCitizenAvatar? badge;
    private Friend friend = new();
    private object? genderHandle, avatarHandle;
    private Timer? giftTimer;
    private int fullLoaded;
    private bool greeted;

    [NotAuthored] public FriendCitizensGenerator.FriendCitizenData? FriendDataForCitizen;

    /// <summary>Picture and looks that have come; the portrait shows when both are there.</summary>
    public int FullLoaded
    {
        get => fullLoaded;
        set
        {
            fullLoaded = value;
            if (value == 2) Show();
            else if (value == 0) Hide();
        }
    }

    public bool IsReady => giftTimer is null;

    public void Show() => avatarRoot?.Active = true;
    public void Hide() => avatarRoot?.Active = false;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        MapController.Instance.FriendCitizens.Add(this);
    }

    public void Init(NPCModel look, NPCData.NPCState? state, AssetLoad<SceneObject> handle, Friend shown, FriendCitizensGenerator.FriendCitizenData record)
    {
        (friend, FriendDataForCitizen) = (shown, record);
        Init(look, state, handle);
        nameLabel!.Text = shown.NameToShow;
        // Measured after the text is set, since the width follows the name: a name 80 wide gets a
        // plate of 96.
        namePlate!.Size = new Vector2(nameLabel.Bounds.Size.X + 16, 22);
    }

    /// <summary>Comes back to where it was last.</summary>
    public override void MakeFirstStep()
    {
        // Zero stands for a figure that was never placed, so the base class picks the start.
        if (FriendDataForCitizen is { position: var place } && place != Vector3.Zero) MakeFirstStep(place);
        else base.MakeFirstStep();
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        if (!this.Exists || FriendDataForCitizen is not { } record || LoadableResources.Load<SceneObject>(LoadableResources.FriendCitizenAvatar) is not { } template) return;
        var made = SceneObject.Copy(template, avatarRoot!);
        made.SetSceneLayerRecursively();
        badge = made.Get<FriendCitizenAvatar>()!;
        badge.OnClick = OnClick;
        Hide();
        // Must come before the wait is worked out, as it moves LastSpawnTime forward by the length
        // of an attack. Spawned at 100, caught at 400, now 1000: the spawn time becomes 700, and
        // 300 count as waited, just as when the monster struck.
        CorrectSpawnTime();
        UnderAttack = false;  // whatever held it on the last visit
        var (wait, waited) = (FriendCitizensGenerator.Settings.DelayMinutes * 60_000L, Moments.Since(ref record.LastSpawnTime));
        // With a delay of 10 minutes, wait is 600,000; after 240,000 the timer gets 360,000. Once
        // the delay has passed no timer is made, and a null giftTimer means that the present is
        // ready.
        if (waited < wait)
        {
            giftTimer = new Timer(record.FriendID, wait - waited) { DontSave = true };
            giftTimer.OnTick += ShowTime;
            giftTimer.OnTimerFinished += PresentIsReady;
            ShowTime(giftTimer);
            giftTimer.Start();
        }
        badge.ShowPresent(giftTimer is null);
        genderHandle = PlayfabController.Instance.friends.GetPlayerGender(friend, male =>
        {
            SetupVisual($"{(male ? "Man0" : "Woman0")}{Randomizer.GetRandValue(1, 3)}");
            UpdateAnimationDirect();
            FullLoaded++;
        });
        avatarHandle = AvatarsController.Instance.GetAvatar(friend, SceneObject, picture =>
        {
            // A missing picture counts as an answer too; otherwise FullLoaded would stop at 1 and
            // the portrait would stay hidden.
            if (picture is not null) badge.Avatar = picture;
            FullLoaded++;
        });
    }

    private void ShowTime(Timer timer) => badge!.timeLabel!.Text = timer.GetRemainingTimeString(false, true);

    private void PresentIsReady(Timer timer)
    {
        giftTimer = null;
        badge!.ShowPresent(true);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        attackParticles?.Active = IsHeld;
        // The chaser may be set before its fight begins, so the hold is looked for in each update.
        // UnderAttack then keeps the fight from being started again.
        if (IsHeld && !UnderAttack) StartFightWithMonster();
        if (FriendDataForCitizen is { } record && !paused) record.position = Transform.Position;
        if (ViewCamera is not { } camera) return;
        // Only Z is replaced: with the camera at -100 both parts lie at -85, whatever the depth of
        // the figure.
        foreach (var part in (ReadOnlySpan<Transform?>)[avatarRoot?.Transform, namePlate?.Transform])
            part?.Position = part.Position with { Z = camera.Transform.Position.Z + BadgeDepth };
    }

    private void OnClick()
    {
        if (IsHeld || giftTimer is not null)
        {
            InstancesManager.WindowsManager.CreateWindow(new FriendCitizenWindowStarter(friend, badge!.Avatar, IsHeld ? null : giftTimer, IsHeld ? Chaser : null))?.View?.Show();
            return;
        }
        OnHello();
    }

    private void OnHello()
    {
        if (greeted) return;
        greeted = true;
        var present = new InventoryModel.Item(Draw(FriendCitizensGenerator.Settings.Rewards, Randomizer.GetRandValue(0f, 1f)));
        // The cast drops the fraction: 3 pieces at a modifier of 1.5 make 4.
        present.Count = (int)(present.Count * GlobalModifiers.FriendCitizenReward);
        // The generator passes over records clicked after midnight, so this friend is not sent
        // again today.
        FriendDataForCitizen!.LastClickTime = TimeService.CurSystemTime;
        var window = InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter(present, ResourceAnalytics.ItemType.MapFriends, noDrop: false, onlyShow: false))?.View;
        window?.OnWindowClosed += _ =>
        {
            // The figure may have been destroyed while the window was open.
            if (this.Exists) HideCitizen();
        };
        window?.Show();
        var player = PlayerController.Instance.PlayerInfo;
        Analytics.SendEvent("DailyQuests:Hello");
        Analytics.SendEvent("FriendsGetGiftsFromMap", ("Type", present.Model?.Name ?? present.ItemName), ("Count", present.Count), ("CurrentEnergy", player.Energy),
            ("CurrentCoins", player.Coins), ("CurrentXP", player.Experience), ("Level", player.Level));
    }

    /// <summary>Draws a present by its chance. What the chances leave open up to 1 belongs to the last one.</summary>
    public static InventoryModel.Item Draw(List<InventoryModel.Item> presents, float chance)
    {
        // Each share is taken off until nothing is left. With shares 0.2 and 0.3, a chance of 0.4
        // falls to 0.2, then to -0.1, and draws the second. The list must hold at least one
        // present.
        foreach (var present in presents)
            if ((chance -= present.TriesPercentage) <= 0) return present;
        return presents[^1];
    }

    /// <summary>Takes the friend out of the street in a puff, to make way for the next one.</summary>
    public void HideCitizen()
    {
        if (badge is null) return;
        // No further click may reach a figure that is leaving; it shrinks within 0.25 seconds and
        // is removed after 1.
        badge.OnClick = null;
        Hide();
        namePlate?.SceneObject.Active = false;
        hideEffect?.Play(static () => { });
        speed = 0;
        foreach (var look in models) Tweens.Scale(look.SceneObject, new Vector3(0.001f), ShrinkSeconds);
        Tweens.AfterSeconds(SceneObject, LeaveSeconds, RemoveCitizen);
    }

    public void RemoveCitizen()
    {
        // The figure goes first, because its WhenDestroyed takes the record out of Spawned, and
        // SpawnFriendCitizen does nothing while Spawned is full.
        SceneObject.DestroyNow();
        FriendCitizensGenerator.Instance.SpawnFriendCitizen();
    }

    protected override void WhenDestroyed()
    {
        GlobalHandles.CloseHandle(genderHandle);
        GlobalHandles.CloseHandle(avatarHandle);
        if (AvatarsController.IsExists) AvatarsController.Instance.ReleaseAvatarImage(SceneObject);
        if (MapController.IsExists) MapController.Instance.FriendCitizens.Remove(this);
        // Instance would create a new generator if none were left, hence the question before it.
        if (FriendCitizensGenerator.IsExists && FriendDataForCitizen is { } record) FriendCitizensGenerator.Instance.Spawned.Remove(record);
        giftTimer?.Stop(false);
        base.WhenDestroyed();
    }
}

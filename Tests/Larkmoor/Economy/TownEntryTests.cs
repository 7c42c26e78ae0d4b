/*
 * Checks the sequence of windows that greets a player on entering the town, and what visits do to
 * the cover, guild messages, the friends button, event listeners and objects tied to quests. The
 * constructor adds the clothes and the calendar for these visits and records each end of the
 * sequence in ends. Tests move with OpenTown and Go, operate windows through Press and CloseAll,
 * and reach private event fields through Raised.
 */
using Larkmoor.Avatars;
using System.Reflection;

namespace Larkmoor.Tests;

/// <summary>What happens when the player comes to the town.</summary>
public sealed class TownEntryTests : TownTest
{
    /// <summary>
    /// One entry for each end of the greeting, so the tests see how often it ended and with which
    /// flag.
    /// </summary>
    private readonly List<bool> ends = [];

    public TownEntryTests()
    {
        Begin(
            ("Items.Clothes.Genders.Male_Light", """{ "$type": "Clothing", "Type": 14 }"""),
            ("Items.Clothes.Male.Hair.Hair_001", """{ "$type": "Clothing" }"""),
            ("Settings.DailyBonus", """{ "$type": "DailyBonus", "Descriptions": [{ "Day": 1, "Item": { "ItemName": "Items.Rope", "Count": 3 } }] }"""));
        InterfaceActivator.OnWindowsSequenceEnded += ends.Add;
    }

    /// <summary>
    /// Views that block no input are left out, so an empty result does not mean that nothing is
    /// visible.
    /// </summary>
    private static string[] Windows => [.. InstancesManager.WindowsManager.VisibleViews.Where(static w => w.InputBlockNeeded).Select(static w => w.SceneObject.Name)];

    /// <summary>
    /// Finds the button by the name of its click handler, in the first visible view. Renaming a
    /// handler therefore breaks the tests at run time: First throws when no button matches.
    /// </summary>
    private void Press(string method)
    {
        Wait(1);
        var buttons = new List<Button>();
        InstancesManager.WindowsManager.VisibleViews[0].SceneObject.AllBelow(buttons);
        Host.Tap(buttons.First(b => b.Clicks.Any(action => action.Method.Name == method)).SceneObject);
        Wait(1);
    }

    [Fact]
    public void ANewPlayerIsGreetedByOneWindowAfterTheOther()
    {
        Host.DeviceTime += TimeSpan.FromDays(1);
        Close();
        Player.Experience = 300;
        // 300 points reach level 3, and each call closes what is open at that moment, so levels 2
        // and 3 take one call each. Clearing the passed levels afterwards brings both
        // congratulations back in the greeting.
        CloseAll<CongratulationViewController>();
        CloseAll<CongratulationViewController>();
        Player.LevelsArePassed.Clear();
        (Player.Avatar, Player.PlayerNameState) = (PlayerInfoModel.AvatarType.None, PlayerInfoModel.PlayerNameStateEnum.Unset);
        OpenTown();
        Assert.Equal(["AvatarSelector"], Windows);
        Assert.Equal(0, Town.avatarPad!.Alpha);
        Press("OnMaleClick");
        Assert.Equal(["EnterYourName"], Windows);
        Assert.Equal((1, true), (Town.avatarPad.Alpha, ((PlayerFace)Town.avatarTexture!).Texture.Exists));
        Press("SavePlayerName");
        Assert.Equal((PlayerInfoModel.AvatarType.Male, true), (Player.Avatar, !PlayerController.Instance.IsDefaultPlayerName()));
        foreach (var level in new[] { 2, 3 })
        {
            Assert.Equal(level, Assert.Single(Open<CongratulationViewController>()).Level);
            CloseAll<CongratulationViewController>();
        }
        Assert.Equal(["DailyBonus"], Windows);
        // The calendar is still open, so the sequence may not have ended yet. It ends once the
        // window with the received present is closed.
        Assert.Empty(ends);
        Press("GetRewardClick");
        CloseAll<BoughtWindowViewController>();
        Assert.Equal([false], ends);
        Wait(4);
        Assert.Equal((3, 0), (Held("Items.Rope"), Windows.Length));
        Host.Minimise();
        Host.Step(2);
        Host.Restore();
        Host.Step(2);
        Assert.Equal([false, true], ends);
    }

    [Fact]
    public void WhoLeavesDuringTheGreetingIsGreetedAgain()
    {
        Player.PlayerNameState = PlayerInfoModel.PlayerNameStateEnum.Unset;
        OpenTown();
        Go("Elsewhere");
        // An interrupted greeting reports no end; only the complete one on the second visit does.
        Assert.Empty(ends);
        OpenTown();
        Assert.Equal(["EnterYourName"], Windows);
        Press("SavePlayerName");
        Assert.Equal([false], ends);
    }

    public sealed class SilentRig : AvatarCameraShot
    {
        /// <summary>
        /// Makes no pictures, so whoever waits for them has to give up by time.
        /// </summary>
        public override void MakeAvatars() { }
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 10)]
    public void NoRigKeepsTheCoverOverTheTown(bool found, int seconds)
    {
        var folder = Directory.CreateTempSubdirectory("rig-").FullName;
        // The mounted template names SilentRig by its class, so the class is announced before the
        // template is loaded.
        ComponentRegistry.Announce(typeof(SilentRig).Assembly);
        TestTemplates.Mount(folder, ("Customization/AvatarMaker", "<Object class=\"SilentRig\"/>"));
        // A rig that fails to load must cost no wait; one that loads but delivers nothing holds
        // the cover for about 10 seconds.
        if (!found) Host.Faults.FailNext("Customization/AvatarMaker");
        File.Delete(new AvatarImageData().Path);
        var start = Clock.Time;
        Go("Map", cover: true);
        Assert.InRange(Clock.Time - start, seconds, seconds + 4);
        Assert.Equal([false], ends);
        Assert.True(Host.StepUntil(() => Town.avatarPad!.Alpha == 1, 30));
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>The back end may answer when nobody is in town any more.</summary>
    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 1)]
    public void NewsOfTheGuildComeToTheTownOnly(bool leaves, int messages)
    {
        GameController.Instance.GameSettings!.GuildsButtonMinLevel = 1;
        GuildsController.Instance.AddMessage(new KickGuildMessage { Date = TimeService.CurSystemTimeDTUTC }, withoutPopup: false);
        OpenTown();
        // After leaving there may be no listener left, hence the tolerant call below; the message
        // added above must then open no window.
        if (leaves) Go("Elsewhere");
        (Raised(PlayfabController.Instance, nameof(PlayfabController.OnPlayFabLoggedIn)) as Action<bool>)?.Invoke(true);
        Host.Step(30);
        Assert.Equal(messages, Open<MessagesView>().Count);
    }

    /// <summary>The button is there, but nobody could log in.</summary>
    [Fact]
    public void FriendsWaitForTheLogin()
    {
        GameController.Instance.GameSettings!.FacebookButtonMinLevel = 1;
        OpenTown();
        var friends = Town.GetBelow<FriendsButton>()!;
        (Raised(PlayfabController.Instance, nameof(PlayfabController.OnPlayFabLoggedIn)) as Action<bool>)!.Invoke(false);
        Wait(2);
        Assert.Equal((true, false), (friends.loadingGO!.Active, friends.alert!.Active));
        Host.Tap(friends.SceneObject);
        Wait(1);
        Assert.Equal(["NoInternetMessage"], Windows);
    }

    /// <summary>Whoever stayed behind would react besides the next visit's own.</summary>
    [Fact]
    public void ManyVisitsLeaveNobodyBehindWhoListens()
    {
        var settings = GameController.Instance.GameSettings!;
        settings.FacebookButtonMinLevel = settings.LeaderboardButtonMinLevel = settings.DailyQuestsButtonMinLevel = settings.GuildsButtonMinLevel = 1;
        // Opens the town and the shop, leaves, and lists who still listens in the non-public
        // delegate fields of the objects that outlive a visit.
        List<string> Visit()
        {
            OpenTown();
            Town.OnShopClick();
            Wait(0.5f);
            Go("Elsewhere");
            var player = PlayerController.Instance;
            return
            [
                .. from source in new object[]
                   {
                       player, player.PlayerInfo, player.Modifiers, player.Inventory, player.inventoryWatcher, player.collectionsWatcher, player.achievementsWatcher, GameController.Instance,
                       PlayfabController.Instance, GuildsController.Instance, QuestSetController.Instance, RealtimeChatController.Instance, DailyQuestController.Instance, OwlController.Instance,
                   }
                   from field in source.GetType().GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
                   where typeof(Delegate).IsAssignableFrom(field.FieldType)
                   from listener in (field.GetValue(source) as Delegate)?.GetInvocationList() ?? []
                   select $"{source.GetType().Name}.{field.Name}: {listener.Method.DeclaringType?.Name}.{listener.Method.Name}",
            ];
        }
        // Some listeners may rightly remain, so the first visit is the measure, not an empty list.
        // One left behind per visit would add 11 entries by the last.
        var first = Visit();
        for (var i = 0; i < 10; i++) Visit();
        Assert.NotEmpty(first);
        Assert.Equal(first, Visit());
    }

    /// <summary>
    /// An event declared without accessors keeps its listeners in a private field of the same name.
    /// That field must be in the source's own class, as GetField does not return private ones of a
    /// base class. The result is null while nobody listens.
    /// </summary>
    private static Delegate? Raised(object source, string name) =>
        (Delegate?)source.GetType().GetField(name, BindingFlags.Instance | BindingFlags.NonPublic)!.GetValue(source);

    [Fact]
    public void SomethingStandsInTheTownBetweenTwoQuests()
    {
        OpenTown();
        Quests.Tell([.. new[] { "Open", "Close" }.Select(static name => new QuestModel(name) { CompleteConditions = [new FindItemCondition(Item("Rope", 5))] })]);
        GameController.Instance.StorylineData.Start();
        var bench = new SceneObject("Bench");
        bench.Add<SceneSprite>();
        var toggle = bench.Add<ToggleObjectByQuests>();
        (toggle.enableQuest, toggle.disableQuest) = ("Open", "Close");
        int Listeners() => Raised(GameController.Instance, nameof(GameController.OnQuestDismissed))?.GetInvocationList().Length ?? 0;
        var before = Listeners();
        // The sequence is what registers the toggle, so its quests are named first. Two starts
        // must add one listener, not two. Dismissing the first quest shows the bench and takes the
        // listener away again.
        for (var i = 0; i < 2; i++) InterfaceActivator.instance!.StartWindowsSequence(true);
        Assert.Equal((before + 1, false), (Listeners(), bench.Active));
        GameController.Instance.GetQuest("Open")!.Dismiss();
        Assert.Equal((before, true), (Listeners(), bench.Active));
    }

    /// <summary>The second quest is over before the first: the thing was never there, and does not appear to vanish.</summary>
    [Fact]
    public void WhatNeverStoodInTheTownDoesNotGo()
    {
        OpenTown();
        Quests.Tell([.. new[] { "Open", "Close" }.Select(static name => new QuestModel(name) { CompleteConditions = [new FindItemCondition(Item("Rope", 5))] })]);
        GameController.Instance.StorylineData.Start();
        var bench = new SceneObject("Bench");
        var toggle = bench.Add<ToggleObjectByQuests>();
        (toggle.enableQuest, toggle.disableQuest) = ("Open", "Close");
        InterfaceActivator.instance!.StartWindowsSequence(true);
        // With Close over first, the bench must remain hidden.
        GameController.Instance.GetQuest("Close")!.Dismiss();
        Assert.False(bench.Active);
    }
}

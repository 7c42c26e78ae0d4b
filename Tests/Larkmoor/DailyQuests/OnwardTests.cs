/*
 * Checks that a task's way onward ends where the player can work on it. The main test goes through
 * the enabled tasks with an onward button, calls OnWard on each available one from an open diary,
 * and asks Goal which window or scene should be there now. ModeOf prepares one known search place
 * so that tasks about special kinds of search find a match. Misses are gathered in a list and
 * reported together, so one run shows them all.
 */
using Larkmoor.DailyQuests;

namespace Larkmoor.Tests;

/// <summary>Each task of the day leads to where the player gets on with it.</summary>
public sealed class OnwardTests() : VisitTest(player: new() { Level = 30, Energy = 50, Quest = "OneThingEach", Monsters = ["NPC.Enemies.Fairy.Fairy_Moss"] })
{
    [Fact]
    public void EveryTaskLeadsToWhatItIsAbout()
    {
        Enter();
        var known = Map.Locations.First(static place => place.GameType == GameType.HO);
        known.HOData.Points = 9000;  // enough for any kind of search
        var astray = new List<string>();
        foreach (var task in CurrentGameState.Instance.GetAllModelsInGroup<BaseDailyQuest>(BaseDailyQuest.DataPath).Where(static task => task.Enabled && task.WithOnWardButton))
        {
            // The task before may have led out of the town, for example to CharCustomization; only
            // then is the slower way in taken again.
            if (!HasArrived || Scenes.ActiveName != "Map") Enter();
            CloseWindows();
            task.Init();
            // Such a task wants a place whose current mode has its modifiers, so the known place
            // gets that mode before the task is asked whether it is available.
            if (task.MiniQuest is CompleteHOWithAnomalyMiniQuest search) known.HOData.CurrentMode = ModeOf(search);
            DailyQuestsButton.OpenDiary();
            Host.Step(60);
            // OnWard is left out for a task that is not available, but its goal is checked all the
            // same, so it is reported unless that goal happens to be open. The player given to the
            // class must therefore be able to do these tasks.
            if (task.Available) task.MiniQuest!.OnWard(InstancesManager.WindowsManager.VisibleViews.OfType<DiaryView>().Single());
            Host.Step(400);
            var (expected, isThere) = Goal(task.MiniQuest!);
            if (!isThere) astray.Add($"{task.Name} should lead to {expected}; open are: {string.Join(' ', InstancesManager.WindowsManager.VisibleViews.Select(static window => window.SceneObject.Name))}");
        }
        Assert.True(astray.Count == 0, string.Join('\n', astray));
    }

    [Fact]
    public void ANewLevelIsPointedAt()
    {
        Enter();
        DailyQuestsButton.OpenDiary();
        Host.Step(60);
        // The mini-quest is made on the spot, without Init and without a task around it; OnWard
        // has to manage with the open diary alone.
        new NewLevelMiniQuest().OnWard(InstancesManager.WindowsManager.VisibleViews.OfType<DiaryView>().Single());
        Host.Step(60);
        Assert.Same(MainInterfaceViewController.Instance!.experienceRing!.SceneObject, Assert.Single(TutorialArrow.Windows.Keys));
    }

    /// <summary>Where a task leads to, and whether the player is there. A new kind wants its line, unless it leads to a search.</summary>
    private static (string Expected, bool IsThere) Goal(MiniQuest task) => task switch
    {
        SpendMoneyMiniQuest or UseEnergyDrinkMiniQuest => Opened<ShopWindowViewController>(),
        CollectionsMiniQuest => Opened<CollectionsView>(),
        CraftMiniQuest => Opened<CraftView>(),
        CompleteQuestMiniQuest => Opened<QuestViewController>(),
        CompleteDailyTaskMiniQuest => Opened<DiaryView>(),
        KillMiniQuest => Opened<NPCWindowView>(),
        SummonMonstersMiniQuest => Opened<MonsterSummonViewController>(),
        DressMiniQuest => ("CharCustomization", Scenes.ActiveName == "CharCustomization"),
        HouseMiniQuest => Opened<PlayerRoomMenuView>(),
        CompleteLocationMiniQuest place => ($"the preview of {place.LocationPath}", Preview?.LocationModel?.GetFullPath() == place.LocationPath),
        MiniGameMiniQuest game => ($"the preview of {game.MiniGameType}", Preview?.LocationModel?.MiniGameType == game.MiniGameType),
        _ => ("the preview of a search", Preview is not null),
    };

    // A lone HODiffGame or HOPairGame is a mode by itself and is kept as it is. Other modifiers
    // only vary a search, so HOClassicGame goes in front: [HONightGame] becomes [HOClassicGame,
    // HONightGame]. Without a GUI modifier, TextMode fills the gap.
    private static SceneAndGUIModifier ModeOf(CompleteHOWithAnomalyMiniQuest search) => new()
    {
        sceneModifiers = search.SceneModifiers is [SceneAndGUIModifier.SceneModifier.HODiffGame or SceneAndGUIModifier.SceneModifier.HOPairGame] ? search.SceneModifiers : [SceneAndGUIModifier.SceneModifier.HOClassicGame, .. search.SceneModifiers],
        guiModifiers = search.GUIModifiers.Count > 0 ? search.GUIModifiers : [SceneAndGUIModifier.GUIModifier.TextMode],
    };

    // The name of the type is only for the report. OfType lets a subclass of T count as opened
    // too.
    private static (string, bool) Opened<T>() where T : ViewController => (typeof(T).Name, InstancesManager.WindowsManager.VisibleViews.OfType<T>().Any());
}

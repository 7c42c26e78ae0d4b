/*
 * Turns a stage's name into the Lesson that teaches it, or null for a name it does not know. A
 * Lesson here is mostly a bundle of functions: what to point at, when a message without a target
 * is due, and when the deed is done. Make picks a builder such as Follow, InRoom, Later or Booth,
 * and often replaces single members through "with", which discards what the builder had put there.
 * Since they are functions, they look at the game afresh when asked. What a lesson must remember
 * lives in variables captured by its functions, so another call of Make starts with an empty
 * memory.
 */
using Larkmoor.BackEnd;
using Larkmoor.Cottage;
using Larkmoor.Economy;
using Larkmoor.Guilds;
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.MiniGames;
using Larkmoor.MiniGames.Bingo;
using Larkmoor.MiniGames.MemoryCards;
using Larkmoor.Models;
using Larkmoor.Options;
using Larkmoor.Quests;
using Larkmoor.Social;

namespace Larkmoor.Tutorials;

/// <summary>What each stage of the design teaches. Its texts and arrows stand in Content/town/Tutorials.yaml.</summary>
internal static class Lessons
{
    /// <summary>
    /// Who matches Second, Album and Fairy as constant patterns, so they must stay constants with
    /// different values. First has no arm there and gets its speaker from the default one.
    /// </summary>
    private const string First = "Meeting_PineCharm", Second = "Meeting_jerrycan", Album = "Meeting_Compass", Fairy = "captain_Flower";
    private const string Bulb = "Items.HOTools.LightBulb", Tonic = "Items.Weapon.Poison", FairyPath = "NPC.Enemies.Fairy.Fairy_Moss";
    /// <summary>
    /// Whole is the highest zoom that still counts as the whole picture, itself included: at 110
    /// zooming in may be taught and zooming out is done, at 111 neither holds.
    /// </summary>
    private const float Read = 12, Whole = 110;

    /// <summary>None for a stage that nothing teaches.</summary>
    internal static Lesson? Make(string stage) => stage switch
    {
        // The first search, from Osric's portrait to his reward
        "Tutorial2_0" => Follow(First, static () => Screens.Front is QuestViewController || InSearch),
        "Tutorial2" => Follow(First, static () => InSearch),
        "Tutorial5" => InRoom(First, static () => Screens.Round?.HOActiveObjects.FirstOrDefault()?.SceneObject, Changes(static () => Left)),
        "Tutorial6" => InRoom(First, static () => Screens.Tool(Bulb), Any(Changes(static () => PlayerController.Instance.CountOf(Bulb)), static () => PlayerController.Instance.CountOf(Bulb) == 0)),
        "Tutorial7" => InRoom(First, static () => null, static () => Screens.Front is HOCompleteWindowViewController) with { Moment = static () => Screens.Front is null, Reading = Read, Ended = static () => PlayerController.Instance.StartEnergyTimer(0) },
        "Tutorial8" => new(static () => null, static () => Screens.InTown || IsPast(First)),
        "Tutorial9" => new(static () => Screens.NextClick(First), static () => Screens.IsDismissed(First)),

        // The second one, and how to look closer
        "Tutorial10" => Follow(Second, static () => Screens.Window<QuestViewController>()?.data?.Name == Second || InSearch),
        "Tutorial12_3" => Follow(Second, static () => InSearch),
        "TargetTutorialZoomIn" => InRoom(Second, static () => null, Any(static () => CameraZoomer.Instance is { } zoomer && zoomer.CurrentZoom > Middle(zoomer), Waited(30))) with { Moment = static () => Screens.Front is null && CameraZoomer.Instance is { CurrentZoom: <= Whole }, MustBeHeard = true },
        "TargetTutorialZoomOut" => InRoom(Second, static () => null, Any(static () => CameraZoomer.Instance is { CurrentZoom: <= Whole }, Waited(30))) with { Moment = static () => Screens.Front is null },

        // Nell's album, and the captain's fairy
        "Tutorial18" => Follow(Album, static () => Screens.Front is CollectionsView),
        "Tutorial19" => Follow(Album, static () => false) with { IsDone = static () => Screens.IsDismissed(Album) },
        "Tutorial20" => Follow(Fairy, static () => PlayerController.Instance.CountOf(Tonic) > 0 || HasBeatenFairy) with { Target = static () => Screens.NextClick(Fairy, buys: true) },
        "Tutorial21" => Follow(Fairy, static () => InBattle || HasBeatenFairy),
        "TargetTutorialMemoryCards1" => new(static () => null, static () => HasBeatenFairy) { Moment = static () => InBattle && Screens.Front is null, Reading = Read, Speaker = Who(Second) },
        "PlayButtonTutorial" => new(static () => Screens.InTown && Screens.IsDismissed(Fairy) ? MainInterfaceViewController.Instance?.playButton : null, static () => !Screens.InTown || MapSector.IsHinting || Screens.Front is not null) { IsLater = true, Speaker = Who(Fairy) },

        // Once each, whenever it comes
        "TargetTutorialTime" => Later(static () => Screens.Round is { } round && round.IsTimeRemaining() ? InstancesManager.WindowsManager.VisibleViews.OfType<HOMainPanelViewController>().FirstOrDefault()?.TimerLabel?.SceneObject : null, Second),
        "TargetTutorialMagnet" => Later(static () => Screens.Tool("Items.HOTools.Magnet"), Album),
        "TargetTutorialHammer" => Later(static () => Screens.Tool("Items.HOTools.Hammer"), Album),
        "TargetTutorialNightHint" => Later(static () => Screens.Tool("Items.HOTools.Flare"), Second),
        "TargetTutorialStarForLevelComplete" => Later(static () => Screens.Front is HOCompleteWindowViewController ? Screens.Front.GetBelow<StarsWidget>()?.SceneObject : null, First),
        "OptionsTutorial" => Later(static () => Screens.InTown && PlayerController.Instance.PlayerInfo.Level >= 6 ? MainInterfaceViewController.Instance?.optionsButton : null, First),
        "TargetTutorialAvatarCustomization" => Later(static () => Screens.InTown && Screens.IsDismissed("Halloween_Pumpkin") ? MainInterfaceViewController.Instance?.avatarPad?.SceneObject : null, First) with { Speaker = "felix-umber" },
        "NewGiftTutorial" => Later(static () => Screens.InTown && Screens.Front is null && PlayfabController.Instance.Logged && GiftsController.IsExists && GiftsController.Instance.FriendRequestGiftsData.ShowMyGiftRequestAlert ? MainInterfaceViewController.Instance?.friendsButton?.SceneObject : null, Album),
        "TargetTutorialBattlePassReward" => Prize(),

        // The first visit to the cottage
        "TargetTutorialPlayerRoom1" => Cottage(static () => Screens.Front is null ? PlayerRoom.Inst?.View?.Markers.FirstOrDefault(static marker => marker.Slot.Name == "Fireplace")?.SceneObject : null),
        "TargetTutorialPlayerRoom2" => Order(),
        "TargetTutorialPlayerRoom3" => Cottage(static () => Screens.Window<ItemShopView>() is { } shop ? shop.SelectButton is { SceneObject.ActiveInScene: true } take ? take.SceneObject : shop.Items[0].SceneObject : null) with { IsDone = static () => Screens.Front is not ItemShopView, ComesAgain = true, Reading = 0 },
        "TargetTutorialPlayerRoom4" => Cottage(static () => Screens.Front is null && TutorialController.IsComplete("TargetTutorialPlayerRoom3") && PlayerRoom.Inst?.View is { } room ? Screens.ButtonFor(room, nameof(PlayerRoomView.Exit)) : null),

        // The fair's booths, at the first visit
        "TargetTutorialMahjong1" => Booth(MiniGameType.Mahjong),
        "TutorialFlasks1" => Booth(MiniGameType.Flasks),
        "TargetTutorialFlow" => Booth(MiniGameType.Flow),
        "TargetTutorialBingo1" => Booth(MiniGameType.Bingo),
        "TargetTutorialBingo2" => Stamp(),
        "TargetTutorialPairs1" => Booth(MiniGameType.Pairs),
        "TargetTutorialPuzzle1" => Booth(MiniGameType.Puzzle),
        "TargetTutorialWordsGame" => Booth(MiniGameType.Words),
        _ => null,
    };

    private static bool InSearch => Screens.Round is not null;
    private static bool InBattle => UniversalController.Instance.Game is MemoryCardsGame;
    /// <summary>
    /// Without a round this is 0, which would look like a fall to Changes. InRoom prevents that by
    /// asking its condition only during a search.
    /// </summary>
    private static int Left => Screens.Round?.HOActiveObjects.Count ?? 0;
    /// <summary>
    /// The count of kills makes this true as soon as one is recorded, while the quest may still
    /// wait to be dismissed.
    /// </summary>
    private static bool HasBeatenFairy => Screens.IsDismissed(Fairy) || NPCGenerator.Instance.npcData.GetMonsterKillCount(FairyPath).Total > 0;

    /// <summary>What was asked for has been done.</summary>
    private static bool IsPast(string quest) => Screens.Quest(quest) is { State: QuestModel.QuestState.Completed or QuestModel.QuestState.Dismissed };

    /// <summary>Whoever has given the quest.</summary>
    private static string Who(string quest) => quest switch { Second => "ivo-bramble", Album => "nell-sprocket", Fairy => "jonas-gale", _ => "osric-plume" };

    /// <summary>
    /// The quest's state is asked first, so a lesson also ends when its quest was completed in
    /// another way. Tutorial19 replaces IsDone for that reason: a completed album quest would end
    /// it at once, but it has to last until the quest is dismissed.
    /// </summary>
    private static Lesson Follow(string quest, Func<bool> done) => new(() => Screens.NextClick(quest), () => IsPast(quest) || done()) { Speaker = Who(quest) };

    /// <summary>Who has left the room is led back there.</summary>
    private static Lesson InRoom(string quest, Func<SceneObject?> target, Func<bool> done) =>
        new(() => InSearch ? target() : Screens.NextClick(quest), () => IsPast(quest) && !InSearch || InSearch && done()) { Speaker = Who(quest), IsInRoom = true };
    /// <summary>
    /// The quest only chooses the speaker; it does not tie the lesson to that quest's progress.
    /// IsDone never holds here, so a lesson that must wait for a deed has to bring its own, as
    /// Order does.
    /// </summary>
    private static Lesson Later(Func<SceneObject?> target, string quest) => new(target, static () => false) { IsLater = true, Reading = Read, Speaker = Who(quest) };

    /// <summary>
    /// There is no target, so Moment alone decides when the message is due. Testing for a MiniGame
    /// would let in the other booths too; the type comes from the place being visited.
    /// </summary>
    private static Lesson Booth(MiniGameType game) => new(static () => null, static () => false)
    {
        Moment = () => Screens.Front is null && !Screens.InTown && UniversalController.Instance is { Game: MiniGame, CurrentLocationModel: { } place } && place.MiniGameType == game,
        IsLater = true, Reading = Read, Speaker = "pip-motley",
    };

    /// <summary>
    /// First is only there to fill the parameter, since the speaker it yields is replaced at once.
    /// </summary>
    private static Lesson Cottage(Func<SceneObject?> target) => Later(target, First) with { Speaker = "tilda-crumb" };

    /// <summary>Learnt once a corner is paid for, whichever.</summary>
    private static Lesson Order()
    {
        // Shared by the two functions below: Target writes it and IsDone reads it, so IsDone stays
        // false until Target has once seen the order window.
        PlayerRoomSlotModel? place = null;
        return Cottage(() =>
        {
            // Leaves the remembered corner alone, so that IsDone can still judge it after the
            // window has closed.
            if (Screens.Window<UnlockSlotView>() is not { } order) return null;
            // Taken anew at each look, so a player who opens another corner is judged by the
            // latest one.
            place = order.Slot.Model;
            // A corner in delivery counts as paid for although it is not unlocked yet. Reading is
            // set to 0 to undo the time that Later has put in.
            return Screens.ButtonFor(order, nameof(UnlockSlotView.OnBuyButtonClick));
        }) with { IsDone = () => place is { Data.IsUnlocked: true } || place is not null && PlayerRoomController.Instance.IsInDelivery(place), ComesAgain = true, Reading = 0 };
    }

    /// <summary>The ladder is moved to the prize once; then the player may move it.</summary>
    private static Lesson Prize()
    {
        // The prize the ladder was last moved to, kept between looks.
        StandardPrizeElement? shown = null;
        return Later(() =>
        {
            if (Screens.Front?.GetBelow<RightPanelView>() is not { } ladder || ladder.Waiting is not { } prize) return null;
            // Looks are repeated, and scrolling at each would pull the ladder back from the
            // player. It moves again only when a different prize is waiting.
            if (prize != shown) shown = ladder.GetRewardIconAndScroll(prize.Num, prize is VipPrizeElement);
            return prize.availableSprite;
        }, First);
    }

    /// <summary>The first number of the first card that is drawn.</summary>
    private static Lesson Stamp()
    {
        // Target fills it and Word reads it without a null check, so Word may be asked only after
        // Target has found a cell.
        CardCell? cell = null;
        // Booth's Moment is cleared because it would call for the message with no cell to point
        // at.
        return Booth(MiniGameType.Bingo) with
        {
            Moment = null,
            Word = () => cell!.label!.Text,
            Target = () =>
            {
                // The rules come first: until that lesson is complete this one has no target, so
                // the two do not compete.
                if (UniversalController.Instance.Game is not BingoGame { Playable: true } game || !TutorialController.IsComplete("TargetTutorialBingo1")) return null;
                // Keeps the same cell from look to look, so the arrow does not jump. Once it is
                // stamped or gone, the first unstamped cell with an active number follows, or null
                // if there is none.
                if (cell is not { Exists: true, IsSelected: false }) cell = game.View.Cards[0].Cells.FirstOrDefault(free => !free.IsSelected && game.IsActiveNumber(free.Number));
                return cell?.SceneObject;
            },
        };
    }

    /// <summary>
    /// Halfway between 100 and the target zoom: for a target of 200 it gives 150, and the player
    /// must go beyond that.
    /// </summary>
    private static float Middle(CameraZoomer zoomer) => 100 + (zoomer.targetZoom - 100) * 0.5f;
    /// <summary>
    /// The single bar is deliberate: both conditions run at each call, so one that remembers its
    /// first call, like Waited, starts with the first look even if the other already holds.
    /// </summary>
    private static Func<bool> Any(Func<bool> one, Func<bool> other) => () => one() | other();

    /// <summary>Less than when it was first looked at.</summary>
    private static Func<bool> Changes(Func<int> count)
    {
        int? before = null;
        // The first call sets the mark and gives false, as 5 is not less than 5; a later 4 gives
        // true. A rise to 6 does not move the mark. A count that starts at 0 can never fall, hence
        // the extra test for 0 in Tutorial6.
        return () => count() < (before ??= count());
    }

    private static Func<bool> Waited(float seconds)
    {
        float? since = null;
        // Time runs from the first call, not from when the lesson was made. First asked at 100
        // with 30 seconds, it turns true just after 130.
        return () => Clock.RealTime > (since ??= Clock.RealTime) + seconds;
    }
}

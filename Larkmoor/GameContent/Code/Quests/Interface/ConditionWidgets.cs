/*
 * Fills one line of a quest's window for each kind of condition: the picture, the progress, and
 * the way to where it can be fulfilled. The window calls SetupGUI, and the overrides call the base
 * first, because it stores the condition, quest and window that the casting properties here read.
 * What the base decided about the button or the count is then narrowed or replaced. A press on the
 * button goes through FindClick, which closes the window before it calls Find, so the overrides of
 * Find run with the window already told to close.
 */
using Larkmoor.Cottage;
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>Searches and games to win.</summary>
public class CompleteHOConditionGUI : ConditionGUI
{
    public override void SetupGUI(BasicQuestCondition condition, QuestModel.QuestData host, QuestViewController window)
    {
        base.SetupGUI(condition, host, window);
        // The atlas is handed back as it is, so only the sprite changes; its name is taken from
        // the location's path.
        Show(picture?.Atlas, DataNode.GetDataNodeNameFromPath(Location.LocationPath));
        SetupCountLabel();
    }

    protected CompleteHOCondition Location => (CompleteHOCondition)Condition;

    /// <summary>
    /// A step of its own, so that a derived line can show progress in another way while the picture
    /// and the button are set up as here.
    /// </summary>
    protected virtual void SetupCountLabel()
    {
        var wins = UniversalController.Instance.HOStatistics.GetHOCompletionCount(Location.LocationPath);
        // A completed condition shows its full count, whatever the statistics say. Before that the
        // wins counted under this quest's name are used, or the relative count if there is no such
        // counter. With 3 wins of 5 the line shows 3 / 5; where a single win is needed, ShowCount
        // hides the label.
        ShowCount(Location.Completed ? Location.Count : wins.CustomCounters.GetValueOrDefault(Quest.Name, wins.Relative), Location.Count);
    }

    protected override void Find() => MapController.Instance.ShowLocation(Location.LocationPath);
}

/// <summary>Stars to reach in a place.</summary>
public sealed class LocationSkillLevelConditionGUI : CompleteHOConditionGUI
{
    public StarsWidget? stars;

    protected override void SetupCountLabel()
    {
        var condition = (LocationSkillLevelCondition)Condition;
        // Stars take the place of the number, so the label goes even when no stars widget is set.
        count?.SceneObject.Active = false;
        if (stars is null) return;
        stars.SceneObject.Active = true;
        stars.SetMaxStars(condition.SkillLevel);
        // Stars beyond the goal are cut off: with a goal of 3 and 5 stars earned, 3 of 3 are
        // shown.
        stars.ShowStars(Math.Min(UniversalController.Instance.GetSkillLevel(condition.GetCurSkillPoints()).Stars, condition.SkillLevel));
    }
}

/// <summary>Another chapter to close.</summary>
public sealed class CompleteQuestsChainConditionGUI : ConditionGUI
{
    private QuestsChainModel? Chain => ((CompleteQuestChainCondition)Condition).QuestsChain;
    /// <summary>
    /// The first visible quest in progress of the same chain. The pattern demands a chain on the
    /// quest, so a missing Chain matches nothing, rather than matching quests without one. It is
    /// searched anew at each read, so Find may get another quest than SetupGUI saw.
    /// </summary>
    private QuestModel.QuestData? Next => GameController.Instance.QuestsInProgress.Find(quest => quest.QuestsChain is { } chain && chain == Chain && quest.IsVisible);

    public override void SetupGUI(BasicQuestCondition condition, QuestModel.QuestData host, QuestViewController window)
    {
        base.SetupGUI(condition, host, window);
        count?.SceneObject.Active = Chain is not null;
        // Stricter than the base: the button also needs a quest to lead to.
        find?.SceneObject.Active = !IsDone && Next is not null;
        if (Chain is not { } chain) return;
        if (chain.SpriteName.Length > 0) Show(chain.Atlas, chain.SpriteName);
        chain.GetProgress(out var dismissed);
        // Has the last word on the label switched on above: a chain of one quest shows no count.
        ShowCount(dismissed, chain.QuestsCount);
    }

    protected override void Find()
    {
        if (Next is not { } next) return;
        // The other quest opens only when this window reports that it is closed. FindClick has
        // called Close before this handler is added, so it relies on that report coming later.
        Window.OnWindowClosed += _ => MainInterfaceViewController.ShowQuestWindow(next.Name, false);
    }
}

/// <summary>Monsters to send home.</summary>
public sealed class KillMonsterConditionGUI : ConditionGUI
{
    private KillMonsterCondition Hunt => (KillMonsterCondition)Condition;

    public override void SetupGUI(BasicQuestCondition condition, QuestModel.QuestData host, QuestViewController window)
    {
        base.SetupGUI(condition, host, window);
        Show(picture?.Atlas, DataNode.GetDataNodeNameFromPath(Hunt.NPCPath));
        var kills = NPCGenerator.Instance.npcData.GetMonsterKillCount(Hunt.NPCPath);
        // A finished quest shows the full count even if fewer kills are on record; otherwise the
        // counter under the quest's name is read first, then the relative one.
        ShowCount(IsDone ? Hunt.Count : kills.CustomCounters.GetValueOrDefault(Quest.Name, kills.Relative), Hunt.Count);
    }

    protected override void Find()
    {
        // ShowNPC comes first because it does the leading. Only when it finds nobody does the
        // player get the message of absence, and then only for a known monster whose path is in
        // the history of quest monsters.
        if (!MapController.Instance.ShowNPC(Hunt.NPCPath, "", -1) && Hunt.Monster is { } monster && GameController.Instance.QuestMonstersHistory.Contains(Hunt.NPCPath))
            NPCAbsenceMessageBox.ShowMessageBox(null, monster);
    }
}

/// <summary>A wonder to build.</summary>
public sealed class MiracleOfTheWorldBuildConditionGUI : ConditionGUI
{
    private MiracleOfTheWorldModel? Miracle => ((MiracleOfTheWorldBuildCondition)Condition).Miracle;

    public override void SetupGUI(BasicQuestCondition condition, QuestModel.QuestData host, QuestViewController window)
    {
        base.SetupGUI(condition, host, window);
        count?.SceneObject.Active = false;
        if (Miracle is { } wonder) Show(wonder.SpriteCollection, wonder.SpriteName);
    }

    protected override void Find()
    {
        if (Miracle is { } wonder) MapController.Instance.ShowMiracle(wonder);
    }
}

/// <summary>A place for furniture to open.</summary>
public sealed class OpenPlayerRoomSlotConditionGUI : ConditionGUI
{
    /// <summary>
    /// Looked up by SetupGUI and kept for Find; null when the room has no such place, and then Find
    /// does nothing.
    /// </summary>
    private PlayerRoomSlotModel? slot;

    public override void SetupGUI(BasicQuestCondition condition, QuestModel.QuestData host, QuestViewController window)
    {
        base.SetupGUI(condition, host, window);
        var link = ((OpenPlayerRoomSlotCondition)condition).SlotLink;
        slot = PlayerRoomController.Instance.GetSlotInRoom(link.RoomPath, link.SlotName);
        if (slot is null) return;
        if (slot.SpriteName is { } sprite) Show(slot.Atlas, sprite);
        if (count is not null)
        {
            // The label carries a price here, not progress, so it is shown only while the place is
            // still to be opened and is paid for in coupons.
            count.SceneObject.Active = !IsDone && slot.PriceResource == PlayerController.CouponsResource;
            count.Text = LocalizationManager.Fill("ID_Text_QuestCondition_CouponsCounter", slot.Price);
        }
        find?.SceneObject.Active = !IsDone && PlayerRoomController.Instance.IsSlotAvailable(slot);
    }

    protected override void Find()
    {
        // Without a slot, a room or a location there is nowhere to go.
        if (slot?.GetRoom()?.Location is not { } place) return;
        // A place in delivery gets its own window, and the map stays where it is.
        if (PlayerRoomController.Instance.IsInDelivery(slot))
        {
            InstancesManager.WindowsManager.CreateWindow(new DeliverySlotStarter(slot))?.View?.Show();
            return;
        }
        MapController.Instance.ShowLocation(place);
        PlayerRoomController.Instance.HintedSlot = slot.GetFullPath();
    }
}

/// <summary>A link to follow.</summary>
public sealed class OpenWebLinkConditionGUI : ConditionGUI
{
    private const int FramesToLeave = 5;

    private OpenWebLinkCondition Link => (OpenWebLinkCondition)Condition;

    public override void SetupGUI(BasicQuestCondition condition, QuestModel.QuestData host, QuestViewController window)
    {
        base.SetupGUI(condition, host, window);
        if (Link.HasImage) Show(Link.Atlas, Link.SpriteName);
    }

    /// <summary>Opens the link, if it leads to a web page. Anything else is not opened, and does not count.</summary>
    public void OpenLink()
    {
        if (!Uri.TryCreate(Link.Link, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
        {
            Log.Warn($"This is no page of the web: {Link.Link}");
            return;
        }
        Extensions.OpenURL(Link.Link);
        // Copied, so that the delayed call reports the link that was opened even if this line
        // shows another condition by then.
        var link = Link.Link;
        InstancesManager.ExecuteMethodDelayed(FramesToLeave, () => GameController.Instance.Notify(link, GameController.EventType.WebLinkOpened));
    }
}

/// <summary>A picture to look at.</summary>
public sealed class ShowImageConditionGUI : ConditionGUI
{
    public override void SetupGUI(BasicQuestCondition condition, QuestModel.QuestData host, QuestViewController window)
    {
        base.SetupGUI(condition, host, window);
        var image = (ShowImageCondition)condition;
        Show(image.Atlas, image.SpriteName);
        // Undoes what the base did for an unfinished condition: a picture leads nowhere.
        find?.SceneObject.Active = false;
    }

    /// <summary>False: the seal is there from the start, since nothing is to be done here.</summary>
    protected override bool Stamps => false;
}

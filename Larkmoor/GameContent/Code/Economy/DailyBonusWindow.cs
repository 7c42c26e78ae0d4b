using Larkmoor.BackEnd;
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <param name="fromStart">The town greets with it.</param>
public sealed class DailyBonusWindowStarter(bool fromStart) : IWindowStarter
{
    private const int Week = 7;

    public bool FromStart => fromStart;

    /// <summary>The days since the first one; that has no present yet.</summary>
    public static int Day => GameController.Instance.GameStats.GetDaysSinceFirstStart() - 1;

    /// <summary>None when the player has today's present already.</summary>
    public static InventoryModel.Item? Present =>
        Day > 0 && !PlayerController.Instance.PlayerInfo.DailyBonusGot.Contains(Day) ? ThisWeek.Find(static day => day.Day == Day)?.Item : null;

    public static List<DailyBonusModel.BonusDescription> ThisWeek => GameController.Instance.DailyBonuses?.GetDaysList((Day - 1) / Week, Week) ?? [];

    public string GetGroup() => "Bonus";
    public string GetName() => "DailyBonusWindow";

    /// <summary>The present is the player's from now on, and flies when the window closes.</summary>
    public void SetupModels(ViewController view)
    {
        var window = (BoughtWindowViewController)view;
        (window.Items, window.ResourceOrigin, window.NoDrop) = (Present is { } present ? [present] : [], ResourceAnalytics.ItemType.DailyBonus, false);
        PlayerController.Instance.PlayerInfo.DailyBonusGot.Add(Day);
    }
}

/// <summary>Gives today's present, and shows what the other days of its week bring.</summary>
public sealed class DailyBonusWindowController : BoughtWindowViewController
{
    public Grid? DaysGrid;
    public DailyBonusDayView? dayTemplate;

    public override void Init()
    {
        base.Init();
        foreach (var day in DailyBonusWindowStarter.ThisWeek)
            SceneObject.Copy(dayTemplate!.SceneObject, DaysGrid!.SceneObject).Get<DailyBonusDayView>()!.Init(this, day, DailyBonusWindowStarter.Day);
        dayTemplate!.SceneObject.Active = false;
        DaysGrid!.Reposition();
    }
}

public sealed class DailyBonusDayView : MonoBehaviourEx
{
    private const float Missed = 0.5f;

    public UILabel? Day;
    public ItemsListTemplate? Present;
    public SceneObject? Check;

    public void Init(DailyBonusWindowController wnd, DailyBonusModel.BonusDescription m, int curDay)
    {
        var taken = PlayerController.Instance.PlayerInfo.DailyBonusGot.Contains(m.Day);
        Day!.Text = string.Format(LocalizationManager.GetLocalizedString("ID_Text_DailyBonus_DayCounter", true), m.Day.ToText());
        Present!.Init(null, m.Item.Model, m.Item.Count, false, wnd, null, true, false, false);
        Present.UISprite!.SpriteName = m.Day == curDay ? "cell-selected" : m.Day < curDay ? "cell-empty" : "cell";
        if (m.Day < curDay && !taken) Present.sprite!.Alpha = Missed;
        Check!.Active = taken;
    }
}

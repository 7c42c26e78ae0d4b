/*
 * Keeps one slot of the list red and pays out event items when the thing in it is found. Finding
 * it runs through HandleStart, which launches the drop and slides the plate in, then
 * HandleOnEndChangeOneText, which counts the reward, and HandleOnChangeOneText, which moves the
 * red to another slot. Increment belongs to the drop's arrival and sends the plate back. Thus
 * totalItems, which GetRewards pays, and totalShownItems, which the plate displays, can differ for
 * a while.
 */
using Larkmoor.Events;
using Larkmoor.HiddenObject;
using Larkmoor.Models;
using Larkmoor.Economy;

namespace Larkmoor.HiddenObjectUI;

/// <summary>Marks one name of the list in red, again and again: what it stands for brings items of the squirrels' season.</summary>
public sealed class HORedRewardPanelWindowViewController : LMViewController
{
    /// <summary>The tag of the frame that a silhouette stands in.</summary>
    private const string HOItemPadBorderTag = "HOItemPadBorder";
    private const float leftPanelMoveTime = 0.5f, leftPanelScaleTime = 0.2f, CountScale = 1.5f;
    private static readonly Color red = new(1, 0, 0);

    /// <summary>The plate with the count, which slides in from the screen's side, and where the items fly to.</summary>
    public SceneObject? leftPanel;
    public UIWidget? dropTarget;
    public UILabel? leftPanelCount;

    private HOGame? game;
    private HOPanelViewController? hoPanel;
    private CampaignModel? settings;
    /// <summary>
    /// The slot index of the red name, or -1 for none. Each red find is worth extraReward items: 1,
    /// or 2 in pair rounds.
    /// </summary>
    private int currentRed = -1, totalItems, totalShownItems, extraReward = 1;
    private float leftPanelInitPositionX, leftPanelFinalPositionX;
    /// <summary>
    /// One look serves the whole cell: SetRed overwrites it with each widget it paints, so this
    /// relies on a cell's widgets looking alike.
    /// </summary>
    private (Color Color, bool Gradient) prev = (Color.Black, false);
    /// <summary>
    /// True from the moment a red find is counted until the next change of the list, when a new red
    /// is chosen.
    /// </summary>
    private bool needNewRed;

    public override void Init()
    {
        base.Init();
        AnimatedShow = AnimatedClose = InputBlockNeeded = false;
        game = UniversalController.Instance.Game as HOGame;
        hoPanel = game?.HOPanelViewController?.View;
        settings = SquirrelCampaignController.Instance.campaignModel;
        if (HOController.Plays(SceneAndGUIModifier.SceneModifier.HOPairGame)) extraReward = 2;
        ShowCount();
        if (dropTarget is UISprite picture && settings?.Item.Model is { } item) (picture.Atlas, picture.SpriteName) = (item.Atlas, item.SpriteName);
        if (game is not null) game.OnObjectStartAction += HandleStart;
        // Read before any slide, because Increment returns the plate to this place. From -200 with
        // a width of 180, the plate slides to -20.
        leftPanelInitPositionX = leftPanel!.Transform.LocalPosition.X;
        leftPanelFinalPositionX = leftPanelInitPositionX + leftPanel.UIWidget()!.Width;
    }

    public override void OnShown()
    {
        base.OnShown();
        // Without a list currentRed stays -1, and HandleStart stops at that before it touches
        // hoPanel.
        if (hoPanel is null) return;
        if (FirstMeeting.Is(SceneAndGUIModifier.GUIModifier.RedReward))
            FirstMeeting.Explain(this, nameof(SceneAndGUIModifier.GUIModifier.RedReward), static () => UniversalController.Instance.Game?.ResumeTimer());
        hoPanel.PanelLayer.OnChangeOneItem += HandleOnChangeOneText;
        hoPanel.PanelLayer.OnEndChangeOneItem += HandleOnEndChangeOneText;
        SetRed(currentRed = GetNextRed());
    }

    public override void CloseSingle()
    {
        base.CloseSingle();
        if (game is not null) game.OnObjectStartAction -= HandleStart;
    }

    /// <summary>All that was found; none when that is nothing.</summary>
    public InventoryModel.Item? GetRewards() => totalItems == 0 || settings is null ? null : new InventoryModel.Item(settings.Item) { Count = totalItems };

    /// <summary>A drop has arrived at the plate.</summary>
    public void Increment()
    {
        // Adds the worth of a whole find, so it must be called once for each drop, not for each
        // item in it.
        totalShownItems += extraReward;
        ShowCount();
        Tweens.Scale(leftPanelCount!.SceneObject, new Vector3(CountScale, CountScale, 1), leftPanelScaleTime).PingPong(1).OnDone(() => Slide(leftPanelInitPositionX));
    }

    private void ShowCount() => leftPanelCount!.Text = totalShownItems.ToTimes();

    private void Slide(float x) => Tweens.MoveLocal(leftPanel!, Axis.X, x, leftPanelMoveTime).Ease(Easing.InQuart);

    private int GetNextRed()
    {
        var slots = hoPanel!.PanelLayer.HOPlayableObjects;
        var candidates = slots.FindAll(static thing => thing.Exists && thing.VisualObject is { Exists: true, ObjectInPickUpProcess: false });
        // The index is looked up in the full list, since candidates leaves slots out. If slot 1 of
        // three is empty, the last thing is second among the candidates but still slot 2.
        return candidates.Count == 0 ? -1 : slots.IndexOf(Randomizer.GetRandomElement(candidates));
    }

    private void HandleStart(HOObject found)
    {
        if (currentRed < 0 || hoPanel!.PanelLayer.GetIndex(found) != currentRed || settings is null) return;
        DropController.Instance.ShowRuntimeDrop(settings.Item.ItemName, extraReward, found.VisualObject!.Transform.Position);
        // An earlier find may still have the plate pulsing or sliding out. Both tweens are
        // cancelled so they don't work against the new slide, and the scale is reset because a
        // pulse can be cut off anywhere between 1 and 1.5.
        Tweens.Cancel(leftPanel!);
        Tweens.Cancel(leftPanelCount!.SceneObject);
        leftPanelCount.Transform.LocalScale = Vector3.One;
        leftPanel!.Active = true;
        Slide(leftPanelFinalPositionX);
    }

    /// <summary>Counts the items when the red name's thing has reached the list, though they are still on their way to the plate.</summary>
    private void HandleOnEndChangeOneText(int slot)
    {
        // needNewRed keeps one find from being counted twice. The test for a negative slot matters
        // when there is no red, as -1 would equal currentRed.
        if (slot != currentRed || needNewRed || slot < 0) return;
        needNewRed = true;
        totalItems += extraReward;
    }

    private void HandleOnChangeOneText(int slot, HOObject? next)
    {
        if (!needNewRed) return;
        needNewRed = false;
        // Must come before SetRed, which overwrites prev. The new red may also be the same slot,
        // and prev would then record red as its normal look.
        UnsetRed(currentRed);
        SetRed(currentRed = GetNextRed());
    }

    private void SetRed(int slot) => Paint(slot, widget =>
    {
        prev = (widget.Color, widget is UILabel label && label.Gradient);
        return (red, false);
    });

    private void UnsetRed(int slot) => Paint(slot, _ => prev);

    /// <summary>Colours a cell of the list: a name with all its letters, or the frame of a silhouette.</summary>
    private void Paint(int slot, Func<UIWidget, (Color Color, bool Gradient)> look)
    {
        // Slot -1, a list that is gone or a slot without a control paints nothing and leaves prev
        // as it was.
        if (slot < 0 || !hoPanel.Exists || hoPanel.FindControlByIndex(slot) is not { Exists: true } control) return;
        var widgets = new List<UIWidget>();
        if (control is UILabel) control.AllBelow(widgets, inactive: true);
        else control.Transform.Parent!.SceneObject.AllBelow(widgets, inactive: true);
        foreach (var widget in widgets)
        {
            var counts = control is UILabel ? widget is UILabel : widget.SceneObject.Tag == HOItemPadBorderTag;
            if (!counts) continue;
            // The look is asked for before the widget is changed, because SetRed's callback saves
            // the present colour and gradient.
            var (color, gradient) = look(widget);
            widget.Color = color;
            if (widget is UILabel label) label.Gradient = gradient;
        }
    }
}

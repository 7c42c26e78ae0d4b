using System.Globalization;
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The list of what is sought: cells that are swept away when their things were found, and spring in again with the next.</summary>
public abstract class HOPanelViewController : LMViewController, IDisposable
{
    private const float AppearScale = 0.75f, FadeInSeconds = 0.3f, SpringSeconds = 1, FadeOutShare = 0.65f;
    private const string Stroke = "Stroke";

    /// <summary>What each cell shows, named by its slot: "c0". The object above it is the cell, which moves and hides.</summary>
    public List<UIWidget> Controls = [];

    /// <summary>Holds all cells; grows with the window.</summary>
    public SceneObject? controlsRoot;
    public Grid? controlsGrid;

    private readonly List<SceneObject> boosted = [];
    private ViewControllerReference<HOFlyingHOViewController>? flyingPanel;
    private (Vector3 Scale, float X) authored;

    /// <summary>The kind of list that is to be explained.</summary>
    private string? metFirst;

    public HOPanelLayer PanelLayer { get; } = new();

    /// <summary>Where found things fly.</summary>
    public ViewControllerReference<HOFlyingHOViewController>? FlyingPanel => flyingPanel;

    /// <summary>The number of cells in use.</summary>
    public virtual int HowMuchObjectsAreActive => HOController.Instance.HowMuchObjectsAreActive;

    private static HOMainPanelViewController? Surroundings => UniversalController.Instance.Game?.MainPanelViewController?.View;

    public override void Init()
    {
        base.Init();
        AnimatedShow = AnimatedClose = InputBlockNeeded = false;
        if (controlsRoot is not null) authored = (controlsRoot.Transform.LocalScale, controlsRoot.Transform.LocalPosition.X);
        Screen.Resized -= ScaleSoon;
        Screen.Resized += ScaleSoon;
    }

    public override void Show()
    {
        base.Show();
        if (!realShow || flyingPanel is not null) return;
        flyingPanel = InstancesManager.WindowsManager.CreateWindow<HOFlyingHOViewController>(this, new HOFlyingHOWindowStarter(UniversalController.Instance.Game as HOGame));
        flyingPanel?.View?.Show();
    }

    public override void OnShown()
    {
        base.OnShown();
        ScalePanels();
        PanelLayer.Init();
        PanelLayer.OnStartChangeOneItem += CrossOut;
        FirstMeeting.ExplainRoom(this);
        if (ShouldShowInfoMessage()) ShowInfoMessage();
    }

    /// <summary>Sizes the list for the window, and puts it on its page.</summary>
    public virtual void ScalePanels()
    {
        Scale();
        if (controlsRoot is null || Surroundings?.page is not { Exists: true } page) return;
        var place = controlsRoot.Transform.Parent!.PointToLocal(page.Transform.Position);
        controlsRoot.Transform.LocalPosition = controlsRoot.Transform.LocalPosition.X(place.X);
    }

    /// <summary>How much the list is enlarged: as much as the dock.</summary>
    public virtual float GetScale() => Surroundings?.DockScale ?? 1;

    /// <summary>Whether the player meets this list for the first time. Asking counts as having been told.</summary>
    public virtual bool ShouldShowInfoMessage() => false;

    /// <summary>Explains what is odd about the list while the clock stands.</summary>
    public virtual void ShowInfoMessage() => FirstMeeting.Explain(this, metFirst, HideInfoMessage);

    public virtual void HideInfoMessage() => UniversalController.Instance.Game?.ResumeTimer();

    /// <summary>What shows the slot's thing.</summary>
    public virtual UIWidget? FindControlByIndex(int slot)
    {
        var number = slot.ToString(CultureInfo.InvariantCulture);
        return Controls.Find(c => c.SceneObject.Name.IndexOf(number, 1, StringComparison.Ordinal) > 0);
    }

    public virtual UIWidget? FindControlByIndex(HOObject thing) => PanelLayer.GetIndex(thing) is >= 0 and var slot ? FindControlByIndex(slot) : null;

    public abstract void ToShow(HOObject thing);

    /// <summary>Dims the thing's name while it is out of view.</summary>
    public abstract void ToShadow(HOObject thing);

    /// <summary>Fades the thing's name, unless its cell is about to be swept away.</summary>
    public virtual void SetAlpha(HOObject thing, float alpha, float time)
    {
        if (thing.VisualObject is { ObjectInPickUpProcess: true }) return;
        if (FindControlByIndex(thing) is { } control) Tweeners.TweenUIWidgetAlpha(control, alpha, time);
    }

    public virtual void Dispose()
    {
        GC.SuppressFinalize(this);
        PanelLayer.Dispose();
        Controls.Clear();
        foreach (var _ in boosted) InstancesManager.BatteryManager.ReleaseResources();
        boosted.Clear();
    }

    protected override void WhenDestroyed()
    {
        Screen.Resized -= ScaleSoon;
        Dispose();
        base.WhenDestroyed();
    }

    /// <summary>Whether the player has not been told of this kind of list yet; from now on he has.</summary>
    protected bool IsMetFirst(SceneAndGUIModifier.GUIModifier modifier)
    {
        metFirst = modifier.ToString();
        return FirstMeeting.Is(modifier);
    }

    /// <param name="sign">What stands for the kind.</param>
    protected bool IsMetFirst(SceneAndGUIModifier.SceneModifier modifier, string sign)
    {
        metFirst = sign;
        return FirstMeeting.Is(modifier);
    }

    /// <summary>Crosses a name out as soon as its thing is tapped, once, also if it stands for two things.</summary>
    protected virtual void CrossOut(int slot)
    {
        if (FindControlByIndex(slot) is not { } control || CellOf(slot) is not { } cell || cell.Child(Stroke) is not null || LoadableResources.LoadEffect(LoadableResources.HOFoundStroke) is not { } template) return;
        var stroke = SceneObject.Copy(template, cell);
        stroke.Name = Stroke;
        stroke.UIWidget()!.Width = (int)WidthShown(control);
    }

    /// <summary>How much of its cell a control fills.</summary>
    protected virtual float WidthShown(UIWidget control) => control is UILabel name ? name.PrintedSize.X : control.Width;

    /// <summary>Sweeps a cell out of sight, and brings it back with the slot's next thing.</summary>
    protected void StartEraseEffect(int slot, float time)
    {
        if (CellOf(slot) is not { } cell) return;
        var place = cell.Transform.LocalPosition;
        Boost(cell);
        // It is gone before it reaches the name below.
        if (cell.UIWidget() is { } widget) Tweens.Alpha(widget, 0, time * FadeOutShare);
        Tweens.MoveLocal(cell, Axis.Y, -2 * (cell.UIWidget()?.Height ?? 0), time).Ease(Easing.InQuart).OnDone(() => CompleteZeroScale(cell, slot, place));
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "ho_panel_erase");
    }

    protected virtual void CompleteZeroScale(SceneObject cell, int slot, Vector3 place)
    {
        Tweens.Cancel(cell);
        cell.Child(Stroke)?.DestroyNow();
        (cell.Transform.LocalPosition, cell.Transform.LocalScale) = (place, new Vector3(AppearScale));
        OnChangeControl(slot);
        if (cell.Active)
        {
            if (cell.UIWidget() is { } widget) Tweeners.TweenUIWidgetAlpha(widget, 0, 1, FadeInSeconds);
            Tweens.Scale(cell, Vector3.One, SpringSeconds).Ease(Easing.OutElastic).OnDone(() => EndBoost(cell));
        }
        else EndBoost(cell);
        controlsGrid?.Reposition();
    }

    /// <summary>Hands the found thing back to the round; the slot has its next one when this returns.</summary>
    protected virtual void OnChangeControl(int slot) => PanelLayer.CallChangeObject(slot);

    protected void HideCell(int slot)
    {
        if (CellOf(slot) is not { } cell) return;
        Tweens.Cancel(cell);
        cell.Active = false;
    }

    protected SceneObject? CellOf(int slot) => FindControlByIndex(slot)?.Transform.Parent?.SceneObject;

    /// <summary>Enlarges the list with the window; in a narrow one it is as authored.</summary>
    protected void Scale()
    {
        if (controlsRoot is null) return;
        var scale = GetScale();
        controlsRoot.Transform.LocalScale = scale > authored.Scale.X ? new Vector3(scale) : authored.Scale;
        controlsRoot.Transform.LocalPosition = controlsRoot.Transform.LocalPosition.X(authored.X);
    }

    /// <summary>Sizes the list in the next frame, when the tools' buttons have taken their new size.</summary>
    private void ScaleSoon() => Tweens.AfterFrames(SceneObject, 1, ScalePanels);

    // One boost for each cell that moves, however often it is found anew meanwhile.
    private void Boost(SceneObject cell)
    {
        if (boosted.Contains(cell)) return;
        boosted.Add(cell);
        InstancesManager.BatteryManager.AcquireResources();
    }

    private void EndBoost(SceneObject cell)
    {
        if (boosted.Remove(cell)) InstancesManager.BatteryManager.ReleaseResources();
    }
}

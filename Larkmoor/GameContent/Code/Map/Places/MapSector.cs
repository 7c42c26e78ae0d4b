using Larkmoor.Economy;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>A place in the town that can be tapped: it holds one location or several.</summary>
public class MapSector : MonoBehaviourEx
{
    private const int NoHint = -1, WholeSectorHint = -2;
    private const float FadeSeconds = 0.33f, ArrowFadeSeconds = 0.5f, StartDelay = 2, ShownSeconds = 3;
    private const float BobHeight = 25, BobSeconds = 1, MenuInset = 55;

    /// <summary>The name of the place's model; that of the object unless authored.</summary>
    public string SectorName = "";

    /// <summary>The place as golden light. Its size says where the menu opens.</summary>
    public SceneObject? selectionSprite;
    public MapLabel? mapLabel;

    /// <summary>Taps on the name plate count, too.</summary>
    public InputSink? LabelInpuSink;

    /// <summary>Lies over a place that the player has not reached.</summary>
    public SceneObject? lockAllLevelsIcon;

    /// <summary>The place to which the player was led last.</summary>
    private static MapSector? shown;

    /// <summary>The locations' menu has opened or gone.</summary>
    public event Action? OnOpenMenu, OnCloseMenu;

    private SectorModel? sector;
    private Vector3 selectionSpriteSize;
    private LocationMenuView? locationMenu;
    private SceneObject? arrow;
    private bool started;
    private int curHintedLocation = NoHint;

    /// <summary>The player's level that opens it.</summary>
    public virtual int OpeningLevel => sector is null ? 0 : MapController.GetSectorLevel(sector);

    public LocationMenuView? LocationMenu => locationMenu.Exists ? locationMenu : null;
    public SectorModel? Sector => sector;

    /// <summary>The open menu of the place to which the player was led last.</summary>
    public static LocationMenuView? OpenMenu => shown.Exists ? shown.LocationMenu : null;

    /// <summary>The player is being led somewhere, and an arrow shows where.</summary>
    public static bool IsHinting => shown.Exists && (shown.arrow.Exists || shown.curHintedLocation != NoHint || shown.LocationMenu?.HintedLocation >= 0);

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (SectorName.Length == 0) SectorName = SceneObject.Name;
        ConnectInputSink();
        sector = MapController.GetSectorModel(SectorName);
        MapController.Instance.MapSectors.Add(this);
    }

    protected override void WhenStarted()
    {
        if (selectionSprite is not null)
        {
            selectionSprite.Active = true;
            MeasureSelection();
            selectionSprite.Active = false;
        }
        mapLabel?.Init(this);
        UpdateLockSector();
        PlayerController.Instance.PlayerInfo.OnLevelChanged += UpdateLockState;
        started = true;
    }

    private void MeasureSelection() => selectionSpriteSize = selectionSprite?.Get<Renderer>()?.Bounds.Size ?? default;

    public void UpdateLockState()
    {
        if (started) UpdateLockSector();
    }

    /// <summary>Locks the place until the player has the level for one of its locations.</summary>
    protected virtual void UpdateLockSector() =>
        LockSector(sector is { LocationModels.Count: > 0 } && PlayerController.Instance.PlayerInfo.Level < OpeningLevel);

    protected void LockSector(bool locked) => lockAllLevelsIcon?.Active = locked;

    /// <summary>Hangs a sign on the place while something waits there: in its middle, for its roof and its name can be out of view.</summary>
    protected void ShowMark(ref SceneObject? mark, bool show)
    {
        if (show && !mark.Exists)
        {
            mark = SceneObject.Copy(LoadableResources.Load<SceneObject>("Map/CraftDone")!);
            SceneLayer?.AddNewGameObject(SceneObject, mark);
            mark.Transform.LocalPosition = new Vector3(0, 0, -1);
            mark.GetBelow<InputSink>(inactive: true)!.OnUp += _ => InputSinkSafe.OnMouseUpAsButtonFromIM();  // a tap on the sign is one on the place
        }
        if (mark.Exists) mark.Active = show;
    }

    public void ConnectInputSink()
    {
        InputSinkSafe.OnUp += OnUp;
        if (LabelInpuSink is not null) LabelInpuSink.OnUp += OnUp;
    }

    public void DisconnectInputSink()
    {
        InputSinkSafe.OnUp -= OnUp;
        if (LabelInpuSink is not null) LabelInpuSink.OnUp -= OnUp;
    }

    protected virtual void OnUp(SceneObject sender)
    {
        if (LocationMenu is { } menu)
        {
            menu.Close();
            return;
        }
        if (sector?.LocationModels.Count > 1) ShowSelection("");
        else if (sector?.LocationModels is [{ Model: { } only }]) locationMenu_OnClick(only);
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "click_2");
    }

    /// <summary>Starts a location that the player is ready for.</summary>
    protected internal void locationMenu_OnClick(LocationModel location)
    {
        if (PlayerController.Instance.PlayerInfo.Level >= location.NeededLevel) StartLocation(location);
        else TellLevel(location.NeededLevel);
    }

    protected internal static void TellLevel(int needed) => MessageBox.ShowNotice(null, "ID_Text_MessageNotEnoughLevel", needed);

    protected virtual void StartLocation(LocationModel location)
    {
        if (!InstancesManager.WindowsManager.IsNonInitialWindowsExist) HOPreviewWindowController.ShowPreviewWindow(sector, location);
        LocationMenu?.Close();
    }

    public void ResetHint() => curHintedLocation = NoHint;

    /// <summary>Where the place's menu opens, in the interface.</summary>
    public Vector3 GetLocationMenuPosition() =>
        selectionSprite!.Transform.Position + new Vector3(selectionSpriteSize.X * 0.5f - MenuInset, selectionSpriteSize.Y * 0.1f, 0);

    /// <summary>Where the place is seen on the screen.</summary>
    public Vector3 GetSectorPosition() => InstancesManager.SceneLayersManager.SceneCamera?.WorldToScreen(Transform.Position) ?? default;

    public SceneObject? GetLabelPositionObject() => selectionSprite;

    /// <summary>Leads the player here, then on into what is hinted at.</summary>
    /// <param name="hintedLocation">Empty, a location's path, or <see cref="MapController.WholeSector"/>.</param>
    public virtual void ShowSelection(string hintedLocation)
    {
        CancelCall(HideSelection);
        if (hintedLocation.Length > 0)
        {
            if (hintedLocation == MapController.WholeSector || sector?.LocationModels.Count == 1)
            {
                ShowArrow();
                curHintedLocation = WholeSectorHint;
            }
            else
            {
                var index = sector?.LocationModels.FindIndex(l => l.Path == hintedLocation) ?? -1;
                if (index >= 0) curHintedLocation = index;
                if (LocationMenu is { } menu)
                {
                    menu.HintedLocation = curHintedLocation;
                    menu.ShowHint(true);
                }
            }
        }
        Highlight();
    }

    private void ShowArrow()
    {
        if (arrow.Exists || LoadableResources.Load<SceneObject>(LoadableResources.HintArrow) is not { } template) return;
        arrow = SceneObject.Copy(template);
        SceneLayer?.AddNewGameObject(SceneObject, arrow);
        var height = Sprite?.LocalBounds.Size.Y ?? this.Get<BoxCollider>()?.Size.Y ?? 0;
        arrow.Transform.LocalPosition = new Vector3(0, height / 2, -1);
        Tweens.MoveLocal(arrow, Axis.Y, height / 2 - BobHeight, BobSeconds).Ease(Easing.InOutSine).PingPong(Tween.Endless);
    }

    private void Highlight()
    {
        if (selectionSprite is not null)
        {
            Tweens.Cancel(selectionSprite);
            selectionSprite.Active = true;
            if (selectionSprite.Sprite() is { } light) Tweens.Alpha(light, 1, FadeSeconds).Ease(Easing.OutSine);
            MeasureSelection();
        }
        foreach (var monster in MapController.Instance.Monsters) monster.HideArrow();
        shown = this;
        Lead.To(this, OnZoomOutInPointFinished, GiveWay);
    }

    /// <summary>Takes arrow and menu away, since the player turns to something else.</summary>
    private void GiveWay()
    {
        if (LocationMenu is { } menu) menu.Close();
        else HideSelection();
    }

    protected virtual void OnZoomOutInPointFinished()
    {
        if (curHintedLocation != WholeSectorHint)
        {
            Lead.Open(0, ShowMenu);
            return;
        }
        curHintedLocation = NoHint;
        StartLater(0);
    }

    protected virtual void ShowMenu()
    {
        if (LocationMenu is null && sector?.LocationModels.Count > 1 && SceneObject.ActiveInScene
            && LoadableResources.Load<SceneObject>(LoadableResources.LocationMenu) is { } template)
        {
            var made = SceneObject.Copy(template);
            SceneLayer?.AddNewGameObject(SceneObject, made);
            locationMenu = made.Get<LocationMenuView>()!;
            locationMenu.Init(sector, curHintedLocation, GetLocationMenuPosition());
            locationMenu.MenuOpened += locationMenu_OnOpenWindow;
            locationMenu.MenuClosed += locationMenu_OnHideWindow;
            locationMenu.Show();
            StartLater(curHintedLocation);
        }
        curHintedLocation = NoHint;
    }

    /// <summary>Tells that the menu is open, once its buttons work.</summary>
    private void locationMenu_OnOpenWindow()
    {
        locationMenu!.MenuOpened -= locationMenu_OnOpenWindow;
        locationMenu.OnClick += locationMenu_OnClick;
        OnOpenMenu?.Invoke();
    }

    private void locationMenu_OnHideWindow()
    {
        locationMenu!.MenuClosed -= locationMenu_OnHideWindow;
        OnCloseMenu?.Invoke();
        if (Lead.Destination != this) HideSelection();
    }

    /// <summary>Starts the location that was hinted at. Its place is seen a little longer.</summary>
    private void StartLater(int index)
    {
        if (sector?.LocationModels.ElementAtOrDefault(index)?.Model is not { } location) return;
        Lead.Open(StartDelay, () =>
        {
            StartLocation(location);
            CallLater(HideSelection, ShownSeconds - StartDelay);
        });
    }

    public virtual void HideSelection()
    {
        Lead.End(this);
        CancelCall(HideSelection);
        if (selectionSprite is not null)
        {
            Tweens.Cancel(selectionSprite);
            if (selectionSprite.Sprite() is { } light)
                Tweens.Alpha(light, 0, FadeSeconds).Ease(Easing.OutSine).OnDone(() => selectionSprite.Active = false);
            else selectionSprite.Active = false;
        }
        if (arrow.Exists && arrow.Active)
        {
            var fading = arrow;
            arrow = null;
            if (fading.Sprite() is { } sign) Tweens.Alpha(sign, 0, ArrowFadeSeconds).OnDone(() => fading.DestroyLater());
            else fading.DestroyLater();
        }
        curHintedLocation = NoHint;
    }

    protected override void WhenDestroyed()
    {
        Lead.End(this);
        OnOpenMenu = OnCloseMenu = null;
        if (MapController.IsExists) MapController.Instance.MapSectors.Remove(this);
        if (PlayerController.IsExists) PlayerController.Instance.PlayerInfo.OnLevelChanged -= UpdateLockState;
        base.WhenDestroyed();
    }
}

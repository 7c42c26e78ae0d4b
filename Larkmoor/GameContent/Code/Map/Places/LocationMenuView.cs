using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.MiniGames;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>The locations of a place, as round buttons in one ring or two.</summary>
public sealed class LocationMenuView : MonoBehaviourEx
{
    private const int ButtonsCount = 6, FirstRing = 3;
    private const float Depth = 10, ButtonReach = 56, TitleWidth = 172;

    /// <summary>The buttons of the locations; the first three belong to the inner ring.</summary>
    public List<LocationMenuButton> Buttons = [];
    public RadialMenu? Menu1, Menu2;

    /// <summary>The place's name, in the middle.</summary>
    public SceneText? Title;

    [NotAuthored] public int HintedLocation = -1;

    public event Action<LocationModel>? OnClick;
    public event Action? MenuOpened, MenuClosed;

    private bool secondMenuActive = true, shouldClose;

    public SectorModel? Sector { get; private set; }

    public void Init(SectorModel sector, int hintedLocation, Vector3 position)
    {
        (Sector, HintedLocation) = (sector, hintedLocation);
        Transform.Position = position with { Z = Depth };
        ShowTitle(LocalizationManager.GetLocalizedStringUseID(sector.GetFullPath()));
        Menu1!.MenuOpened += _ =>
        {
            MenuOpened?.Invoke();
            if (shouldClose) Tweens.AfterFrames(SceneObject, 1, Close);  // by then the other ring has opened, too
        };
        Menu1.MenuClosed += _ =>
        {
            MenuClosed?.Invoke();
            SceneObject.DestroyLater();
        };
        var count = sector.LocationModels.Count;
        if (count <= FirstRing)
        {
            Menu2!.SceneObject.Active = false;
            secondMenuActive = false;
        }
        for (var i = 0; i < ButtonsCount; i++)
        {
            var button = Buttons[i];
            if (i < count)
            {
                if (sector.LocationModels[i].Model is { } location) button.Init(location);
                button.OnClick += chosen => OnClick?.Invoke(chosen);
                continue;
            }
            button.SceneObject.Active = false;
            (i < FirstRing ? Menu1 : Menu2)!.Controls.Remove(button.Button!);  // or the ring has gaps
        }
        if (Angles(count) is { } angles)
        {
            var last = count <= FirstRing ? Menu1 : Menu2!;
            (last.startAngle, last.openAngle) = angles;
        }
    }

    /// <summary>Writes the place's name with a word on each line, small enough to fit between the buttons.</summary>
    private void ShowTitle(string name)
    {
        Title!.Text = name.Replace(' ', '\n');
        Title.Transform.LocalScale = new Vector3(Math.Min(1, TitleWidth / Title.Bounds.Size.X));
    }

    /// <summary>Fades the title with the ring, which fades its sprites only.</summary>
    protected override void EachFrameLate()
    {
        if (Menu1!.root!.Color.A != Title!.Color.A) Title.Color = Title.Color.A(Menu1.root.Color.A);
    }

    /// <summary>Where the ring with the last buttons begins and how far it opens, by the number of locations.</summary>
    private static (float Start, float Open)? Angles(int locations) => locations switch
    {
        1 => (90, 90),
        2 => (60, 60),
        3 => (37.5f, 105),
        4 => (270, 0),
        5 => (240, 60),
        6 => (217.5f, 105),
        _ => null,
    };

    public void Show()
    {
        ShowHint(false);
        Menu1!.Open();
        if (secondMenuActive) Menu2!.Open();
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "locationMenu_Open");
        InputManager.OnTouchStarted += OnTouchStarted;
        Screen.Resized += Close;  // it would lie beside its place
    }

    /// <summary>Whether it lies over a part of the town.</summary>
    public bool Covers(Vector2 min, Vector2 max) => Transform.Position.ToVector2() is var middle && Vector2.Distance(middle, Vector2.Clamp(middle, min, max)) < Menu1!.radius + ButtonReach;

    public void ShowHint(bool animate) => Buttons.ElementAtOrDefault(HintedLocation)?.ShowHint(animate);

    public void Close()
    {
        OnClick = null;
        CloseRings();
    }

    /// <summary>Closes the menu. Rings that are still opening do so right after that.</summary>
    private void CloseRings()
    {
        shouldClose = true;
        Menu1!.Close();
        if (secondMenuActive) Menu2!.Close();
    }

    public void DisableAutoClose() => InputManager.OnTouchStarted -= OnTouchStarted;

    /// <summary>Closes the menu after a touch elsewhere. One on the menu's own place is left to that.</summary>
    private void OnTouchStarted(int finger, Vector2 position, SceneObject? startedObject)
    {
        if (InputHelper.IsOverUI || Buttons.Exists(b => b.Button!.SceneObject == startedObject)) return;
        if (MapController.Instance.GetSector(Sector!.Name) is { } place && startedObject?.GetUpwards<MapSector>() != place) CloseRings();
    }

    protected override void WhenDestroyed()
    {
        OnClick = null;
        Screen.Resized -= Close;
        DisableAutoClose();
        base.WhenDestroyed();
    }
}

/// <summary>A location in its place's menu.</summary>
public sealed class LocationMenuButton : MonoBehaviourEx
{
    private const string unlockedPadSpriteName = "Location_Detail_PadBorder", lockedPadSpriteName = "Location_Detail_Pad", lockedIconPostfix = "_locked";

    public SceneSprite? Button, Icon, Lock;

    /// <summary>Shown while the player's level is too low.</summary>
    public SceneObject? LockPanel;
    public SceneText? LevelText, EnergyNeededText;
    public MapArrow? HintArrow;

    public event Action<LocationModel>? OnClick;

    private LocationModel? model;

    public void Init(LocationModel location)
    {
        model = location;
        if (location is { GameType: GameType.MiniGame, MiniGameType: MiniGameType.None })
        {
            InitStub();
            return;
        }
        var levelMissing = PlayerController.Instance.PlayerInfo.Level < location.NeededLevel;
        var locked = levelMissing || location.LocationData.GetItemsNeeded().Count > 0;
        Button!.SpriteName = locked ? lockedPadSpriteName : unlockedPadSpriteName;
        // Those that can be searched show a piece of their own scene.
        Icon!.Show(Assets.Load<SpriteCollection>($"Atlases/locations/{location.Name}") ?? Icon.Collection, location.Name + (locked ? lockedIconPostfix : ""));
        LockPanel!.Active = levelMissing;
        Lock!.SceneObject.Active = locked && !levelMissing;
        LevelText!.Text = location.NeededLevel.ToString(System.Globalization.CultureInfo.InvariantCulture);
        EnergyNeededText!.Text = $"-{UniversalController.GetLocationEnergyCost(location)}";
        var sink = Button.SceneObject.AddInputSinkIfNeeded();
        sink.OnDown += static _ => InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "click_1");
        sink.OnUp += _ => OnClick?.Invoke(location);
    }

    /// <summary>Shows the button as one for a game that is not there yet.</summary>
    public void InitStub()
    {
        Lock!.SceneObject.Active = Icon!.SceneObject.Active = LockPanel!.Active = false;
        Button!.SpriteName = lockedPadSpriteName;
    }

    public void ShowHint(bool animate) => HintArrow?.Show(animate);
}

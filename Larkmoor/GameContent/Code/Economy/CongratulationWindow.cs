using Larkmoor.Avatars;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Models;
using Larkmoor.Options;

namespace Larkmoor.Economy;

public sealed class CongratulationWindowStarter(int level = 1) : WindowStarter<CongratulationViewController>("Congratulation", "CongratulationWindow")
{
    protected override void SetUp(CongratulationViewController view) => view.Level = level;
}

/// <summary>Celebrates a new level and shows what it brings and opens. The level pays when the window opens.</summary>
public sealed class CongratulationViewController : LMViewController
{
    /// <summary>More places than these have smaller pictures, and more than a row of those even smaller ones in two rows.</summary>
    private const int Large = 2, InRow = 3, HowMuchUnlockLocationsVisible = 6;
    private const float Small = 0.7f, Smallest = 0.58f;

    public UILabel? LevelLabel, CoinsLabel, EnergyLabel, CrystallsLabel, UnlcokLabel;
    public Grid? RewardTable;

    /// <summary>The player, from the shoulders up.</summary>
    public PictureWidget? Character;

    /// <summary>The energy is full again.</summary>
    public SceneObject? energyReplenished;

    /// <summary>The whole page, and its part about what opens.</summary>
    public UIWidget? Border, Opened;

    /// <summary>Sparks along the frame. They outlive the window.</summary>
    public ParticleSystem? LeftParticle, RightParticle, TopParticle, BottomParticle;
    public Grid? UnlockGrid;
    public SceneObject? TemplateUnclock;

    [NotAuthored] public int Level = 1;

    private Texture? avatar;

    private ParticleSystem[] Particles => [LeftParticle!, RightParticle!, TopParticle!, BottomParticle!];

    /// <summary>A window that waits to be shown; none when the level has one already.</summary>
    public static CongratulationViewController? CreateWindow(int level)
    {
        var (starter, windows) = (new CongratulationWindowStarter(level), InstancesManager.WindowsManager);
        foreach (var window in windows.GetAllWindows(WindowsManager.GetFullWindowTypeName(starter), onlyActive: false))
            if (window is CongratulationViewController known && known.Level == level) return null;
        return windows.CreateWindow<CongratulationViewController>(starter)?.View;
    }

    /// <summary>What opens at a level, as far as it can be shown.</summary>
    public static List<LocationModel> PlacesOf(int level) =>
        [.. CurrentGameState.Instance.GetAllModelsInGroup<LocationModel>("Locations").Where(place => place.NeededLevel == level).Take(HowMuchUnlockLocationsVisible)];

    public override void Init()
    {
        base.Init();
        LevelLabel!.Text = Level.ToString();
        ShowCharacter();
        ShowRewards();
        ShowOpened(PlacesOf(Level));
        OnActualSizeInit += LayOutSparks;
    }

    /// <summary>Shows the player's picture, unless its file is missing or damaged.</summary>
    private void ShowCharacter()
    {
        avatar = PlayerController.Instance.PlayerInfo.GetDynamicModelData<AvatarImageLevelUpData>(AvatarImageLevelUpData.DataTypeName)?.Load();
        Character!.SceneObject.Active = avatar is not null;
        Character.Texture = avatar;
    }

    /// <summary>Shows what the level pays. The player gets it only when the window opens, so the energy is still as low as before.</summary>
    private void ShowRewards()
    {
        var player = PlayerController.Instance.PlayerInfo;
        energyReplenished!.Active = !player.IsMaxEnergy;
        if (player.Settings is not { } settings) return;
        ShowReward(CoinsLabel!, settings.LevelCompleteRewardCoins);
        ShowReward(EnergyLabel!, settings.LevelCompleteRewardEnergy);
        CrystallsLabel!.Text = $"+ {settings.GetCrystalsRewardForLeveleUp(Level).ToText()}";
        RewardTable!.Reposition();
    }

    private static void ShowReward(UILabel label, int amount)
    {
        label.Text = $"+ {amount.ToText()}";
        label.Transform.Parent!.SceneObject.Active = amount >= 1;
    }

    private void ShowOpened(List<LocationModel> places)
    {
        TemplateUnclock!.Active = false;
        var buildings = CurrentGameState.Instance.GetAllModelsInGroup<SectorModel>("Map");
        foreach (var place in places)
        {
            var shown = SceneObject.Copy(TemplateUnclock, UnlockGrid!.SceneObject);
            shown.Active = true;
            shown.Child("Name")!.Get<UILabel>()!.Text = LocalizationManager.GetLocalizedStringUseID(place.GetFullPath());
            shown.Child("Where")!.Get<UILabel>()!.Text = buildings.Find(building => building.LocationModels.Exists(link => link.Model == place)) is { } home
                ? LocalizationManager.GetLocalizedStringUseID(home.GetFullPath()) : "";
            ShowPicture(shown, place);
        }
        var size = places.Count <= Large ? 1 : places.Count <= InRow ? Small : Smallest;
        (UnlockGrid!.PerLine, UnlockGrid.Transform.LocalScale) = (InRow, new Vector3(size, size, 1));
        UnlockGrid.Reposition();
        if (places.Count > 0) return;
        Opened!.SceneObject.Active = false;
        Border!.Height -= Opened.Height;
    }

    /// <summary>Shows a room by its picture, and a game by the medallion that it has on the map.</summary>
    private static void ShowPicture(SceneObject shown, LocationModel place)
    {
        var (frame, medallion, isRoom) = (shown.GetBelow<PictureWidget>()!, shown.Child("Medallion")!, place.GameType == GameType.HO);
        medallion.Active = !isRoom;
        frame.Transform.Parent!.SceneObject.Active = isRoom;
        if (isRoom) PlacePicture.Show(frame, place.Name);
        else if (Assets.Load<SpriteCollection>("Atlases/locations") is { } pictures) (medallion.UISprite()!.Atlas, medallion.UISprite()!.SpriteName) = (pictures, place.Name);
    }

    private void LayOutSparks(ViewController window)
    {
        OnActualSizeInit -= LayOutSparks;
        LeftParticle!.Area = RightParticle!.Area = new Vector2(4, Border!.Height);
        TopParticle!.Area = BottomParticle!.Area = new Vector2(Border.Width, 4);
    }

    /// <summary>Saves at once, so that what was just paid is not lost with a sudden end of the game.</summary>
    public override void OnShown()
    {
        base.OnShown();
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "win_ho");
        InstancesManager.Save(false);
    }

    public override void Close()
    {
        if (IsVisible) LetSparksGo();
        base.Close();
        OnWindowClosed += static _ => RateMeStarter.ShowIfWanted();
    }

    private void LetSparksGo()
    {
        foreach (var sparks in Particles)
        {
            sparks.Stop();
            sparks.Transform.SetParent(SceneLayer!.Transform, true);
            sparks.SceneObject.Need<ParticlesMonitor>().StartMonitor();
        }
    }

    protected override void WhenDestroyed()
    {
        avatar?.DestroyNow();
        base.WhenDestroyed();
    }
}

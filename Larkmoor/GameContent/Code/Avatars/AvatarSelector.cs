/*
 * Turns a new player's click on a figure into a dressed and photographed avatar. The starter hands
 * over the player's model; the click writes gender, skin and hair into it, saves, and starts the
 * camera rig, whose event leads to the last step, which removes the rig, calls SaveAvatar and
 * closes the window. The figures on offer take their hair from the same table as the player, so
 * that both look alike.
 */
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Avatars;

public sealed class AvatarSelectorWindowStarter(PlayerInfoModel player) : WindowStarter<AvatarSelectorViewController>("Avatar", "AvatarSelectorWindow")
{
    protected override void SetUp(AvatarSelectorViewController view) => view.Model = player;
}

/// <summary>A new player chooses who to be. The buttons are called like the tones of skin.</summary>
public sealed class AvatarSelectorViewController : LMViewController
{
    /// <summary>
    /// These words serve as names of the clicked scene objects, as keys in HairOf and as ends of
    /// item paths and skin names, so a change to one has to reach all of these.
    /// </summary>
    public const string RaceLight = "Light", RaceMedium = "Medium", RaceDark = "Dark";
    private const string Clothes = "Items.Clothes.";

    [NotAuthored] public PlayerInfoModel? Model;

    private AvatarCameraShot? avatarMaker;
    /// <summary>
    /// Set by the first click and never cleared: the pictures take several frames, in which a
    /// second click would start a second rig.
    /// </summary>
    private bool chosen;

    public void OnFemaleClick(SceneComponent sender) => Choose(PlayerInfoModel.AvatarType.Female, sender.SceneObject.Name);
    public void OnMaleClick(SceneComponent sender) => Choose(PlayerInfoModel.AvatarType.Male, sender.SceneObject.Name);

    /// <summary>The hair that goes with a skin; none for an unknown one.</summary>
    public static string? HairOf(PlayerInfoModel.AvatarType gender, string race) => (gender, race) switch
    {
        (PlayerInfoModel.AvatarType.Male, RaceLight) => Clothes + "Male.Hair.Hair_001",
        (PlayerInfoModel.AvatarType.Male, RaceMedium) => Clothes + "Male.Hair.Hair_002",
        (PlayerInfoModel.AvatarType.Male, RaceDark) => Clothes + "Male.Hair.Hair_010",
        (PlayerInfoModel.AvatarType.Female, RaceLight) => Clothes + "Female.Hair.Hair_001",
        (PlayerInfoModel.AvatarType.Female, RaceMedium) => Clothes + "Female.Hair.Hair_004",
        (PlayerInfoModel.AvatarType.Female, RaceDark) => Clothes + "Female.Hair.Hair_010",
        _ => null,
    };

    public static void SelectAvatar(PlayerInfoModel model, PlayerInfoModel.AvatarType gender, string race)
    {
        model.Avatar = gender;
        // Female and Dark give Items.Clothes.Genders.Female_Dark.
        model.SetDressed(ItemModel.ItemType.AvatarGender, $"{Clothes}Genders.{gender}_{race}");
        MatchHair(model, gender, race);
    }

    /// <summary>Gives the figure the hair that goes with its skin, unless the player has bought another.</summary>
    internal static void MatchHair(PlayerInfoModel model, PlayerInfoModel.AvatarType gender, string race)
    {
        // A figure without hair passes too, for All is true of an empty list; one bought hair is
        // enough to leave everything as it is.
        if (HairOf(gender, race) is not { } hair || !model.GetDressed(ItemModel.ItemType.AvatarHair).All(IsBornWith)) return;
        var inventory = PlayerController.Instance.Inventory;
        // Added only when none is owned, so that a repeated call does not pile up copies.
        if (inventory.GetInventoryItem(hair) is not { Count: > 0 }) inventory.AddInventoryItem(hair, 1, false);
        model.SetDressed(ItemModel.ItemType.AvatarHair, hair);
    }

    /// <summary>
    /// True for an item without a price and also for a path without a model; only a known item with
    /// a price counts as bought.
    /// </summary>
    private static bool IsBornWith(string hair) => CurrentGameState.Instance.GetModel<ItemModel>(hair) is not { PriceResource: not ItemModel.PriceType.None };

    private void Choose(PlayerInfoModel.AvatarType gender, string race)
    {
        if (chosen) return;
        chosen = true;
        SelectAvatar(Model!, gender, race);
        InstancesManager.SaveSoon();
        Analytics.SendEvent("Avatar", ("Gender", gender.ToString()), ("Race", race));
        avatarMaker = AvatarCameraShot.InstanceCameraShot();
        // Without a rig no event will come, so the last step is called directly; otherwise the
        // window would stay open.
        if (!avatarMaker.Exists)
        {
            OnAvatarMade(null);
            return;
        }
        InputHelper.ShowActivityView(this);
        avatarMaker.OnAvatarMade += OnAvatarMade;
        avatarMaker.MakeAvatars();
    }

    private void OnAvatarMade(AvatarCameraShot? rig)
    {
        if (rig is not null)
        {
            rig.OnAvatarMade -= OnAvatarMade;
            rig.SceneObject.DestroyLater();
            InstancesManager.SceneLayersManager.ReorderLayers();
        }
        InputHelper.HideActivityView(this);
        AvatarsController.Instance.SaveAvatar();
        InstancesManager.SaveSoon();
        Close();
        MainInterfaceViewController.Instance?.OnModelAvatarChanged();
    }

    /// <summary>Takes the camera's rig away, also when the window goes early.</summary>
    protected override void WhenDestroyed()
    {
        // The rig is copied into the scene on its own, not under this window, and would outlast
        // it.
        if (avatarMaker.Exists) avatarMaker.SceneObject.DestroyLater();
        base.WhenDestroyed();
    }
}

/// <summary>One of the figures to choose from, in what everybody arrives in.</summary>
public sealed class NewcomerFigure : UISkeletonWidget
{
    private const float MostAhead = 4.8f;

    public PlayerInfoModel.AvatarType type;
    public string race = "";

    protected override void WhenStarted()
    {
        base.WhenStarted();
        Initialize(false);
        AnimationState?.Advance(Randomizer.GetRandValue(0f, MostAhead));  // or all blink at once
        AddSkin($"{type}_{race}");
        // The skin is named by the last part of the path: Items.Clothes.Female.Hair.Hair_004 gives
        // Hair_004.
        if (AvatarSelectorViewController.HairOf(type, race) is { } hair) AddSkin(hair[(hair.LastIndexOf('.') + 1)..]);
        // Default hair is left out, since HairOf has already supplied the one for this skin and
        // two would lie over each other.
        foreach (var slot in PlayerInfoModel.GetDefaults(type))
            if (slot.Key != ItemModel.ItemType.AvatarHair)
                foreach (var path in slot.Value) AddSkin(path[(path.LastIndexOf('.') + 1)..]);
    }
}

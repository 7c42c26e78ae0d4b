/*
 * Puts the progress on this device beside the record from the cloud and passes on which one the
 * player wants. The starter hands over the record, which has to be in place before Init fills one
 * SaveSource from the live player model and the other from the record. Selecting a source leads
 * through Ask to Decide, which raises OnDecisionMade with the view itself. Nothing here closes the
 * window after a decision.
 */
using Larkmoor.Avatars;
using Larkmoor.Models;

namespace Larkmoor.BackEnd;

public sealed class ReplaceFormServerWithVersionsStarter()
    : WindowStarter<ReplaceSaveFromServerWithVersionsViewController>("ReplaceSave", "ReplaceSaveFromServerWithVersionsWindow")
{
    /// <summary>
    /// An empty record is readable too: GetValue gives 0 for a key that is missing.
    /// </summary>
    public LarkmoorSyncAlgorithm.MetadataVersion metadataVersion = new([]);

    protected override void SetUp(ReplaceSaveFromServerWithVersionsViewController view) => view.ServerVersion = metadataVersion;
}

/// <summary>Shows this device's game and the cloud's side by side, for the player to go on with one of them.</summary>
public sealed class ReplaceSaveFromServerWithVersionsViewController : LMViewController
{
    /// <summary>The window that is open.</summary>
    public static ReplaceSaveFromServerWithVersionsViewController? instance;

    public SaveSource deviceSource = null!, serverSource = null!;

    /// <summary>True takes the cloud's save, false keeps the device's.</summary>
    public event Action<ReplaceSaveFromServerWithVersionsViewController, bool>? OnDecisionMade;

    [NotAuthored] public LarkmoorSyncAlgorithm.MetadataVersion ServerVersion = new([]);

    public override void Init()
    {
        base.Init();
        instance = this;
        var player = CurrentGameState.Instance.GetModel<PlayerInfoModel>(PlayerInfoModel.Path)!;
        deviceSource.Init(player);
        serverSource.Init(ServerVersion);
        // Experience alone decides. With 1200 here and 900 in the cloud this is 300 and only the
        // device's star is lit; at 0 both are.
        var ahead = player.Experience - ServerVersion.GetValue(LarkmoorSyncAlgorithm.MetadataVersion.xp);
        deviceSource.ShowAhead(ahead >= 0);
        serverSource.ShowAhead(ahead <= 0);
        deviceSource.OnSelected += () => Ask("ID_Text_Sync_DeviceSaveQuestion", false);
        serverSource.OnSelected += () => Ask("ID_Text_Sync_ServerSaveQuestion", true);
        // Taken only once the window has been shown; Ask, CloseSingle and WhenDestroyed give it up
        // again.
        OnWindowWasShown += _ => HoldsTop = true;
    }

    /// <summary>
    /// Decides at once, without the question that selecting a source asks first.
    /// </summary>
    public void OnDownloadClicked() => Decide(true);
    public void OnContinueClicked() => Decide(false);
    /// <summary>
    /// Does nothing, so that the back button cannot stand in for a decision.
    /// </summary>
    public override void OnBackButton() { }

    public override void CloseSingle()
    {
        HoldsTop = false;
        base.CloseSingle();
    }

    protected override void WhenDestroyed()
    {
        HoldsTop = false;
        OnDecisionMade = null;
        // A later window may have put itself here already, and its entry must stay.
        if (instance == this) instance = null;
        base.WhenDestroyed();
    }

    private void Ask(string question, bool takeServer)
    {
        // Given up while the question is open. Only a no takes it back, once the box has closed
        // and if this window is still visible.
        HoldsTop = false;
        MessageBox.ShowAreYouSure(this, question, bag =>
        {
            Decide(takeServer);
            bag.MessageBox.Close();
        }, bag =>
        {
            bag.MessageBox.OnWindowClosed += _ => HoldsTop = IsVisible;
            bag.MessageBox.Close();
        });
    }

    private void Decide(bool takeServer)
    {
        // Set before the listeners run, so that one which ends the level at once finds it in
        // force.
        DestroyOnLevelEnd = true;
        OnDecisionMade?.Invoke(this, takeServer);
    }
}

/// <summary>One of the two games to choose from.</summary>
public sealed class SaveSource : MonoBehaviourEx
{
    public PictureWidget avatar = null!;
    public UILabel level = null!, energy = null!, crystals = null!, coins = null!;

    /// <summary>Behind the level: both shine only for the game that is further on.</summary>
    public UISprite star = null!, halo = null!;

    /// <summary>
    /// Kept for WhenDestroyed to clean up; stays null for the device's source.
    /// </summary>
    private AvatarsController.PlayerAvatar? published;

    public event Action? OnSelected;

    public void ShowAhead(bool ahead)
    {
        star.SpriteName = ahead ? "star" : "star-empty";
        halo.SceneObject.Active = ahead;
    }

    public void OnSelectClicked() => OnSelected?.Invoke();

    /// <summary>The game of this device, with the face that it knows.</summary>
    public void Init(PlayerInfoModel player)
    {
        if (AvatarPictures.AreOf(player) && AvatarsController.LoadSmallAvatarTexture() is { } picture) OwnedTexture.Show(avatar, picture);
        Show(player.Level, player.Energy, player.Crystals, player.Coins);
    }

    /// <summary>The game of the cloud, with the face that others see.</summary>
    public void Init(LarkmoorSyncAlgorithm.MetadataVersion record)
    {
        published = new AvatarsController.PlayerAvatar(PlayfabController.Instance.PlayFabID);
        published.GetImage(true, (face, _) =>
        {
            // The picture may come after the widget is gone.
            if (avatar.Exists) avatar.Texture = face.Avatar;
        });
        Show(record.GetValue(LarkmoorSyncAlgorithm.MetadataVersion.level), record.GetValue(LarkmoorSyncAlgorithm.MetadataVersion.energy),
            record.GetValue(LarkmoorSyncAlgorithm.MetadataVersion.crystals), record.GetValue(LarkmoorSyncAlgorithm.MetadataVersion.coins));
    }

    protected override void WhenDestroyed()
    {
        published?.CleanUp(true);
        base.WhenDestroyed();
    }

    private void Show(int hasLevel, int hasEnergy, int hasCrystals, int hasCoins)
    {
        level.Text = hasLevel.ToText();
        energy.Text = hasEnergy.ToText();
        crystals.Text = hasCrystals.ToText();
        coins.Text = hasCoins.ToText();
    }
}

namespace Larkmoor;

public sealed class AvatarSelectorWindowStarter(PlayerInfoModel player) : IWindowStarter
{
    public string GetGroup() => "Avatar";
    public string GetName() => "AvatarSelectorWindow";
    public void SetupModels(ViewController view) => ((AvatarSelectorViewController)view).Model = player;
}

/// <summary>A new player chooses who to be.</summary>
public sealed class AvatarSelectorViewController : LMViewController
{
    [NotAuthored] public PlayerInfoModel? Model;

    public void OnFemaleClick() => Choose(PlayerInfoModel.AvatarType.Female);
    public void OnMaleClick() => Choose(PlayerInfoModel.AvatarType.Male);

    private void Choose(PlayerInfoModel.AvatarType avatar)
    {
        Model!.Avatar = avatar;
        MainInterfaceViewController.Instance?.OnModelAvatarChanged();
        Close();
    }
}

public sealed class EnterYourNameWindowStarter : IWindowStarter
{
    public string GetGroup() => "PlayerName";
    public string GetName() => "EnterYourNameWindow";
    public void SetupModels(ViewController view) { }
}

/// <summary>What the player wants to be called. A suggestion stands in the field.</summary>
public sealed class EnterYourNameViewController : LMViewController
{
    private const int Longest = 20;

    public TextInput? Input;
    public Button? OKButton;

    private static PlayerController Player => PlayerController.Instance;

    public override void Init()
    {
        base.Init();
        Input!.CharacterLimit = Longest;
        if (Player.IsDisplayNameWasChosen()) Input.Text = Player.PlayerInfo.PlayerName;
        else SetNewRandomNickname();
    }

    public void SetNewRandomNickname() =>
        Input!.Text = Randomizer.GetRandomElement(LocalizationManager.GetLocalizedString("ID_Text_Name_Suggestions", true).Split(", ")) ?? "";

    public void Change() => OKButton!.Enabled = !string.IsNullOrWhiteSpace(Input!.Text);

    public void SavePlayerName()
    {
        if (string.IsNullOrWhiteSpace(Input!.Text)) return;
        Player.PlayerInfo.PlayerName = Input.Text.Trim();
        Player.PlayerInfo.PlayerNameState = PlayerInfoModel.PlayerNameStateEnum.Set;
        Close();
    }
}

/// <param name="fromStart">The town greets with it.</param>
public sealed class DailyBonusWindowStarter(bool fromStart) : IWindowStarter
{
    private const int Week = 7;

    public bool FromStart => fromStart;

    /// <summary>The days since the first one; that has no present yet.</summary>
    private static int Day => GameController.Instance.GameStats.GetDaysSinceFirstStart() - 1;

    /// <summary>None when the player has today's present already.</summary>
    public static InventoryModel.Item? Present => Day > 0 && !PlayerController.Instance.PlayerInfo.DailyBonusGot.Contains(Day)
        ? GameController.Instance.DailyBonuses?.GetDaysList((Day - 1) / Week, Week).ElementAtOrDefault((Day - 1) % Week)?.Item : null;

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

public sealed class CollectionsStarter : IWindowStarter
{
    public string GetGroup() => "Collections";
    public string GetName() => "CollectionsWindow";
    public void SetupModels(ViewController view) { }
}

/// <summary>All collections. Those that the player has begun come first.</summary>
public sealed class CollectionsView : LMViewController
{
    private const float Missing = 0.2f;

    public Grid? grid;
    public ScrollView? scroll;
    public CollectionPad? template;

    public override void Init()
    {
        base.Init();
        template!.SceneObject.Active = false;
        foreach (var collection in GameController.Instance.Collections.OrderBy(static c => c.GetItemsNeeded().Exists(CollectionPad.IsHeld) ? 0 : 1)) Add(collection);
        grid!.Reposition();
        scroll!.ResetPosition();
        PlayerController.Instance.collectionsWatcher.MarkAllCollectionsAsWatched();
    }

    private void Add(CollectionModel collection)
    {
        var row = SceneObject.Copy(template!.SceneObject, grid!.SceneObject);
        row.Active = true;
        row.Child("Name")?.Get<UILabel>()?.Text = LocalizationManager.GetLocalizedStringUseID(collection.GetFullPath());
        var pad = row.Get<CollectionPad>()!;
        pad.Init(collection);
        foreach (var piece in collection.GetItemsNeeded())
            if (!CollectionPad.IsHeld(piece)) pad.GetItemPlace(piece.ItemName)?.Alpha = Missing;
    }
}

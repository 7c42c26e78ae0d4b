namespace Larkmoor;

public sealed class AvatarSelectorWindowStarter : IWindowStarter
{
    public string GetGroup() => "Avatar";
    public string GetName() => "AvatarSelector";
    public void SetupModels(ViewController view) { }
}

/// <summary>A new player chooses who to be.</summary>
public sealed class AvatarSelectorWindowController : LMViewController
{
    public void ChooseWoman() => Choose(PlayerInfoModel.AvatarType.Female);
    public void ChooseMan() => Choose(PlayerInfoModel.AvatarType.Male);

    private void Choose(PlayerInfoModel.AvatarType avatar)
    {
        PlayerController.Instance.PlayerInfo.Avatar = avatar;
        MainInterfaceViewController.Instance?.OnModelAvatarChanged();
        Close();
    }
}

public sealed class EnterYourNameWindowStarter : IWindowStarter
{
    public string GetGroup() => "PlayerName";
    public string GetName() => "EnterYourName";
    public void SetupModels(ViewController view) { }
}

/// <summary>What the player wants to be called. A suggestion stands in the field.</summary>
public sealed class EnterYourNameWindowController : LMViewController
{
    private const int Longest = 20;

    public TextInput? input;
    public Button? ok;

    public override void Init()
    {
        base.Init();
        input!.CharacterLimit = Longest;
        input.Text = PlayerController.Instance.IsDisplayNameWasChosen() ? PlayerController.Instance.PlayerInfo.PlayerName : PlayerNames.Suggest();
    }

    public void OnNameChanged() => ok!.Enabled = input!.Text.Trim().Length > 0;

    public void OnOkClick()
    {
        if (input!.Text.Trim() is not { Length: > 0 } name) return;
        var player = PlayerController.Instance.PlayerInfo;
        player.PlayerName = name;
        player.PlayerNameState = PlayerInfoModel.PlayerNameStateEnum.Set;
        Close();
    }
}

/// <summary>Friendly names for whoever has not thought of one.</summary>
public static class PlayerNames
{
    private static readonly string[] first = ["Merry", "Clever", "Sunny", "Brave", "Curious", "Gentle", "Quick", "Lucky"];
    private static readonly string[] last = ["Lark", "Fox", "Owl", "Wren", "Badger", "Hare", "Otter", "Robin"];

    public static string Suggest() => $"{Randomizer.GetRandomElement(first)} {Randomizer.GetRandomElement(last)}";
}

/// <param name="fromStart">The town greets with it.</param>
public sealed class DailyBonusWindowStarter(bool fromStart) : IWindowStarter
{
    public bool FromStart => fromStart;

    public string GetGroup() => "Bonus";
    public string GetName() => "DailyBonusWindow";
    public void SetupModels(ViewController view) { }
}

/// <summary>Today's present, which every day brings.</summary>
public sealed class DailyBonusWindowController : LMViewController
{
    public ItemsListTemplate? itemTemplate;
    public Table? table;

    private InventoryModel.Item? reward;

    public override void Init()
    {
        base.Init();
        var today = GameController.Instance.GameStats.GetDaysSinceFirstStart();
        var player = PlayerController.Instance.PlayerInfo;
        var days = GameController.Instance.DailyBonuses!.GetDaysList(0, today);
        if (days.Count == 0 || player.DailyBonusGot.Contains(today) || days[^1].Item is not { Model: { } model } item)
        {
            itemTemplate!.SceneObject.Active = false;
            return;
        }
        reward = item;
        player.DailyBonusGot.Add(today);
        itemTemplate!.Init(null, model, item.Count, true, this, null, true, false, false);
    }

    public override void Close()
    {
        if (reward is { } item) DropController.Instance.AddAndShowDrop(item.ItemName, item.Count, ResourceAnalytics.ItemType.DailyBonus, "", false);
        reward = null;
        base.Close();
    }
}

public sealed class CollectionsStarter : IWindowStarter
{
    public string GetGroup() => "Collections";
    public string GetName() => "CollectionsWindow";
    public void SetupModels(ViewController view) { }
}

/// <summary>All collections that the player has begun.</summary>
public sealed class CollectionsView : LMViewController
{
    public Grid? grid;
    public ScrollView? scroll;
    public CollectionPad? template;
    public SceneObject? noCollectionsLabel;

    public override void Init()
    {
        base.Init();
        template!.SceneObject.Active = false;
        var player = PlayerController.Instance;
        var begun = GameController.Instance.Collections.FindAll(c => c.GetItemsNeeded().Exists(piece => player.Inventory.GetInventoryItem(piece.ItemName) is not null));
        foreach (var collection in begun)
        {
            var row = SceneObject.Copy(template.SceneObject, grid!.SceneObject);
            row.Active = true;
            row.Child("Name")?.Get<UILabel>()?.Text = LocalizationManager.GetLocalizedStringUseID(collection.GetFullPath());
            row.Get<CollectionPad>()!.Init(collection);
        }
        noCollectionsLabel!.Active = begun.Count == 0;
        grid!.Reposition();
        scroll!.ResetPosition();
        player.collectionsWatcher.MarkAllCollectionsAsWatched();
    }
}

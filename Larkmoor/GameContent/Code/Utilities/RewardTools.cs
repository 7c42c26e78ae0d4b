using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Tutorials;

namespace Larkmoor.Utilities;

/// <summary>Lets developers give, take and use things in the town, and put the clock forward: F5 opens and closes it. D drops the chosen thing at the pointer.</summary>
public sealed class RewardTools : SceneComponent
{
    private const int Handful = 10;
    private const string Groups = "Resources HOTools Amulets Collection Drinks ScratchCards Clothes Chargers Keys";

    public ChoiceList? Group, Item;
    public Button? Video;

    private static PlayerController Player => PlayerController.Instance;
    private ItemModel? Chosen => Item!.ChosenData as ItemModel;
    private int Count => PlayerController.IsItemResource(Path) ? Handful : 1;
    private string Path => Chosen?.GetFullPath() ?? "";

    protected override void WhenStarted()
    {
        ShowVideo();
        if (!CurrentGameState.IsExist) return;
        foreach (var group in Groups.Split(' ')) Group!.Add(group);
        Group!.Choose(0, notify: true);
    }

    public void OnGroupChange()
    {
        Item!.Clear();
        foreach (var item in CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>($"Items.{Group!.Value}"))
            Item.Add(LocalizationManager.GetLocalizedString(item.GetDefaultLocalizationID()), item);
        Item.Choose(0, notify: false);
    }

    public void OnGiveClick() => DropController.Instance.AddAndShowDrop(Path, Count, ResourceAnalytics.ItemType.Unknown, "", false);

    public void OnTakeClick()
    {
        if (!Player.RemoveResourceByItem(Path, Count)) Player.Inventory.RemoveInventoryItem(Path, Count, ResourceAnalytics.ItemSpentType.Other);
    }

    public void OnUseClick() => Chosen?.Use();
    public void OnHourClick() => TimeService.PutForward(TimeSpan.FromHours(1));
    public void OnDayClick() => TimeService.PutForward(TimeSpan.FromDays(1));
    public void OnLeaveClick() => InstancesManager.LevelsManager?.GoTo("Street");
    public void OnShopClick() => InstancesManager.WindowsManager.CreateWindow(new ShopWindowStarter())?.View?.Show();

    /// <summary>Freshens up what the player wears, if any of it has an effect.</summary>
    public void OnRechargeClick()
    {
        var worn = Player.PlayerInfo.GetDressedList(Player.PlayerInfo.Avatar).Select(CurrentGameState.Instance.GetModel<ClothingItemModel>).FirstOrDefault(static item => item is { HasEffect: true });
        if (worn is null || InstancesManager.WindowsManager.CreateWindow<RechargeWindowViewController>(new RechargeWindowStarter(worn.GetFullPath()))?.View is not { } window) return;
        window.OnBought += duration => ClothRechargeController.Recharge(worn, duration, true);
        window.Show();
    }

    public void OnCloseClick() => DeveloperOverlay.Toggle("RewardTools");

    /// <summary>The next video is watched to its end, is left early, or there is none.</summary>
    public void OnVideoClick()
    {
        AdsManager.NextVideo = AdsManager.NextVideo switch { true => false, false => null, null => true };
        ShowVideo();
    }

    public void OnLessonsClick() => TutorialController.ResolveAll();

    /// <summary>Ends the lesson that the player is in.</summary>
    public void OnNextLessonClick()
    {
        if (TutorialController.FirstUncompleted() is not { } stage) return;
        TutorialController.Finish(stage);
        TutorialController.ExecuteCurrent();
    }

    /// <summary>Teaches again what the player has learnt last.</summary>
    public void OnLastLessonClick()
    {
        if (TutorialController.Tutorials.FindLast(static stage => stage.IsComplete) is { } last) LessonBook.Repeat((TutorialController.GetParent(last) ?? last).Name);
    }

    private void ShowVideo() =>
        Video!.GetBelow<UILabel>()!.Text = AdsManager.NextVideo switch { true => "Video: seen", false => "Video: left", null => "No video" };

    public void OnTiredClick() => Player.PlayerInfo.Energy = 0;

    /// <summary>Greets the player as on another day, and as somebody who has no name yet.</summary>
    public void OnGreetClick()
    {
        Player.PlayerInfo.PlayerNameState = PlayerInfoModel.PlayerNameStateEnum.Unset;
        Player.PlayerInfo.DailyBonusGot.Clear();
        GameController.Instance.GameStats.NeedToShowDailyBonus = true;
        InterfaceActivator.instance!.StartWindowsSequence(true);
    }

    /// <summary>Begins all seasons, or ends them.</summary>
    public void OnSeasonsClick()
    {
        var begins = !OwlController.Instance.CampaignActive;
        foreach (var type in Enum.GetValues<CampaignType>())
            if (begins) CampaignController.GetInstance(type).StartCampaign();
            else CampaignController.GetInstance(type).EndCampaign();
        foreach (var road in RoadCampaignOrchestra.Instance.controllers)
            if (begins) road.StartCampaign();
            else road.EndCampaign();
        if (begins) OwlController.Instance.StartCampaign();
        else OwlController.Instance.EndCampaign();
    }

    /// <summary>Calls a monster by chance, which takes its usual time.</summary>
    public void OnSummonClick() => NPCGenerator.Instance.SummonMonster(Randomizer.GetRandomElement([.. NPCGenerator.Instance.AllMonsters])!);

    /// <summary>Has one drop of each kind burst out, to see them fly.</summary>
    public void OnShowerClick()
    {
        foreach (var path in (ReadOnlySpan<string>)["Resources.Coins", "Resources.Crystals", "Resources.Energy", "Resources.XP", "Resources.Coupons", "HOTools.Magnet"])
            DropController.Instance.AddAndShowDrop($"Items.{path}", Handful, ResourceAnalytics.ItemType.Unknown, "", false);
    }

    protected override void EachFrame()
    {
        if (RawInput.WentDown(KeyCode.D) && InstancesManager.SceneLayersManager.SceneCamera is { Exists: true } camera)
            DropController.Instance.AddAndShowDrop(Path, Count, camera.ScreenToWorld(new Vector3(RawInput.MousePosition, 0)).Z(0), ResourceAnalytics.ItemType.Unknown, "", false);
    }
}

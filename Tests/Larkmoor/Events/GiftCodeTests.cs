using Larkmoor.Events;
using Larkmoor.Models;
using Larkmoor.Utilities;

namespace Larkmoor.Tests;

/// <summary>What codes and the town itself give away.</summary>
public sealed class GiftCodeTests() : SeasonPlayTest(new(2026, 3, 10, 9, 0, 0, DateTimeKind.Utc))
{
    private void Redeem(string code)
    {
        PromoCodeProcessor.PromoCodeData? found = null;
        new PromoCodeProcessor().ProcessPromoCode(code, (_, data) => found = data);
        Assert.True(Host.StepUntil(() => found is not null, 60 * 60), code);
        GameController.Instance.ProcessPromoCode(code, found, isManual: true, silent: false);
        Host.Step(60);
        CloseWindows();
    }

    [Fact]
    public void ANewHostsCodesWelcomeAndOpenAllSecondRows()
    {
        Enter();
        AwaitTournament();
        var coins = Held(PlayerController.CoinsResource);
        foreach (var code in (string[])["WELCOME", "TOWNPASS", "TOURNAMENTPASS", "OWLPASS", "ROADPASS"]) Redeem(code);
        Assert.Equal(coins + 300, Held(PlayerController.CoinsResource));
        Assert.Equal((true, true, true, true), (DailyQuestController.Instance.Settings.IsVip, QuestSetController.Instance.QuestData.IsVip, InTower.IsVip, OnRoad.IsVip));
        new PromoCodeProcessor().ProcessPromoCode("WELCOME", static (_, data) => Assert.Null(data));  // once for each player
        Host.Step(120);
    }

    /// <summary>The owls are still awake, and a road has opened.</summary>
    private void AwaitTournament()
    {
        Host.DeviceTime = new DateTime(2026, 3, 12, 9, 0, 0);
        Host.Step(60);
        PlayfabController.Instance.Login();  // the session has ended meanwhile
        Assert.True(Host.StepUntil(static () => PlayfabController.Instance is { Logged: true, loginInProgress: false } && QuestSetController.Instance.IsTournamentActive, 4000));
        Host.Step(300);
        CloseWindows();
    }

    private string? Type(string code)
    {
        var window = InstancesManager.WindowsManager.VisibleViews.OfType<PromocodeWindow>().FirstOrDefault();
        if (window is null)
        {
            window = (PromocodeWindow)InstancesManager.WindowsManager.CreateWindow(new PromocodeWindowStarter())!.View!;
            window.Show();
            Host.Step(60);
        }
        window.input!.Text = code;
        Click("Promocode", nameof(PromocodeWindow.OnEnterClick));
        Assert.True(Host.StepUntil(static () => Message is not null, 600));
        var answer = Message;
        Host.Step(60);
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        return answer;
    }

    /// <summary>Nothing is used up by trying.</summary>
    [Fact]
    public void APassThatOpensNothingYetSaysWhenItWill()
    {
        var used = CurrentGameState.Instance.GenericDataStorage.GetSafeData(nameof(PromoCodeProcessor.PromoCodeHistory), static () => new PromoCodeProcessor.PromoCodeHistory()).ActivationHistory;
        Enter();
        Assert.True(Host.StepUntil(static () => PlayfabController.Instance is { Logged: true, loginInProgress: false } && QuestSetController.Instance.NextTournamentTimer is not null, 4000));
        Host.Step(300);  // the owls invite the player
        CloseWindows();
        Assert.Equal(["ID_Text_PromoCode_TournamentQuests", "ID_Text_PromoCode_Road"], new[] { "TOURNAMENTPASS", "ROADPASS" }.Select(Type));
        Assert.Empty(used);
        AwaitTournament();
        Assert.Equal(["ID_Text_PromoCode_Applied", "ID_Text_PromoCode_Open"], new[] { "ROADPASS", "ROADPASS" }.Select(Type));
        Assert.Equal(["ID_Text_PromoCode_Applied", "ID_Text_PromoCode_Open"], new[] { "TOWNPASS", "TOWNPASS" }.Select(Type));
        Assert.Equal((true, 1, 1), (OnRoad.IsVip, used["ROADPASS"], used["TOWNPASS"]));
    }

    [Fact]
    public void WhoComesBackGetsOnePresentHoweverOftenItIsPressed()
    {
        Enter();
        var offers = SmartOffersController.Instance;
        var pack = CurrentGameState.Instance.GetModel<ItemPackModel>(offers.SmartOffersContainer!.ChurnOfferItemPack)!;
        var check = Expect(pack.ItemsList);
        var window = (ChurnOfferViewController)InstancesManager.WindowsManager.CreateWindow(new ChurnOfferWindowStarter(pack))!.View!;
        window.Show();
        Host.Step(60);
        window.OnBackButton();
        window.OnBackButton();
        Host.Step(2);
        Restart();
        Load();
        check();
        Assert.True(SmartOffersController.Instance.SmartOffersData!.ChurnOfferWasShown);
    }

    [Fact]
    public void ACodeThatCannotBeReadIsNotSent()
    {
        Enter();
        var editor = SceneObject.Copy(Assets.Load<SceneObject>("GUI/Developer/PromoCodes")!).GetBelow<PromoCodeEditor>()!;
        Host.Step(5);
        Services.Moderators.Add(PlayfabController.Instance.playFabID);
        editor.chooseItemWidget!.listWidgets[0].Choose(new DataNode(PromoCodeEditor.LevelAddress));
        editor.AddItemClick();
        editor.NameInput!.Text = "spring";
        editor.ExpDateInput!.Text = "tomorrow";
        Assert.Equal(0, Sent());
        editor.ExpDateInput.Text = "01.05.2036 09:00:00";
        var level = editor.GetBelow<PromoCodeEditorItem>()!;
        level.ItemCountInput!.Text = "x";
        level.OnCountChanged();
        Assert.Equal(0, Sent());
        level.ItemCountInput.Text = "7";
        level.OnCountChanged();
        Assert.Equal((1, "01.05.2036 9:00:00"), (Sent(), editor.ExpDateInput.Text));
        Services.Moderators.Clear();

        int Sent()
        {
            editor.SendClick();
            Host.Step(200);
            return Services.Database.Rows("SELECT name FROM blobs WHERE name = 'spring.txt'", static row => row.GetString(0)).Count;
        }
    }
}

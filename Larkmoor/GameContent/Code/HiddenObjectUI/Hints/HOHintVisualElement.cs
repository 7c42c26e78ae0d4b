/*
 * Drives the button of one tool and the countdown shown on it. UseHOTool sends a press to the
 * game's HintLayer under the SceneObject's name and acts on the answer, by pressing again a frame
 * later or by opening a sale. The sale pauses the round's timer until its window closes; then the
 * timer goes on and the layer reads its counts anew. Init must come before a press or a sale,
 * since both use game without a null check.
 */
using System.Globalization;
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Models;
using Larkmoor.Tutorials;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The button of a tool, named after its item.</summary>
public sealed class HOHintVisualElement : MonoBehaviourEx
{
    /// <summary>
    /// Off is the suffix that Disable appends and the text that IsDisabled looks for; a name ending
    /// in "Disabled" contains it too.
    /// </summary>
    private const string Endless = "∞", Off = "Disable";
    private const float PressScale = 1.25f, PressSeconds = 0.15f;

    public UILabel? Count;

    /// <summary>Shown when the player holds none.</summary>
    public SceneObject? BuySprite;

    /// <summary>The tool's picture. There is another of its name and "Disable", or "Disabled" among the items.</summary>
    public new UISprite? Sprite;

    private BaseGame? game;
    private HOMainPanelViewController? hoMainPanelViewController;
    private bool tutorialMode;
    private TweenSequence? press;

    public BaseGame? Game => game;
    public HOMainPanelViewController? HOMainPanelViewController => hoMainPanelViewController;

    /// <summary>Whether the round forbids the tool.</summary>
    public bool IsDisabled => Sprite?.SpriteName.Contains(Off, StringComparison.Ordinal) is true;

    public void Init(BaseGame served, HOMainPanelViewController panel)
    {
        (game, hoMainPanelViewController) = (served, panel);
        // Read once here. In a tutorial a press takes nothing from the inventory and the label
        // shows the endless sign.
        tutorialMode = TutorialController.IsTutorialLevel;
    }

    public void UseHOTool()
    {
        switch (game!.HintLayer!.OnHintPress(SceneObject.Name, !tutorialMode))
        {
            case HOHintLayer.ReturnType.NeedToPressAgain:
                // The running tool was ended by this press, so the next one finds none working and
                // goes on to the count and the start.
                Tweens.AfterFrames(SceneObject, 1, UseHOTool);
                break;
            case HOHintLayer.ReturnType.NeedToBuy:
                BuyHOTool();
                break;
        }
        SpriteAnimation();
    }

    public void SpriteAnimation()
    {
        if (Sprite is null) return;
        // A quick second press ends the former sequence, so that two do not scale the sprite at
        // once. The last step goes to scale 1, whatever size the sprite had when it was
        // interrupted.
        press?.Cancel();
        press = new TweenSequence()
            .Append(() => Tweens.Scale(Sprite.SceneObject, new Vector3(PressScale, PressScale, 1), PressSeconds).Ease(Easing.OutQuad))
            .Append(() => Tweens.Scale(Sprite.SceneObject, Vector3.One, PressSeconds).Ease(Easing.InQuad));
        press.Start();
    }

    public void BuyHOTool() => BuyHOToolStart(SceneObject.Name);

    /// <summary>Opens the sale of a tool, while the clock stands still.</summary>
    public void BuyHOToolStart(string name)
    {
        if (CurrentGameState.Instance.GetModel<ItemModel>(name) is not { } model) return;
        var packs = CurrentGameState.Instance.GetModel<HintBankSettingsModel>(HintBankSettingsModel.Path)?.GetHintOffers(name);
        // Without settings or with an empty list of offers, the plain item window opens instead of
        // the one with packs.
        IWindowStarter starter = packs is { Count: > 0 }
            ? new BuyHintsWindowStarter(name)
            : new ItemInfoWindowStarter(new InventoryModel.Item(model, 1), hoMainPanelViewController, null, 0, false);
        if (InstancesManager.WindowsManager.CreateWindow(hoMainPanelViewController, starter)?.View is not { } window) return;
        // Paused only once a window exists, so the early returns above never leave the clock
        // standing.
        game!.PauseTimer();
        window.OnWindowClosed += OnWindowClosed;
        window.Show();
    }

    private void OnWindowClosed(ViewController window)
    {
        window.OnWindowClosed -= OnWindowClosed;
        game!.ResumeTimer();
        game.HintLayer!.UpdateHints();
    }

    public void SetCount(int count)
    {
        if (Count is not null) Count.Text = tutorialMode ? Endless : count.ToString(CultureInfo.InvariantCulture);
        // The real count decides here even in a tutorial: with 0 the label is hidden and the buy
        // sprite appears.
        RefreshView(count > 0);
    }

    public void RefreshView(bool state)
    {
        Count?.SceneObject.Active = state;
        BuySprite?.Active = !state;
    }

    /// <summary>Greys the button out for good; a tap on it only explains why.</summary>
    public void Disable(Action explain)
    {
        // With "LampDisable" in the atlas, "Lamp" becomes "LampDisable"; if it is not there, or
        // there is no atlas, it becomes "LampDisabled". The suffix is added on every call, so call
        // this once per button.
        if (Sprite is not null) Sprite.SpriteName += Sprite.Atlas?.Find(Sprite.SpriteName + Off) >= 0 ? Off : $"{Off}d";
        var clicks = this.Get<Button>()!.Clicks;
        clicks.Clear();
        clicks.Add(explain);
    }

    public void ConnectInputSink() => ColliderWorker.ActivateCollider(SceneObject);
    public void DisconnectInputSink() => ColliderWorker.UnActivateCollider(SceneObject);
}

/// <summary>On the button of a tool that works for a while: how long it still does.</summary>
public sealed class HOHintVisualElementTimer : MonoBehaviourEx
{
    public UISprite? timerMount;
    public UILabel? timerLabel;

    /// <summary>The count, which the seconds cover.</summary>
    public UIWidget? numHintCount;

    /// <summary>
    /// Matches no remaining time of zero or more, so the first tick writes the label.
    /// </summary>
    private int shown = -1;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        TurnOnOff(false);
    }

    public void TurnOnOff(bool active)
    {
        numHintCount?.Alpha = active ? 0 : 1;
        timerMount?.SceneObject.Active = active;
    }

    public void TimerOnTick(float curTime, float remainTime)
    {
        // Rounded up, so 4.2 seconds show as 5 and 0 appears only when the time is over. The text
        // is rebuilt only when the whole second changes.
        var seconds = (int)MathF.Ceiling(remainTime);
        if (seconds == shown || timerLabel is null) return;
        timerLabel.Text = (shown = seconds).ToString(CultureInfo.InvariantCulture);
    }
}

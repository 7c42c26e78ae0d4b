using Larkmoor.Economy;
using Larkmoor.Events;

namespace Larkmoor.Map;

/// <summary>The owls' castle above the town. Its windows are lit, and owls are about, while their tower is open.</summary>
public sealed class MapCastle : MonoBehaviourEx
{
    private const float RefreshSeconds = 1;

    public SceneObject? vision;
    public InputSink? visionInput, labelInput;
    public SceneObject? activeEffect;
    public MapLabel? mapLabel;

    private OwlController controller = null!;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        MapController.Instance.Castle = this;
        controller = OwlController.Instance;
    }

    protected override void WhenStarted()
    {
        mapLabel?.Init("ID_Text_Map.Owl");
        vision?.Active = true;
        visionInput?.OnUp += OnTap;
        labelInput?.OnUp += OnTap;
        controller.OnCampaignStarted += ShowActivity;
        controller.OnCampaignEnded += ShowActivity;
        ShowActivity();
    }

    private void ShowActivity() => activeEffect?.Active = controller.CampaignActive;

    /// <summary>Leads into the castle, or says when it opens. Nothing happens below the owls' level.</summary>
    private void OnTap(SceneObject sender)
    {
        if (PlayerController.Instance.PlayerInfo.Level < (controller.OwlSettings?.MinLevel ?? int.MaxValue)) return;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "click_2");
        if (controller.CampaignActive) OwlController.GoToOwl();
        else if (controller.NextCampaignDateTimeIntervalTimer is not { } next) MessageBox.ShowMessageBox(null, "ID_Text_Owl_ComingSoon");
        else CountDown(next);
    }

    /// <summary>Says how long the owls still sleep, in real time, and goes when they wake.</summary>
    private void CountDown(Timer next)
    {
        var box = MessageBox.ShowMessageBox(null, new MessageBoxViewController.MessageBoxInformation("ID_Text_Owl_NotActive")
        {
            messageText = Text(),
            OnCloseButtonAction = static bag => bag.MessageBox.Close(),
            BackButtonAction = MessageBoxViewController.BackButtonActionSource.Close,
        });
        Wait();

        string Text() => LocalizationManager.Fill("ID_Text_Owl_NotActive", next.GetRemainingTimeStringWithDaysOrHours());
        void Wait() => Tweens.AfterSeconds(box.SceneObject, RefreshSeconds, Refresh).Unscaled();  // it ends with the box
        void Refresh()
        {
            if (next.IsFinished || next.IsDestroyed || OwlController.Instance.CampaignActive)
            {
                box.Close();
                return;
            }
            box.messageLabel.UILabel!.Text = Text();
            Wait();
        }
    }

    /// <summary>Brings the camera to the castle, where the owls announce their season. They do so, too, to somebody who goes elsewhere.</summary>
    public void Focus()
    {
        if (MapController.ItemToFind is null) Lead.To(this, Announce, Announce);
    }

    private void Announce()
    {
        Lead.End(this);
        InstancesManager.WindowsManager.LoadAndShowView(new OwlStartWindowStarter(), null);
    }

    protected override void WhenDestroyed()
    {
        Lead.End(this);
        if (OwlController.IsExist)
        {
            controller.OnCampaignStarted -= ShowActivity;
            controller.OnCampaignEnded -= ShowActivity;
        }
        base.WhenDestroyed();
    }
}

/*
 * Shows one chest of the campaign window and plays its opening. The window calls Init on each
 * refresh with the chest's index and the number of items held, and Init derives the label, the bar
 * and the buttons from these. OnOpenClick only passes the line to the window, which decides, pays
 * and then calls Fly; when Fly reports back, the window calls ResetChest so that the line can be
 * used again.
 */
using System.Globalization;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Events;

/// <summary>A chest: how many it asks for, and how many there are.</summary>
public sealed class CampaignChestLine : MonoBehaviourEx
{
    public UILabel? numLabel;
    public ProgressBar? progressBar;
    public UISkeletonWidget? chest;
    public SceneObject? openSign, openButton;

    /// <summary>Says how many are still to be found, and leads to where they are sold.</summary>
    public Button? missingButton;

    private CampaignViewController? window;
    private Vector3 startPosition;
    private SceneObject? place;

    public int Number { get; private set; }
    public bool CanOpen { get; private set; }
    public InventoryModel.Item? Reward { get; private set; }

    public void Init(CampaignViewController view, int num, int held, InventoryModel.Item reward)
    {
        // Init runs many times, but the home parent and position are taken only once, before a
        // flight can have moved the chest.
        if (place is null) (place, startPosition) = (chest!.Transform.Parent!.SceneObject, chest.Transform.LocalPosition);
        (window, Number, Reward) = (view, num, reward);
        var price = reward.Model?.Price ?? 0;
        numLabel!.Text = string.Create(CultureInfo.InvariantCulture, $"{held}/{price}");
        // With 3 held of 5 the label reads 3/5, the bar stands at 0.6 and 2 are missing. With 7
        // held the bar stops at 1. A price of 0 counts as full, which also avoids a division by
        // zero.
        progressBar!.Value = price == 0 ? 1 : Math.Min((float)held / price, 1);
        CanOpen = held >= price;
        openSign?.Active = openButton!.Active = CanOpen;
        missingButton!.SceneObject.Active = !CanOpen;
        missingButton.GetBelow<UILabel>(inactive: true)!.Text = LocalizationManager.Fill("ID_Text_CampaignView_Missing", price - held);
        // The skeleton is rebuilt only when the skin changes, not on each refresh.
        if (reward.Model is { } item && chest!.initialSkinName != item.Name)
        {
            chest.initialSkinName = item.Name;
            chest.Initialize(true);
        }
        chest!.AnimationState?.SetAnimation(0, Waiting, true);
    }

    private string Waiting => CanOpen ? "ready" : "idle";

    /// <summary>Flies the chest to the middle of the screen, where it bursts open.</summary>
    public void Fly(SceneObject above, float scale, float beforeEnd, Action opened)
    {
        var flying = chest!.SceneObject;
        flying.Transform.SetParent(above.Transform, true);
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "shell_open");
        var seconds = Play("fly");
        Tweens.Scale(flying, new Vector3(scale, scale, 1), seconds).Ease(Easing.InSine);
        // The burst starts when the flight is done. If it lasts 1 second and beforeEnd is 0.4,
        // opened is called after 0.6 seconds; a shorter or missing animation gives a wait of 0,
        // not a negative one.
        Tweens.Move(flying, Vector3.Zero.Z(flying.Transform.Position.Z), seconds).Ease(Easing.InSine).OnDone(() => Tweens.AfterSeconds(flying, Math.Max(Play("open") - beforeEnd, 0), opened));
    }

    private float Play(string animation)
    {
        chest!.AnimationState?.SetAnimation(0, animation, false);
        return chest.SkeletonData?.FindAnimation(animation)?.Duration ?? 0;
    }

    /// <summary>
    /// Undoes Fly: the parent comes first, because the position and scale set after it are local to
    /// that parent.
    /// </summary>
    public void ResetChest()
    {
        chest!.AnimationState?.SetAnimation(0, "idle", true);
        chest.Transform.SetParent(place!.Transform, false);
        (chest.Transform.LocalPosition, chest.Transform.LocalScale) = (startPosition, Vector3.One);
    }

    public void OnOpenClick() => window!.OpenChest(this);

    public void OnChestClick()
    {
        if (Reward is not null) InstancesManager.WindowsManager.CreateWindow(new ItemInfoWindowStarter(Reward, null, null, 0, false))?.View?.Show();
    }
}

using Larkmoor.Models;

namespace Larkmoor.Map;

/// <content>The camera comes, an arrow points, and a tap opens the monster's window.</content>
public sealed partial class Monster
{
    private const float FollowSeconds = 2, TapDelay = 2;

    /// <summary>The camera is on its way to one.</summary>
    public static bool IsBeingShown => Lead.Destination is Monster;

    private bool follows;

    public NPCWindowView? NPCWindow { get; private set; }

    /// <summary>Brings the camera here and points the monster out. After a while its window opens by itself.</summary>
    public void ScrollCameraToShow() => Lead.To(this, ShowArrow, StopFollowing);

    private void ShowArrow()
    {
        if (arrow is { IsShowArrow: false } && MonsterInfo is { } label)
        {
            arrow.Transform.LocalPosition = new Vector3(0, ArrowHeight * label.HalfHeight, -1);
            arrow.Show(true);
        }
        Lead.Open(TapDelay, TapByItself);
        Follow();
    }

    /// <summary>One that was called may come while the player has a window open.</summary>
    private void TapByItself()
    {
        if (InstancesManager.WindowsManager.Front is null) Tap(SceneObject);
    }

    /// <summary>Has the camera follow the monster until the player moves or zooms the view.</summary>
    private void Follow()
    {
        if (follows || CameraZoomer.Instance is not { } zoomer) return;
        follows = true;
        zoomer.FollowTransform(Transform, FollowSeconds);
    }

    private void StopFollowing()
    {
        if (!follows) return;
        follows = false;
        CameraZoomer.Instance?.CancelFollowOrMove();
    }

    public void HideArrow()
    {
        Lead.End(this);
        StopFollowing();
        arrow?.Hide(false);
    }

    internal void Tap(SceneObject sender)
    {
        if (NPCWindow.Exists) return;
        StopFollowing();
        arrow?.Hide(false);
        if (Data!.MonsterState == State.Idle) Lead.To(this, () => Lead.Open(0, Meet));
    }

    /// <summary>Opens the monster's window. Everybody in the streets stands still until it closes.</summary>
    private void Meet()
    {
        if (ShowMonsterWindow() is not { } window) return;
        MapController.Instance.PauseNPCs();
        window.OnWindowClosed += _ =>
        {
            NPCWindow = null;
            if (MapController.IsExists && (!this.Exists || Data!.MonsterState != State.UnderAttack)) MapController.Instance.UnPauseNPCs();
        };
    }

    public NPCWindowView? ShowMonsterWindow() => NPCWindow = ShowMonsterWindow(model!, Data!);

    public static NPCWindowView? ShowMonsterWindow(NPCModel monster, NPCData.NPCState state)
    {
        var window = InstancesManager.WindowsManager.CreateWindow<NPCWindowView>(new NPCWindowStarter(monster, state))?.View;
        window?.Show();
        return window;
    }
}

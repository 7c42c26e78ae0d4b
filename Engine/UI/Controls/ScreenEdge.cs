using System.Numerics;

namespace Engine;

/// <summary>Keeps its object at an edge or a corner of the screen, or in its middle.</summary>
public sealed class ScreenEdge : SceneComponent
{
    [Authored] public Pivot Edge { get; set; } = Pivot.Center;

    /// <summary>How far the object stands from that edge or corner, in units.</summary>
    [Authored] public Vector2 Offset { get; set; }

    /// <summary>Places the object once and switches itself off; enabled again it runs again.</summary>
    [Authored] public bool RunOnce { get; set; }

    protected override void WhenStarted() => Place();
    protected override void EachFrameLate() => Place();

    private void Place()
    {
        if (UIEvents.CameraOf(SceneObject) is not { } camera) return;
        var distance = camera.WorldToViewport(Transform.Position).Z;
        Transform.Position = camera.ViewportToWorld(new Vector3(Edge.Share(), distance)) + new Vector3(Offset, 0);
        if (RunOnce) Enabled = false;
    }
}

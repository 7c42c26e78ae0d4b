using System.Numerics;

namespace Engine;

/// <summary>Scales its object to the size of a widget while enabled. An object that is itself no widget counts as one unit large.</summary>
public sealed class FollowSize : SceneComponent
{
    [Authored] public UIWidget? Target { get; set; }

    protected override void EachFrameLate()
    {
        if (!Target.Exists) return;
        var own = this.Get<UIWidget>()?.LocalSize ?? Vector2.One;
        if (own is { X: > 0, Y: > 0 }) Transform.LocalScale = new Vector3(Target.LocalSize / own, 1);
    }
}

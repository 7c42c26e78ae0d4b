using Larkmoor.HiddenObjectUI;

namespace Larkmoor.HiddenObject;

/// <summary>The room lies in the dark, and the player has a lamp.</summary>
public sealed class NightAddition : GameAddition
{
    private HOFlashLightHint? hint;

    public override void MakeAddition()
    {
        hint = new HOFlashLightHint(null);
        hint.StartHint(static () => { });
        UniversalController.Instance.Game?.GameAdditions.Add(this);
    }

    public override void DestroyAddition() => hint?.FinishHint();
}

/// <summary>On a room: how it lies in the dark, and what is lit of it.</summary>
public sealed class RoomNight : MonoBehaviourEx
{
    private static readonly int beam = Shader.Property("_Beam");

    /// <summary>Multiplied with everything, and what still glows; both only by night.</summary>
    public SceneSprite? shade, glow;

    /// <summary>Lamps and sun, of which night leaves only what the beam meets.</summary>
    public SceneSprite? shine;

    public void Fall()
    {
        shade?.SceneObject.Active = true;
        glow?.SceneObject.Active = true;
        shine?.ShaderName = "NightShine";
    }

    public void Light(Vector3 place, float radius)
    {
        Light(shade, place, radius);
        Light(glow, place, radius);
        Light(shine, place, radius);
    }

    /// <summary>Tells a sprite's shader where the beam is, in coordinates of its texture.</summary>
    public static void Light(SceneSprite? sprite, Vector3 place, float radius)
    {
        if (sprite?.Definition is not { } picture || sprite.Materials is not [var material, ..]) return;
        var perUnit = (picture.TexCoords[2] - picture.TexCoords[0]) / (picture.Corners[2] - picture.Corners[0]);
        var middle = picture.TexCoords[0] + ((sprite.Transform.PointToLocal(place) / sprite.Scale).ToVector2() - picture.Corners[0]) * perUnit;
        var reach = new Vector2(radius) / Vector2.Abs((sprite.Transform.Scale * sprite.Scale).ToVector2()) * Vector2.Abs(perUnit);
        material.Set(beam, new Vector4(middle, reach.X, reach.Y));
    }
}

/// <summary>The light of the lamp, as wide as its object is large. Where a room does not know what it looks like by night, it brings the dark along.</summary>
public sealed class FlashLightBeam : MonoBehaviourEx
{
    public float radius = 205;
    public SceneSprite? dark;

    private RoomNight? room;

    protected override void WhenStarted()
    {
        room = HOController.Instance.HOActivator?.GetBelow<RoomNight>(inactive: true);
        room?.Fall();
        dark?.SceneObject.Active = room is null;
    }

    protected override void EachFrameLate()
    {
        var reach = radius * Transform.LocalScale.X;
        if (room.Exists) room.Light(Transform.Position, reach);
        else RoomNight.Light(dark, Transform.Position, reach);
    }
}

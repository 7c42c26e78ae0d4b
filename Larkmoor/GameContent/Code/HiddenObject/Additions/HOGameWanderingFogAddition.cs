/*
 * Lets a set number of fog banks drift through the room. The addition copies the effect template
 * once per bank and gives each its own depth; from then on each HOGameWanderingFog moves by
 * itself. A bank goes a random distance at a random speed, then calls Turn for a new leg, and it
 * is sent back inward when it reaches an edge of the zoomer's area.
 */
namespace Larkmoor.HiddenObject;

/// <summary>Has banks of fog drift through the room.</summary>
public sealed class HOGameWanderingFogAddition : GameAddition
{
    private const float NearestZ = 50;

    public override void MakeAddition()
    {
        UniversalController.Instance.Game?.GameAdditions.Add(this);
        if (HOController.Instance.HOActivator?.SceneLayer is not { } layer) return;
        if (LoadableResources.LoadEffect(LoadableResources.HOParticlesWanderingFog) is not { } template) return;
        var holder = new SceneObject("WanderingFog");
        layer.AddNewGameObject(holder);
        // Depths go down by one per bank, 50, 49, 48, so no two share one. positionZ has to be set
        // before WhenStarted reads it.
        for (var i = 0; i < HOGameWanderingFog.Settings.Count; i++) SceneObject.Copy(template, holder).Get<HOGameWanderingFog>()!.positionZ = NearestZ - i;
    }
}

/// <summary>A bank of fog. It changes its mind now and then, and stays in the room. Taps go through it.</summary>
public sealed class HOGameWanderingFog : MonoBehaviourEx
{
    /// <summary>What it looks like.</summary>
    public SceneObject? particlesTemplate;
    public Vector3 Scale = Vector3.One;
    public float positionZ = 50;

    private HOWanderingFogSettings? settings;
    private Rect rect;
    private Vector3 position;
    private Vector2 direct;
    private float speed, distance;

    public static HOWanderingFogSettings Settings => CurrentGameState.Instance.GetModel<HOWanderingFogSettings>(HOWanderingFogSettings.Path)!;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        settings = Settings;
    }

    protected override void WhenStarted()
    {
        if (particlesTemplate is not null) SceneObject.Copy(particlesTemplate, SceneObject).Transform.LocalScale = Scale;
        SceneObject.SetSceneLayerRecursively();
        if (CameraZoomer.Instance is { } zoomer) rect = Rect.FromCorners(zoomer.LeftBottomPoint.ToVector2(), zoomer.RightTopPoint.ToVector2());
        position = new Vector3(Randomizer.GetRandValue(rect.X, rect.MaxX), Randomizer.GetRandValue(rect.Y, rect.MaxY), positionZ);
        Transform.LocalPosition = position;
        Turn(Randomizer.GetRandValue(0, MathF.Tau));
    }

    protected override void EachFrame()
    {
        // Abs sets the sign instead of flipping it, so a bank that is still past the edge in the
        // next frame keeps heading inward. Flipping would send it out again.
        if (position.X <= rect.X) direct.X = MathF.Abs(direct.X);
        else if (position.X >= rect.MaxX) direct.X = -MathF.Abs(direct.X);
        if (position.Y <= rect.Y) direct.Y = MathF.Abs(direct.Y);
        else if (position.Y >= rect.MaxY) direct.Y = -MathF.Abs(direct.Y);
        var step = speed * Clock.Delta;
        Transform.LocalPosition = position += (direct * step).ToVector3();
        distance -= step;
        if (distance > 0) return;
        var most = float.DegreesToRadians(settings!.DeltaAngle);
        // Builds on the present heading, bounces included. With a DeltaAngle of 30 and a heading
        // of 90 degrees, the new one lies between 60 and 120.
        Turn(MathF.Atan2(direct.Y, direct.X) + Randomizer.GetRandValue(-most, most));
    }

    private void Turn(float angle)
    {
        // The vector has length 1, so speed times time is the true length of a step, which
        // EachFrame takes off distance.
        direct = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
        speed = Randomizer.GetRandValue(settings!.MinSpeed, settings.MaxSpeed);
        distance = Randomizer.GetRandValue(settings.MinDistance, settings.MaxDistance);
    }
}

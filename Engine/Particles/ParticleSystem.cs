using System.Numerics;

namespace Engine;

/// <summary>Throws out many small pictures that live for a while by themselves.</summary>
public sealed class ParticleSystem : Renderer
{
    private const int Most = 4000;
    private const float WarmupStep = 1 / 20f;

    private struct Particle
    {
        internal Vector2 Place, Heading, Pulled;
        internal float Age, Life, Size, Speed, Angle, Spin, Tumble, SwaySeconds, Phase;
        internal float Scale;  // of the system at its birth; 1 for local ones
        internal int Picture;
    }

    private Particle[] particles = new Particle[16];
    private float age, due;
    private Vector2 lastPlace;
    private ParticleLook? look;
    private bool local, reporting, beginning;
    private SpriteUse use;

    [Authored]
    public ParticleLook? Look
    {
        get => look;
        set
        {
            if (look == value) return;
            look = value;
            Count = 0;
            ShowOn(value?.Materials ?? []);
            if (reporting) use.Change(value?.Collection, this);
            MarkAsChanged();
        }
    }

    /// <summary>How long particles are born after <see cref="Play"/>; 0 goes on until <see cref="Stop"/>.</summary>
    [Authored] public float Duration { get; set; }

    /// <summary>Births in a second.</summary>
    [Authored] public float Rate { get; set; }

    /// <summary>Births for each unit that the object moves.</summary>
    [Authored] public float RateOverDistance { get; set; }

    /// <summary>Births at once when it begins to play.</summary>
    [Authored] public int Burst { get; set; }

    /// <summary>Width and height of the rectangle in which particles are born.</summary>
    [Authored] public Vector2 Area { get; set; }

    /// <summary>Seconds that seem to have passed already when it begins to play.</summary>
    [Authored] public float Warmup { get; set; }
    [Authored] public bool PlayOnActivation { get; set; } = true;

    /// <summary>Particles go along with the object; otherwise it leaves them behind.</summary>
    [Authored]
    public bool Local
    {
        get => local;
        set
        {
            if (local == value) return;
            local = value;
            ChangeSpace();
        }
    }

    /// <summary>How many fly at present.</summary>
    public int Count { get; private set; }

    /// <summary>From <see cref="Play"/> until <see cref="Stop"/> or the end of the duration.</summary>
    public bool Playing { get; private set; }

    /// <summary>Can be switched off for a while; what flies goes on.</summary>
    [Authored] public bool Emitting { get; set; } = true;

    /// <summary>Particles fly or are still to be born, here or below: an effect may be destroyed once this is false.</summary>
    public bool Alive => IsAlive(Transform);

    /// <summary>Begins with this frame's animations or drawing, so that whoever made the effect can put it in its place first.</summary>
    public void Play(bool children = true)
    {
        Playing = beginning = true;
        MarkAsChanged();
        if (children) Each(Transform, static p => p.Play(false));
    }

    /// <summary>Ends the births; what flies goes on.</summary>
    public void Stop(bool children = true)
    {
        Playing = beginning = false;
        if (children) Each(Transform, static p => p.Stop(false));
    }

    /// <summary>Takes away all particles.</summary>
    public void Clear(bool children = true)
    {
        Count = 0;
        MarkAsChanged();
        if (children) Each(Transform, static p => p.Clear(false));
    }

    protected override bool InWorldSpace => !local;

    protected override void WhenEnabled()
    {
        if (PlayOnActivation) Play(false);
    }

    protected override void WhenDisabled()
    {
        Stop(false);
        Clear(false);
    }

    protected override void BuildMesh(Geometry g)
    {
        if (beginning && Started) Begin();
        if (beginning) MarkAsChanged();  // somebody looks at an effect that is not in its place yet
        if (look is null) return;
        var (material, z) = (0, local ? 0 : Transform.Position.Z);
        for (var i = 0; i < Count; i++)
        {
            ref var p = ref particles[i];
            var life = p.Age / p.Life;
            var size = p.Size * p.Scale * look.Size.Number(life);
            var color = look.Color.Color(life);
            if (size == 0 || color.A <= 0 || look.Pictures[p.Picture] is not ({ } sprite, var number)) continue;
            if (number != material) g.UseMaterial(material = number);
            var swing = MathF.Tau * (p.Age / p.SwaySeconds + p.Phase);
            var middle = p.Place + look.Sway * p.Scale * new Vector2(MathF.Sin(swing), MathF.Sin(swing * 2));
            var (sin, cos) = MathF.SinCos(p.Angle * MathF.PI / 180);
            var width = size * (p.Tumble == 0 ? 1 : MathF.Cos(MathF.Tau * (p.Tumble * p.Age + p.Phase)));
            var first = g.VertexCount;
            for (var corner = 0; corner < 4; corner++)
            {
                var c = sprite.Corners[corner] * new Vector2(width, size);
                g.Add(new Vector3(middle.X + c.X * cos - c.Y * sin, middle.Y + c.X * sin + c.Y * cos, z), sprite.TexCoords[corner], color.ToRgba32());
            }
            g.AddTriangle(first, first + 1, first + 2);
            g.AddTriangle(first, first + 2, first + 3);
        }
    }

    private protected override void EachAnimationStep()
    {
        if (!Playing && Count == 0) return;
        if (beginning) Begin();
        else Advance(Clock.Delta);
        MarkAsChanged();
    }

    private protected override void Switched(bool on)
    {
        base.Switched(on);
        if (reporting || !on) return;
        reporting = true;
        use.Change(look?.Collection, this);
    }

    private protected override void Released()
    {
        base.Released();
        use.Change(null, this);
    }

    private Vector2 Here => Transform.Position is var p ? new Vector2(p.X, p.Y) : default;

    private void Begin()
    {
        (beginning, age, due, lastPlace) = (false, 0, 0, Here);
        var warm = Count == 0;
        if (Emitting) for (var i = 0; i < Burst; i++) Bear(0);
        if (warm) for (var s = 0f; s < Warmup; s += WarmupStep) Advance(WarmupStep);
    }

    private void Advance(float s)
    {
        if (look is null) return;
        var left = 0;
        for (var i = 0; i < Count; i++)
        {
            ref var p = ref particles[i];
            p.Age += s;
            if (p.Age >= p.Life) continue;
            var life = p.Age / p.Life;
            p.Pulled += look.Pull * s;
            p.Place += (p.Heading * p.Speed * look.Speed.Number(life) + p.Pulled) * p.Scale * s;
            p.Angle += p.Spin * look.Spin.Number(life) * s;
            if (left < i) particles[left] = p;
            left++;
        }
        Count = left;
        if (!Playing) return;
        var here = Here;
        if (Emitting)
        {
            due += Rate * s + RateOverDistance * Vector2.Distance(here, lastPlace);
            for (; due >= 1; due--) Bear(Chance.Range(0f, 1f));
        }
        lastPlace = here;
        age += s;
        if (Duration > 0 && age >= Duration) Playing = false;
    }

    /// <param name="back">How far back on the object's way since the last frame, as a share of it.</param>
    private void Bear(float back)
    {
        if (look is not { Sprites.Length: > 0 } || Count == Most) return;
        if (Count == particles.Length) Array.Resize(ref particles, Count * 2);
        var place = new Vector3(Chance.Range(-0.5f, 0.5f) * Area.X, Chance.Range(-0.5f, 0.5f) * Area.Y, 0);
        var (heading, angle, scale) = (look.Headings.Choose(), look.Angles.Choose(), 1f);
        if (!local)
        {
            place = Transform.PointToWorld(place) + new Vector3((lastPlace - Here) * back, 0);
            var turn = Transform.Angles.Z;
            (heading, angle, scale) = (heading + turn, angle + turn, MathF.Abs(Transform.Scale.Y));
        }
        var (sin, cos) = MathF.SinCos(heading * MathF.PI / 180);
        particles[Count++] = new Particle
        {
            Place = new Vector2(place.X, place.Y),
            Heading = new Vector2(cos, sin),
            Life = Math.Max(look.Seconds.Choose(), 0.001f),
            Size = look.Sizes.Choose(),
            Speed = look.Speeds.Choose(),
            Angle = angle,
            Spin = look.Spins.Choose(),
            Tumble = look.Tumbles.Choose(),
            SwaySeconds = Math.Max(look.SwaySeconds.Choose(), 0.001f),
            Phase = Chance.Range(0f, 1f),
            Scale = scale,
            Picture = Chance.Range(0, look.Sprites.Length),
        };
    }

    /// <summary>Leaves the particles where they are when they change between the object's space and the world's.</summary>
    private void ChangeSpace()
    {
        var turn = Transform.Angles.Z * (local ? -1 : 1);
        var scale = local ? 1 / MathF.Abs(Transform.Scale.Y) : MathF.Abs(Transform.Scale.Y);
        var turned = Matrix3x2.CreateRotation(turn * MathF.PI / 180);
        for (var i = 0; i < Count; i++)
        {
            ref var p = ref particles[i];
            var place = new Vector3(p.Place, 0);
            place = local ? Transform.PointToLocal(place) : Transform.PointToWorld(place);
            (p.Place, p.Heading, p.Pulled) = (new Vector2(place.X, place.Y), Vector2.Transform(p.Heading, turned), Vector2.Transform(p.Pulled, turned));
            (p.Angle, p.Scale) = (p.Angle + turn, p.Scale * scale);
        }
        MarkAsChanged();
    }

    private static void Each(Transform above, Action<ParticleSystem> action)
    {
        for (var i = 0; i < above.ChildCount; i++)
        {
            if (above[i].SceneObject.Get<ParticleSystem>() is { ActiveAndEnabled: true } system) action(system);
            Each(above[i], action);
        }
    }

    private static bool IsAlive(Transform top)
    {
        if (top.SceneObject.Get<ParticleSystem>() is { } system && (system.Playing && system.Emitting || system.Count > 0)) return true;
        for (var i = 0; i < top.ChildCount; i++)
            if (IsAlive(top[i])) return true;
        return false;
    }
}

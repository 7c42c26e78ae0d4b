/*
 * Lets each season style the numbers without touching the stone's own logic. The base class finds
 * its stone, subscribes to the three state events and calls Begin once; subclasses override just
 * the steps they need. The stone has already set its pictures and the number's visibility when a
 * handler runs, so the handler has the last word.
 */
namespace Larkmoor.Events;

/// <summary>How the stones of a season carry their numbers. It sits in a <see cref="RoadLevelButton"/>.</summary>
public abstract class RoadLevelButtonEffects : MonoBehaviourEx
{
    protected RoadLevelButton roadLevelButton { get; private set; } = null!;
    protected TextMeshExt Number => roadLevelButton.levelNumTextMesh!;
    protected bool IsBig => roadLevelButton.ButtonSize == RoadLevelButton.ButtonSizeEnum.Big;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        // A stone must be found at or above this object. States raised before the subscription are
        // missed.
        roadLevelButton = this.GetUpwards<RoadLevelButton>()!;
        roadLevelButton.OnSetActive += OnSetActive;
        roadLevelButton.OnSetComplete += OnSetComplete;
        roadLevelButton.OnSetUnActive += OnSetUnActive;
        // Begin runs once, so a size chosen there does not follow a later change of ButtonSize.
        Begin();
    }

    protected virtual void Begin() { }
    protected virtual void OnSetActive() { }
    protected virtual void OnSetComplete() { }
    protected virtual void OnSetUnActive() { }

    protected void Show(Color color)
    {
        // SetComplete hides the number before its event, so a colour alone would not be seen on a
        // done stone.
        Number.SceneObject.Active = true;
        Number.Color = color;
    }

    protected override void WhenDestroyed()
    {
        // An override must call the base, or the stone keeps calling a destroyed object.
        roadLevelButton.OnSetActive -= OnSetActive;
        roadLevelButton.OnSetComplete -= OnSetComplete;
        roadLevelButton.OnSetUnActive -= OnSetUnActive;
        base.WhenDestroyed();
    }
}

/// <summary>Lanterns: pale blue numbers that turn white where the player stands.</summary>
public sealed class ChristmasRoadLevelButtonEffects : RoadLevelButtonEffects
{
    public SceneObject? particles;

    protected override void Begin()
    {
        Number.Size = IsBig ? 11 : 9;
        Number.Color = IsBig ? Color.White : new Color(0.3529412f, 0.92941177f, 1, 1);
        if (particles is null) return;
        particles.Transform.LocalScale = Vector3.One * (IsBig ? 1.3f : 1);
        particles.Transform.LocalPosition = new Vector3(0, IsBig ? -12 : -10, -1);
    }

    /// <summary>
    /// No handler turns it back: a number that has been white stays white.
    /// </summary>
    protected override void OnSetActive() => Number.Color = Color.White;
}

/// <summary>The numbers stay, also on stones that are done.</summary>
public sealed class EasterRoadLevelButtonEffects : RoadLevelButtonEffects
{
    protected override void OnSetActive() => Number.SceneObject.Active = true;
    /// <summary>
    /// This one undoes the hiding in SetComplete; in the other two states the number is normally on
    /// already.
    /// </summary>
    protected override void OnSetComplete() => Number.SceneObject.Active = true;
    protected override void OnSetUnActive() => Number.SceneObject.Active = true;
}

/// <summary>Black where the player stands, pale before.</summary>
public sealed class WinterSportsRoadLevelButtonEffects : RoadLevelButtonEffects
{
    protected override void Begin() => Number.Size = IsBig ? 10 : 7;
    protected override void OnSetActive() => Number.Color = Color.Black;
    /// <summary>
    /// Needed for the hop, too: the next stone is active after Init, turns pale while the marker
    /// moves, then black again.
    /// </summary>
    protected override void OnSetUnActive() => Number.Color = new Color(0.627451f, 0.90588236f, 1, 1);
}

/// <summary>A colour for each state.</summary>
public sealed class SpringRoadLevelButtonEffects : RoadLevelButtonEffects
{
    /// <summary>
    /// White unless the scene sets something else.
    /// </summary>
    public Color activeColor = Color.White, completeColor = Color.White, unactiveColor = Color.White;

    protected override void OnSetActive() => Show(activeColor);
    protected override void OnSetComplete() => Show(completeColor);
    protected override void OnSetUnActive() => Show(unactiveColor);
}

/// <summary>Small and dark red.</summary>
public sealed class ValentineDayRoadLevelButtonEffects : RoadLevelButtonEffects
{
    /// <summary>
    /// Set once, the same for big and small stones and for each state.
    /// </summary>
    protected override void Begin() => (Number.Color, Number.Size) = (new Color(0.35686275f, 0, 0, 1), 7);
}

/*
 * Holds place, turn and size relative to a parent and derives the world values on demand. A setter
 * that changes a local value calls Moved, which marks this transform and its whole branch dirty
 * and raises Version; reading ToWorld later rebuilds the cached matrix, after those of its
 * parents. Rotation and Scale are not cached and walk up the parents at each read. SetParent
 * changes the links on both sides, parent and children, and can convert the local values so that
 * the world ones stay.
 */
using System.Numerics;

namespace Engine;

/// <summary>Place, turn and size of a scene object, and its children.</summary>
public sealed class Transform
{
    private readonly List<Transform> children = [];
    private Transform? parent;
    private Vector3 position, scale = Vector3.One;
    private Quaternion rotation = Quaternion.Identity;
    /// <summary>
    /// Valid only while dirty is false. Identity fits the starting place, turn and size, so a new
    /// transform begins clean.
    /// </summary>
    private Matrix4x4 toWorld = Matrix4x4.Identity;
    private bool dirty;

    internal Transform(SceneObject owner) => SceneObject = owner;

    public SceneObject SceneObject { get; }

    public Transform? Parent { get => parent; set => SetParent(value, true); }

    public int ChildCount => children.Count;
    public Transform this[int child] => children[child];

    /// <summary>Rises whenever the place in the world may have changed. Whoever compares it also reads <see cref="ToWorld"/>.</summary>
    public int Version { get; private set; }

    public Vector3 LocalPosition
    {
        get => position;
        set { if (position != value) { position = value; Moved(); } }
    }

    public Quaternion LocalRotation
    {
        get => rotation;
        set { if (rotation != value) { rotation = value; Moved(); } }
    }

    public Vector3 LocalScale
    {
        get => scale;
        set { if (scale != value) { scale = value; Moved(); } }
    }

    /// <summary>Degrees about x, y and z, each from 0 up to 360; z counts counter-clockwise.</summary>
    public Vector3 LocalAngles
    {
        get => Turns.ToAngles(rotation);
        set => LocalRotation = Turns.FromAngles(value);
    }

    public Vector3 Position
    {
        get => parent is null ? position : ToWorld.Translation;
        set => LocalPosition = parent is null ? value : parent.PointToLocal(value);
    }

    public Quaternion Rotation
    {
        // The right-hand factor turns first: the own turn, then the parent's. Normalizing keeps
        // rounding errors from growing along the chain.
        get => parent is null ? rotation : Quaternion.Normalize(parent.Rotation * rotation);
        set => LocalRotation = parent is null ? value : Quaternion.Normalize(Quaternion.Conjugate(parent.Rotation) * value);
    }

    public Vector3 Angles
    {
        get => Turns.ToAngles(Rotation);
        set => Rotation = Turns.FromAngles(value);
    }

    /// <summary>The size in the world; exact as long as no turned parent is stretched.</summary>
    public Vector3 Scale
    {
        get => parent is null ? scale : parent.Scale * scale;
        set
        {
            var outer = parent?.Scale ?? Vector3.One;
            // A world size of 6 under a parent's 2 becomes a local 3. Under a parent's 0 the local
            // size becomes 0, which avoids a division by zero.
            LocalScale = new Vector3(Share(value.X, outer.X), Share(value.Y, outer.Y), Share(value.Z, outer.Z));

            static float Share(float whole, float by) => by == 0 ? 0 : whole / by;
        }
    }

    public int SiblingIndex
    {
        get => parent is null ? SceneObject.RootIndex : parent.children.IndexOf(this);
        set
        {
            if (parent is null)
            {
                SceneObject.RootIndex = value;
                return;
            }
            parent.children.Remove(this);
            // The index counts after the removal: in A, B, C, giving A the index 2 makes B, C, A.
            // Values outside the list go to its nearer end.
            parent.children.Insert(Math.Clamp(value, 0, parent.children.Count), this);
            SceneOrder.Changed();
        }
    }

    /// <summary>Takes points of this object into the world.</summary>
    public ref readonly Matrix4x4 ToWorld
    {
        get
        {
            if (dirty)
            {
                toWorld = LocalMatrix();
                // Points multiply from the left, so the own matrix comes first. This read also
                // cleans the parent before this one, so no clean transform stays below a dirty
                // one.
                if (parent is not null) toWorld *= parent.ToWorld;
                dirty = false;
            }
            // A reference to the cache, not a copy: a caller that holds on to it sees later
            // rebuilds.
            return ref toWorld;
        }
    }

    /// <summary>
    /// Inverted anew at each read. With a size of 0 there is no inverse, and the zero matrix then
    /// takes every point to the origin.
    /// </summary>
    public Matrix4x4 FromWorld => Matrix4x4.Invert(ToWorld, out var inverse) ? inverse : default;

    public Vector3 PointToWorld(Vector3 p) => Vector3.Transform(p, ToWorld);
    public Vector3 PointToLocal(Vector3 p) => Vector3.Transform(p, FromWorld);
    /// <summary>
    /// Only turns, so place and size have no effect and the length stays.
    /// </summary>
    public Vector3 DirectionToWorld(Vector3 d) => Vector3.Transform(d, Rotation);
    public Vector3 DirectionToLocal(Vector3 d) => Vector3.Transform(d, Quaternion.Conjugate(Rotation));

    /// <summary>
    /// A transform counts as below itself, so SetParent also refuses to make it its own parent.
    /// </summary>
    public bool IsBelow(Transform other)
    {
        for (var t = this; t is not null; t = t.parent)
            if (t == other) return true;
        return false;
    }

    public void SetParent(Transform? next, bool keepWorld)
    {
        if (next == parent) return;
        if (next is not null && next.IsBelow(this)) throw new InvalidOperationException($"'{SceneObject.Name}' cannot become a child of its own branch.");
        // Must be read before the links change, as it goes through the old parent. Without
        // keepWorld the local values stay and the world ones follow the new parent.
        var (place, turn, size) = keepWorld ? (Position, Rotation, Scale) : default;
        SceneObject.LeaveRoots();
        parent?.children.Remove(this);
        parent = next;
        next?.children.Add(this);
        if (keepWorld)
        {
            Position = place;
            Rotation = turn;
            Scale = size;
        }
        // The setters skip equal local values, but the cached matrix still belongs to the old
        // parent, so it has to be marked in any case.
        Moved();
        SceneObject.ParentChanged();
    }

    /// <summary>Cuts the link to the parent when the object ends.</summary>
    internal void Detach()
    {
        parent?.children.Remove(this);
        parent = null;
    }

    private Matrix4x4 LocalMatrix()
    {
        var m = rotation.IsIdentity ? Matrix4x4.Identity : Matrix4x4.CreateFromQuaternion(rotation);
        // Scaling the rows applies size before the turn, like a scale matrix multiplied in front;
        // the translation comes last.
        m.M11 *= scale.X; m.M12 *= scale.X; m.M13 *= scale.X;
        m.M21 *= scale.Y; m.M22 *= scale.Y; m.M23 *= scale.Y;
        m.M31 *= scale.Z; m.M32 *= scale.Z; m.M33 *= scale.Z;
        m.Translation = position;
        return m;
    }

    private void Moved()
    {
        if (dirty) return;  // then everything below is dirty too
        dirty = true;
        // Two moves with no read of ToWorld between them raise this only once.
        Version++;
        for (var i = 0; i < children.Count; i++) children[i].Moved();
    }
}

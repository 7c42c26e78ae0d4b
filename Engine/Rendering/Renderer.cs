namespace Engine;

/// <summary>
/// What cameras draw of a scene object; hidden while not enabled. Subclasses fill a geometry, which is kept until
/// <see cref="MarkAsChanged"/> says that it has to be filled anew.
/// </summary>
public abstract class Renderer : SceneComponent
{
    private readonly Geometry geometry = new();
    private Material[] materials = [];
    private bool ownsMaterials, changed = true;
    private Bounds localBounds, bounds;
    private int boundsVersion = -1;

    /// <summary>The frame in which a camera last had it in view.</summary>
    internal int SeenInFrame { get; set; } = -1;
    internal bool Seen { get; set; }

    /// <summary>Stands in the list of all that can be drawn.</summary>
    internal bool Listed { get; set; }

    /// <summary>The box around what is drawn, in the object's own space.</summary>
    public virtual Bounds LocalBounds
    {
        get
        {
            Refresh();
            return localBounds;
        }
    }

    /// <summary>The upright box around what is drawn, in the world.</summary>
    public virtual Bounds Bounds
    {
        get
        {
            Refresh();
            if (boundsVersion == Transform.Version) return bounds;
            bounds = InWorldSpace ? localBounds : localBounds.Transform(Transform.ToWorld);
            boundsVersion = Transform.Version;
            return bounds;
        }
    }

    /// <summary>The materials in use; those of assets show a change on all their users.</summary>
    public Material[] SharedMaterials
    {
        get
        {
            Refresh();
            return materials;
        }
        set
        {
            DropCopies();
            materials = value;
        }
    }

    /// <summary>The renderer's own copies of its materials, made on first use and destroyed with it.</summary>
    public Material[] Materials
    {
        get
        {
            Refresh();
            if (ownsMaterials) return materials;
            ownsMaterials = true;
            return materials = Array.ConvertAll(materials, m => new Material(m));
        }
        set => SharedMaterials = value;
    }

    /// <summary>Shows what lies on an asset's materials; own copies only take their textures.</summary>
    private protected void ShowOn(params Material[] next)
    {
        if (!ownsMaterials || next.Length != materials.Length) SharedMaterials = next;
        else for (var i = 0; i < next.Length; i++) materials[i].MainTexture = next[i].MainTexture;
    }

    /// <summary>Has the geometry filled anew before it is next needed.</summary>
    protected void MarkAsChanged() => changed = true;

    /// <summary>Fills the geometry, which is empty, in the object's own space.</summary>
    protected abstract void BuildMesh(Geometry g);

    /// <summary>The geometry has the world's coordinates instead of the object's.</summary>
    protected virtual bool InWorldSpace => false;

    /// <summary>The sprite or text that is shown, as tests read it.</summary>
    protected virtual string? ShownName => null;

    /// <summary>Adds the triangles to a camera's list.</summary>
    internal void Draw(DrawList list)
    {
        Refresh();
        list.Add(this, geometry, materials, InWorldSpace ? null : Transform, ShownName);
    }

    private protected override void Switched(bool on)
    {
        if (on) DrawList.Enter(this);
        else DrawList.Leave();
    }

    private protected override void TakeStateOf(SceneComponent original)
    {
        var from = (Renderer)original;
        materials = from.ownsMaterials ? Array.ConvertAll(from.materials, m => new Material(m)) : [.. from.materials];
        ownsMaterials = from.ownsMaterials;
    }

    private protected override void Released() => DropCopies();

    private void Refresh()
    {
        if (!changed) return;
        changed = false;
        geometry.Clear();
        BuildMesh(geometry);
        localBounds = geometry.MeasureBounds();
        boundsVersion = -1;
    }

    private void DropCopies()
    {
        if (!ownsMaterials) return;
        ownsMaterials = false;
        foreach (var copy in materials) copy.DestroyNow();
    }
}

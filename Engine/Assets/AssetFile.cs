namespace Engine;

/// <summary>Something the content builder made, known by one or more names. It is read on demand, from any thread.</summary>
internal sealed class AssetFile(string name, string kind, Func<byte[]> read)
{
    private readonly List<AssetSlot> slots = [];

    internal string Name => name;
    internal string Kind => kind;
    internal byte[] Read() => read();

    /// <summary>The place for an asset of this type; null when the file holds another kind.</summary>
    internal AssetSlot? SlotFor(Type wanted)
    {
        foreach (var slot in slots)
            if (wanted.IsAssignableFrom(slot.Type)) return slot;
        if (AssetReader.For(kind, wanted) is not { } reader) return null;
        var made = new AssetSlot(this, reader, reader.TypeFor(wanted));
        slots.Add(made);
        Assets.Slots.Add(made);
        return made;
    }
}

/// <summary>What was made of a file. An asset that is not needed any more is forgotten here but goes on working for whoever still holds it.</summary>
internal sealed class AssetSlot(AssetFile file, AssetReader reader, Type type)
{
    private readonly WeakReference<EngineObject?> known = new(null);
    private readonly List<Texture> coming = [];
    private EngineObject? kept;
    private Task<object>? reading;
    private bool damaged;
    private int holders;

    internal string Name => file.Name;
    internal Type Type => type;

    internal EngineObject? Asset => known.TryGetTarget(out var asset) && asset.Exists ? asset : null;

    /// <summary>The asset at once. Its textures arrive in the background unless they are drawn before.</summary>
    internal EngineObject? Get()
    {
        if (Asset is { } asset) kept = asset;
        else if (!damaged) Make();
        return Asset;
    }

    /// <summary>Starts to read in the background what is not there.</summary>
    internal void Begin()
    {
        if (damaged) return;
        if (Asset is null) reading ??= Task.Run(() => reader.Read(file));
        else if (Asset is SpriteCollection collection) Note(collection.FetchTextures);
    }

    /// <summary>Goes on with what can be done in this frame; true once everything is there, or known to be damaged.</summary>
    internal bool Advance()
    {
        if (Asset is null && !damaged)
        {
            // Without a window a load takes the same number of frames every time.
            if (reading is { IsCompleted: false } && BackEnd.Graphics is not HeadlessGraphics) return false;
            Make();
        }
        kept ??= Asset;
        coming.RemoveAll(static t => t.IsReady);
        return coming.Count == 0;
    }

    internal void Hold() => holders++;

    internal void LetGo()
    {
        if (--holders == 0) Unload();
    }

    /// <summary>Gives back what textures and sounds take outside managed memory; used again, they come back.</summary>
    internal void Unload()
    {
        kept = null;
        if (Asset is SpriteCollection collection) collection.UnloadAll();
        else if (((Asset as Material)?.MainTexture ?? Asset as Texture) is { } texture) texture.Unload();
    }

    /// <summary>Lets the asset go when nothing but this slot refers to it.</summary>
    internal void Sweep()
    {
        if (holders == 0) kept = null;
        coming.RemoveAll(static t => t.IsReady);  // of an asset that was taken at once, nobody has waited for them
    }

    private void Make()
    {
        try
        {
            var data = reading is null ? reader.Read(file) : reading.GetAwaiter().GetResult();
            Note(() => known.SetTarget(kept = reader.Make(file, data, type)));
        }
        catch (Exception e)
        {
            damaged = true;
            Log.Error($"{file.Name} cannot be used: {e.Message}");
        }
        reading = null;
    }

    /// <summary>Remembers the textures that begin to come during an action.</summary>
    private void Note(Action action)
    {
        var before = TextureArrivals.Count;
        action();
        coming.AddRange(TextureArrivals.Since(before));
    }
}

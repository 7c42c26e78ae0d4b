using System.Collections;
using System.Reflection;

namespace Engine;

/// <summary>A value that knows how to copy itself with a tree; <paramref name="map"/> leads from an original to its copy.</summary>
public interface ICopiedValue
{
    object CopyValue(Func<object?, object?> map);
}

internal sealed class Copier
{
    private readonly Dictionary<EngineObject, EngineObject> copies = [];
    private readonly List<(SceneComponent From, SceneComponent To)> components = [];
    private readonly Func<object?, object?> map;

    private Copier() => map = Redirect;

    internal static SceneObject Copy(SceneObject original, SceneObject? parent, bool dormant)
    {
        ObjectDisposedException.ThrowIf(original.Gone, original);
        var copy = CopyDormant(original);
        copy.Name = original.Name + "(Clone)";
        if (parent is not null)
        {
            if (parent.Layer != 0) TakeLayer(copy, parent.Layer);
            copy.Transform.SetParent(parent.Transform, false);
        }
        else if (!dormant) SceneObject.EnterScene([copy], Scenes.Active);
        return copy;
    }

    /// <summary>Puts a tree on its new parent's layer, except for objects that have a layer of their own.</summary>
    private static void TakeLayer(SceneObject item, int layer)
    {
        if (item.Layer == 0) item.Layer = layer;
        for (var i = 0; i < item.Transform.ChildCount; i++) TakeLayer(item.Transform[i].SceneObject, layer);
    }

    /// <summary>A copy that lies in no scene yet and whose hooks have not run.</summary>
    internal static SceneObject CopyDormant(SceneObject original)
    {
        var copier = new Copier();
        var copy = copier.CopyObjects(original, null);
        foreach (var (from, to) in copier.components)
        {
            TypeMembers.Of(from.GetType()).Copy(copier, from, to);
            to.TakeState(from);
            to.Enabled = from.Enabled;
        }
        return copy;
    }

    private SceneObject CopyObjects(SceneObject from, SceneObject? parent)
    {
        var to = SceneObject.CreateDormant(from.Name, parent);
        to.Tag = from.Tag;
        to.Layer = from.Layer;
        to.Active = from.Active;
        to.Transform.LocalPosition = from.Transform.LocalPosition;
        to.Transform.LocalRotation = from.Transform.LocalRotation;
        to.Transform.LocalScale = from.Transform.LocalScale;
        copies[from] = to;
        foreach (var component in from.Components)
        {
            if (component.Gone) continue;
            var copy = to.Attach(component.GetType());
            copies[component] = copy;
            components.Add((component, copy));
        }
        for (var i = 0; i < from.Transform.ChildCount; i++) CopyObjects(from.Transform[i].SceneObject, to);
        return to;
    }

    /// <summary>Leads a link into the tree to the copy; anything else stays as it is.</summary>
    internal object? Redirect(object? value) => value switch
    {
        EngineObject o => copies.GetValueOrDefault(o, o),
        Transform t => copies.TryGetValue(t.SceneObject, out var copy) ? ((SceneObject)copy).Transform : t,
        _ => value,
    };

    internal List<T>? CopyList<T>(List<T>? list)
    {
        if (list is null) return null;
        if (IsPlain(typeof(T))) return [.. list];
        var copy = new List<T>(list.Count);
        foreach (var item in list) copy.Add((T)CopyValue(item)!);
        return copy;
    }

    internal T[]? CopyArray<T>(T[]? array) => array is null ? null : IsPlain(typeof(T)) ? [.. array] : Array.ConvertAll(array, item => (T)CopyValue(item)!);

    internal object? CopyValue(object? value)
    {
        switch (value)
        {
            case null or string: return value;
            case EngineObject or Transform: return Redirect(value);
            case ICopiedValue own: return own.CopyValue(map);
            case IDictionary table when table.GetType().GetConstructor(Type.EmptyTypes) is not null:
                var pairs = (IDictionary)Activator.CreateInstance(table.GetType())!;
                foreach (DictionaryEntry pair in table) pairs.Add(CopyValue(pair.Key)!, CopyValue(pair.Value));
                return pairs;
        }
        var type = value.GetType();
        if (IsPlain(type)) return value;
        if (type.IsValueType || type.IsArray || type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>)) return MemberCopy.OfValue(type)(this, value);
        // A plain record of ours is copied member by member; whatever belongs to the runtime library is shared.
        if (type.Namespace?.StartsWith("System") is true || type.GetConstructor(Type.EmptyTypes) is null) return value;
        var record = Activator.CreateInstance(type)!;
        TypeMembers.Of(type).Copy(this, value, record);
        return record;
    }

    /// <summary>Can values of this type be handed over as they are?</summary>
    internal static bool IsPlain(Type type)
    {
        if (type.IsPrimitive || type.IsEnum || type.IsPointer || type == typeof(string) || type == typeof(decimal) || type == typeof(Type)) return true;
        if (type.IsValueType)
            return type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic).All(f => f.FieldType != type && IsPlain(f.FieldType));
        return type.IsSubclassOf(typeof(EngineObject)) && type != typeof(SceneObject) && !type.IsAssignableTo(typeof(SceneComponent));  // assets are shared
    }
}

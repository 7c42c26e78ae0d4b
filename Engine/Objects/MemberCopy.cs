/*
 * Generates IL for copying, with the Copier as an argument, so one delegate serves any number of
 * copies. OfMembers fills an existing object from another, while OfValue returns the copy of a
 * boxed structure, array or list and is used by Copier.CopyValue. Both rely on EmitCopy, which
 * settles by the declared type, while the code is written, whether a value is taken as it is,
 * copied field by field or passed back to the Copier.
 */
using System.Reflection;
using System.Reflection.Emit;

namespace Engine;

/// <summary>Writes the code that copies members of one type, so that instances of templates are made without reflection.</summary>
[KeepStatics]
internal static class MemberCopy
{
    /// <summary>
    /// Holds the results of OfValue only; a delegate from OfMembers is for its caller to keep.
    /// </summary>
    private static readonly Dictionary<Type, Func<Copier, object, object>> values = [];
    private static readonly MethodInfo
        redirect = Helper(nameof(Copier.Redirect)), copyValue = Helper(nameof(Copier.CopyValue)),
        copyList = Helper(nameof(Copier.CopyList)), copyArray = Helper(nameof(Copier.CopyArray));

    /// <summary>
    /// Finds non-public instance methods by name alone, so the four helpers on Copier must stay
    /// non-public and without overloads.
    /// </summary>
    private static MethodInfo Helper(string name) => typeof(Copier).GetMethod(name, BindingFlags.Instance | BindingFlags.NonPublic)!;

    internal static Action<Copier, object, object> OfMembers(Type type, IReadOnlyList<AuthoredMember> members)
    {
        // Argument 0 is the copier, 1 the source and 2 the target. The code casts neither object,
        // so both must be instances of the type.
        var method = new DynamicMethod("Copy", typeof(void), [typeof(Copier), typeof(object), typeof(object)], typeof(MemberCopy), skipVisibility: true);
        var il = method.GetILGenerator();
        var end = il.DefineLabel();
        // A null target jumps straight to the end, which lets the call below pass nulls without
        // touching a member.
        il.Emit(OpCodes.Ldarg_2);
        il.Emit(OpCodes.Brfalse, end);
        foreach (var member in members)
        {
            // The target goes on the stack first and stays beneath while the source is replaced by
            // its member's value and that by its copy; the store then takes both.
            il.Emit(OpCodes.Ldarg_2);
            il.Emit(OpCodes.Ldarg_1);
            if (member.Member is PropertyInfo property)
            {
                il.Emit(OpCodes.Callvirt, property.GetGetMethod(true)!);
                EmitCopy(il, member.Type);
                il.Emit(OpCodes.Callvirt, property.GetSetMethod(true)!);
            }
            else
            {
                il.Emit(OpCodes.Ldfld, (FieldInfo)member.Member);
                EmitCopy(il, member.Type);
                il.Emit(OpCodes.Stfld, (FieldInfo)member.Member);
            }
        }
        il.MarkLabel(end);
        il.Emit(OpCodes.Ret);
        var copy = method.CreateDelegate<Action<Copier, object, object>>();
        copy(null!, null!, null!);  // only a call has it compiled
        return copy;
    }

    /// <summary>Copies a boxed structure, an array or a list.</summary>
    internal static Func<Copier, object, object> OfValue(Type type)
    {
        if (values.TryGetValue(type, out var known)) return known;
        var method = new DynamicMethod("CopyValue", typeof(object), [typeof(Copier), typeof(object)], typeof(MemberCopy), skipVisibility: true);
        var il = method.GetILGenerator();
        il.Emit(OpCodes.Ldarg_1);
        // For an array or list this is a plain cast, so only structures need boxing again at the
        // end.
        il.Emit(OpCodes.Unbox_Any, type);
        EmitCopy(il, type);
        if (type.IsValueType) il.Emit(OpCodes.Box, type);
        il.Emit(OpCodes.Ret);
        return values[type] = method.CreateDelegate<Func<Copier, object, object>>();
    }

    /// <summary>Replaces the value on the stack by its copy.</summary>
    private static void EmitCopy(ILGenerator il, Type type)
    {
        if (Copier.IsPlain(type)) return;
        var value = il.DeclareLocal(type);
        // The value has to leave the stack, because the copier must lie beneath it for the helper
        // calls.
        il.Emit(OpCodes.Stloc, value);
        if (type.IsValueType)
        {
            // The local is already a copy of the whole structure, so only fields that aren't plain
            // are replaced. With an int and a SceneObject inside, just the SceneObject is
            // redirected.
            foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
            {
                if (Copier.IsPlain(field.FieldType)) continue;
                il.Emit(OpCodes.Ldloca, value);
                il.Emit(OpCodes.Ldloc, value);
                il.Emit(OpCodes.Ldfld, field);
                EmitCopy(il, field.FieldType);
                il.Emit(OpCodes.Stfld, field);
            }
            il.Emit(OpCodes.Ldloc, value);
            return;
        }
        il.Emit(OpCodes.Ldarg_0);
        il.Emit(OpCodes.Ldloc, value);
        if (type.IsSZArray) il.Emit(OpCodes.Call, copyArray.MakeGenericMethod(type.GetElementType()!));
        else if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>)) il.Emit(OpCodes.Call, copyList.MakeGenericMethod(type.GetGenericArguments()));
        else
        {
            // A declared type that can only be a link goes straight to Redirect; for others, such
            // as object or an interface, CopyValue decides by the actual value. Both return
            // object, hence the cast, which lets null through.
            var isLink = type == typeof(SceneObject) || type == typeof(Transform) || type.IsAssignableTo(typeof(SceneComponent));
            il.Emit(OpCodes.Call, isLink ? redirect : copyValue);
            il.Emit(OpCodes.Castclass, type);
        }
    }
}

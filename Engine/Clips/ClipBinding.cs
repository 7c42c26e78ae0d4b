/*
 * Turns the names in a clip state into delegates once, so that playing needs only curve look-ups
 * and delegate calls. The constructor fills three lists: number setters, colour setters and timed
 * methods; a name that leads nowhere is reported through the clip and left out, while the rest
 * still binds. Apply then writes the values for a moment, and Call runs the methods in a span of
 * time. MemberSetter supplies the setters for component members, generating code once for a member
 * and binding it to each owner.
 */
using System.Reflection;
using System.Reflection.Emit;

namespace Engine;

/// <summary>A state's tracks and calls led to the objects of one player, so that no name is looked up while it plays.</summary>
internal sealed class ClipBinding
{
    private readonly List<(Curve Keys, Action<float> Set)> numbers = [];
    private readonly List<(Curve Keys, Action<Color> Set)> colors = [];
    private readonly List<(float At, Action Method)> calls = [];

    internal ClipBinding(ClipState state, SceneObject item, AnimationClip clip)
    {
        foreach (var track in state.Tracks)
        {
            // An empty target means the object itself. Placement names are tried before
            // components, so a bare "x" always moves the object; a component's own "x" is reached
            // only with a dot before it.
            if ((track.Target == "" ? item : item.Child(track.Target)) is not { } target) clip.Miss($"object '{track.Target}' below '{item.Name}'");
            else if (Placement(target.Transform, track.Member) is { } place) numbers.Add((track.Keys, place));
            else if (FindMember(target, track.Member) is not var (owner, member)) clip.Miss($"member '{track.Member}' on '{target.Name}'");
            else if (member.Type == typeof(Color)) colors.Add((track.Keys, MemberSetter.Bind<Color>(owner, member)));
            else if (MemberSetter.IsNumber(member.Type)) numbers.Add((track.Keys, MemberSetter.Bind<float>(owner, member)));
            else clip.Miss($"number or colour in '{track.Member}' on '{target.Name}'");
        }
        foreach (var call in state.Calls)
        {
            var found = false;
            // Climbs from the object to its parents and stops at the first one with a match, but
            // there every matching component is called.
            for (var owner = item; owner is not null && !found; owner = owner.Transform.Parent?.SceneObject)
            {
                foreach (var component in owner.Components)
                {
                    if (BroadcastTargets.Find(component.GetType(), call.Method) is not { } method || method.ReturnType != typeof(void)) continue;
                    calls.Add((call.At, method.CreateDelegate<Action>(component)));
                    found = true;
                }
            }
            if (!found) clip.Miss($"method '{call.Method}' on '{item.Name}' or above");
        }
        // Call walks the list from front to back, so this order makes earlier calls run first when
        // one step spans several.
        calls.Sort((a, b) => a.At.CompareTo(b.At));
    }

    internal void Apply(float time)
    {
        // Setters run in track order, so of two tracks on one member the later wins.
        foreach (var (keys, set) in numbers) set(keys.Number(time));
        foreach (var (keys, set) in colors) set(keys.Color(time));
    }

    /// <summary>Calls what lies after one time and up to another, as long as the player wants to go on.</summary>
    internal void Call(float after, float until, Func<bool> goesOn)
    {
        // The start is excluded and the end included, so adjoining spans run a call once: at 0.5
        // it runs in 0.4 to 0.5, not in 0.5 to 0.6. A start of -1 lets calls at 0 run. goesOn is
        // asked again before each due call, as the previous one may have stopped the player.
        foreach (var (at, method) in calls)
            if (at > after && at <= until && goesOn()) Guard.Run(method);
    }

    private static Action<float>? Placement(Transform t, string member) => member switch
    {
        "x" => v => t.LocalPosition = t.LocalPosition with { X = v },
        "y" => v => t.LocalPosition = t.LocalPosition with { Y = v },
        "z" => v => t.LocalPosition = t.LocalPosition with { Z = v },
        "angle" => v => t.LocalAngles = t.LocalAngles with { Z = v },
        "scale" => v => t.LocalScale = new(v),
        "scaleX" => v => t.LocalScale = t.LocalScale with { X = v },
        "scaleY" => v => t.LocalScale = t.LocalScale with { Y = v },
        _ => null,
    };

    private static (SceneComponent, AuthoredMember)? FindMember(SceneObject target, string name)
    {
        // "Light.range" gives 5, thus component "Light" and member "range". Without a dot it is
        // -1, so the slice from 0 takes the whole name and any component may match, the first one
        // winning.
        var dot = name.IndexOf('.');
        foreach (var component in target.Components)
            if ((dot < 0 || TemplateBuilder.IsCalled(component.GetType(), name[..dot])) && TypeMembers.Of(component.GetType()).Find(name[(dot + 1)..]) is { } member)
                return (component, member);
        return null;
    }
}

/// <summary>Compiled code that sets one member, bound to one object.</summary>
[KeepStatics]
internal static class MemberSetter
{
    /// <summary>
    /// The member alone suffices as key, because its type settles whether Color or float is passed
    /// in.
    /// </summary>
    private static readonly Dictionary<MemberInfo, DynamicMethod> known = [];

    internal static bool IsNumber(Type type) => type == typeof(float) || type == typeof(double) || type == typeof(int);

    internal static Action<T> Bind<T>(object owner, AuthoredMember member)
    {
        if (!known.TryGetValue(member.Member, out var method)) known[member.Member] = method = Write(member, typeof(T));
        return method.CreateDelegate<Action<T>>(owner);
    }

    private static DynamicMethod Write(AuthoredMember member, Type value)
    {
        var method = new DynamicMethod("Set", typeof(void), [member.Member.DeclaringType!, value], typeof(MemberSetter), skipVisibility: true);
        var il = method.GetILGenerator();
        il.Emit(OpCodes.Ldarg_0);
        il.Emit(OpCodes.Ldarg_1);
        if (member.Type == typeof(double)) il.Emit(OpCodes.Conv_R8);
        // Conv_I4 alone would cut 2.9 down to 2; rounding first gives 3. Halves go to the even
        // neighbour, so 2.5 gives 2.
        if (member.Type == typeof(int))
        {
            il.Emit(OpCodes.Call, typeof(MathF).GetMethod(nameof(MathF.Round), [typeof(float)])!);
            il.Emit(OpCodes.Conv_I4);
        }
        if (member.Member is PropertyInfo property) il.Emit(OpCodes.Callvirt, property.GetSetMethod(true)!);
        else il.Emit(OpCodes.Stfld, (FieldInfo)member.Member);
        il.Emit(OpCodes.Ret);
        return method;
    }
}

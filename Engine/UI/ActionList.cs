using System.Collections;
using System.Reflection;

namespace Engine;

/// <summary>The sender of the actions that are running.</summary>
public static class Control
{
    public static SceneComponent? Current { get; internal set; }
}

/// <summary>A control whose value bound methods can take.</summary>
public interface IValued<out T>
{
    T Value { get; }
}

/// <summary>
/// What a control does on one event. Templates bind methods by name: these are copied with the control, with targets inside the tree
/// led into the copy. What code adds belongs to the one control and is not copied. A running list may be changed; the change counts from the next run.
/// </summary>
public sealed class ActionList : ICopiedValue, IReadOnlyList<ListedAction>
{
    private ListedAction[] entries = [];

    public int Count => entries.Length;
    public ListedAction this[int index] => entries[index];

    public void Add(Action action) => entries = [.. entries, new ListedAction(action)];
    public void Insert(int index, Action action) => entries = [.. entries[..index], new ListedAction(action), .. entries[index..]];
    public void Remove(Action action) => entries = Array.FindAll(entries, e => e.Code != action);
    public void Clear() => entries = [];

    /// <summary>Binds a method that <see cref="FindMethod"/> found.</summary>
    public void Add(SceneComponent target, MethodInfo method) => entries = [.. entries, new ListedAction(target, method)];

    /// <summary>A public method that a control of the given type can call: it takes nothing, the control, or the control's value.</summary>
    public static MethodInfo? FindMethod(Type target, string name, Type control)
    {
        MethodInfo? found = null;
        foreach (var method in target.GetMethods(BindingFlags.Instance | BindingFlags.Public))
        {
            if (method.Name != name || method.ReturnType != typeof(void) || method.ContainsGenericParameters) continue;
            var parameters = method.GetParameters();
            if (parameters.Length == 0) return method;
            if (parameters.Length == 1 && ListedAction.CanTake(parameters[0].ParameterType, control)) found ??= method;
        }
        return found;
    }

    public void Run(SceneComponent sender)
    {
        var before = Control.Current;
        foreach (var entry in entries)
        {
            Control.Current = sender;
            entry.Run(sender);
        }
        Control.Current = before;
    }

    object ICopiedValue.CopyValue(Func<object?, object?> map)
    {
        var copy = new ActionList();
        if (entries.Length > 0) copy.entries = [.. entries.Where(e => e.Code is null).Select(e => new ListedAction((SceneComponent)map(e.Target)!, e.Method))];
        return copy;
    }

    public IEnumerator<ListedAction> GetEnumerator() => ((IEnumerable<ListedAction>)entries).GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => entries.GetEnumerator();
}

public sealed class ListedAction
{
    private Action<SceneComponent>? call;

    internal ListedAction(Action code) => (Code, Target, Method) = (code, code.Target, code.Method);
    internal ListedAction(SceneComponent target, MethodInfo method) => (Target, Method) = (target, method);

    public object? Target { get; }
    public MethodInfo Method { get; }

    /// <summary>What code added; null for a bound method.</summary>
    internal Action? Code { get; }

    internal static bool CanTake(Type parameter, Type control) =>
        parameter.IsAssignableFrom(control) || typeof(IValued<>).MakeGenericType(parameter).IsAssignableFrom(control);

    internal void Run(SceneComponent sender)
    {
        if (Target is EngineObject { Gone: true }) return;
        try
        {
            if (Code is not null) Code();
            else (call ??= Bind(sender.GetType()))(sender);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

    private Action<SceneComponent> Bind(Type control)
    {
        if (Method.GetParameters() is not [var parameter])
        {
            var plain = Method.CreateDelegate<Action>(Target);
            return _ => plain();
        }
        var type = parameter.ParameterType;
        var maker = type.IsAssignableFrom(control) ? nameof(WithControl) : nameof(WithValue);
        var method = Method.CreateDelegate(typeof(Action<>).MakeGenericType(type), Target);
        return (Action<SceneComponent>)typeof(ListedAction).GetMethod(maker, BindingFlags.Static | BindingFlags.NonPublic)!
            .MakeGenericMethod(type).Invoke(null, [method])!;
    }

    private static Action<SceneComponent> WithControl<T>(Action<T> method) => sender => method((T)(object)sender);
    private static Action<SceneComponent> WithValue<T>(Action<T> method) => sender => method(((IValued<T>)sender).Value);
}

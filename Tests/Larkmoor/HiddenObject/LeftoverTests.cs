/*
 * Plays thirty rounds in one session and compares what is still held after the third with what is
 * held after the last. PlayOne ends rounds in three ways by turns, and Held lists timers, static
 * handlers, loaded objects and clock settings as text. Weak references show whether the finished
 * games themselves can be collected.
 */
using System.Reflection;

namespace Larkmoor.Tests;

public sealed class LeftoverTests : RoundTest
{
    /// <summary>
    /// Open generic types are left out because their static fields cannot be read without type
    /// arguments. Types whose name starts with '&lt;' hold cached lambdas, which fill on first use
    /// and would look like forgotten handlers.
    /// </summary>
    private static readonly FieldInfo[] staticEvents = [.. from assembly in (Assembly[])[typeof(GameEntry).Assembly, typeof(Host).Assembly]
        from type in assembly.GetTypes() where !type.ContainsGenericParameters && !type.Name.StartsWith('<')
        from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
        where typeof(Delegate).IsAssignableFrom(field.FieldType) select field];

    /// <summary>Whatever a round could forget to give back.</summary>
    private static IEnumerable<string> Held()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        foreach (var timer in TimersController.Instance.RuntimeOnlyTimers) yield return $"timer {timer.Name}";
        foreach (var field in staticEvents)
            if (field.GetValue(null) is Delegate handlers) yield return $"{field.DeclaringType!.Name}.{field.Name}: {handlers.GetInvocationList().Length}";
        yield return $"{Count<SceneObject>()} objects, {Count<Texture>()} textures, {Clock.TargetRate} frames a second, time scale {Clock.Scale}";

        static int Count<T>() where T : EngineObject
        {
            var all = new List<T>();
            EngineObject.Loaded(all);
            return all.Count;
        }
    }

    [Fact]
    public void ThirtyRoundsLeaveNothingBehind()
    {
        Furnish("Attic", Scattered(30), Scattered(40));
        Begin(location: """, "hoGroupIndexes": { "0": -1 }""");
        string[] first = [];
        var played = new List<WeakReference>();
        for (var round = 0; round < 30; round++)
        {
            played.Add(PlayOne(round % 3));
            if (Scenes.ActiveName != "Home") GoHome();
            Host.Step(10);
            // After round 2 each ending has been played once, so what loads only once is already
            // counted. Held is lazy; spreading it into an array takes the snapshot now.
            if (round == 2) first = [.. Held()];
        }
        Assert.Equal(first, Held());
        // The last game is left out, since the session may still refer to it until another round
        // begins.
        Assert.DoesNotContain(played.SkipLast(1), static game => game.IsAlive);
    }

    /// <summary>Won, left in the middle of a find, or lost.</summary>
    private WeakReference PlayOne(int how)
    {
        Play();
        var game = new WeakReference(Game);
        if (how == 0) Win();
        else if (how == 1)
        {
            Host.Tap(Game.HOActiveObjects[0].SceneObject);
            Host.Step(40);
        }
        else
        {
            Game.Timer!.Advance(98);
            Host.Step(180);
        }
        return game;
    }
}

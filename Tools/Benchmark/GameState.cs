/*
 * Measures what the game's state costs: a frame with many subscribers and countdowns, saves of
 * growing size, and the loading of design data made up for the purpose. Measure starts the
 * instances, lets DesignData load the town and then goes from the frame to the saves, which keep
 * enlarging the same state. MeasureDesignData is called separately: it writes hives of Model to
 * files, mounts them and loads them in three rounds. It replaces the game state, so nothing that
 * needs the town can follow it.
 */
using System.Diagnostics;
using Engine;
using Newtonsoft.Json;

namespace Benchmark;

/// <summary>The root's frame, the player's save and the design data.</summary>
internal static class GameState
{
    /// <summary>A model that is copied when it is handed out, the kind that costs most.</summary>
    private sealed class Model : DataNode
    {
        [JsonProperty] public string Text = "a text as models have it";
        [JsonProperty] public List<int> Numbers = [1, 2, 3];
        [JsonProperty] public float Chance = 0.25f;
        [JsonProperty] public int Price = 100, Level = 3;
    }

    internal static void Measure(Host host)
    {
        Headless.Enter(host, () => { });
        InstancesManager.CreateInstanceManager();  // from this scene the whole start takes place inside the call
        DesignData.Measure();
        MeasureFrame(host);
        // The smaller save has to come first, as records are only ever added and the state doesn't
        // shrink again.
        MeasureSave(100, 25);
        MeasureSave(1000, 150);
        Table.Write("… the clean-up after a save", Timing.Of(InstancesManager.UnloadResources, 1), 50);
    }

    private static void MeasureFrame(Host host)
    {
        const int Subscribers = 60, Timers = 50, Readings = 1000;
        // Even numbers set DontSave and odd ones don't, so both kinds of countdown are running.
        // Like the subscribers below, they stay active after this method.
        for (var i = 0; i < Timers; i++) new Larkmoor.Frame.Timer($"Benchmark{i}", 3_600_000L) { DontSave = i % 2 == 0 }.Start();
        for (var i = 0; i < Subscribers; i++) InstancesManager.OnUpdate += static () =>
        {
            // 1000 / 60 is 16 in whole numbers, and <= makes it 17 readings for each subscriber,
            // 1,020 in all and so no fewer than the name promises.
            for (var j = 0; j <= Readings / Subscribers; j++) _ = TimeService.CurSystemTime;
        };
        var name = $"{Subscribers} subscribers, {Timers} countdowns, {Readings:n0} clock readings";
        Table.Write($"{name}, a frame", Timing.Of(() => host.Step()), 0.1);
        Table.Write("… managed allocation in 60 frames", Timing.Garbage(() => host.Step(60)), 0, "bytes");
    }

    /// <summary>
    /// Adds records until the serialized state reaches the size, then times writing it. The fixed
    /// seed gives the same values in every run.
    /// </summary>
    private static void MeasureSave(int kilobytes, double target)
    {
        var (state, random) = (CurrentGameState.Instance, new Random(1));
        // The size is checked after each hundred records, so the save can exceed it by up to one
        // such batch. A state that is already large enough gets none.
        for (var i = 0; Serialization.Serialize(state).Length < kilobytes * 1000; i++)
        {
            // The name contains the size, so the second call adds new records instead of meeting
            // the names of the first.
            for (var j = 0; j < 100; j++) state.GenericDataStorage.AddData($"Record {kilobytes} {i} {j}", new GenericData<long>(random.NextInt64()));
            state.Save();
        }
        Table.Write($"a save of {kilobytes:n0} KB", Timing.Of(() => state.SaveToFile(PlayersManager.SavePath), 1), target);
    }

    /// <summary>Comes last: its hives take the place of the town's.</summary>
    internal static void MeasureDesignData(Host host, int hives, int megabytes)
    {
        const int FrameMs = 16;
        // Has to come before the hives are written and loaded, since both need to know the type of
        // the models in them.
        TypeTags.Register<Model>("BenchmarkModel");
        var folder = Path.Combine(App.PersistentFolder, "content");
        for (var i = 0; i < hives; i++)
        {
            var hive = new DataNode($"Hive{i}");
            // Serializing the hive is costly, so its size is only checked at every hundredth
            // model. Each hive gets an equal share: 20 MB in 10 hives are 2,000,000 each, and the
            // last batch may go beyond that.
            for (var j = 0; j % 100 != 0 || Serialization.Serialize(hive).Length < megabytes * 1_000_000 / hives; j++)
                hive.AddNode($"Group{j / 50}", new Model { Name = $"Model{j}" });
            Write(hive.Name, hive);
        }
        Write("Index", Enumerable.Range(0, hives).Select(i => $"Hive{i}").ToList());
        Assets.MountBundles(folder);

        // The total keeps the best of three rounds, the longest frame the worst of all of them.
        var (total, longest) = (double.MaxValue, 0.0);
        for (var round = 0; round < 3; round++)
        {
            // Drops the state of the round before, so that each round loads from the start.
            CurrentGameState.Dispose();
            var (start, done) = (Stopwatch.GetTimestamp(), false);
            new LarkmoorCGS().Init(async: true, loaded => done = loaded);
            // Steps frames until the callback reports true. Each is filled up to 16 ms as in a
            // running game, so a step of 5 ms sleeps 11, and the total contains these pauses while
            // the longest frame doesn't.
            while (!done)
            {
                var frame = Stopwatch.GetTimestamp();
                host.Step();
                var ms = Stopwatch.GetElapsedTime(frame).TotalMilliseconds;
                longest = Math.Max(longest, ms);
                Thread.Sleep(Math.Max(FrameMs - (int)ms, 0));
            }
            total = Math.Min(total, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        Table.Write($"{megabytes} MB of design data in {hives} hives", total, 1500);
        Table.Write("… the longest frame meanwhile", longest, 50);

        // Writes one file into the folder for static data that is mounted afterwards. A failure
        // throws at once, or the rounds would measure incomplete data.
        void Write(string name, object content)
        {
            if (!Serialization.Serialize(content, $"{folder}/{CoreEngineLoadableResources.CGS_StaticDataFolder}/{name}.json", out var error))
                throw new IOException(error);
        }
    }
}

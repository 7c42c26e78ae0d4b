using System.Collections.Concurrent;
using System.Globalization;
using Xunit.Sdk;
using Xunit.v3;

namespace Testing;

/// <summary>Deals the tests out to a process for each core: whichever is free gets the next.</summary>
internal sealed class Workers : XunitTestAssemblyRunner
{
    /// <summary>A worker takes about this many seconds to get going, so less work than that is not worth another.</summary>
    private const double Worthwhile = 2;
    private const double Usual = 0.2;

    /// <summary>How long each test took when it last ran. The long ones go first, so that all workers end together.</summary>
    private readonly ConcurrentDictionary<string, double> seconds = [];
    private readonly string secondsFile = Path.Combine(AppContext.BaseDirectory, "seconds.txt");
    private readonly Lock reporting = new();
    private RunSummary summary;

    protected override async ValueTask<RunSummary> RunTestCollections(XunitTestAssemblyRunnerContext run, Exception? failure)
    {
        if (failure is not null) return await base.RunTestCollections(run, failure);
        foreach (var line in File.Exists(secondsFile) ? File.ReadAllLines(secondsFile) : [])
            if (line.Split(' ') is [var id, var text] && double.TryParse(text, CultureInfo.InvariantCulture, out var took)) seconds[id] = took;

        var waiting = new ConcurrentQueue<IXunitTestCase>(run.TestCases.OrderByDescending(Expected));
        var workers = Math.Clamp((int)(waiting.Sum(Expected) / Worthwhile), 1, Environment.ProcessorCount);
        await Task.WhenAll(Enumerable.Range(0, workers).Select(_ => Task.Factory.StartNew(() => Work(run, waiting), TaskCreationOptions.LongRunning)));

        File.WriteAllLines(secondsFile, seconds.Select(static s => FormattableString.Invariant($"{s.Key} {s.Value:F3}")));
        return summary;
    }

    private double Expected(IXunitTestCase test) => seconds.GetValueOrDefault(test.UniqueID, Usual);

    private void Work(XunitTestAssemblyRunnerContext run, ConcurrentQueue<IXunitTestCase> waiting)
    {
        Worker? worker = null;
        while (!run.CancellationTokenSource.IsCancellationRequested && waiting.TryDequeue(out var test))
        {
            try
            {
                var (messages, end) = (worker ??= new Worker()).Run(test);
                seconds[test.UniqueID] = (double)end.ExecutionTime;
                // In one piece: reports expect a class to end before it starts again.
                lock (reporting)
                {
                    foreach (var message in messages)
                        if (!run.MessageBus.QueueMessage(message)) run.CancellationTokenSource.Cancel();
                    summary.Aggregate(new() { Total = end.TestsTotal, Failed = end.TestsFailed, Skipped = end.TestsSkipped, NotRun = end.TestsNotRun });
                }
            }
            catch (IOException e)
            {
                worker?.Dispose();
                worker = null;
                lock (reporting)
                    summary.Aggregate(XunitRunnerHelper.FailTestCases(run.MessageBus, run.CancellationTokenSource, [test], e,
                        sendTestCollectionMessages: true, sendTestClassMessages: true, sendTestMethodMessages: true));
            }
        }
        worker?.Dispose();
    }
}

using System.Diagnostics;
using System.IO.Pipes;
using Xunit.Runner.Common;
using Xunit.Sdk;
using Xunit.v3;

namespace Testing;

/// <summary>Another process of this program. A test goes there as a line in a pipe; what xUnit says about it comes back, a message a line.</summary>
[Engine.KeepStatics]
internal sealed class Worker : IDisposable
{
    internal const string Option = "--worker";

    /// <summary>For a process that lives for seconds, beside as many others as there are cores. Numbers are hexadecimal.</summary>
    private static readonly (string, string)[] runtime =
    [
        ("EnableWriteXorExecute", "0"),  // changing the protection of pages for every method is slow
        ("TC_CallCountThreshold", "400"),  // only what runs very often is worth compiling again
        ("GCgen0size", "4000000"),  // most games come and go without a collection
        ("GCRetainVM", "1"),
        ("ThreadPool_UnfairSemaphoreSpinLimit", "0"),  // no core is idle
    ];

    private readonly NamedPipeServerStream pipe;
    private readonly StreamReader answers;
    private readonly Process process;

    internal Worker()
    {
        var name = Path.GetRandomFileName();
        pipe = new NamedPipeServerStream(name, PipeDirection.InOut, 1, PipeTransmissionMode.Byte, PipeOptions.CurrentUserOnly);
        answers = new StreamReader(pipe);
        var start = new ProcessStartInfo(Path.ChangeExtension(typeof(Worker).Assembly.Location, OperatingSystem.IsWindows() ? ".exe" : null), [Option, name]);
        foreach (var (setting, value) in runtime) start.Environment.TryAdd("DOTNET_" + setting, value);
        process = Process.Start(start)!;
        Task.WaitAny(pipe.WaitForConnectionAsync(), process.WaitForExitAsync());
    }

    /// <exception cref="IOException">The process has ended.</exception>
    internal (List<IMessageSinkMessage> Messages, ITestAssemblyFinished End) Run(IXunitTestCase test)
    {
        if (!pipe.IsConnected) throw new IOException("The process for this test did not start.");
        pipe.Write(System.Text.Encoding.UTF8.GetBytes(SerializationHelper.Instance.Serialize(test) + "\n"));
        var messages = new List<IMessageSinkMessage>();
        while (answers.ReadLine() is { } line && MessageSinkMessageDeserializer.Deserialize(line, null) is { } message)
        {
            if (message is ITestAssemblyFinished end) return (messages, end);
            if (message is not ITestAssemblyStarting) messages.Add(message);
        }
        throw new IOException("The process ended in the middle of this test.");
    }

    public void Dispose()
    {
        pipe.Dispose();
        process.WaitForExit();
        process.Dispose();
    }

    /// <summary>The other end: runs what comes until the pipe is closed.</summary>
    internal static async Task<int> Serve(string name)
    {
        using var pipe = new NamedPipeClientStream(".", name, PipeDirection.InOut, PipeOptions.CurrentUserOnly);
        pipe.Connect();
        var (tests, answers) = (new StreamReader(pipe), new Answers(new StreamWriter(pipe)));
        var assembly = new XunitTestAssembly(typeof(Worker).Assembly, configFilePath: null);
        var options = TestFrameworkOptions.ForExecution(new TestAssemblyConfiguration { SynchronousMessageReporting = true });
        TestContext.SetForInitialization(null, diagnosticMessages: false, internalDiagnosticMessages: false);
        while (tests.ReadLine() is { } line)
            await XunitTestAssemblyRunner.Instance.Run(assembly, [SerializationHelper.Instance.Deserialize<IXunitTestCase>(line)!], answers, options, CancellationToken.None);
        return 0;
    }

    private sealed class Answers(StreamWriter pipe) : IMessageSink
    {
        public bool OnMessage(IMessageSinkMessage message)
        {
            lock (pipe)
            {
                pipe.WriteLine(message.ToJson());
                if (message is ITestAssemblyFinished) pipe.Flush();
            }
            return true;
        }
    }
}

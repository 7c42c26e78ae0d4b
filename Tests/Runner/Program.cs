using System.Reflection;
using Xunit.MicrosoftTestingPlatform;
using Xunit.Runner.InProc.SystemConsole;
using Xunit.v3;

[assembly: TestFramework(typeof(Testing.Program.Framework))]
// One game at a time in a process.
[assembly: Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Testing;

/// <summary>What every test program starts with: as xUnit's own, but it lets <see cref="Workers"/> run the tests, or is one of them.</summary>
internal static class Program
{
    private static Task<int> Main(string[] args) =>
        args is [Worker.Option, var pipe] ? Worker.Serve(pipe)
        : args.Any(static a => a is "-automated" or "@@") ? ConsoleRunner.Run(args)  // as development environments ask
        : TestPlatformTestFramework.RunAsync(args, static (_, _) => { });

    internal sealed class Framework : XunitTestFramework
    {
        protected override ITestFrameworkExecutor CreateExecutor(Assembly assembly) =>
            System.Diagnostics.Debugger.IsAttached ? base.CreateExecutor(assembly) : new Executor(new XunitTestAssembly(assembly, configFilePath: null));
    }

    private sealed class Executor(IXunitTestAssembly assembly) : XunitTestFrameworkExecutor(assembly)
    {
        public override async ValueTask RunTestCases(IReadOnlyCollection<IXunitTestCase> tests, Xunit.Sdk.IMessageSink sink, Xunit.Sdk.ITestFrameworkExecutionOptions options, CancellationToken cancel) =>
            await new Workers().Run(TestAssembly, tests, sink, options, cancel);
    }
}

/*
 * Tests web requests in two ways. ServedHostTests answers them inside the process through
 * WebRequest.Serve, and Listen notes each completion as a line in heard. DownloadTests fetches a
 * file from a local HttpListener: Begin brings the download to its half, then the test lets the
 * rest come, breaks the connection or aborts. In both, Host.Step drives the requests, so a test
 * has to step before it can see a completion.
 */
using System.Net;
using System.Net.Sockets;

namespace Engine.Tests.Web;

public sealed class ServedHostTests : EngineTest
{
    private static readonly List<string> heard = [];

    private static WebRequest Listen(WebRequest request)
    {
        request.Completed += r => heard.Add($"{r.Status} {r.Error} {r.Text}");
        return request;
    }

    /// <summary>
    /// Double slashes in the path fall together, and %20 arrives as a space. A body given as one
    /// string comes whole under the null key, its + and &amp; untouched, while pairs come under
    /// their names, so the server looks at Form[null] first. The host is found whatever the case of
    /// its letters.
    /// </summary>
    [Fact]
    public void AnswersComeInTheNextFrameInTheOrderOfTheQuestions()
    {
        WebRequest.Serve("game.example", call => new WebAnswer($"{call.Method} {call.Path} {call.Query["code"]}{call.Form[null] ?? call.Form["name"]}"));
        Listen(WebRequest.Get("https://game.example/1.0//files//list?code=k%201"));
        Listen(WebRequest.PostForm("https://game.example/a", """{"text": "1 + 1 & ü"}"""));
        Listen(WebRequest.PostForm("https://GAME.example/a", ("x", "1"), ("name", "a b")));
        // No answer may come inside the call that asks.
        Assert.Empty(heard);
        Host.Step();
        Assert.Equal(["200 None GET /1.0/files/list k 1", """200 None POST /a {"text": "1 + 1 & ü"}""", "200 None POST /a a b"], heard);
    }

    /// <summary>
    /// The number of frames says how long the request must stay open: 30 * 60 is 30 seconds at 60
    /// frames a second. A server function that throws counts as status 500; one that returns null
    /// gives no answer, so the request ends by running out of time.
    /// </summary>
    [Theory]
    [InlineData("missing", 1, WebError.Status, 404)]
    [InlineData("broken", 1, WebError.Status, 500)]
    [InlineData("silent", 30 * 60, WebError.Connection, 0)]
    public void FailuresAreToldWithoutTheQuery(string path, int frames, WebError error, int status)
    {
        WebRequest.Serve("game.example", call => call.Path switch
        {
            "/missing" => new WebAnswer("nothing here", 404),
            "/broken" => throw new InvalidOperationException("server fault"),
            _ => null,
        });
        var request = Listen(WebRequest.Get($"https://game.example/{path}?code=secret"));
        // One frame short of the limit the request is still open, and two more take it past.
        Host.Step(frames - 1);
        Assert.False(request.Done);
        Host.Step(2);
        Assert.Equal((error, status), (request.Error, request.Status));
        Assert.NotEmpty(request.ErrorText);
        Assert.DoesNotContain("secret", request.ErrorText + string.Concat(Host.Log));
        Assert.Single(heard);
        TakeErrors();
    }

    /// <summary>
    /// FailNext is used up by one request, so the second one for /2 gets its answer. A delay of 1
    /// second is 60 frames: after 59 nothing has come, after 61 the answer is there. The failed
    /// lines end in a space because they have no text.
    /// </summary>
    [Fact]
    public void FaultSwitchesReachTheWeb()
    {
        WebRequest.Serve("game.example", _ => new WebAnswer("fine"));
        Host.Faults.Offline = true;
        Assert.Equal(Reachability.NotReachable, Device.Reachability);
        Listen(WebRequest.Get("https://game.example/1"));
        Host.Step();
        Host.Faults.Offline = false;
        Host.Faults.FailNext("/2");
        Listen(WebRequest.Get("https://game.example/2"));
        Host.Step();
        Assert.Equal(["0 Connection ", "0 Connection "], heard);

        Host.Faults.DelaySeconds = 1;
        Listen(WebRequest.Get("https://game.example/2"));
        Host.Step(59);
        Assert.Equal(2, heard.Count);
        Host.Step(2);
        Assert.Equal("200 None fine", heard[^1]);
    }

    /// <summary>
    /// A bad address does not throw out of Get but ends as a Connection error a frame later.
    /// </summary>
    [Theory]
    [InlineData("file:///etc/passwd")]
    [InlineData("no address")]
    public void OnlyWebAddressesAreAsked(string url)
    {
        var request = WebRequest.Get(url);
        Host.Step();
        Assert.Equal(WebError.Connection, request.Error);
    }
}

/// <summary>Downloads over a real connection, from a server that sends one half of the file and waits before the other.</summary>
public sealed class DownloadTests : EngineTest
{
    private const int Half = 100_000;
    private readonly HttpListener server = new();
    /// <summary>
    /// True lets the server send the second half, false makes it break off.
    /// </summary>
    private readonly TaskCompletionSource<bool> goOn = new();
    private WebRequest request = null!;
    private int completed;

    private static string Target => Path.Combine(App.PersistentFolder, "Bundles", "a.bundle");

    /// <summary>Asks for the file and waits for its first half.</summary>
    private void Begin()
    {
        string url;
        // Port 0 makes the system pick a free port, which has to be let go before the server can
        // take it.
        using (var free = new TcpListener(IPAddress.Loopback, 0))
        {
            free.Start();
            url = $"http://127.0.0.1:{((IPEndPoint)free.LocalEndpoint).Port}/";
        }
        server.Prefixes.Add(url);
        server.Start();
        // Runs beside the test, whose own thread goes on to step the frames.
        Task.Run(Answer);
        request = WebRequest.ToFile(url + "a.bundle?key=secret", Target);
        request.Completed += _ => completed++;
        // Cannot overshoot, since the server holds back the second half until goOn is set.
        Until(() => request.BytesSoFar == Half);
        Assert.Equal(0.5f, request.Progress);
        Assert.True(File.Exists(Target + ".part"));
        Assert.Equal("", request.ErrorText);
        Assert.False(request.Done);
        Assert.False(File.Exists(Target));
    }

    /// <summary>
    /// Nobody awaits this task, so a write that fails because the client has gone does not fail the
    /// test.
    /// </summary>
    private async Task Answer()
    {
        var answer = (await server.GetContextAsync()).Response;
        // Promises both halves, which gives Progress its 0.5 and makes a connection that ends
        // after one half a failure.
        answer.ContentLength64 = Half * 2;
        await answer.OutputStream.WriteAsync(new byte[Half]);
        if (await goOn.Task) await answer.OutputStream.WriteAsync(new byte[Half]);
        answer.Abort();
    }

    /// <summary>
    /// Steps a frame before each check, for up to 20 seconds of real time; running out fails the
    /// test.
    /// </summary>
    private void Until(Func<bool> done) => Assert.True(SpinWait.SpinUntil(() =>
    {
        Host.Step();
        return done();
    }, 20_000));

    private void AssertNothingLeft()
    {
        // Covers the target and its .part file alike. GetFiles throws if the folder is missing, so
        // this belongs after Begin.
        Assert.Empty(Directory.GetFiles(Path.GetDirectoryName(Target)!));
        Assert.DoesNotContain("secret", request.ErrorText);
    }

    [Fact]
    public void ACompleteFileAppearsAtOnce()
    {
        Begin();
        goOn.SetResult(true);
        Until(() => request.Done);
        Assert.Equal((WebError.None, 200, 1), (request.Error, request.Status, completed));
        Assert.Equal(Half * 2, new FileInfo(Target).Length);
        Assert.False(File.Exists(Target + ".part"));
    }

    /// <summary>
    /// Abort ends the request inside the call, and Completed stays silent even when the server goes
    /// on and ten more frames pass.
    /// </summary>
    [Fact]
    public void AnAbortedDownloadLeavesNothingAndCompletesNothing()
    {
        Begin();
        request.Abort();
        Assert.True(request.Done);
        AssertNothingLeft();
        goOn.SetResult(true);
        Host.Step(10);
        Assert.Equal(0, completed);
    }

    [Fact]
    public void ALostConnectionLeavesNothing()
    {
        Begin();
        goOn.SetResult(false);
        Until(() => request.Done);
        Assert.Equal((WebError.Connection, 1), (request.Error, completed));
        AssertNothingLeft();
    }

    /// <summary>
    /// The disk fills up between the halves, so it is the writing that fails: Processing, not
    /// Connection.
    /// </summary>
    [Fact]
    public void AFullDiskIsNoFaultOfTheConnection()
    {
        Begin();
        Host.Faults.DiskFull = true;
        goOn.SetResult(true);
        Until(() => request.Done);
        Assert.Equal((WebError.Processing, 1), (request.Error, completed));
        AssertNothingLeft();
    }

    public override void Dispose()
    {
        // Releases a server still waiting in Answer. A test may have set the result already, and
        // SetResult would then throw.
        goOn.TrySetResult(false);
        server.Close();
        base.Dispose();
    }
}

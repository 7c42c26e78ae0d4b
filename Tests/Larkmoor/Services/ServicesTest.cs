using System.Net;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>A test that talks to the online services, from a game that has not started.</summary>
public abstract class ServicesTest : GameTest
{
    protected ServicesTest() : base(start: false)
    {
        InstancesManager.CreateInstanceManager();
        TimeService.Init(false, Assert.True);
        Host.Step();
    }

    /// <summary>Calls the back end and waits for the answer; an error fails the test.</summary>
    protected TAnswer Ask<TAnswer>(Call<TAnswer> call) where TAnswer : class
    {
        var (answer, error) = Try(call);
        Assert.True(answer is not null, $"{call}: {error}");
        return answer;
    }

    protected BackEndCode Refusal<TAnswer>(Call<TAnswer> call) where TAnswer : class => Try(call).Error?.Code ?? BackEndCode.None;

    /// <summary>Becomes the player of a device, a new one for a new name.</summary>
    protected string Become(string device) => Ask(new LoginWithDevice($"{device}-{GetHashCode()}-device", "", "")).PlayerId;

    /// <summary>What anybody with a browser could try.</summary>
    protected static (HttpStatusCode Status, string Text) Browse(HttpMethod method, string address, HttpContent? content = null)
    {
        using var client = new HttpClient();
        using var answer = client.Send(new HttpRequestMessage(method, address) { Content = content });
        return (answer.StatusCode, new StreamReader(answer.Content.ReadAsStream()).ReadToEnd());
    }

    /// <summary>The host may stop listening before all of it has come, and then its answer can get lost.</summary>
    protected static void AssertTooLong(Func<HttpStatusCode> send)
    {
        try
        {
            Assert.Equal(HttpStatusCode.RequestEntityTooLarge, send());
        }
        catch (HttpRequestException) { }
    }

    private (TAnswer? Answer, BackEndError? Error) Try<TAnswer>(Call<TAnswer> call) where TAnswer : class
    {
        (TAnswer? Answer, BackEndError? Error) result = default;
        ServiceClient.Ask(call, answer => result.Answer = answer, error => result.Error = error);
        Assert.True(result is (null, null), "An answer came inside the call.");
        Assert.True(Host.StepUntil(() => result is not (null, null), 60 * 60));
        return result;
    }
}

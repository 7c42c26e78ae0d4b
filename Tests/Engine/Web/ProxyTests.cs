/*
 * Checks which addresses ProxyBeyondHome leaves to the proxy it wraps and which it lets go
 * directly. No request is sent; the tests put the question to IsBypassed and GetProxy.
 */
using System.Net;
using System.Net.NetworkInformation;

namespace Engine.Tests.Web;

public sealed class ProxyTests
{
    [Theory]
    [InlineData("http://127.0.0.1:5080", false)]
    [InlineData("http://localhost:5080", false)]
    [InlineData("ws://192.168.178.20:5080", false)]
    [InlineData("http://10.1.2.3", false)]
    [InlineData("http://172.31.0.1", false)]
    [InlineData("http://[fd12:3456::1]:5080", false)]
    [InlineData("http://[fe80::1]:5080", false)]
    [InlineData("http://kitchen:5080", false)]
    [InlineData("http://kitchen.local:5080", false)]
    [InlineData("http://172.32.0.1", true)]
    [InlineData("http://[2001:db8::1]", true)]
    [InlineData("https://services.example.org", true)]
    [InlineData("https://spared.example.org", false)]
    public void OnlyTheWorldOutsideIsAskedThroughTheProxy(string address, bool asked)
    {
        var proxy = new ProxyBeyondHome(new WebProxy("http://proxy.example:3128") { BypassList = ["spared"] });
        var uri = new Uri(address);
        // Both answers must agree. A bypassed address gives null here, where WebProxy itself would
        // hand back the address.
        Assert.Equal((!asked, asked ? "proxy.example" : null), (proxy.IsBypassed(uri), proxy.GetProxy(uri)?.Host));
    }

    /// <summary>
    /// Asks for the addresses of the machine that runs the test, public ones included.
    /// </summary>
    [Fact]
    public void ThisComputerIsNoneOfIt()
    {
        var proxy = new ProxyBeyondHome(new WebProxy("http://proxy.example:3128"));
        foreach (var own in NetworkInterface.GetAllNetworkInterfaces().SelectMany(static card => card.GetIPProperties().UnicastAddresses))
            Assert.True(proxy.IsBypassed(new UriBuilder("http", own.Address.ToString(), 5080).Uri), own.Address.ToString());
    }
}

namespace Larkmoor.Tests;

public sealed class StartTests : GameTest
{
    [Fact]
    public void TheGameBeginsWithItsRoot()
    {
        Host.Step();
        Assert.NotNull(Scenes.Find("InstancesManager")?.Get<InstancesManager>());
    }
}

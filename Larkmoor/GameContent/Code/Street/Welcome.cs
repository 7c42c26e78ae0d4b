using Larkmoor.Samples;

namespace Larkmoor.Street;

/// <summary>The button over the street.</summary>
public sealed class Welcome : SceneComponent
{
    public void OnOpenClick() => SampleStarter.Show("Interface");
}

using Engine;

namespace Benchmark;

/// <summary>A widget that counts how often it is built anew: never, while only others change.</summary>
internal sealed class Neighbour : UIWidget
{
    internal static int Fills { get; private set; }

    internal static void Beside(UIWidget other) => new SceneObject("Neighbour", other.SceneObject).Add<Neighbour>();

    protected override Material? ChooseMaterial() => Assets.Load<SpriteCollection>("Atlases/interface")![0].Material;
    protected override void Fill(Geometry g) => Fills++;
}

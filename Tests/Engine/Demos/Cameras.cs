using System.Numerics;

namespace Engine.Demos;

/// <summary>
/// Two half-screen views of one scene, the right one without the layer of the discs and through a full-screen pass, and a view from further away
/// that is drawn into a texture and shown as a picture in the scene.
/// </summary>
public sealed class Cameras : Demo
{
    private const int Discs = 5, Pictures = 6;

    public override void Build()
    {
        var left = AddCamera("left", new Rect(0, 0, 0.5f, 1), -1, new Color(0.36f, 0.8f, 0.83f));
        var right = AddCamera("right", new Rect(0.5f, 0, 0.5f, 1), ~(1 << Discs), new Color(0.46f, 0.7f, 0.34f));
        right.SceneObject.Add<Faded>();
        right.Depth = left.Depth + 1;

        for (var i = 0; i < 9; i++)
        {
            var share = i / 8f;
            Add($"house {i}", new Vector3(-240 + 60 * i, -60 + 12 * (i % 3), i % 3), new Vector2(50, 80), new Color(0.9f, 0.3f + share * 0.5f, 0.3f));
            Add($"disc {i}", new Vector3(-240 + 60 * i, 130, 0), new Vector2(20), new Color(1, 0.78f, 0.24f, 0.8f)).Layer = Discs;
        }

        var small = AddCamera("small", Rect.Unit, ~(1 << Pictures), new Color(0.2f, 0.1f, 0.3f));
        small.Depth = -1;
        small.OrthographicSize = 768;
        small.Target = new RenderTarget(256, 192);
        var screen = Add("screen", new Vector3(0, -250, -1), new Vector2(128, 96), Color.White);
        screen.Layer = Pictures;
        screen.Get<Block>()!.SharedMaterials = [new Material(small.Target.AsTexture)];
    }

    private static Camera AddCamera(string name, Rect viewport, int layers, Color background)
    {
        var camera = new SceneObject(name).Add<Camera>();
        camera.Viewport = viewport;
        camera.CullingMask = layers;
        camera.Background = background;
        return camera;
    }

    private static SceneObject Add(string name, Vector3 place, Vector2 half, Color color)
    {
        var item = new SceneObject(name);
        item.Transform.LocalPosition = place;
        item.Add<Block>().Set(half, color);
        return item;
    }

    private sealed class Faded : SceneComponent
    {
        private readonly Material grey = new(Shader.Find("Grey")!);

        protected override void ProcessPicture(RenderTarget from, RenderTarget to) => Rendering.Copy(from.AsTexture, to, grey);
    }
}

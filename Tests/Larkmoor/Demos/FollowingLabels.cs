using System.Numerics;
using Engine;
using Engine.Demos;

namespace Larkmoor.Demos;

/// <summary>People walk in a circle with their names over them: near names cover far ones, and the farthest fade.</summary>
public sealed class FollowingLabels : Demo
{
    private const int People = 7;
    private static readonly string[] names = ["Ada", "Barnaby", "Felix", "Nell", "Osric", "Tilda", "Wren"];

    public override void Build()
    {
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        (camera.Orthographic, camera.Near, camera.Far, camera.Background) = (false, 10, 6000, new Color(0.42f, 0.6f, 0.75f));
        camera.Transform.Position = new Vector3(0, 250, -1600);
        var (root, data) = (SceneObject.Copy(Assets.Load<SceneObject>("GUI/UI Root")!), Assets.Load<SkeletonDataAsset>("Skeletons/townsperson")!);
        for (var i = 0; i < People; i++)
        {
            var person = new SceneObject(names[i]);
            var figure = person.Add<SkeletonFigure>();
            (figure.Data, figure.Skin, figure.Animation) = (data, "florist", "walk");
            person.Add<Circling>().Angle = i * MathF.Tau / People;

            var label = new SceneObject($"{names[i]}'s name", root) { Layer = root.Layer, Active = false };
            var plate = label.Add<UISprite>();
            (plate.Atlas, plate.SpriteName, plate.Kind, plate.Width, plate.Height) = (Assets.Load<SpriteCollection>("Atlases/interface"), "pad", SpriteKind.Sliced, 130, 40);
            var text = new SceneObject("text", label) { Layer = root.Layer }.Add<UILabel>();
            (text.Font, text.FontSize, text.Width, text.Height, text.Text, text.Depth) = (Assets.Load<Font>("Fonts/Nunito Black"), 20, 120, 30, names[i], 100);
            var follow = label.Add<UIFollowObject>();
            (follow.mainCamera, follow.attach, follow.offset) = (camera, person, new Vector3(0, 560, 0));
            (follow.checkDistance, follow.fadeDistance, follow.hideDistance) = (true, 1700, 2500);
            label.Active = true;
        }
    }

    private sealed class Circling : SceneComponent
    {
        private const float Radius = 900;

        public float Angle;

        protected override void EachFrame()
        {
            Angle += Clock.Delta * 0.3f;
            Transform.LocalPosition = new Vector3(MathF.Cos(Angle) * Radius, -350, MathF.Sin(Angle) * Radius);
        }
    }
}

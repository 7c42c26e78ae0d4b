/*
 * Builds a ring of seven walking figures and gives each a name label under a copied interface
 * root. Build sets this up once; from then on Circling moves each figure every frame. Figure and
 * label have different parents, so UIFollowObject, which is given both the camera and the figure,
 * is what ties a name to its person.
 */
using System.Numerics;
using Engine;
using Engine.Demos;

namespace Larkmoor.Demos;

/// <summary>People walk in a circle with their names over them: near names cover far ones, and the farthest fade.</summary>
public sealed class FollowingLabels : Demo
{
    /// <summary>
    /// Must not exceed the length of names, which is indexed with it.
    /// </summary>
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
            person.Transform.LocalScale = new Vector3(2, 2, 1);
            // Spaces the people evenly, about 0.9 radians apart. Circling derives the position
            // from the angle, so none is set here.
            person.Add<Circling>().Angle = i * MathF.Tau / People;

            var label = new SceneObject($"{names[i]}'s name", root) { Layer = root.Layer, Active = false };
            var text = label.Add<UILabel>();
            (text.Font, text.FontSize, text.Width, text.Height, text.Text) = (Assets.Load<Font>("Fonts/Nunito Black"), 34, 200, 50, names[i]);
            (text.Effect, text.OutlineColor, text.OutlineWidth) = (TextEffect.Outline, Color.FromRgba32(0xFF36152A), 3);
            // Depth from the camera at z -1600 runs from 700 (z -900) to 2500 (z 900), so fading
            // from 1700 to 2500 falls on the far part of the circle.
            var follow = label.Add<UIFollowObject>();
            (follow.mainCamera, follow.attach, follow.offset) = (camera, person, new Vector3(0, 360, 0));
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
            // 0.3 radians a second make a round in about 21 seconds.
            Angle += Clock.Delta * 0.3f;
            Transform.LocalPosition = new Vector3(MathF.Cos(Angle) * Radius, -150, MathF.Sin(Angle) * Radius);
        }
    }
}

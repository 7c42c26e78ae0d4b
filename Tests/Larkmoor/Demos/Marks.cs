/*
 * Sets out four sprites in a row with a number under each, then moves a single outline along the
 * sprites for as long as the demonstration runs. Build does all the setup and schedules MarkNext,
 * which outlines one thing and schedules itself again. The field chosen carries the place in the
 * row from one call to the next.
 */
using System.Numerics;
using Engine;
using Engine.Demos;

namespace Larkmoor.Demos;

/// <summary>The outline goes from thing to thing, and numbers have shadows and outlines.</summary>
public sealed class Marks : Demo
{
    private readonly SpriteCollection icons = Assets.Load<SpriteCollection>("Atlases/icons")!;
    private int chosen;

    public override void Build()
    {
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Background = new Color(0.3f, 0.5f, 0.55f);
        var outline = new SceneObject("outline").Add<SelectionOutlineRenderer>();
        outline.mainCamera = camera;
        string[] names = ["backpack", "trophy", "map", "letter"];
        var things = new SceneObject[names.Length];
        for (var i = 0; i < names.Length; i++)
        {
            var thing = (things[i] = new SceneObject(names[i])).Add<SceneSprite>();
            thing.Show(icons, names[i]);
            (thing.Scale, thing.Transform.LocalPosition) = (new Vector3(1.6f), new Vector3(i * 230 - 345, 60, 0));
            var number = new SceneObject("number").Add<SceneText>();
            (number.Font, number.FontSize, number.Text) = (Assets.Load<Font>("Fonts/Alegreya")!, 44, $"{i + 7}");
            number.Transform.LocalPosition = new Vector3(i * 230 - 345, -160, 0);
            // Inactive while the marks are added and given their values, so that the text comes up
            // with all of them set.
            number.SceneObject.Active = false;
            var marks = number.SceneObject.Add<TextMeshExt>();
            (marks.shadowColor, marks.outlineColor, marks.outlineSize, marks.outlineQuality) = (Color.Black.A(0.4f), new Color(0.41f, 0.19f, 0.59f), 3, 12);
            number.SceneObject.Active = true;
        }
        Tweens.AfterFrames(outline.SceneObject, 2, MarkNext);  // what was made just now is not drawn yet

        void MarkNext()
        {
            // The counter only grows and the remainder wraps it: 0, 1, 2, 3, then 4 % 4 = 0 is the
            // backpack again.
            outline.SetFocusObject(things[chosen++ % things.Length]);
            Tweens.AfterSeconds(outline.SceneObject, 3, MarkNext);
        }
    }
}

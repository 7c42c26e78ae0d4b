/*
 * Plays the same star animation on three StarsWidget rows at once: two from a loaded page and one
 * built by hand in the scene. Build collects the rows and gives them to Filling, which drives them
 * all from one routine so that they stay in step. The routine begins when the component starts and
 * again on each click of the button, both by way of Begin.
 */
using System.Numerics;
using Engine;
using Engine.Demos;

namespace Larkmoor.Demos;

/// <summary>
/// Stars that fill and jump when one is earned: a row with its glows, two groups of which one shows, and a row in the scene behind. Hold the question
/// mark for a tip, or the button for its light; a click on it begins anew.
/// </summary>
public sealed class Ratings : Demo
{
    public override void Build()
    {
        var scene = new SceneObject("Scene");
        var camera = new SceneObject("Camera", scene) { Tag = "MainCamera" }.Add<Camera>();
        (camera.Background, camera.Transform.LocalPosition) = (new Color(0.36f, 0.2f, 0.42f), new Vector3(0, 0, -100));
        var row = SceneRow(scene);

        // The samples must be mounted before the page is loaded by its path below.
        SampleTemplates.Mount();
        var root = SceneObject.Copy(Assets.Load<SceneObject>("GUI/UI Root")!);
        var page = SceneObject.Copy(Assets.Load<SceneObject>("GUI/Samples/Ratings")!, root);
        var filling = page.Add<Filling>();
        filling.Rows = [page.Child("row")!.Get<StarsWidget>()!, page.Child("groups")!.Get<StarsWidget>()!, row];
        page.Child("more")!.Get<Button>()!.Clicks.Add(filling.Begin);
    }

    private static StarsWidget SceneRow(SceneObject scene)
    {
        var atlas = Assets.Load<SpriteCollection>("Atlases/interface")!;
        // Stays inactive until Stars is full, so that the widget does not become active with a
        // partial list.
        var row = new SceneObject("Row", scene) { Active = false };
        row.Transform.LocalPosition = new Vector3(0, -330, 0);
        var widget = row.Add<StarsWidget>();
        for (var i = 0; i < 5; i++)
        {
            var place = new SceneObject("Place", row);
            // Five places 104 apart, centred on the row: x runs from -208 to 208.
            place.Transform.LocalPosition = new Vector3(i * 104 - 208, 0, 0);
            place.Add<SceneSprite>().Show(atlas, "star-empty");
            var star = new SceneObject("Star", place);
            // Nearer to the camera at z -100, so the star lies over its empty place.
            star.Transform.LocalPosition = new Vector3(0, 0, -1);
            star.Add<ClippedSprite>().Show(atlas, "star");
            widget.Stars.Add(star);
        }
        row.Active = true;
        return widget;
    }

    private sealed class Filling : SceneComponent
    {
        /// <summary>
        /// Matches the five places that SceneRow makes.
        /// </summary>
        private const int Most = 5;

        internal StarsWidget[] Rows = [];

        internal void Begin()
        {
            // Without this, a click during a run would leave two routines setting the same stars.
            StopRoutines();
            foreach (var row in Rows) row.ShowStars(0);
            StartRoutine(Steps());
        }

        protected override void WhenStarted() => Begin();

        private IEnumerator<Wait> Steps()
        {
            for (var star = 1; star <= Most; star++)
            {
                foreach (var row in Rows) row.ShowStars(star, 0);
                // Fills the star over about a second. The value grows only after a frame has
                // passed, so the first frame shows 0.
                for (var filled = 0f; filled < 1; filled += Clock.Delta)
                {
                    Show(star, filled);
                    yield return Wait.NextFrame;
                }
                foreach (var row in Rows)
                {
                    // The loop ends without showing a full 1, so the star is completed here before
                    // it jumps.
                    row.ShowStars(star);
                    row.AnimateComplete(star, null);
                }
                yield return Wait.Seconds(0.5f);
            }
        }

        private void Show(int star, float filled)
        {
            foreach (var row in Rows) row.SetStarValue(star, filled, true);
        }
    }
}

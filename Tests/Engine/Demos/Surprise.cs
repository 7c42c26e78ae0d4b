/*
 * Plays an endless little scene in which a skeleton figure walks to a chest, opens it, changes
 * clothes and walks off. Build sets up the page, the card and a stage, and gives the figure and a
 * render queue to a Play component on the chest. Play's routine drives the figure, the figure's
 * "lift" event opens the chest, and the chest's clip calls Opened for sparks.
 */
using System.Numerics;

namespace Engine.Demos;

/// <summary>
/// A townsperson comes along, opens a chest, and leaves in other clothes. Everything happens between two panels: on the page, under the card.
/// </summary>
public sealed class Surprise : Demo
{
    public override void Build()
    {
        var page = new Page("A surprise", 860, 560);
        var card = new SceneObject("Card", page.Root).Add<UIPanel>();
        card.Depth = 1;
        Page.Sprite(card.SceneObject, "box", 265, 95, 190, 52);
        Page.Text(card.SceneObject, "Sparks fly behind me", 265, 95, 160).Depth = 1;

        var stage = new SceneObject("Stage", page.Root);
        (stage.Transform.LocalPosition, stage.Transform.LocalScale) = (new Vector3(0, -195, 0), new Vector3(2.1f));
        var chest = SceneObject.Copy(Assets.Load<SceneObject>("Samples/Chest")!, stage);
        chest.Transform.LocalPosition = new Vector3(70, 0, 0);
        var figure = new SceneObject("Townsperson", stage).Add<SkeletonFigure>();
        figure.Data = Assets.Load<SkeletonDataAsset>("Skeletons/townsperson");
        // Figure and Queue must be set before WhenStarted, which uses both. The queue is counted
        // from the page panel's own, so it follows if that changes.
        var play = chest.Add<Play>();
        (play.Figure, play.Queue) = (figure, page.Root.Get<UIPanel>()!.StartingQueue + 5);
    }

    private sealed class Play : SceneComponent
    {
        /// <summary>
        /// About 95.8 units a second: the 129 units from -165 to -36 take 1.35 seconds, the 201
        /// units on to 165 take 2.1.
        /// </summary>
        private const float Speed = 92 / 0.96f, Edge = 165, Reach = -36;

        public SkeletonFigure Figure = null!;
        public int Queue;

        /// <summary>The chest's clip calls it.</summary>
        public void Opened() => Throw(new Vector3(0, 75, -2));

        protected override void WhenStarted()
        {
            PutBetween(Transform.Parent!.SceneObject);
            // The animation's own event opens the lid, so the two stay together if the animation's
            // timing changes.
            Figure.State.EventRaised += (_, name) =>
            {
                if (name == "lift") this.Get<ClipPlayer>()!.SetFlag("Open", true);
            };
            StartRoutine(Steps());
        }

        private IEnumerator<Wait> Steps()
        {
            for (var visit = 0; ; visit++)
            {
                // Visit 0 comes as lamplighter and leaves as florist, visit 1 the other way round,
                // so the figure returns in the clothes it left in.
                var clothes = (string[])["lamplighter", "florist"];
                Figure.Skeleton.SetSkin(clothes[visit % 2]);
                // WalkTo starts the walk and returns at once; the wait lasts as long as the walk.
                yield return Wait.Seconds(WalkTo(-Edge, Reach));
                Figure.State.SetAnimation(0, "open", loop: false);
                Figure.State.AddAnimation(0, "idle", loop: true);
                yield return Wait.Seconds(2.2f);
                // Sparks hang below the chest, so the figure's place is made relative to it: -36 -
                // 70 gives x = -106.
                Throw(Figure.Transform.LocalPosition - Transform.LocalPosition + new Vector3(0, 60, -2));
                Figure.Skeleton.SetSkin(clothes[(visit + 1) % 2]);
                Figure.State.SetAnimation(0, "wave", loop: false);
                yield return Wait.Seconds(2);
                this.Get<ClipPlayer>()!.SetFlag("Open", false);
                yield return Wait.Seconds(WalkTo(Reach, Edge));
            }
        }

        /// <summary>
        /// Expects to to be greater than from, as otherwise the time would be negative.
        /// </summary>
        private float WalkTo(float from, float to)
        {
            var seconds = (to - from) / Speed;
            Figure.Transform.LocalPosition = new Vector3(from, 0, -1);
            Figure.State.SetAnimation(0, "walk", loop: true);
            Tweens.MoveLocal(Figure.SceneObject, Axis.X, to, seconds);
            return seconds;
        }

        private void Throw(Vector3 place)
        {
            var sparks = SceneObject.Copy(Assets.Load<SceneObject>("Effects/Found")!, SceneObject);
            sparks.Transform.LocalPosition = place;
            // Each copy brings renderers that were not there when the stage was sorted in at the
            // start, so it needs the queue too.
            PutBetween(sparks);
            sparks.DestroyLater(3);
        }

        private void PutBetween(SceneObject tree)
        {
            var all = new List<Renderer>();
            tree.AllBelow(all);
            foreach (var material in all.SelectMany(r => r.Materials)) material.RenderQueue = Queue;
        }
    }
}

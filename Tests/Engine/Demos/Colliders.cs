/*
 * Lays out forty turned boxes under three cameras of different place, turn and size, so that
 * finding the box under the pointer is tried through each. A box has a Block to be seen, a
 * BoxCollider to be hit and a Lamp, which takes the pointer's events and answers by recolouring
 * the Block or moving the object.
 */
using System.Numerics;

namespace Engine.Demos;

/// <summary>
/// Colliders that light up under the pointer, through three cameras: one for each half of the screen and one that looks at the whole from further
/// away, in the middle. A pressed one can be dragged.
/// </summary>
public sealed class Colliders : Demo
{
    public override void Build()
    {
        AddCamera(0, new Rect(0, 0, 0.5f, 1), new Vector3(-200, 0, 0), 0, 384, "#5CCDD4");
        AddCamera(1, new Rect(0.5f, 0, 0.5f, 1), new Vector3(200, 0, 0), 20, 300, "#76B356");
        AddCamera(2, new Rect(0.35f, 0.02f, 0.3f, 0.3f), default, 0, 400, "#43264F");
        for (var i = 0; i < 40; i++)
        {
            var item = new SceneObject($"box {i}");
            // Four rows of ten; box 13 is at (-135, -40, -0.13). Each has its own depth, so
            // overlapping ones have a fixed order.
            item.Transform.LocalPosition = new Vector3(i % 10 * 90 - 405, i / 10 * 160 - 200, i * -0.01f);
            item.Transform.LocalAngles = new Vector3(0, 0, i * 5);
            item.Add<Block>();
            // The full size, twice the half size that Show gives the Block; change both together.
            item.Add<BoxCollider>().Size = new Vector3(60, 100, 0);
            item.Add<Lamp>();
        }
    }

    private static void AddCamera(float depth, Rect viewport, Vector3 place, float turn, float size, string background)
    {
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Transform.Position = place;
        camera.Transform.Angles = new Vector3(0, 0, turn);
        (camera.Depth, camera.Viewport, camera.OrthographicSize) = (depth, viewport, size);
        if (Color.TryParse(background, out var color)) camera.Background = color;
    }

    private sealed class Lamp : SceneComponent, IColliderPointer
    {
        private static readonly Color dark = new(0.42f, 0.24f, 0.53f), lit = new(1, 0.81f, 0.36f), pressed = new(0.94f, 0.28f, 0.44f);

        /// <summary>
        /// The Block has no size until the first Show.
        /// </summary>
        protected override void WhenStarted() => Show(dark);

        public void PointerEnter() => Show(lit);
        public void PointerExit() => Show(dark);
        public void PointerDown() => Show(pressed);
        public void PointerUp() => Show(lit);

        public void PointerDrag()
        {
            // Goes backwards so that, where the small view covers the halves, the camera on top is
            // asked first.
            foreach (var camera in Camera.All.Reverse())
            {
                if (!camera.PixelRect.Contains(RawInput.MousePosition)) continue;
                var place = camera.ScreenToWorld(new Vector3(RawInput.MousePosition, 0));
                // Keeps the box's own depth, and with it its order among the others.
                Transform.Position = place with { Z = Transform.Position.Z };
                return;
            }
        }

        private void Show(Color color) => this.Get<Block>()!.Set(new Vector2(30, 50), color);
    }
}

/*
 * Paints a picture of 2 by 2 pixels and shows it at eight places side by side. Build fills both
 * textures, then makes six Blocks through Add, each with its own material, and one Clipped for the
 * last two places. Clipped is a draw source: while enabled it is registered with DrawList and adds
 * its quads under a clip area and under a mask. Place gives the x of all eight.
 */
using System.Numerics;

namespace Engine.Demos;

/// <summary>
/// One picture of four colours under every shipped shader: plain, half transparent, additive, grey, tinted; then moved by half its width, cut off by a
/// clip area, and faded by a mask.
/// </summary>
public sealed class Shaders : Demo
{
    /// <summary>
    /// Squares of 60 in steps of 70 leave gaps of 10.
    /// </summary>
    public const int Step = 70, Side = 60;
    private readonly Texture picture = new(2, 2, PixelFormat.Rgba32), mask = new(2, 1, PixelFormat.Alpha8);

    public override void Build()
    {
        new SceneObject("camera").Add<Camera>().Background = new Color(0.2f, 0.4f, 0.6f);
        (picture.Raw[0], picture.Raw[3]) = (255, 255);  // the upper left corner, written as memory has it
        // SetPixel counts y from the bottom, so this is the upper right corner, whereas the raw
        // bytes begin with the upper row.
        picture.SetPixel(1, 1, new Color(0, 1, 0));
        picture.SetPixel(0, 0, new Color(0, 0, 1));
        picture.SetPixel(1, 0, new Color(1, 1, 1, 0.5f));
        picture.Apply();
        // The mask is opaque on the left and half transparent on the right.
        mask.SetPixel(0, 0, Color.White);
        mask.SetPixel(1, 0, Color.White.WithAlpha(0.5f));
        mask.Apply();

        Add(0, new Material(picture));
        Add(1, new Material(picture) { Color = Color.White.WithAlpha(0.5f) });
        Add(2, new Material(picture) { Shader = Shader.Find("Additive")! });
        Add(3, new Material(picture) { Shader = Shader.Find("Grey")! });
        var tinted = Add(4, new Material(picture) { Shader = Shader.Find("Tinted")! });
        // Add returns the very material that the block uses, so it can still be changed here.
        tinted.Set("_TintColor", new Color(0.5f, 1, 1, 1));
        Add(5, new Material(picture)).SetOffset("_MainTex", new Vector2(-0.5f, 0));
        new SceneObject("clipped").Add<Clipped>().Set(new Material(picture), mask);
    }

    private static Material Add(int place, Material material)
    {
        var item = new SceneObject($"{place}");
        item.Transform.LocalPosition = new Vector3(Place(place), 0, 0);
        item.Add<Block>().Set(new Vector2(Side, Side) / 2, Color.White);
        item.Get<Block>()!.SharedMaterials = [material];
        return material;
    }

    /// <summary>
    /// 3.5 is the middle of 0 to 7, so the row is centred: place 0 lies at -245 and place 7 at 245.
    /// </summary>
    private static float Place(int number) => (number - 3.5f) * Step;

    /// <summary>Draws two more, one through a clip area and one through a mask.</summary>
    private sealed class Clipped : SceneComponent, IDrawSource
    {
        private readonly Geometry geometry = new();
        private Material material = null!;
        private Texture mask = null!;

        /// <summary>
        /// Must be called before the first Draw, which needs the material, the mask and the quads.
        /// </summary>
        internal void Set(Material material, Texture mask)
        {
            (this.material, this.mask) = (material, mask);
            // Both quads go into one geometry, so each list.Add in Draw submits both, and the clip
            // in force decides what is seen.
            foreach (var place in new[] { 6, 7 })
                geometry.AddQuad(new Vector2(Place(place) - Side / 2f, -Side / 2f), new Vector2(Place(place) + Side / 2f, Side / 2f), Rect.Unit, uint.MaxValue);
        }

        public void Draw(DrawList list)
        {
            // The area reaches from y = 0 to 60 and the quad from -30 to 30, so the lower half is
            // cut off.
            list.BeginClip(Transform, new Rect(Place(6) - Side, 0, Side * 2, Side));
            list.Add(3000, SceneObject, "cut off", geometry, material, null);
            // As wide as the quad at place 7, from 215 to 275, so the mask's two halves fall on
            // the picture's two halves.
            var masked = new Rect(Place(7) - Side / 2f, -Side, Side, Side * 2);
            list.BeginClip(Transform, masked, mask, masked);
            list.Add(3000, SceneObject, "faded", geometry, material, null);
        }

        protected override void WhenEnabled() => DrawList.AddSource(this);
        protected override void WhenDisabled() => DrawList.RemoveSource(this);
    }
}

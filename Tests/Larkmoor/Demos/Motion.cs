/*
 * Lays out six captioned cells on a plate, three to a row, each showing one helper at work. Build
 * makes the cells and hands each to the method that fills it. What goes on afterwards is driven by
 * two small components: Repeated runs an action at a fixed interval, for the shake, the fades and
 * the watch, and Turning rotates the watch's hands each frame. State that must last between
 * repeats lives in local variables captured by the actions, so each cell keeps its own.
 */
using System.Numerics;
using Engine;
using Engine.Demos;

namespace Larkmoor.Demos;

/// <summary>
/// The helpers that move and form what the game shows: fades with and without children, a pulse, a shadow, dotted texts in two widths, and a
/// watch that is hidden while one of its hands goes on. Every few seconds the camera shakes.
/// </summary>
public sealed class Motion : Demo
{
    private static readonly Color ink = Color.FromRgba32(0xFF4F2643);
    private readonly SpriteCollection icons = Assets.Load<SpriteCollection>("Atlases/icons")!;
    private readonly SpriteCollection widgets = Assets.Load<SpriteCollection>("Atlases/interface")!;
    private readonly Font body = Assets.Load<Font>("Fonts/Nunito")!, title = Assets.Load<Font>("Fonts/Alegreya")!;

    public override void Build()
    {
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Background = new Color(0.36f, 0.8f, 0.83f);
        // Repeated waits before it acts, so the first shake comes after four seconds and not at
        // once.
        camera.SceneObject.Add<Repeated>().Set(4, () => Tweeners.Shake(camera, 0.5f, 1));
        Plate("book", new Vector3(0, 0, 50), new Vector2(980, 660));

        FadingGroup(Cell(0, 0, "Fades alone"), children: false);
        FadingGroup(Cell(1, 0, "Fades with its children"), children: true);
        Tweeners.PulseOn(Add(Cell(2, 0, "Pulses"), icons, "trophy").SceneObject, 1.3f, 0.6f);

        Shadow(Cell(0, 1, "Has a shadow"));
        Signs(Cell(1, 1, "Breaks after a dot"));
        Watch(Cell(2, 1, "Hidden for a while: the long hand goes on"));
    }

    private SceneObject Cell(int column, int row, string caption)
    {
        var cell = new SceneObject(caption);
        // Columns 0 to 2 give x -300, 0 and 300; rows 0 and 1 give y 165 and -135.
        cell.Transform.LocalPosition = new Vector3((column - 1) * 300, 165 - row * 300, 0);
        var text = new SceneObject("caption", cell).Add<SceneText>();
        text.Transform.LocalPosition = new Vector3(0, -110, 0);
        (text.Font, text.FontSize, text.Color, text.Text) = (body, 19, ink, caption);
        return cell;
    }

    /// <summary>
    /// Fades the bag down and up in turn. The two cells differ only in the flag passed to the
    /// tween, which decides whether the coins and the map fade too.
    /// </summary>
    private void FadingGroup(SceneObject cell, bool children)
    {
        var bag = Add(cell, icons, "backpack");
        foreach (var (icon, x) in new[] { ("coins", -95), ("map", 95) })
        {
            var child = Add(bag.SceneObject, icons, icon);
            (child.Scale, child.Transform.LocalPosition) = (new Vector3(0.7f), new Vector3(x, -25, -1));
        }
        var shown = true;
        // The assignment inside the condition flips the state first: the first run makes shown
        // false and fades to 0.1, the second goes back to 1. A fade lasts 1 second and the
        // interval is 1.5, so each ends before the next begins.
        cell.Add<Repeated>().Set(1.5f, () => Tweeners.TweenSpriteAlpha(bag, (shown = !shown) ? 1 : 0.1f, 1, children));
    }

    private void Shadow(SceneObject cell)
    {
        cell.Add<UIRoot>();
        var key = new SceneObject("letter", cell).Add<UISprite>();
        (key.Atlas, key.SpriteName) = (icons, "letter");
        key.MakePixelPerfect();
        key.CreateShadow(new Vector3(8, -10, 0));
    }

    private void Signs(SceneObject cell)
    {
        var font = new BitmapFont { Font = title, Size = 24, OutlineColor = ink, OutlineWidth = 2 };
        // The same text is formed in a wide and a narrow room, so that the effect of the width can
        // be compared. The narrow one gets a taller plate, 100 instead of 64.
        foreach (var (width, y) in new[] { (250, 60), (130, -40) })
        {
            // The plate has no parent, so the cell's world position is added; the sign below is a
            // child of the cell and takes only the offset.
            Plate("tooltip", cell.Transform.Position + new Vector3(0, y, 5), new Vector2(width + 20, width < 200 ? 100 : 64));
            var sign = new SceneObject("sign", cell).Add<BitmapText>();
            sign.Transform.LocalPosition = new Vector3(0, y, 0);
            (sign.Font, sign.Text) = (font, "The old.lighthouse.inn");
            var room = sign.SceneObject.Add<BoxCollider>();
            // The collider is the room that the text is formed to, so its size and the sign's text
            // and font must be set before the call below.
            room.Size = new Vector3(width, 60, 0);
            TextFormer.CreateTextFromColliderToLink(sign, room);
        }
    }

    private void Watch(SceneObject cell)
    {
        var watch = Add(cell, widgets, "pocket-watch").SceneObject;
        watch.Transform.LocalScale = new Vector3(1.4f);
        var goesOn = Hand(watch, 1.3f);
        Hand(watch, 0.7f);
        var hiding = watch.Add<DisableWithoutAnimations>();
        // Only the long hand is listed, so the short one is hidden with the rest of the watch.
        hiding.ignoreList = [goesOn];
        var hidden = false;
        cell.Add<Repeated>().Set(2, () =>
        {
            // Flips and tests in one step: the first run, after two seconds, hides the watch and
            // the next shows it.
            if (hidden = !hidden) hiding.Hide();
            else hiding.Show();
        });
    }

    private SceneObject Hand(SceneObject watch, float length)
    {
        var hand = Add(watch, widgets, "dial-hand");
        hand.Scale = new Vector3(1, length, 1);
        hand.Transform.LocalPosition = new Vector3(0, 0, -1);
        hand.SceneObject.Add<Turning>();
        return hand.SceneObject;
    }

    private static SceneSprite Add(SceneObject parent, SpriteCollection collection, string name)
    {
        var sprite = new SceneObject(name, parent).Add<SceneSprite>();
        sprite.Show(collection, name);
        return sprite;
    }

    /// <summary>
    /// Places a sliced sprite from the interface atlas. The place is in world coordinates, as the
    /// plate is not put under any parent.
    /// </summary>
    private void Plate(string name, Vector3 place, Vector2 size)
    {
        var plate = new SceneObject(name).Add<SlicedSprite>();
        plate.Show(widgets, name);
        (plate.Transform.Position, plate.Size) = (place, size);
    }

    private sealed class Repeated : SceneComponent
    {
        /// <summary>
        /// Each call starts a further routine and stops none, so call it once for each component.
        /// </summary>
        internal void Set(float seconds, Action action) => StartRoutine(Steps(seconds, action));

        private static IEnumerator<Wait> Steps(float seconds, Action action)
        {
            while (true)
            {
                yield return Wait.Seconds(seconds);
                action();
            }
        }
    }

    private sealed class Turning : SceneComponent
    {
        /// <summary>
        /// Scaling by the frame's time keeps the speed the same at any frame rate: 60 a second, a
        /// full turn of 360 in six seconds.
        /// </summary>
        protected override void EachFrame() => Transform.LocalAngles -= new Vector3(0, 0, 60 * Clock.Delta);
    }
}

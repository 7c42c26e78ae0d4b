/*
 * Checks which pointer calls colliders receive, and through which camera. Add puts a Listener
 * beside each box, and the Listeners write their calls to one static list as "name.call". A test
 * moves the mouse, lets Host.Step deliver, and reads the list through Taken, which also empties it
 * for the next round.
 */
namespace Engine.Tests.Input;

public class ColliderPointerTests : EngineTest
{
    private static List<string> calls = [];

    private sealed class Listener : SceneComponent, IColliderPointer
    {
        private void Say(string what) => calls.Add($"{SceneObject.Name}.{what}");

        public void PointerEnter() => Say("enter");
        public void PointerExit() => Say("exit");
        public void PointerDown() => Say("down");
        public void PointerUp() => Say("up");
        public void PointerClick() => Say("click");
        public void PointerOver() => Say("over");
        public void PointerDrag() => Say("drag");
    }

    private static string Taken()
    {
        var all = string.Join(" ", calls);
        calls.Clear();
        return all;
    }

    /// <summary>
    /// The box reaches 50 to either side of x. Mouse position (512, 384) falls on x = 0 and (712,
    /// 384) on x = 200, so the pointer meets "a" and "b" there.
    /// </summary>
    private static SceneObject Add(string name, float x, int layer = 0)
    {
        var item = new SceneObject(name) { Layer = layer };
        item.Transform.LocalPosition = new Vector3(x, 0, 0);
        item.Add<BoxCollider>().Size = new Vector3(100, 100, 0);
        item.Add<Listener>();
        return item;
    }

    /// <summary>
    /// DepthOnly is the default because such a camera lets the search go on to those behind it.
    /// </summary>
    private static Camera AddCamera(float depth, int layers, ClearMode clear = ClearMode.DepthOnly)
    {
        var camera = new SceneObject().Add<Camera>();
        (camera.Depth, camera.CullingMask, camera.Clear) = (depth, layers, clear);
        return camera;
    }

    [Fact]
    public void ThePressedColliderGetsDragAndUpAndAClickOnlyWhenStillUnderThePointer()
    {
        AddCamera(0, -1);
        Add("a", 0);
        Add("b", 200);
        Host.Mouse.MoveTo(new Vector2(512, 384));
        Host.Step();
        Host.Mouse.Down();
        Host.Step();
        Host.Mouse.MoveTo(new Vector2(712, 384));
        Host.Step();
        Host.Mouse.Up();
        Host.Step();
        // After the move "b" gets enter and over, while drag and up still go to "a", where the
        // press began. No click comes, as the pointer is over "b" at the release.
        Assert.Equal("a.enter a.over a.over a.down a.exit b.enter b.over a.drag b.over a.up", Taken());
        Host.Tap(Scenes.Find("a")!);
        Assert.Equal("b.exit a.enter a.over a.down a.over a.click a.up", Taken());
        Host.Mouse.Down();
        Host.Step();
        Host.Mouse.Leave();
        Host.Step();
        // A pointer that leaves the window ends the press with up but without a click.
        Assert.Equal("a.over a.down a.over a.up", Taken());
    }

    [Fact]
    public void CamerasAreWalkedFromTheFrontAndAColourEndsTheWalk()
    {
        Add("back", 0, layer: 1);
        Add("front", 0, layer: 4);
        AddCamera(0, 1 << 1, ClearMode.Solid);
        var front = AddCamera(1, 1 << 4);
        // Sees no layer and clears only depth, so it must not hinder the cameras behind it.
        var highest = AddCamera(2, 0);
        Assert.Equal("front", Under());
        // Mask 1 holds layer 0 alone, so "front" on layer 4 is passed over, though its camera
        // still draws it.
        front.EventMask = 1;
        Assert.Equal("back", Under());
        front.EventMask = -1;
        // The view now starts at 0.6 of the width, and the pointer at the middle lies outside it.
        front.Viewport = new Rect(0.6f, 0, 0.4f, 1);
        Assert.Equal("back", Under());
        highest.Clear = ClearMode.Solid;
        Assert.Null(Under());

        string? Under()
        {
            Host.Mouse.MoveTo(new Vector2(512, 384));
            Host.Step();
            // Looks for over, since enter comes only when the collider changes. The last five
            // characters, ".over", are cut off; without such a call the result is null.
            return Taken().Split(' ').FirstOrDefault(c => c.EndsWith(".over"))?[..^5];
        }
    }
}

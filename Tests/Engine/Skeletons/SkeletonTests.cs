/*
 * Checks skeleton animation: tracks, events, fades, skins, clipping, and the lifetime of shared
 * data. Most tests use Puppet, whose short animations are built in code so that the expected
 * angles and places can be worked out by hand. Add puts it on a figure, sends its events and ends
 * into one list, and takes a step before the test sets animations. From there on the tests step
 * time by known amounts and read the tracks and the skeleton.
 */
namespace Engine.Tests.Skeletons;

public class SkeletonTests : EngineTest
{
    /// <summary>
    /// Events and ends share one list, so their order relative to each other can be checked too.
    /// </summary>
    private readonly List<string> told = [];

    /// <summary>A body with an arm at (0, 10). It walks for a second with a step half-way, and waves for half a second.</summary>
    private static SkeletonDataAsset Puppet()
    {
        static Attachment Picture(string sprite) => new(sprite, Pose.None);
        // Turns a bone and leaves its other motions null, so the arm is only ever rotated.
        BoneMotion Turned(string angle) => new(null, Curve.Parse(angle), null);
        // The parts refer to each other by index: the arm hangs on bone 0, and a skin's entry 2
        // belongs to the hat slot. Motions stand in bone order, with null for a bone that the
        // animation leaves alone. Wave hides the coat at 0.25 seconds and swaps the first two
        // slots from its start. The last list sets fades: 0.4 seconds in general, none from wave
        // to walk.
        return new(() => new SkeletonFile("",
            [new("body", -1, Pose.None), new("arm", 0, Pose.None with { Place = new(0, 10) })],
            [new("body", 0, "coat"), new("arm", 1, "sleeve"), new("hat", 0, null)],
            [
                new("", [new(0, "coat", Picture("plain coat"))]),
                new("sailor", [new(0, "coat", Picture("sailor's coat")), new(2, "hat", Picture("sailor's hat"))]),
                new("baker", [new(1, "sleeve", Picture("baker's sleeve")), new(2, "hat", Picture("baker's hat"))]),
            ],
            [
                new("walk", 1, [new(Curve.Parse("0 0 0, 1 0 100"), null, null), null], [], [], [new(0.5f, "step")]),
                new("wave", 0.5f, [null, Turned("0 90")], [new(null, [new(0.25f, null)]), null, null], [new(0, [1, 0, 2])], [new(0, "hello")]),
            ],
            [new(null, null, 0.4f), new("wave", "walk", 0)]));
    }

    private SkeletonFigure Add(SkeletonDataAsset? data = null)
    {
        var figure = new SceneObject("figure").Add<SkeletonFigure>();
        figure.Data = data ?? Puppet();
        figure.State.Completed += e => told.Add(e.Animation.Name + " ends");
        figure.State.EventRaised += (e, name) => told.Add(name);
        Host.Step();
        return figure;
    }

    private static float ArmAngle(SkeletonFigure f) => f.Skeleton.FindBone("arm")!.Pose.Angle;

    [Fact]
    public void EventsAndEndsAreToldInOrderHoweverLongAFrameTakes()
    {
        var figure = Add();
        figure.State.SetAnimation(0, "walk", loop: true);
        Host.Step(3, 0.3f);
        // Three steps make 0.9 seconds: past the event at 0.5, short of the end at 1.
        Assert.Equal(["step"], told);
        figure.TimeScale = 10;
        Host.Step(1, 0.2f);
        // Ten times 0.2 seconds carries the track from 0.9 to 2.9 in one frame. On the way lie the
        // end at 1, the event at 1.5, the end at 2 and the event at 2.5, each told in its turn.
        Assert.Equal(["step", "walk ends", "step", "walk ends", "step"], told);
    }

    [Fact]
    public void WhatWaitsOnATrackBeginsWhenTheOneBeforeEnds()
    {
        var figure = Add();
        figure.State.SetAnimation(0, "wave", loop: false);
        figure.State.AddAnimation(0, "walk", loop: true);
        Host.Step(1, 0.3f);
        Assert.Equal("wave", figure.State.Current(0)!.Animation.Name);
        Host.Step(1, 0.3f);
        Assert.Equal(["hello", "wave ends"], told);
        Assert.Equal("walk", figure.State.Current(0)!.Animation.Name);
        Assert.Equal(0.1f, figure.State.Current(0)!.Time, 0.001f);  // no time is lost between them
        // Walk raises the body by 100 in a second, so 0.1 seconds give 10. The full value shows at
        // once because wave passes into walk without a fade.
        Assert.Equal(10, figure.Skeleton.FindBone("body")!.Place.Y, 0.1f);
    }

    [Fact]
    public void AnAnimationFadesIntoTheNext()
    {
        var figure = Add();
        figure.State.SetAnimation(0, "wave", loop: false);
        Host.Step(1, 0.1f);
        Assert.Equal(90, ArmAngle(figure));
        figure.State.SetAnimation(1, "walk", loop: true);
        Host.Step(1, 0.1f);
        Assert.Equal(90, ArmAngle(figure));  // an upper track leaves alone what it does not move
        figure.State.Stop(0);
        Host.Step(1, 0.1f);
        // Stopping fades the track out over 0.4 seconds. After 0.1 a quarter is gone, which leaves
        // 67.5 of the 90 degrees.
        Assert.Equal(67.5f, ArmAngle(figure), 0.01f);
        Host.Step(2, 0.2f);
        Assert.Equal(0, ArmAngle(figure));
        // The track is empty once the fade is over.
        Assert.Null(figure.State.Current(0));
    }

    [Fact]
    public void AnUnknownNameChangesNothing()
    {
        var figure = Add();
        var walk = figure.State.SetAnimation(0, "walk", loop: true);
        figure.Skeleton.SetSkin("sailor");
        // An unknown animation gives null and leaves the running track as it was; an unknown skin
        // likewise leaves the sailor in place.
        Assert.Null(figure.State.SetAnimation(0, "fly", loop: true));
        Assert.Null(figure.State.AddAnimation(0, "fly", loop: true));
        figure.Skeleton.SetSkin("pilot");
        Assert.Same(walk, figure.State.Current(0));
        Assert.Equal("sailor", figure.Skeleton.Skin!.Name);
    }

    [Fact]
    public void SkinsLieOverEachOther()
    {
        var skeleton = Add().Skeleton;
        skeleton.FindSlot("hat")!.Attachment = "hat";
        // The attachment is looked up by Shown, which playing an animation would set. None plays
        // here, so it is copied from the slot by hand.
        string?[] Shown() => [.. skeleton.Slots.Select(s => { s.Shown = s.Attachment; return skeleton.AttachmentOf(s)?.Sprite; })];
        // The unnamed skin has only the coat. The sleeve and hat slots ask for names it doesn't
        // know and show nothing.
        Assert.Equal(["plain coat", null, null], Shown());
        skeleton.SetSkin("sailor");
        Assert.Equal(["sailor's coat", null, "sailor's hat"], Shown());

        var mine = new Skin("mine");
        mine.Add(skeleton.Data.FindSkin("baker")!);
        // Written after the baker's entries, the sailor's replace the hat that both have, while
        // the baker's sleeve stays because the sailor has none.
        foreach (var (slot, name, attachment) in skeleton.Data.FindSkin("sailor")!.Entries) mine[slot, name] = attachment;
        skeleton.Skin = mine;
        Assert.Equal(["sailor's coat", "baker's sleeve", "sailor's hat"], Shown());
        mine[2, "hat"] = null;
        skeleton.SetSlotsToSetup();
        Assert.Equal(["sailor's coat", "baker's sleeve", null], Shown());
    }

    [Fact]
    public void PicturesAndTheirOrderFollowTheKeyFrames()
    {
        var figure = Add();
        figure.State.SetAnimation(0, "wave", loop: false);
        Host.Step(1, 0.2f);
        Assert.Equal([1, 0, 2], figure.Skeleton.Order);
        Assert.Equal("coat", figure.Skeleton.Slots[0].Shown);
        Host.Step(1, 0.1f);
        // At 0.3 seconds the key at 0.25 has been passed and has taken the coat away.
        Assert.Null(figure.Skeleton.Slots[0].Shown);
        figure.State.SetAnimation(0, "walk", loop: false);
        Host.Step();
        // Walk has no keys for pictures or order, so both go back to the setup instead of staying
        // as wave left them.
        Assert.Equal([0, 1, 2], figure.Skeleton.Order);
        Assert.Equal("coat", figure.Skeleton.Slots[0].Shown);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void AClipShapeCutsOffThePicturesUpToItsEnd(float mirrored)
    {
        var atlas = SpriteCollection.FromTexture(new Texture(20, 20, PixelFormat.Rgba32), 1, 2, Pivot.Center);
        var picture = new Attachment("", Pose.None);
        // The shape covers x from 0 to 50 and ends with slot 1. It cuts the picture in that slot,
        // which spans -10 to 10, down to its right half, and leaves slot 2 whole.
        var shape = new Attachment(null, Pose.None, [new(0, -50), new(50, -50), new(50, 50), new(0, 50)], ClipEnd: 1);
        var data = new SkeletonDataAsset(() => new SkeletonFile("", [new("body", -1, Pose.None)],
            [new("clip", 0, "a"), new("cut", 0, "a"), new("whole", 0, "a")], [new("", [new(0, "a", shape), new(1, "a", picture), new(2, "a", picture)])], [], [])) { Atlas = atlas };
        var skeleton = new Skeleton(data.GetData()!) { ScaleX = mirrored };
        skeleton.UpdateWorld();
        var (mesh, geometry) = (new MeshGenerator(), new Geometry());
        mesh.Build(skeleton, geometry);
        var places = geometry.Vertices.ToArray();
        // The first four vertices are the cut picture. Multiplying by the mirroring undoes it, so
        // both cases expect 0 to 10, and the texture is cut along with the shape to 0.5 to 1.
        Assert.Equal((0, 10), (places[..4].Min(v => v.Position.X * mirrored), places[..4].Max(v => v.Position.X * mirrored)));
        Assert.Equal((0.5f, 1), (places[..4].Min(v => v.Uv.X), places[..4].Max(v => v.Uv.X)));
        Assert.Equal((-10, 10), (places[4..].Min(v => v.Position.X), places[4..].Max(v => v.Position.X)));
        Assert.Equal(new Vector3(20, 20, 0), mesh.Bounds.Size);
    }

    [Fact]
    public void AFigureKeepsItsOwnTime()
    {
        var (paused, unscaled) = (Add(), Add());
        (paused.Paused, unscaled.Unscaled, Clock.Scale) = (true, true, 0);
        foreach (var figure in (SkeletonFigure[])[paused, unscaled]) figure.State.SetAnimation(0, "walk", loop: true);
        Host.Step(2, 0.1f);
        Assert.Equal(0, paused.State.Current(0)!.Time);
        // With the clock's scale at 0 only the unscaled figure moves on, by two steps of 0.1.
        Assert.Equal(0.2f, unscaled.State.Current(0)!.Time, 0.001f);
    }

    [Fact]
    public void ACopyOfAFigureGoesOnLikeIt()
    {
        var figure = Add();
        figure.Skeleton.SetSkin("baker");
        figure.State.SetAnimation(0, "walk", loop: true);
        Host.Step(3, 0.1f);
        var copy = SceneObject.Copy(figure.SceneObject).Get<SkeletonFigure>()!;
        Host.Step(1, 0.1f);
        Assert.Equal("baker", copy.Skeleton.Skin!.Name);
        // The copy takes over the 0.3 seconds already played, and its own step adds 0.1.
        Assert.Equal(0.4f, copy.State.Current(0)!.Time, 0.001f);
    }

    [Fact]
    public void TheAssetGoesWithItsLastReferenceAndComesBack()
    {
        var asset = Puppet();
        var (first, second) = (Add(asset), Add(asset));
        var data = asset.GetData();
        // Counts the two figures that use the asset; calling GetData directly is not counted.
        Assert.Equal(2, asset.References);
        first.SceneObject.DestroyNow();
        Assert.Same(data, asset.GetData());
        second.Data = null;
        Assert.Equal(0, asset.References);
        // When the last figure lets go the data is dropped, and the next call builds it anew from
        // the asset's function.
        Assert.NotSame(data, asset.GetData());
        // A figure without data still has a skeleton, only an empty one.
        Assert.Empty(second.Skeleton.Bones);
    }

    [Fact]
    public void ASteadyFigureAllocatesNothing()
    {
        var figure = Add();
        figure.State.SetAnimation(0, "wave", loop: true);
        figure.State.SetAnimation(0, "walk", loop: true);
        // Runs past the replacement of wave by walk and through what is allocated only once, so
        // that the measuring covers steady play alone.
        Host.Step(70);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
        {
            // The three calls are made by hand in the order they depend on: time first, then the
            // poses for that time, then the places in the world.
            figure.State.Advance(0.001f);
            figure.State.Apply(figure.Skeleton);
            figure.Skeleton.UpdateWorld();
        }
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }
}

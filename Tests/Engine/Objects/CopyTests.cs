/*
 * Checks what SceneObject.Copy does with the fields of components in a tree of two objects. Part
 * offers links as a plain field, in a list of records, in a struct and in an array, plus state
 * that must not be copied. The test fills one tree, copies it under a new parent and compares the
 * copy's links with the original's.
 */
namespace Engine.Tests.Objects;

public class CopyTests : EngineTest
{
    public class Record
    {
        public string Name = "";
        public SceneObject? Target;
    }

    public record struct Edge(Transform? Target, int Offset);

    /// <summary>
    /// The attributes overrule visibility: the public RunTime is left out of a copy, while the
    /// private hidden goes along.
    /// </summary>
    public class Part : SceneComponent
    {
        public Part? Partner;
        public SceneObject? Outside;
        public List<Record> Records = [];
        public Edge Edge;
        public Part[] Others = [];
        [NotAuthored] public int RunTime;
        public event Action? Happened;

        [Authored] private int hidden;

        public int Hidden { get => hidden; set => hidden = value; }
        public bool AnyoneListens => Happened is not null;
        public Part? PartnerWhenCreated;

        /// <summary>
        /// Keeps what Partner was at this moment, to show that a copy's links are in place before
        /// WhenCreated runs. In the original it is null, since Partner is set only after Add.
        /// </summary>
        protected override void WhenCreated() => PartnerWhenCreated = Partner;
    }

    [Fact]
    public void LinksIntoTheTreeLeadIntoTheCopyAndOthersStay()
    {
        var outside = new SceneObject("outside");
        var original = new SceneObject("a") { Layer = 3 };
        var child = new SceneObject("b", original);
        child.Transform.LocalPosition = new Vector3(5, 0, 0);
        var (top, below) = (original.Add<Part>(), child.Add<Part>());
        top.Partner = below;
        top.Outside = outside;
        top.Records.Add(new Record { Name = "r", Target = child });
        top.Edge = new Edge(child.Transform, 7);
        // Holds the component itself too, so the copy has to cope with a link back to its owner.
        top.Others = [below, top];
        top.Hidden = 4;
        top.RunTime = 9;
        top.Happened += () => { };

        var parent = new SceneObject("parent");
        parent.Transform.LocalPosition = new Vector3(100, 0, 0);
        var copy = SceneObject.Copy(original, parent);
        var (copiedTop, copiedBelow) = (copy.Get<Part>()!, copy.Child("b")!.Get<Part>()!);

        Assert.Equal("a(Clone)", copy.Name);
        Assert.Equal(3, copy.Layer);
        // The copy keeps its local positions under the new parent: 100 + 0 + 5.
        Assert.Equal(105, copiedBelow.Transform.Position.X);
        Assert.Same(copiedBelow, copiedTop.Partner);
        Assert.Same(copiedBelow, copiedTop.PartnerWhenCreated);
        Assert.Same(outside, copiedTop.Outside);
        // Records are copied, not shared, and the link inside leads to the copied child.
        Assert.NotSame(top.Records[0], copiedTop.Records[0]);
        Assert.Equal("r", copiedTop.Records[0].Name);
        Assert.Same(copiedBelow.SceneObject, copiedTop.Records[0].Target);
        Assert.Equal(new Edge(copiedBelow.Transform, 7), copiedTop.Edge);
        Assert.Equal([copiedBelow, copiedTop], copiedTop.Others);
        Assert.Equal(4, copiedTop.Hidden);
        Assert.Equal(0, copiedTop.RunTime);
        // The handler added above stays with the original.
        Assert.False(copiedTop.AnyoneListens);
    }
}

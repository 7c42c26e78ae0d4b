/*
 * Checks that a skeleton widget gives its skeleton data back just once and is rebuilt only while
 * its animation moves. Make hangs a widget with the "trolley" skeleton under the UI root and
 * starts "idle". One test then reads the data's reference count, the other counts OnRebuild calls
 * over stepped frames.
 */
namespace Larkmoor.Tests;

public sealed class SkeletonWidgetTests : WindowTest
{
    private static UISkeletonWidget Make()
    {
        var widget = new SceneObject("Bag", Windows.UIRoot!.SceneObject).Add<UISkeletonWidget>();
        (widget.skeletonDataAsset, widget.startingAnimation) = (Assets.Load<SkeletonDataAsset>("Skeletons/trolley"), "idle");
        widget.Initialize(true);
        return widget;
    }

    /// <summary>The skeleton is there as long as anybody shows it.</summary>
    [Fact]
    public void AnAssetIsGivenBackOnce()
    {
        var (gone, stays) = (Make(), Make());
        Assert.Equal(2, stays.skeletonDataAsset!.References);
        // Initialized again, cleared and destroyed, the widget gives up one reference in all: 2
        // becomes 1.
        gone.Initialize(true);
        gone.Clear();
        gone.SceneObject.DestroyNow();
        Assert.Equal((1, true), (stays.skeletonDataAsset.References, stays.IsValid));
    }

    /// <summary>What stands still costs nothing.</summary>
    [Fact]
    public void OnlyWhatMovesIsDrawnAnew()
    {
        var bag = Make();
        var fills = 0;
        bag.OnRebuild += _ => fills++;
        Host.Step(60);  // it has come to rest
        Assert.InRange(fills, 20, 40);
        var before = fills;
        Host.Step(30);
        Assert.Equal(before, fills);
        bag.AnimationState!.SetAnimation(0, "pick", true);
        Host.Step(30);
        Assert.InRange(fills - before, 29, 31);

        // The second round starts the same animation after it has ended, which must wake a widget
        // at rest.
        for (var time = 0; time < 2; time++)
        {
            bag.AnimationState.SetAnimation(0, "open", false);
            before = fills;
            Host.Step(10);
            Assert.Equal(10, fills - before);
            Host.Step(120);  // to its end, long since
            before = fills;
            Host.Step(10);
            Assert.Equal(0, fills - before);
        }
    }
}

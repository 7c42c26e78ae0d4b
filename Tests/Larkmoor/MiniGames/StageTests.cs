/*
 * Checks two building blocks on their own: the limits and event of a Vital, and the single copy
 * kept by a PrefabLoader.
 */
namespace Larkmoor.Tests;

/// <summary>What mini-game scenes are made of.</summary>
public sealed class StageTests : GameTest
{
    [Theory]
    [InlineData(-3, 0, 1)]
    [InlineData(15, 10, 1)]
    [InlineData(10, 10, 0)]
    public void AVitalKeepsToItsRange(int set, int value, int told)
    {
        // Setting 15 is announced although the value ends at 10, while setting 10 is not.
        var (vital, heard) = (new Vital(10), 0);
        vital.OnValueChanged += () => heard++;
        vital.Value = set;
        Assert.Equal((value, told), (vital.Value, heard));
    }

    [Fact]
    public void APrefabLoaderReplacesItsCopy()
    {
        var (holder, template) = (new SceneObject("Holder"), new SceneObject("Spark"));
        var loader = holder.Add<PrefabLoader>();
        loader.CreateInstance();
        Assert.Equal(0, holder.Transform.ChildCount);
        loader.prefab = template;
        // Reading Instance makes the copy, and reading it again returns the same one.
        var first = loader.Instance;
        Assert.Same(first, loader.Instance);
        loader.CreateInstance();
        Assert.Equal((1, false, "Spark"), (holder.Transform.ChildCount, first.Exists, loader.Instance!.Name));
    }
}

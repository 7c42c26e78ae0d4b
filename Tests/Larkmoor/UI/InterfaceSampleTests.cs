/*
 * Drives the interface demo through a simulated host. Each test opens the book over a scene, finds
 * controls by name, acts with mouse or keys and reads back what they hold. OpenBook has to come
 * first, because Find searches the loaded scene and throws on a missing name.
 */
using Larkmoor.Demos;

namespace Larkmoor.Tests;

/// <summary>All controls of the interface at work, in a book over a scene.</summary>
public sealed class InterfaceSampleTests : GameTest
{
    [Fact]
    public void TheListEndsWithItsThousandthRow()
    {
        var book = OpenBook();
        var list = Find("list").Get<RowList>()!;
        Host.Mouse.MoveTo(new Vector2(300, 350));
        // Row 999 counts from zero and is null until scrolling brings it near; after 60 turns
        // without it the tap below fails.
        for (var i = 0; i < 60 && list[999] is null; i++)
        {
            Host.Mouse.Wheel(-12);
            Host.Step();
        }
        Host.Step(60);
        Host.Tap(list[999]!);
        Host.Step();
        Assert.Contains("page 1000", book.Story!.Text);
        // A thousand entries share fewer than twelve children, so rows must not be made for the
        // whole list at once.
        Assert.True(list.Transform.ChildCount < 12);
    }

    [Fact]
    public void WhatIsTypedIsSearchedFor()
    {
        OpenBook();
        var list = Find("list").Get<RowList>()!;
        Host.Tap(Find("search"));
        Host.Type("guitar");
        Assert.InRange(list.Count, 1, 20);
        Assert.Contains(Host.Drawn, d => d.Name is { } text && text.Contains("guitar", StringComparison.OrdinalIgnoreCase));
        Host.Type(" of nobody");
        Assert.Equal(0, list.Count);
        // "guitar of nobody" has 16 characters, so the last four presses meet an empty field.
        for (var i = 0; i < 20; i++) Host.Press(KeyCode.Backspace);
        Assert.Equal(1000, list.Count);
    }

    [Fact]
    public void TheBookAndItsLetterClose()
    {
        var book = OpenBook();
        Host.Tap(Find("settings-tab"));
        Host.Step(20);
        Host.Tap(Find("letter"));
        Host.Step(40);
        Assert.Throws<InvalidOperationException>(() => Host.Tap(Find("close")));  // what lies behind a window is out of reach
        Host.Tap(Find("right"));
        Host.Step(40);
        Host.Tap(Find("close"));
        Host.Step(40);
        Assert.False(book.Exists);
    }

    private InterfaceSample OpenBook()
    {
        Scenes.Load("Street");
        Host.Step(90);
        SampleTemplates.Mount();
        SampleStarter.Show("Interface");
        Host.Step(60);
        return Find("list").GetUpwards<InterfaceSample>()!;
    }

    private static SceneObject Find(string name) => Scenes.Find(name) ?? throw new InvalidOperationException($"There is no '{name}'.");
}

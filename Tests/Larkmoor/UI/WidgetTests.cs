/*
 * Tries the star row, the tip and the button light on a copy of the "Ratings" sample page. The
 * constructor mounts the sample templates before it loads the page, and the tests find their
 * widgets on it by name. Look turns a star widget into a short text, so that fill, glow and hidden
 * stars can be compared at once. Animated changes are checked after stepping as many frames as
 * they need.
 */
using Larkmoor.Demos;

namespace Larkmoor.Tests.UI;

/// <summary>Stars, tips and lights of buttons, as windows use them.</summary>
public sealed class WidgetTests : WindowTest
{
    private readonly SceneObject page;

    public WidgetTests()
    {
        SampleTemplates.Mount();
        page = SceneObject.Copy(Assets.Load<SceneObject>("GUI/Samples/Ratings")!, Windows.UIRoot!.SceneObject);
    }

    private StarsWidget Row => page.Child("row")!.Get<StarsWidget>()!;
    private StarsWidget Groups => page.Child("groups")!.Get<StarsWidget>()!;

    /// <summary>A digit for each star: its fill in tenths up to 9. Hidden ones are left out, a glow is a "*".</summary>
    private static string Look(StarsWidget widget) => string.Concat(widget.Stars.Concat(widget.StarsCollections.SelectMany(static g => g.List)).Select((star, i) =>
        !star.ActiveInScene ? "" : $"{(int)(star.UISprite()!.FillAmount * 9)}{(i < widget.Glows.Count && widget.Glows[i]!.ActiveInScene ? "*" : "")}"));

    /// <summary>
    /// One star is shown beforehand, so that the refused 6 has something to leave as it was. For a
    /// count of 2, a last value of 0.3 still gives a full second star, and only 0 empties it.
    /// </summary>
    [Theory]
    [InlineData(0, 1, "00000")]
    [InlineData(2, 1, "9*9*000")]
    [InlineData(2, 0.3f, "9*9*000")]
    [InlineData(2, 0, "9*0000")]
    [InlineData(6, 1, "9*0000")]  // more than there are: all stays
    public void ARowShowsStars(int count, float last, string look)
    {
        Row.ShowStars(1);
        Row.ShowStars(count, last);
        Assert.Equal(look, Look(Row));
    }

    /// <summary>
    /// Up to 3 the first group shows. For 5 the second takes its place with 5 - 3 = 2 full stars,
    /// and the hidden group adds no digits.
    /// </summary>
    [Theory]
    [InlineData(0, "000")]
    [InlineData(3, "999")]
    [InlineData(5, "990")]
    public void OneGroupOfStarsShows(int count, string look)
    {
        Groups.ShowStars(count);
        Assert.Equal(look, Look(Groups));
        Assert.Equal(count > 3, Groups.StarsCollections[1].List[0].ActiveInScene);
    }

    [Fact]
    public void AGlowNeedsAFullStar()
    {
        Row.ShowStars(0);
        Row.SetStarValue(1, 1, animation: true);
        Row.SetStarValue(2, 0.5f, animation: true);
        // Stars are numbered from 1 here. Half a star is 0.5 * 9 = 4.5, cut to 4, and gets no
        // glow.
        Assert.Equal("9*4000", Look(Row));
        Row.SetStarValue(1, 0.5f, animation: true);
        // Falling back to half has to take away the glow that the first star already had.
        Assert.Equal("44000", Look(Row));
    }

    [Fact]
    public void StarsBeyondTheMostAreGoneForGood()
    {
        Row.SetMaxStars(2);
        // A most of 2 leaves three stars, as the one with index 2 stays.
        Assert.Equal("999", Look(Row));
        Row.ShowStars(5);  // as many as it had
        // Unlike 6 in the test above, 5 is still accepted and fills the three that remain.
        Assert.Equal("9*9*9*", Look(Row));
    }

    [Fact]
    public void AnEarnedStarJumpsAndTells()
    {
        var told = 0;
        // There is no star 0, so its callback must not run; adding 10 instead of 1 would show it
        // in the sum.
        Row.AnimateComplete(0, () => told += 10);
        Row.AnimateComplete(5, () => told++);
        Host.Step(12);
        // Star 5 is at index 4. It is near its largest size after 12 frames and back at 1 after
        // 44.
        Assert.Equal(1.3f, Row.Stars[4].Transform.LocalScale.X, 0.05f);
        Host.Step(32);
        Assert.Equal((1, 1f), (told, Row.Stars[4].Transform.LocalScale.X));
    }

    [Fact]
    public void ATipShowsWhileItIsHeld()
    {
        var tip = page.Child("tip")!.Get<TipQuestion>()!;
        Assert.Equal(0, tip.DescriptionLabel!.Alpha);
        Assert.Contains("star", tip.DescriptionLabel.Text);
        tip.OnPressTouch(tip, true);
        // A repeated press must leave the tip showing rather than switch it off again.
        tip.OnPressTouch(tip, true);
        Host.Step(20);
        Assert.Equal(1, tip.DescriptionLabel.Alpha);
        Assert.True(tip.DescriptionSubstrate!.Height > tip.DescriptionLabel.Height);
        tip.OnPressLost();
        Host.Step(20);
        Assert.Equal(0, tip.DescriptionLabel.Alpha);
    }

    [Fact]
    public void AButtonLightsUpWhileItIsPressed()
    {
        var light = page.Child("more")!.Get<TapButtonLighting>()!;
        Host.Step();
        Assert.Equal(0, light.sprite!.Alpha);
        light.OnPress(true);
        Host.Step(12);
        var button = light.button!.SceneObject.UIWidget()!;
        // The light is sized by its button, 1.8 times as wide, rounded to a whole number, and 3
        // times as high.
        Assert.Equal((1f, (int)MathF.Round(button.Width * 1.8f), button.Height * 3), (light.sprite.Alpha, light.sprite.Width, light.sprite.Height));
        light.OnPress(false);
        Host.Step(12);
        Assert.Equal(0, light.sprite.Alpha);
    }
}

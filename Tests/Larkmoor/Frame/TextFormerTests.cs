/*
 * Checks how TextFormer fits texts into colliders and moves sprites and tables to whole pixels.
 * The text tests build a sign with a real font and a box whose width is measured by that same
 * sign, so they hold for any font. The place tests compare positions before and after the
 * correction.
 */
namespace Larkmoor.Tests;

public sealed class TextFormerTests() : GameTest(start: false)
{
    private readonly Camera camera = new SceneObject("Camera").Add<Camera>();

    [Theory]
    [InlineData("The old.lighthouse.by the sea", 1.1f, "The old.lighthouse.\nby the sea")]
    [InlineData("The old.lighthouse.by the sea", 10, "The old.lighthouse.by the sea")]
    [InlineData("The old.lighthouse.", 1.1f, "The old.lighthouse.")]
    public void DottedTextsBreakAfterADot(string text, float room, string broken)
    {
        var sign = Sign(text);
        var box = new SceneObject().Add<BoxCollider>();
        // With a room of 1.1 the first two parts fit and the whole text does not; with 10
        // everything fits and no break is made. A dot at the very end gets no break either.
        box.Size = new Vector3(sign.EstimateWidth("The old.lighthouse.") * room, 10, 0);
        TextFormer.CreateTextFromColliderToLink(sign, box);
        Assert.Equal((broken, broken.Length + 1), (sign.Text, sign.MaxCharacters));
    }

    [Fact]
    public void AWordThatNoLineHoldsIsDroppedAndLogged()
    {
        var sign = Sign("Old.Lighthousekeeper.Inn");
        var box = new SceneObject().Add<BoxCollider>();
        // The box is too narrow for the long word, which is left out. The break after "Old."
        // stays, although "Old.Inn" would fit on one line.
        box.Size = new Vector3(sign.EstimateWidth("Old.Inn"), 10, 0);
        TextFormer.CreateTextFromColliderToLink(sign, box);
        Assert.Equal("Old.\nInn", sign.Text);
        Assert.Contains("Lighthousekeeper is a very big!", Assert.Single(TakeErrors()));
    }

    [Theory]
    [InlineData(10.2f, 20.8f, 11, 20)]
    [InlineData(11, 20, 11, 20)]
    public void PlacesMoveToWholePixelsOnce(float x, float y, float newX, float newY)
    {
        var sprite = new SceneObject().Add<SceneSprite>();
        camera.Transform.Position = new Vector3(0.3f, 0.7f, -10);
        camera.OrthographicSize = 3.84f;  // a pixel is a hundredth of a unit
        // Turns pixels counted from the camera into a place in the world: 10.2 pixels give x = 0.3
        // + 0.102 = 0.402. The expected places show x going up to 11 and y going down from 20.8 to
        // 20.
        Vector3 At(float px, float py) => new(0.3f + px / 100, 0.7f + py / 100, 0);
        var place = TextFormer.CorrectSpritePosition(sprite, camera, At(x, y));
        Assert.Equal(0, Vector3.Distance(At(newX, newY), place), 5);
        // Correcting a corrected place must not push it a pixel further, which rounding in one
        // direction could do after a small float error.
        Assert.Equal(0, Vector3.Distance(place, TextFormer.CorrectSpritePosition(sprite, camera, place)), 5);
    }

    [Fact]
    public void TablesAndTheirCellsGetWholePlaces()
    {
        var table = new SceneObject().Add<Table>();
        var cell = new SceneObject("cell", table.SceneObject).Transform;
        table.Transform.LocalPosition = new Vector3(10.5f, 3.5f, 7.4f);
        cell.LocalPosition = new Vector3(0.6f, -2.5f, 0);
        TextFormer.MakeRound(table);
        // Halves go to the even number: 10.5 becomes 10, 3.5 becomes 4 and -2.5 becomes -2. The
        // depth of 7.4 is left alone.
        Assert.Equal((new Vector3(10, 4, 7.4f), new Vector3(1, -2, 0)), (table.Transform.LocalPosition, cell.LocalPosition));
    }

    private static BitmapText Sign(string text)
    {
        var sign = new SceneObject("sign").Add<BitmapText>();
        sign.Font = new BitmapFont { Font = Assets.Load<Font>(Assets.Names.First(name => name.StartsWith("Fonts/"))) };
        sign.Text = text;
        return sign;
    }
}

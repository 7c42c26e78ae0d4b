/*
 * Pins down the small helpers for text, numbers, vectors, angles, boxes, times, lists, clones,
 * random orders, picture sizes and addresses, mostly at their edges: null, empty, ties and out of
 * range. The tests don't build on one another. They call a helper and compare its answer, except
 * that the picture test reads the size back from a sprite and the address test reads from Host
 * what was opened. The base class is told not to start the game, as none of this needs a loaded
 * one.
 */
namespace Larkmoor.Tests;

public sealed class HelperTests() : GameTest(start: false)
{
    [Theory]
    [InlineData("chair12", "chair", "12")]
    [InlineData("12", "", "12")]
    [InlineData("chair", "chair", "")]
    [InlineData("", "", "")]
    [InlineData(null, null, "")]
    public void NamesComeApartAtTheirTrailingDigits(string? name, string? letters, string digits)
    {
        // Both are called on null too: the letters stay null, while the digits come back as an
        // empty string.
        Assert.Equal(letters, name.RemoveNumeralAtTheEndOfString());
        Assert.Equal(digits, name.GetNumeralAtTheEndOfString());
    }

    [Fact]
    public void WhatIsNoNumberCountsAsNone()
    {
        // The whole text has to be a number: "12 coins" gives 0, not 12. For truth values, case
        // and surrounding blanks don't matter.
        Assert.Equal((12, 0, 0f, true, false), ("12".TryGetInt(), "12 coins".TryGetInt(), "".TryGetFloat(), " TRUE ".TryGetBool(), "yes".TryGetBool()));
    }

    [Fact]
    public void NumbersRoundToTheEvenNeighbour()
    {
        var v = new Vector3(2.5f, 3.5f, 0.5f);
        // Ties go to the even side, so 2.5 gives 2 and 3.5 gives 4. Without the argument Z is left
        // alone and keeps its 0.5.
        Assert.Equal((new Vector3(2, 4, 0), new Vector3(2, 4, 0.5f)), (v.Round(true), v.Round()));
        // Int cuts towards zero: -1.7 becomes -1, where rounding down would give -2.
        Assert.Equal(new Vector3(-1, 1, 0), new Vector3(-1.7f, 1.7f, 0).Int());
    }

    /// <summary>
    /// Angles run from -180 to 180. One beyond that isn't wrapped round: 200 gives FIRST, not the
    /// THIRD of -180.
    /// </summary>
    [Theory]
    [InlineData(0, Extensions.Quadrans.FIRST)]
    [InlineData(180, Extensions.Quadrans.SECOND)]
    [InlineData(-180, Extensions.Quadrans.THIRD)]
    [InlineData(-90, Extensions.Quadrans.FOURTH)]
    [InlineData(200, Extensions.Quadrans.FIRST)]
    public void AnglesHaveQuarters(float angle, Extensions.Quadrans quarter) => Assert.Equal(quarter, Extensions.GetQuadransFromAngle(angle));

    [Fact]
    public void BoxesOverlapWhateverTheirDepth()
    {
        var (a, b) = (Bounds.FromCorners(new(0, 0, 0), new(4, 4, 0)), Bounds.FromCorners(new(2, 2, 50), new(6, 6, 60)));
        // In X and Y the boxes share 2 to 4, hence centre 3, size 2 and area 4. Their depths, 0
        // and 50 to 60, don't meet and don't count.
        Assert.Equal(new Bounds(new Vector3(3, 3, 0), new Vector3(2, 2, 0)), a.IntersectionOfBounds2D(b));
        Assert.Equal(4, a.AreaOfIntersectBounds2D(b));
        // Moved to X 38 to 42 the box misses the first, and the answer is an empty default.
        Assert.Equal(default, a.IntersectionOfBounds2D(b with { Center = new Vector3(40, 0, 0) }));
    }

    [Fact]
    public void SecondsBecomeTwoDigits()
    {
        const long Seconds = 3725;
        // 3725 seconds are 1 hour, 2 minutes and 5 seconds. Days are not padded to two digits.
        Assert.Equal(("0", "01", "02", "05"), (TimeConverter.GetDays(Seconds), TimeConverter.GetHours(Seconds), TimeConverter.GetMinutes(Seconds), TimeConverter.GetSeconds(Seconds)));
        Assert.Equal(("62", "01"), (TimeConverter.GetTotalMinutes(Seconds), TimeConverter.GetTotalHours(Seconds)));
        var monday = new DateTime(2026, 1, 5);
        // A Monday is its own next Monday, so the answer can be the day passed in.
        Assert.Equal((monday, monday.AddDays(6)), (TimeConverter.GetNextWeekday(monday, DayOfWeek.Monday), TimeConverter.GetNextWeekday(monday, DayOfWeek.Sunday)));
    }

    [Fact]
    public void ListsAreEqualInAnyOrder()
    {
        // True doesn't promise the same items: a, a passes against a, b.
        Assert.True(new List<string> { "a", "a" }.ListEqual(["a", "b"]));
        Assert.False(new List<string> { "a", "b" }.ListEqualWithOrder(["b", "a"]));
        // Index 2 lies past the end, so the list comes back as it was instead of throwing.
        Assert.Equal(["a", "b"], new List<string> { "a", "b" }.SwapElement(0, 2));
        // Looking for null gives -1 even though a null stands at index 1.
        Assert.Equal(-1, IndexFinder.FindIndex(["a", null], null));
        Assert.Equal("True False ", IndexFinder.Log([true, false]));
        Assert.False(ListHelper.IsIntersect([], ["a"]));
    }

    /// <summary>
    /// Equality goes by Value and Clone makes a new coin, so the test can tell equal from same. The
    /// hash follows Value, which can change: don't alter a coin while it is a key.
    /// </summary>
    private sealed class Coin(int value) : ICloneable
    {
        public int Value = value;
        public object Clone() => new Coin(Value);
        public override bool Equals(object? obj) => obj is Coin coin && coin.Value == Value;
        public override int GetHashCode() => Value;
    }

    [Fact]
    public void ClonesEqualTheirSourceUntilTheyChange()
    {
        var list = new CloneableList<Coin> { new(1), new(2) };
        var copy = list.CloneList();
        Assert.True(copy.Equals(list));
        // Changing the copy's coin leaves the source's at 1, which proves that the items were
        // cloned and not just the list.
        copy[0].Value = 7;
        Assert.Equal((1, false), (list[0].Value, copy.Equals(list)));
    }

    [Fact]
    public void ASeedRepeatsAShuffle()
    {
        var orders = new List<int[]>();
        for (var i = 0; i < 2; i++)
        {
            // Seeded again in each round; otherwise the second shuffle would go on from where the
            // first left the generator.
            Randomizer.InitState(5);
            var order = Enumerable.Range(0, 20).ToArray();
            Randomizer.RandomizeArray(order);
            orders.Add(order);
        }
        Assert.Equal(orders[0], orders[1]);
        // The upper bound is excluded: sorted, the order is 3 to 11, each once.
        Assert.Equal(Enumerable.Range(3, 9), Randomizer.CreateRandomOrder(3, 12).Order());
        Assert.Empty(Randomizer.CreateRandomOrder(0, 0));
        Assert.Equal(0, Randomizer.GetRandomElement(new List<int>()));
    }

    /// <summary>
    /// The longer side shrinks to the square and the other keeps the ratio: 200 x 50 into 100
    /// halves to 100 x 25. What fits already, 80 x 90, isn't enlarged.
    /// </summary>
    [Theory]
    [InlineData(200, 50, 100, 100, 25)]
    [InlineData(50, 80, 40, 25, 40)]
    [InlineData(80, 90, 100, 80, 90)]
    public void PicturesShrinkIntoASquare(int width, int height, float side, int newWidth, int newHeight)
    {
        var sprite = new SceneObject().Add<UISprite>();
        (sprite.Width, sprite.Height) = (width, height);
        sprite.SetQuadSize(side);
        Assert.Equal((newWidth, newHeight), (sprite.Width, sprite.Height));
    }

    [Theory]
    [InlineData("https://larkmoor.example/news?id=1", true)]
    [InlineData("mailto:help@larkmoor.example", true)]
    [InlineData("market://details?id=larkmoor", true)]
    [InlineData("file:///bin/sh", false)]
    [InlineData("calc.exe", false)]
    [InlineData("http://x && y", false)]
    public void OnlyWebMailAndStoreAddressesOpen(string address, bool opens)
    {
        Extensions.OpenURL(address);
        Assert.Equal(opens, Host.Opened.Count == 1);
        // A store address isn't passed on as given; the host is sent to the game's own store page.
        if (address.StartsWith("market:")) Assert.Equal([ServiceClient.Addresses.StorePage], Host.Opened);
    }
}

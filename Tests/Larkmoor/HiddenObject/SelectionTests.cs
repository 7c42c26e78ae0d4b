/*
 * Checks how a room's things are chosen for a round. Furnish lays out the room, Begin sets up the
 * game and Open launches a round without a list; after that Room gives the activator which Draw
 * hands to HOSelections, so the order cannot change. Draws are random, hence the loops that look
 * at the bounds of many of them. The last test plays whole rounds instead and compares what is
 * left lying.
 */
using static Larkmoor.HiddenObject.SceneAndGUIModifier;

namespace Larkmoor.Tests;

/// <summary>What of a room is played, what only lies there, and what goes.</summary>
public sealed class SelectionTests : RoundTest
{
    private static HOGameActivator Room => Controller.HOActivator!;

    /// <summary>Opens the room without a list, so that nothing is chosen yet.</summary>
    private void Open(SceneModifier modifier = SceneModifier.HOClassicGame) =>
        Play(mode: new SceneAndGUIModifier { sceneModifiers = [modifier], guiModifiers = [GUIModifier.TextMorphMode] });

    private static List<HOVisualObject> Draw(int count, List<HOVisualObject>? used = null, float share = 1, List<string>? everFound = null) =>
        HOSelections.GeneratePlayableObjects(Room, count, used ?? [], share, Room.DeprecatedPairs, Room.ActiveGroup, everFound ?? []);

    private static IEnumerable<string> Names(IEnumerable<HOVisualObject> things) => things.Select(static t => t.SceneObject.Name);

    /// <summary>
    /// The letters up to the next digit count, so the b of Cup_12b goes too; digits in front are
    /// skipped, and a name of digits alone stays as it is.
    /// </summary>
    [Theory]
    [InlineData("Cup2", "Cup")]
    [InlineData("Cup_12b", "Cup_")]
    [InlineData("2Cup", "Cup")]
    [InlineData("123", "123")]
    public void VariantsShareTheirFirstLetters(string name, string expected) => Assert.Equal(expected, HOSelections.GetShortName(name));

    [Fact]
    public void NothingTwiceAndNothingOverAnother()
    {
        // 24 things of 22 kinds, since a2 and b2 are further variants of a and b. "over" lies 15
        // from a2 and may not appear with it; "beside" lies 25 from b2 and may.
        Furnish("Attic", [.. Scattered(20), new("a2", 0, 300), new("b2", 100, 300), new("over", 15, 300), new("beside", 125, 300)]);
        Begin();
        Open();
        for (var i = 0; i < 100; i++)
        {
            var playing = Draw(12);
            // 30 is more than the room can give, so the count shows what the rules leave: 22
            // kinds, or 21 when a2 shuts out "over".
            var shown = playing.Concat(HOSelections.GenerateUnActiveObjects(Room, 30, playing, Room.DeprecatedPairs)).ToList();
            Assert.Equal(12, playing.Count);
            Assert.Distinct(shown.Select(static v => HOSelections.GetShortName(v.SceneObject.Name)));
            Assert.False(Names(shown).Contains("a2") && Names(shown).Contains("over"));
            Assert.InRange(shown.Count, 21, 22);
        }
    }

    [Fact]
    public void MostOfWhatWasFoundIsHeldBack()
    {
        Furnish("Attic", Scattered(20));
        Begin();
        Open();
        var used = Room.HOVisualObjects.GetRange(0, 8);
        // A share of 0.25 lets at most 2 of 8 be used things. Twelve others are there, so a draw
        // can also do without them.
        var again = Enumerable.Range(0, 60).Select(_ => Draw(8, used, 0.25f).Intersect(used).Count()).ToList();
        Assert.Equal((0, 2), (again.Min(), again.Max()));
        Assert.Equal(20, Draw(20, used, 0).Count);  // rather than too few
    }

    /// <summary>From the third play on the cup is sought; two plays long it is the one on the shelf.</summary>
    [Theory]
    [InlineData(1, "")]
    [InlineData(3, "cup2")]
    [InlineData(4, "cup2")]
    [InlineData(5, "cup1 cup2 cup3")]
    public void TheDesignCanWantThings(int play, string expected)
    {
        Furnish("Attic", [.. Scattered(20), new("cup1", 0, 300), new("cup2", 100, 300), new("cup3", 200, 300)]);
        // Wanted from play 3 for 2 plays: plays 3 and 4 give cup2, play 5 any cup. The entry
        // "nothing" matches no thing here and must not upset the draw.
        Begin(location: """
            , "IgnoreHOItemsSettings": false, "itemsSettings": [[
            { "Name": "cup", "Variant": "2", "LocationPlayCount": 3, "RepeatCount": 2 }, { "Name": "a", "Disabled": true }, { "Name": "nothing" }]]
            """);
        // The play being opened is one more than the completions, so play 3 needs two of them
        // first.
        for (var i = 1; i < play; i++) Session.HOStatistics.CompleteHO("Locations.Attic");
        Open();
        // SingleOrDefault throws if two cups come in one draw, and gives null for a draw without
        // one.
        var drawn = Enumerable.Range(0, 60).Select(static _ => Names(Draw(2)).SingleOrDefault(static n => n.StartsWith("cup"))).ToHashSet();
        if (expected == "") Assert.Contains(null, drawn);
        else Assert.Equal(expected.Split(' '), drawn.Order());
    }

    [Fact]
    public void PairsAreTwoOfAKind()
    {
        // Thirty things make fifteen pairs, from a0 and a1 (i = 0, 1) to o0 and o1 (i = 28, 29).
        Furnish("Attic", [.. Enumerable.Range(0, 30).Select(static i => new Thing($"{(char)('a' + i / 2)}{i % 2}", i % 10 * 90 - 405, i / 10 * 90 - 180)), .. Scattered(26)[16..]]);
        Begin();
        Open(SceneModifier.HOPairGame);
        // b1 is missing, so b does not count as a known pair; a and c do.
        List<string> found = ["a0", "a1", "b0", "c0", "c1"];
        for (var i = 0; i < 50; i++)
        {
            var pairs = Names(Draw(12, everFound: found)).Chunk(2).ToList();
            Assert.Equal(6, pairs.Count);
            Assert.All(pairs, static pair => Assert.True(pair[0][0] == pair[1][0] && pair[0] != pair[1], string.Join(' ', pair)));
            var known = pairs.ConvertAll(pair => pair.All(found.Contains));
            Assert.Equal(known.OrderDescending(), known);  // what was found before comes first
        }
    }

    /// <summary>Rows that begin under the list: what is covered goes, the same in every resolution, wherever the player looks.</summary>
    [Fact]
    public void NothingHidesUnderTheInterface()
    {
        // Ten columns, a to j, of six rows, a to f, from y -490 up to -265: i = 31 gives fb at x
        // 35, y -445.
        var things = Enumerable.Range(0, 60).Select(static i => new Thing($"{(char)('a' + i / 6)}{(char)('a' + i % 6)}", i / 6 * 70 - 315, i % 6 * 45 - 490)).ToArray();
        Furnish("Attic", [.. things, new("aside", 900, 0)]);
        // 100 is more than the 61 things, so what is missing later was taken away and not just
        // left unchosen.
        Begin(settings: """, "SkillLevels": [{ "ItemsCount": 100 }]""");
        var left = new List<string[]>();
        foreach (var height in (int[])[768, 2160])
        {
            Host.Resize(height * 4 / 3, height);
            Play();
            left.Add([.. Names(Game.HOVisualObjects).Order()]);
            GoHome();
        }
        Assert.Equal(left[0], left[1]);
        Assert.All((string[])["aside", "ea", "fb"], name => Assert.DoesNotContain(name, left[0]));
        Assert.Equal(10, left[0].Count(static name => name[1] == 'f'));
    }
}

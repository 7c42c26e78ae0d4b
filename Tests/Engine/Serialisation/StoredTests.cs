/*
 * Checks the forms in which data is stored: JSON and BSON with type tags, zlib streams, text
 * hashes and an XML reader. The tree and Text describe the same data, so a round trip through
 * either form is checked by writing the result as JSON and comparing it with Text. Tests that need
 * tags call Register themselves, since one of them first checks what happens without.
 */
using Newtonsoft.Json;

namespace Engine.Tests.Serialisation;

public sealed class StoredTests : EngineTest
{
    private enum Season { Spring = 1, Autumn = 3 }

    /// <summary>
    /// Only marked members are stored, whatever their access: the private field is written, the
    /// public Unsaved is not.
    /// </summary>
    [JsonObject(MemberSerialization.OptIn)]
    private class Node
    {
        [JsonProperty] private int secret = 7;
        [JsonProperty("name")] public string Name = "";
        [JsonProperty] public Dictionary<string, Node> Below = [];
        public string Unsaved = "";

        public int Secret { get => secret; set => secret = value; }
    }

    private sealed class Box : Node
    {
        [JsonProperty] public DateTime Opened { get; set; }
        /// <summary>
        /// Starts filled to show that reading replaces a list rather than adding to it.
        /// </summary>
        [JsonProperty] public List<object> Slots = ["by default"];
        [JsonProperty] public Dictionary<Season, Season> Seasons = [];
        [JsonProperty] public string? Absent { get; set; }
    }

    private sealed record Plain(int Number);

    /// <summary>
    /// Holds the awkward cases: ticks finer than a millisecond, a string that looks like a date and
    /// must stay a string, mixed values in a list of objects, and "b" put in before "a" to show
    /// that entries are not sorted.
    /// </summary>
    private readonly Node tree = new()
    {
        Name = "root",
        Below =
        {
            ["b"] = new Node { Name = "b", Secret = 8, Unsaved = "x" },
            ["a"] = new Box
            {
                Name = "a",
                Opened = new DateTime(2026, 3, 1, 10, 0, 0, DateTimeKind.Utc).AddTicks(1234567),
                Slots = [1, "2026-03-01T10:00:00Z", 0.5f, new List<Plain> { new(1) }, new Plain(2)],
                Seasons = { [Season.Spring] = Season.Autumn },
            },
        },
    };

    /// <summary>
    /// A tag appears only where the value's class differs from the declared one: "a" is a Box among
    /// nodes and has one, "b" has none. Enums are names as keys but numbers as values, and the null
    /// Absent is left out.
    /// </summary>
    private const string Text = """
        {
          "secret": 7,
          "name": "root",
          "Below": {
            "b": {
              "secret": 8,
              "name": "b",
              "Below": {}
            },
            "a": {
              "$type": "box",
              "secret": 7,
              "name": "a",
              "Below": {},
              "Opened": "2026-03-01T10:00:00.1234567Z",
              "Slots": [
                1,
                "2026-03-01T10:00:00Z",
                0.5,
                {
                  "$type": "plains",
                  "$values": [
                    {
                      "Number": 1
                    }
                  ]
                },
                {
                  "$type": "plain",
                  "Number": 2
                }
              ],
              "Seasons": {
                "Spring": 3
              }
            }
          }
        }
        """;

    private static void Register()
    {
        TypeTags.Register<Box>("box");
        TypeTags.Register<Plain>("plain");
        TypeTags.Register<List<Plain>>("plains");
    }

    [Fact]
    public void TextAndBinaryFormsGiveBackWhatWasStored()
    {
        Register();
        Assert.Equal(Text, Stored.Json.Write(tree));
        Assert.Equal(Text, Stored.Json.Write(Stored.Json.Read<Node>(Text)));

        var image = Stored.Bson.Write(tree);
        var clone = Stored.Bson.Read(image, typeof(Node))!;
        Assert.Equal(Text, Stored.Json.Write(clone));
        // Equal bytes show that the binary form is repeatable and that the copy has lost nothing
        // the JSON comparison might miss.
        Assert.Equal(image, Stored.Bson.Write(clone));
        Assert.Equal([1, 2], Stored.Bson.Read<List<int>>(Stored.Bson.Write(new[] { 1, 2 })));
    }

    [Fact]
    public void ReadingKeepsDefaultsForNullsAndSkipsStrangers()
    {
        Register();
        // The null leaves the name at its default, and the unknown member is passed over together
        // with the tag inside it.
        var box = Stored.Json.Read<Box>("""{ "name": null, "stranger": { "$type": "box" }, "Slots": ["only"] }""")!;
        Assert.Equal("", box.Name);
        Assert.Equal(["only"], box.Slots);
        // Empty text gives null instead of an exception.
        Assert.Null(Stored.Json.Read<Box>(""));
    }

    [Fact]
    public void OnlyRegisteredClassesCanBeNamed()
    {
        Assert.Throws<JsonSerializationException>(() => Stored.Json.Write(tree));
        Assert.Throws<JsonSerializationException>(() => Stored.Json.Read<Node>(Text));
        Register();
        // A tag that is taken can't be given to a second class.
        Assert.Throws<ArgumentException>(() => TypeTags.Register<Node>("box"));
        Assert.Throws<JsonSerializationException>(() => Stored.Json.Read<object>("""{ "$type": "System.IO.FileInfo, System.Runtime" }"""));
        // The tag is registered, but its class is not a Node, so it doesn't fit the place where it
        // stands.
        Assert.Throws<JsonSerializationException>(() => Stored.Json.Read<Node>("""{ "$type": "plain" }"""));

        // Outside does not act on tags: the result is a plain Node although "box" is registered,
        // and in a dictionary the tag is an entry like the others.
        Assert.Equal(typeof(Node), Stored.Outside.Read<Node>("""{ "$type": "box", "name": "n" }""")!.GetType());
        Assert.Equal("box", Stored.Outside.Read<Dictionary<string, string>>("""{ "$type": "box" }""")!["$type"]);
    }

    [Theory]
    [InlineData("")]
    [InlineData("Größe, 大きさ, размер")]
    public void CompressedTextHasItsFrame(string text)
    {
        var packed = Zlib.Compress(System.Text.Encoding.UTF8.GetBytes(text));
        Assert.Equal([0x78, 0xDA], packed[..2]);
        Assert.Equal(text, System.Text.Encoding.UTF8.GetString(Zlib.Decompress(packed)));
    }

    [Fact]
    public void CutStreamsGiveTheirBeginningAndDamagedOnesThrow()
    {
        var bytes = new byte[50_000];
        // The fixed seed makes the bytes the same in each run. Random bytes hardly shrink, so half
        // of the packed stream still holds a good part of them.
        new Random(1).NextBytes(bytes);
        var packed = Zlib.Compress(bytes);
        var half = Zlib.Decompress(packed[..(packed.Length / 2)]);
        Assert.InRange(half.Length, 1, bytes.Length - 1);
        Assert.Equal(bytes[..half.Length], half);
        Assert.Empty(Zlib.Decompress([]));

        // Changes one bit of the checksum that ends a zlib stream. The data before it is whole, so
        // only a reader that compares the checksum notices.
        packed[^1] ^= 1;
        Assert.Throws<InvalidDataException>(() => Zlib.Decompress(packed));
        Assert.Throws<InvalidDataException>(() => Zlib.Decompress("{ \"a\": 1 }"u8.ToArray()));
    }

    /// <summary>
    /// The last two cases share one number: the hash stops at the first zero character, so what
    /// follows it does not count.
    /// </summary>
    [Theory]
    [InlineData("", 371857150)]
    [InlineData("abc", 1099313834)]
    [InlineData("abc\0d", 1099313834)]
    public void TextHashesStayTheSameForEver(string text, int hash) => Assert.Equal(hash, StableHash.Of(text));

    [Fact]
    public void XmlTakesNoTypeDefinitions()
    {
        using var reader = Stored.Xml(new MemoryStream("<!DOCTYPE a [<!ENTITY b 'c'>]><a>&b;</a>"u8.ToArray()));
        // The reader is made without complaint; the refusal comes with the first read that meets
        // the type definition.
        Assert.Throws<System.Xml.XmlException>(() => reader.MoveToContent());
    }
}

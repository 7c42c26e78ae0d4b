using ContentBuilder;

namespace Benchmark;

/// <summary>How long an author waits for a room, and for the town.</summary>
internal static class Rooms
{
    internal const string Room = "OldWard", Place = "x: 1269,", OtherPlace = "x: 1271,";

    [Part("--content")]
    internal static void Measure()
    {
        using (var workshop = new Workshop(new RoomMaker(), "rooms/moods.yaml", $"rooms/{Room}.yaml", $"rooms/{Room}"))
        {
            Table.Write($"building a room from nothing, on {Workshop.Cores} cores", workshop.Build(), 30, "s");
            var made = workshop.Read($"rooms.{Room}");
            workshop.Change($"rooms/{Room}.yaml", Place, OtherPlace);
            Table.Write("… after moving one picture", workshop.Build(), 8, "s");
            if (made.AsSpan().SequenceEqual(workshop.Read($"rooms.{Room}"))) throw new InvalidOperationException("No picture was moved.");
            workshop.Change($"rooms/{Room}.yaml", OtherPlace, Place);
            workshop.Build();
            Table.Write("… bytes that differ when nothing does", made.Zip(workshop.Read($"rooms.{Room}")).Count(pair => pair.First != pair.Second), 0, "");
        }
        using (var workshop = new Workshop(new MapMaker(), "art/town", "map"))
        {
            Table.Write($"drawing the whole town, on {Workshop.Cores} cores", workshop.Build(), 60, "s");
            workshop.Change("map/places.tsv", "\tclock-tower\t80\t", "\tclock-tower\t82\t");
            Table.Write("… after moving a name", workshop.Build(), 1, "s");
        }
    }
}

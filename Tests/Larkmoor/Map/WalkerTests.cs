/*
 * Checks the graph of way points, the figures that move along it, and the rules by which
 * NPCGenerator makes, limits and keeps monsters. The tests of the graph and the stroller share the
 * five points built by Streets, a new graph at each call. The monster tests call Haunt first: it
 * supplies the settings and the one kind of monster that they then look up by the name in Snicker.
 * NPCGenerator's list of states is what they judge by.
 */
namespace Larkmoor.Tests;

/// <summary>The streets, and whoever walks there.</summary>
public sealed class WalkerTests : EconomyTest
{
    private const string Snicker = "NPC.Enemies.Imps.Snicker";

    /// <summary>0, 1 and 2 lie in a row, 3 leads off the middle one; 4 stands alone.</summary>
    private static WayPointsGraph Streets()
    {
        var streets = new SceneObject("Streets").Add<WayPointsGraph>();
        // Each way is entered at both of its ends: 0 names 1, and 1 names 0. Depth is 1000 plus y,
        // so point 3 lies at 1100.
        int[][] next = [[1], [0, 2, 3], [1], [1], []];
        Vector2[] places = [new(0, 0), new(100, 0), new(200, 0), new(100, 100), new(300, 300)];
        streets.WayPoints = [.. next.Select((n, i) => new WayPointData { index = i, next = n, position = new(places[i], 1000 + places[i].Y) })];
        return streets;
    }

    /// <summary>
    /// The start is left out and the goal comes twice: 0 to 3 passes 1 and reads 1 3 3. From a
    /// point to itself the goal comes once, but at 4, which has no neighbours, nothing comes. A
    /// goal out of reach gives an empty path too.
    /// </summary>
    [Theory]
    [InlineData(0, 1, "1 1")]
    [InlineData(0, 3, "1 3 3")]
    [InlineData(2, 2, "2")]
    [InlineData(4, 4, "")]
    [InlineData(0, 4, "")]
    public void APathEndsTwice(int from, int to, string path)
    {
        var streets = Streets();
        Assert.Equal(path, string.Join(' ', streets.ShortestPath(streets.WayPoints[from], streets.WayPoints[to]).Select(static p => p.index)));
    }

    [Fact]
    public void StreetsAreTakenApartAndPutTogether()
    {
        var streets = Streets();
        var before = streets.ToTable();
        streets.EditWayPoints();
        streets.SaveWayPoints();
        Assert.Equal(before, streets.ToTable());

        streets.EditWayPoints();
        var points = new List<WayPoint>();
        streets.AllBelow(points);
        streets.AddWPLine(points[0], points[1]);  // is there already
        streets.AddWPLine(points[4], points[3]);
        // The new point is the sixth, halfway between 0 and 1, and splits their line in two.
        Assert.Equal(new Vector2(50, 0), streets.AddWPAtLine(streets.FindLine(points[0], points[1])!).Transform.Position.ToVector2());
        points[2].SceneObject.DestroyNow();
        streets.UpdateChildInfo();
        streets.SaveWayPoints();
        // With point 2 gone, the old 3, 4 and 5 are now 2, 3 and 4. So 0>4 and 1>4 are the halves
        // of the split line, 1>2 is the old way from 1 to 3, and 2>3 is the one added between 3
        // and 4. The line added twice is there once.
        Assert.Equal("0>4 1>2 1>4 2>3", string.Join(' ', streets.WayPoints.SelectMany(static p => p.next.Where(n => n > p.index).Order().Select(n => $"{p.index}>{n}"))));
        // The objects made for editing are gone after saving; the graph keeps its points as data.
        Assert.Equal(0, streets.Transform.ChildCount);
    }

    [Fact]
    public void TheFirstOfThoseEquallyNearIsNearest()
    {
        // Points 0 and 1 are both 50 away. A graph without points, as below, gives null.
        Assert.Equal(0, Streets().FindNearestPoint(50, 0)!.index);
        Assert.Null(new SceneObject("Desert").Add<WayPointsGraph>().FindNearestPoint(0, 0));
    }

    /// <summary>
    /// Eight directions, counted from negative y by way of positive x, with the diagonals at the
    /// odd numbers. The last case is a little off the axis and still gives 6, not 7.
    /// </summary>
    [Theory]
    [InlineData(0, -1, 0)]
    [InlineData(1, 0, 2)]
    [InlineData(0, 1, 4)]
    [InlineData(-1, 0, 6)]
    [InlineData(-1, -1, 7)]
    [InlineData(-1, -0.01f, 6)]
    public void FiguresLookWhereTheyGo(float x, float y, int direction) => Assert.Equal(direction, NPC.DirectionTo(default, new Vector3(x, y, 0)));

    [Fact]
    public void AStrollerTurnsBackOnlyWhereTheWayEnds()
    {
        var streets = Streets();
        var stroller = new SceneObject("Stroller").Add<WayMover>();
        (stroller.WayGraph, stroller.Speed) = (streets, 1000);
        var visited = new List<int>();
        for (var i = 0; i < 600; i++)
        {
            // A point counts as visited when the stroller stands exactly on it, and is noted once
            // however many frames it stays.
            Host.Step();
            if (streets.FindNearestPoint(stroller.Transform.Position.X, stroller.Transform.Position.Y) is { } near && stroller.Transform.Position == near.position
                && visited.LastOrDefault(-1) != near.index) visited.Add(near.index);
        }
        Assert.Equal([0, 1, 2, 3], visited.Distinct().Order());
        // Points 0, 2 and 3 have one neighbour, so the stroller must return to where it came from.
        // At 1 it has a choice and must not: 0 1 2 1 3 passes, 0 1 0 does not.
        for (var i = 2; i < visited.Count; i++) Assert.Equal(visited[i - 1] != 1, visited[i] == visited[i - 2]);
    }

    /// <summary>
    /// Room for three monsters, a summon time of 60, and one level that counts from firstLevel
    /// kills. With 5 and no victory yet, no level has been reached.
    /// </summary>
    private static void Haunt(int firstLevel = 0) => Begin(
        ("Settings.NPCGeneratorSettings", $$"""{ "$type": "Walkers", "MaxMonstersCount": 3, "MonstersLevels": [{ "KillsCount": {{firstLevel}}, "SummonTime": 60 }] }"""),
        ("NPC.Enemies.Imps", """{ "$type": "MonsterGroup" }"""),
        (Snicker, """{ "$type": "Character", "Type": 0, "coinsReward": 25, "ItemsReward": [{ "ItemName": "Items.Rope" }] }"""));

    /// <summary>Also before the first victory that the levels know of.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public void AMonsterIsSummonedOnceAtATime(int firstLevel)
    {
        Haunt(firstLevel);
        var generator = NPCGenerator.Instance;
        Assert.NotNull(generator.SummonMonster(Get<NPCModel>(Snicker)));
        Assert.Null(generator.SummonMonster(Get<NPCModel>(Snicker)));
        Assert.Equal([Monster.State.WaitingForSummon], generator.npcData.NPCList.Select(static s => s.MonsterState));
        // Seventy steps of one second, past the summon time of 60.
        Host.Step(70, 1);
        Assert.Equal([Monster.State.Idle], generator.npcData.NPCList.Select(static s => s.MonsterState));
    }

    [Fact]
    public void ATownHasRoomForSoManyMonsters()
    {
        Haunt();
        var generator = NPCGenerator.Instance;
        // States are created directly, as a second summons would be refused while the first still
        // waits.
        for (var i = 0; i < 3; i++) generator.CreateNewState(Get<NPCModel>(Snicker), "");
        Assert.Equal([1, 2, 3], generator.npcData.NPCList.Select(static s => s.ID));
        Assert.Null(generator.SummonMonster(Get<NPCModel>(Snicker)));
        Assert.Equal("ID_Text_Message_MaxMonsters", Message);
    }

    [Fact]
    public void MonstersAreStillThereAfterTheControllersHaveGone()
    {
        Haunt();
        NPCGenerator.Instance.CreateNewState(Get<NPCModel>(Snicker), "Old Snick");
        LogicControllersList.DisposeAll();
        Reload();
        // The generator is asked for anew after each Reload, so the name has to come from what was
        // saved.
        Assert.Equal(["Old Snick"], NPCGenerator.Instance.npcData.NPCList.Select(static s => s.NPCName));

        Forget(Snicker);  // a kind that the game no longer has
        Reload();
        Assert.Empty(NPCGenerator.Instance.npcData.NPCList);
    }

    /// <summary>
    /// A half is rounded to the even number: 25 coins times 0.1 is 2.5 and pays 2, times 0.14 is
    /// 3.5 and pays 4.
    /// </summary>
    [Theory]
    [InlineData(0.1f, 2)]  // 2.5
    [InlineData(0.14f, 4)]  // 3.5
    public void AFightCanBeLeftOut(float modifier, int coins)
    {
        Haunt();
        NPCGenerator.Instance.CreateNewState(Get<NPCModel>(Snicker), "");
        var before = Player.Coins;
        GlobalModifiers.MonsterCoinsReward = modifier;
        MapController.SimulateMonsterAttack(Get<NPCModel>(Snicker));
        // Must change nothing: coins, rope and kill are each counted once below.
        MapController.SimulateMonsterAttack(Get<NPCModel>(Snicker));  // there is none left
        Assert.Equal((coins, 1, 1), (Player.Coins - before, Held("Items.Rope"), NPCGenerator.Instance.GetAllMonsterKillsCount()));
        Assert.Empty(NPCGenerator.Instance.npcData.NPCList);
    }
}

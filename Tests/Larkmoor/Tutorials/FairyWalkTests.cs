namespace Larkmoor.Tests;

public sealed class FairyWalkTests() : LedTest(new() { Lessons = true, Quest = "captain_Flower" })
{
    /// <summary>She comes from the edge of the first view to its middle, where the fountain is, and stays there.</summary>
    [Fact]
    public void TheFirstFairyWalksIntoTheSquare()
    {
        GoTo();
        var square = Camera.Transform.Position.ToVector2();
        Assert.True(Host.StepUntil(static () => Fairy is not null, 3000));
        Host.Step(5);
        Assert.True(Away() > 300, $"She begins {Away():0} from the middle");
        Host.Step(60 * 60);
        Assert.True(Away() < 200, $"After a minute she is {Away():0} from the middle");
        Host.Step(60 * 60);
        Assert.True(Away() < 200, $"After another she is {Away():0} from the middle");

        float Away() => Vector2.Distance(Fairy!.Transform.Position.ToVector2(), square);
    }

    private static Monster? Fairy => Map.Monsters.Find(static monster => monster.Data?.NPCPath == "NPC.Enemies.Fairy.Fairy_Moss");
}

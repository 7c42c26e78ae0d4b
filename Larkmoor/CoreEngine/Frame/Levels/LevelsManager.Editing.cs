namespace Larkmoor.Frame;

/// <content>Changes of the graph itself, for tools.</content>
public sealed partial class LevelsManager
{
    public void Clear()
    {
        Levels.Clear();
        Groups.Clear();
        curWayID = curGroupID = 0;
    }

    public int GenerateWayID() => curWayID++;
    public int GenerateGroupID() => curGroupID++;

    public void RemoveWay(int id)
    {
        if (GetWay(id) is not { } way) return;
        if (Levels.Find(l => l.Ways.Contains(way)) is { } level) level.Ways.Remove(way);
        else Groups.Find(g => g.ways.Contains(way))!.ways.Remove(way);
    }

    /// <summary>Takes a level out. Those behind it move up, as their scenes do in the build list.</summary>
    public void RemoveLevel(int id)
    {
        if (GetLevel(id) is not { } removed) return;
        Levels.Remove(removed);
        foreach (var way in AllWays) way.levelID = After(way.levelID);
        foreach (var level in Levels) level.id = After(level.id);
        foreach (var group in Groups)
        {
            group.levels.Remove(id);
            for (var i = 0; i < group.levels.Count; i++) group.levels[i] = After(group.levels[i]);
        }

        int After(int level) => level == id ? -1 : level > id ? level - 1 : level;
    }

    public (string[] Names, int[] Ids) GetLevelsNames(bool addEmpty)
    {
        var all = Levels.Select(static l => (l.name, l.id));
        if (addEmpty) all = all.Prepend(("Empty", -1));
        return ([.. all.Select(static l => l.name)], [.. all.Select(static l => l.id)]);
    }

    /// <param name="nameFromList">Folders or other words may stand before the name.</param>
    public Level? GetLevelForEditor(string nameFromList) => GetLevel(nameFromList[(nameFromList.LastIndexOfAny([' ', '/']) + 1)..]);
}

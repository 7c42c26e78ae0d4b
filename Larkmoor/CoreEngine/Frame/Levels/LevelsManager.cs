namespace Larkmoor.Frame;

/// <summary>
/// Moves the game from one scene to another, behind a cover that fades in and out. Scenes are the levels of a small graph, and named ways lead from
/// one to the next.
/// </summary>
public sealed partial class LevelsManager : SceneComponent, ICoreManager
{
    public enum LoadType
    {
        None = 0,

        /// <summary>The level takes the place of the current one.</summary>
        LoadLevel = 1,

        /// <summary>It comes beside the current one.</summary>
        AddLevel = 2,
    }

    public abstract class EditorItem
    {
        /// <summary>The item's name, which may begin with folders: "Rooms/Attic".</summary>
        public string name = "";

        /// <summary>Where the item is drawn in a picture of the graph.</summary>
        public Rect position = new(10, 10, 1, 1);

        public string ShortName => name[(name.LastIndexOf('/') + 1)..];
    }

    public sealed class Level : EditorItem
    {
        /// <summary>The scene's place in the build list.</summary>
        public int id;
        public List<Way> Ways = [];
    }

    public sealed class Way : EditorItem
    {
        public int id = -1, levelID = -1;
        public LoadType levelLoadType = LoadType.LoadLevel;

        public Way() => name = "EmptyWay";
    }

    /// <summary>Levels that share some ways.</summary>
    public sealed class Group : EditorItem
    {
        public int id = -1;
        public List<int> levels = [];
        public List<Way> ways = [];

        public Group() => name = "Empty Group";

        public List<Level> GetLevels(LevelsManager? manager) => manager is null ? [] : manager.Levels.FindAll(l => levels.Contains(l.id));
    }

    /// <summary>Ways that exist everywhere: to the level before, and to the current one from its beginning.</summary>
    public const string PreviousLevelName = "#GoBack#", ReloadLevelName = "#ReloadCurrent#";

    public List<Level> Levels = [];
    public List<Group> Groups = [];

    /// <summary>Whether the cover is shown. Without it a level comes at once.</summary>
    public bool useFading = true;

    /// <summary>Seconds that the cover takes to fade; the music takes a second at least.</summary>
    public float fadingTime = 0.5f;

    private int curWayID, curGroupID, prevLevelID = -1, curLevelID = -1;

    public Level? CurLevel
    {
        get => GetLevel(curLevelID);
        set
        {
            if (value is not null && Levels.Contains(value)) curLevelID = value.id;
        }
    }

    public Level? PrevLevel
    {
        get => GetLevel(prevLevelID);
        set
        {
            if (value is not null && Levels.Contains(value)) prevLevelID = value.id;
        }
    }

    public bool Init()
    {
        isFading = false;
        return true;
    }

    /// <summary>Takes the scene that is there for the current level.</summary>
    public void SyncCurLevel()
    {
        curLevelID = Scenes.ActiveIndex;
        InstancesManager.AudioManager?.PreparePlaylistForNextLevel(curLevelID, useFading, fadingTime);
    }

    /// <summary>Asked in every frame of a round, so it leaves no garbage.</summary>
    public Level? GetLevel(int id)
    {
        foreach (var level in Levels)
            if (level.id == id) return level;
        return null;
    }

    public Level? GetLevel(string shortName) => Levels.Find(l => l.ShortName == shortName);

    /// <summary>A way of the level itself, or else of a group that it belongs to.</summary>
    public Way? GetWay(Level? fromLevel, string wayName)
    {
        if (fromLevel is null) return null;
        if (fromLevel.Ways.Find(w => w.name == wayName) is { } own) return own;
        foreach (var group in Groups)
            if (group.levels.Contains(fromLevel.id) && group.ways.Find(w => w.name == wayName) is { } shared) return shared;
        return null;
    }

    public Way? GetWay(int id) => AllWays.FirstOrDefault(w => w.id == id);
    public Way? GetWayGlobal(string wayName) => AllWays.FirstOrDefault(w => w.name == wayName);
    public Way? GetWayFromCurrentLevel(string wayName) => GetWay(CurLevel, wayName);

    /// <summary>Where a way of the current level leads. It has to exist.</summary>
    public Level? GetLevelByWay(string wayName) => GetLevel(GetWayFromCurrentLevel(wayName)!.levelID);

    /// <summary>False when there is no such way, or a level is being changed already.</summary>
    public bool GoByWay(string wayName) => CurLevel is { } level && GoByWay(level, wayName);

    public bool GoByWay(Level fromLevel, string wayName)
    {
        var way = GetWay(fromLevel, wayName);
        if (wayName == PreviousLevelName && prevLevelID != -1) way = new Way { levelID = prevLevelID };
        if (wayName == ReloadLevelName && curLevelID != -1) way = new Way { levelID = curLevelID };
        return GoByWay(way);
    }

    /// <summary>Goes to a level that no way need lead to; false when it is the current one.</summary>
    public bool GoTo(string levelName)
    {
        var from = CurLevel?.ShortName ?? Scenes.ActiveName;
        if (from == levelName) return false;
        var way = new Way { name = $"{from}_To_{levelName}", id = GenerateWayID() };
        if (GetLevel(levelName) is not { } level) return false;
        way.levelID = level.id;
        return GoByWay(way);
    }

    /// <summary>Starts the current level anew.</summary>
    public bool ReloadLevel() => GoByWay(ReloadLevelName);

    public void StartGame() => LoadLevel(GetLevel(0));

    private IEnumerable<Way> AllWays => Levels.SelectMany(static l => l.Ways).Concat(Groups.SelectMany(static g => g.ways));
}

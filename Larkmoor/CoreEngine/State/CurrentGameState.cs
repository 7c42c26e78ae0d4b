namespace Larkmoor;

/// <summary>The design data and the player's data of one game.</summary>
public class CurrentGameState
{
    private static CurrentGameState? instance;

    public static CurrentGameState? Instance => instance;
    public static bool IsExist => instance is not null;
    public GenericDataStorageModel GenericDataStorage { get; } = new();

    public DataNode? GetModel(string path) => null;
    public T? GetModel<T>(string path) where T : DataNode => GetModel(path) as T;
    public static void Dispose() => instance = null;
}

public class LarkmoorCGS : CurrentGameState;

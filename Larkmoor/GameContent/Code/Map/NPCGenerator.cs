namespace Larkmoor;

/// <summary>Keeps the player's monsters. So far nothing sends any.</summary>
public sealed class NPCGenerator : BaseLogicController
{
    private static NPCGenerator? instance;

    public static NPCGenerator Instance => instance ??= new NPCGenerator();

    public readonly NPCData npcData = CurrentGameState.Instance.GenericDataStorage.GetSafeData(NPCData.DataTypeName, static () => new NPCData());

    /// <summary>The first living monster of a kind.</summary>
    /// <param name="npcName">Empty for any name.</param>
    /// <param name="id">-1 for any.</param>
    public NPCData.NPCState? GetAliveData(string npcPath, string npcName = "", int id = -1) =>
        npcData.NPCList.Find(n => n.IsAlive && n.NPCPath == npcPath && (npcName.Length == 0 || n.NPCName == npcName) && (id == -1 || n.ID == id));

    protected override void InternalDispose() => instance = null;
}

/// <summary>A monster that walks the town.</summary>
public sealed class Monster : MonoBehaviourEx
{
    public enum State
    {
        Idle = 0,

        /// <summary>Beaten; the reward waits.</summary>
        UnderAttack = 1,
        Dead = 2, ShouldBeRemoved = 3, WaitingForSummon = 4,
    }
}

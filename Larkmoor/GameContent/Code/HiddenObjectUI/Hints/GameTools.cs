using Larkmoor.MiniGames;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The items that help in each mini-game, in the order of their buttons.</summary>
public static class GameTools
{
    /// <summary>The tools of searches, in the order of their buttons, and what makes them.</summary>
    internal static readonly (string Path, Func<HOHintManager, HOHint> Make)[] OfSearches =
    [
        (HOBulbHint.Path, static manager => new HOBulbHint(manager)),
        (HOMagnetHint.Path, static manager => new HOMagnetHint(manager)),
        (HOHammerHint.Path, static manager => new HOHammerHint(manager)),
        (HOFlareHint.Path, static manager => new HOFlareHint(manager)),
        (TimeHint.Path, static manager => new TimeHint(manager)),
    ];

    public static IReadOnlyList<string> Of(MiniGameType game) => game switch
    {
        MiniGameType.Mahjong => ["Items.MahjongTools.MahjongLightBulb", "Items.MahjongTools.Shuffle", "Items.MahjongTools.Bomb", TimeHint.Path],
        MiniGameType.Words => ["Items.WordsTools.TwoLetters", "Items.WordsTools.CompleteWord", TimeHint.Path],
        MiniGameType.Pairs => ["Items.PairsTools.PairsHint", TimeHint.Path],
        MiniGameType.Bingo => ["Items.BingoTools.MarkNumberHint", "Items.BingoTools.RandomNumbersHint", TimeHint.Path],
        MiniGameType.MemoryCards => ["Items.MemoryCardsTools.OpenPairHint", "Items.MemoryCardsTools.ShowAllHint"],
        MiniGameType.Puzzle => ["Items.PuzzleTools.Ring", TimeHint.Path],
        MiniGameType.Flow => ["Items.FlowTools.ShowValidTubeHint", TimeHint.Path],
        MiniGameType.Flasks => ["Items.FlasksTools.CancelHint", "Items.FlasksTools.AddFlaskHint", TimeHint.Path],
        _ => [],
    };

    /// <summary>The items that a game counts. One of them counts the extra time first.</summary>
    public static IReadOnlyList<string> CountedIn(MiniGameType game) =>
        game == MiniGameType.Flasks ? [TimeHint.Path, .. Of(game).Where(static path => path != TimeHint.Path)] : Of(game);
}

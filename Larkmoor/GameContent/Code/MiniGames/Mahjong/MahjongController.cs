using Larkmoor.HiddenObject;
using Larkmoor.Models;

namespace Larkmoor.MiniGames.Mahjong;

/// <summary>One launch: which board, by day or by night, and how many pairs have been taken.</summary>
[TypeTag("MahjongRound")]
public sealed class MahjongInfo : MiniGameInfo
{
    public string LayoutName = "Canyon";
    public bool IsMahjongNightMode;

    /// <summary>A board that is tried out before it belongs to the game.</summary>
    [Newtonsoft.Json.JsonIgnore] public Layout? Trial;

    /// <summary>The number of the set of faces.</summary>
    public int Set;

    /// <summary>How the player's pairs leave the board, see <see cref="MahjongGame.Match"/>.</summary>
    public int CurrentEffect;
}

public sealed class MahjongController : MiniGameController<MahjongGame, MahjongInfo, MahjongSettingsModel, MahjongGameActivator, MahjongController>
{
    /// <summary>For whoever asks whether there is mahjong at all.</summary>
    public static string MahjongSettingsPath => MahjongSettingsModel.Path;

    public override MiniGameType MiniGameType => MiniGameType.Mahjong;
    public override string SettingsPath => MahjongSettingsPath;

    public override void MountLocation(LocationModel location)
    {
        var data = location.HOData;
        var levels = Settings!.Levels;
        var level = levels[Math.Clamp(UniversalController.Instance.GetSkillLevel(data.Points).Stars, 0, levels.Count - 1)];
        Info = new MahjongInfo
        {
            LayoutName = data.Layout == MahjongSettingsModel.RandomLayoutName ? Randomizer.GetRandomElement(level.Layouts) ?? "" : data.Layout,
            IsMahjongNightMode = data.IsMahjongNightMode,
            Set = Randomizer.GetRandomElement(level.Sets),
        };
    }
}

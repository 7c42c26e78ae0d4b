using Larkmoor.HiddenObject;

namespace Larkmoor.MiniGames;

/// <summary>In the scene of each mini-game: brings its stage, the template called like the scene and "_scene".</summary>
public class MiniGameLoader : LocationLoader
{
    protected override string GetAssetName() => $"{Scenes.ActiveName}_scene";
}

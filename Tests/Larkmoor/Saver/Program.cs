using Engine;

// Saver FOLDER: goes on with the game that is saved there, saves it without end and tells of every save that is done. A test kills it.
using var only = FolderLock.Take(args[0]);
if (only is null) return 2;
using var host = Host.Headless(new HostOptions { PersistentFolder = args[0], Program = typeof(GameEntry).Assembly });
GameEntry.Announce();
InstancesManager.CreateInstanceManager();
var players = InstancesManager.PlayersManager;
players.Load(async: false, null, noSync: true);
var player = CurrentGameState.Instance.GetModel<PlayerInfoModel>(PlayerInfoModel.Path)!;
while (true)
{
    player.Coins++;
    if (!CurrentGameState.Instance.SaveToFile(PlayersManager.SavePath)) return 1;
    Console.WriteLine($"Saved {player.Coins}");
    if (player.Coins % 3 == 0 && !players.MakeBackup()) return 1;
}

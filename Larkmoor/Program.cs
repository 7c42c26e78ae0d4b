/*
 * Checks the installation before the game starts, then sets the window's icon.
 */
using Larkmoor.StartUp;

return DesktopProgram.Run("Larkmoor", args, static () =>
{
    GameEntry.CheckInstallation();
    GameEntry.Start();
    if (Assets.Load<SpriteCollection>("Atlases/window") is { } sign) Screen.Icon = sign[0];
});

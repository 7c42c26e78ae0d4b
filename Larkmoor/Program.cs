using Larkmoor.StartUp;

return DesktopProgram.Run("Larkmoor", args, static () =>
{
    GameEntry.Start();
    if (Assets.Load<SpriteCollection>("Atlases/window") is { } sign) Screen.Icon = sign[0];
});

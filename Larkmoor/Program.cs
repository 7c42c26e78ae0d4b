using Engine;

return DesktopProgram.Run("Larkmoor", args, static () => { });

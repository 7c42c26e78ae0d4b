return DesktopProgram.Run("Larkmoor", args, GameEntry.Start);

using Engine;
using Engine.Demos;

// Shows one demonstration: --scene <its class name>, and the game's other switches.
return DesktopProgram.Run("Larkmoor's demonstrations", args, () =>
{
    GameEntry.Prepare();
    Demo.DefineAll();
});

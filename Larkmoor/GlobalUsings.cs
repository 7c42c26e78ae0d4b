global using System.Numerics;
global using Engine;
global using Larkmoor.Frame;
global using Larkmoor.State;
global using Larkmoor.UI;
global using Timer = Larkmoor.Frame.Timer;

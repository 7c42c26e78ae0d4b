global using System.Numerics;
global using Engine;
global using Larkmoor.Prepared;
global using Xunit;

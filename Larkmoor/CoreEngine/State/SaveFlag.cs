namespace Larkmoor.State;

/// <summary>A yes or no that is kept in the save.</summary>
[TypeTag("SaveFlag")]
public sealed class SaveFlag
{
    public bool Flag;
}

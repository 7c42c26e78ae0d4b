namespace Larkmoor;

/// <summary>A yes or no that is kept in the save.</summary>
public sealed class SaveFlag
{
    public bool Flag;
}

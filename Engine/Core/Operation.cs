namespace Engine;

/// <summary>Work that takes frames: a routine, a load, a request. Routines wait for one with <see cref="Wait.For"/>.</summary>
public abstract class Operation
{
    public virtual bool Done { get; protected set; }
    public virtual float Progress { get; protected set; }
}

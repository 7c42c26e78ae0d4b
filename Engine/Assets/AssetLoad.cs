namespace Engine;

/// <summary>An asset on its way. Its completion is told on the main thread, in a later frame than the one that asked.</summary>
public sealed class AssetLoad<T> : Operation, IAssetLoad where T : EngineObject
{
    private readonly AssetSlot? slot;
    private readonly bool holds;
    private readonly int asked = Clock.Frame;
    private readonly float earliest;
    private Action<AssetLoad<T>>? completed;
    private bool told, released;

    /// <param name="holds">The asset stays loaded until this load is released.</param>
    internal AssetLoad(AssetSlot? slot, bool holds)
    {
        (this.slot, this.holds) = (slot, holds);
        earliest = Clock.RealTime + Faults.Current.DelaySeconds;
        if (holds) slot?.Hold();
        slot?.Begin();
    }

    /// <summary>False for an address that leads nowhere.</summary>
    public bool Valid => Result.Exists;
    public T? Result { get; private set; }

    public event Action<AssetLoad<T>> Completed
    {
        add
        {
            if (told) MainThread.Post(() => { if (!released) value(this); });
            else completed += value;
        }
        remove => completed -= value;
    }

    /// <summary>Blocks until the asset is there. <see cref="Completed"/> is raised all the same, in the next frame.</summary>
    public T? WaitUntilDone()
    {
        if (!Done && !released) Finish();
        return Result;
    }

    /// <summary>Says that the asset is not needed any more; nothing is told after this.</summary>
    public void Release()
    {
        if (released) return;
        released = true;
        completed = null;
        if (holds) slot?.LetGo();
    }

    bool IAssetLoad.Advance()
    {
        if (released) return true;
        if (Clock.Frame == asked) return false;
        if (!Done)
        {
            if (Clock.RealTime < earliest || slot is not null && !slot.Advance()) return false;
            Finish();
        }
        told = true;
        Guard.Run(completed, this);
        completed = null;
        return true;
    }

    private void Finish()
    {
        Result = slot?.Get() as T;
        Progress = 1;
        Done = true;
    }
}

internal interface IAssetLoad
{
    /// <summary>Called once a frame; true when there is nothing left to do.</summary>
    bool Advance();
}

namespace Larkmoor.Services;

/// <summary>
/// Works on passwords, which takes long on purpose: a few at a time, on threads of their own, so that nobody else's call waits for them. Of the others some
/// wait, and the rest are sent away.
/// </summary>
internal sealed class Hashing
{
    private const int MostWaiting = 32;

    private readonly SemaphoreSlim turns = new(Math.Clamp(Environment.ProcessorCount / 4, 1, 4));
    private int waiting;

    /// <exception cref="RefusedException">Too many are waiting.</exception>
    internal async Task<T> Do<T>(Func<T> work)
    {
        try
        {
            if (Interlocked.Increment(ref waiting) > MostWaiting) throw new RefusedException(BackEndCode.Unavailable, "Too many players log in at this moment.");
            await turns.WaitAsync();
            try
            {
                return await Task.Factory.StartNew(work, CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
            }
            finally
            {
                turns.Release();
            }
        }
        finally
        {
            Interlocked.Decrement(ref waiting);
        }
    }
}

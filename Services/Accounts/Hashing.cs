namespace Larkmoor.Services;

/// <summary>
/// Works on passwords, which takes long on purpose: a few at a time, on threads of their own, so that nobody else's call waits for them. Of the others some
/// wait, a few from each network address, and the rest are sent away.
/// </summary>
internal sealed class Hashing
{
    private readonly SemaphoreSlim turns = new(Math.Clamp(Environment.ProcessorCount / 4, 1, 4));
    private readonly Places waiting = new(all: 32, each: 4);

    /// <exception cref="RefusedException">Too many are waiting.</exception>
    internal async Task<T> Do<T>(string from, Func<T> work)
    {
        using var place = waiting.Take(from) ?? throw new RefusedException(BackEndCode.Unavailable, "Too many players log in at this moment.");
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
}

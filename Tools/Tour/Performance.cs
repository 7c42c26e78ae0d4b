using Engine;

namespace Tour;

/// <summary>One start of the game, in its window.</summary>
internal static class Performance
{
    /// <summary>Lets somebody play until the game has ended; returns the program's exit code.</summary>
    internal static int Give(Order order, Action<Player> play)
    {
        var failed = false;
        var result = DesktopProgram.Run("Larkmoor", ["--size", order.Size, "--language", order.Language, "--data", order.DataFolder], () =>
        {
            using var player = new Player(new Album(order.Folder));
            try
            {
                play(player);
            }
            catch (Exception e)
            {
                Console.Error.WriteLine($"Error: {e.Message}\n{(e is Stuck ? e.StackTrace : e)}");
                failed = true;
                if (!Device.Ended) player.Snap("stuck");
                Device.Quit();
            }
            if (order.Chapters.Count == 0) player.Times.AppendTo(Path.Combine(order.Folder, "frames.txt"), $"Start {order.Day + 1}, {order.Size}");
        });
        return failed ? 1 : result;
    }
}

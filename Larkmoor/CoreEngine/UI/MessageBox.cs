namespace Larkmoor;

/// <summary>Short messages with up to two buttons. A button only calls its action, and the action closes the box.</summary>
public static class MessageBox
{
    /// <summary>A box with one button that stands above everything, also while the game is frozen.</summary>
    public static MessageBoxViewController? ShowErrorMessageBox(ViewController? parent, string id,
        Action<MessageBoxViewController.MessageBoxBag> firstAction, string firstTextId) => null;
}

public sealed class MessageBoxViewController : LMViewController
{
    /// <summary>What an action gets: the box, and room for the caller's own data.</summary>
    public sealed class MessageBoxBag
    {
        public MessageBoxViewController MessageBox = null!;
        public List<object> Baggage = [];
    }
}

namespace Larkmoor.UI;

/// <content>What a window hands to the one that takes its place.</content>
public partial class ViewController
{
    /// <summary>The listeners of a window's events.</summary>
    public class EventsImage
    {
        public event Action<ViewController>? OnShowWindow, OnWindowWasShown, OnHideWindow, OnWindowClosed, OnActualSizeInit, OnDepthChanged, OnWindowDestroyed;

        public EventsImage(ViewController src) => TakeImage(src);

        public virtual void TakeImage(ViewController src)
        {
            (OnShowWindow, OnWindowWasShown, OnHideWindow) = (src.OnShowWindow, src.OnWindowWasShown, src.OnHideWindow);
            (OnWindowClosed, OnActualSizeInit) = (src.OnWindowClosed, src.OnActualSizeInit);
            (OnDepthChanged, OnWindowDestroyed) = (src.OnDepthChanged, src.OnWindowDestroyed);
        }

        public virtual void RestoreImage(ViewController dst)
        {
            (dst.OnShowWindow, dst.OnWindowWasShown, dst.OnHideWindow) = (OnShowWindow, OnWindowWasShown, OnHideWindow);
            (dst.OnWindowClosed, dst.OnActualSizeInit) = (OnWindowClosed, OnActualSizeInit);
            (dst.OnDepthChanged, dst.OnWindowDestroyed) = (OnDepthChanged, OnWindowDestroyed);
        }
    }

    /// <summary>A window that has more to hand over than its listeners derives its own kind of this.</summary>
    public class ViewTransientData
    {
        public EventsImage? Events;

        public ViewTransientData(ViewController src)
        {
            Events = new EventsImage(src);
            TakeImage(src);
        }

        public virtual void TakeImage(ViewController src) { }
        public virtual void RestoreImage(ViewController dst) { }

        /// <summary>Hands the listeners over, once.</summary>
        public virtual void RestoreEvents(ViewController dst)
        {
            Events?.RestoreImage(dst);
            Events = null;
        }
    }
}

namespace Larkmoor.UI;

/// <summary>Has particles and other things of the scene drawn between the panels of the interface: what covers a window covers its effects, too.</summary>
public sealed class SetRenderQueue : SceneComponent
{
    /// <summary>Whether the queue follows from the panel that the object lies in.</summary>
    public bool setQueueFromPanel;
    public int panelIncrementrenderQueue;
    public int renderQueue = 3000;

    /// <summary>Whether the queue is set again when that panel gets another place.</summary>
    public bool monitorQueueFromPanel;

    private UIPanel? cachedPanel;
    private int waiting = -1;

    protected override void WhenEnabled()
    {
        if (setQueueFromPanel) waiting = Tweens.AfterFrames(SceneObject, 1, SetRenderingQueue).Id;
        else SetRenderingQueue(renderQueue);
    }

    protected override void WhenDisabled()
    {
        Tweens.Cancel(waiting);
        cachedPanel = null;
    }

    protected override void EachFrame()
    {
        if (monitorQueueFromPanel && cachedPanel.Exists && GetPanelQueue() != renderQueue) SetRenderingQueue(GetPanelQueue());
    }

    public int GetPanelQueue() => cachedPanel.Exists ? cachedPanel.StartingQueue + panelIncrementrenderQueue : 0;

    public void SetRenderingQueue()
    {
        cachedPanel = this.GetUpwards<UIPanel>();
        if (cachedPanel is not null) SetRenderingQueue(GetPanelQueue());
    }

    public void SetRenderingQueue(int r)
    {
        renderQueue = r;
        if (this.Get<Renderer>() is not { } renderer) return;
        foreach (var own in renderer.Materials) own.RenderQueue = r;
    }
}

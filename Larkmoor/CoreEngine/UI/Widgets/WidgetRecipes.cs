namespace Larkmoor.UI;

internal sealed class WidgetRecipes : IRecipes
{
    /// <summary>Over their own panel, and under the next one.</summary>
    private const int EffectQueue = 5;

    public void AddTo(RecipeBook book)
    {
        book.Add("ButtonRow").With<ButtonRow>();
        book.Add("Effect", "Particles").With<SetRenderQueue>().Prepared(static effect =>
        {
            var queue = effect.Get<SetRenderQueue>()!;
            (queue.setQueueFromPanel, queue.monitorQueueFromPanel, queue.panelIncrementrenderQueue) = (true, true, EffectQueue);
        });
    }
}

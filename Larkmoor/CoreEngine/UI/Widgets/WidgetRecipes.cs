namespace Larkmoor.UI;

internal sealed class WidgetRecipes : IRecipes
{
    /// <summary>Added to a panel's render queue for its effects, which are drawn over it and under the next panel.</summary>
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

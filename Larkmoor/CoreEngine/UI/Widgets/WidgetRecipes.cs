namespace Larkmoor.UI;

internal sealed class WidgetRecipes : IRecipes
{
    public void AddTo(RecipeBook book) => book.Add("ButtonRow").With<ButtonRow>();
}

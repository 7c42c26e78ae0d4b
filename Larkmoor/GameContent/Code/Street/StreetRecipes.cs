/*
 * Adds one recipe, "Light", made with LightSprite, to a book.
 */
namespace Larkmoor.Street;

internal sealed class StreetRecipes : IRecipes
{
    public void AddTo(RecipeBook book) => book.Add("Light").With<LightSprite>();
}

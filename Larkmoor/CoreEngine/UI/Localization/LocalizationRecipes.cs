namespace Larkmoor;

/// <summary>Labels take their texts from the language files: locId="ID_Text_Yes".</summary>
internal sealed class LocalizationRecipes : IRecipes
{
    public void AddTo(RecipeBook book) => book["Label"].WithOnDemand<GUILocalization>();
}

namespace Larkmoor.UI;

/// <summary>Labels take their texts from the language files, and so do inputs what they say while they are empty: locId="ID_Text_Yes".</summary>
internal sealed class LocalizationRecipes : IRecipes
{
    public void AddTo(RecipeBook book)
    {
        book["Label"].WithOnDemand<GUILocalization>();
        book["Input"].WithOnDemand<GUILocalization>(static o => o.Get<GUILocalization>()!.Target = o.Get<TextInput>());
    }
}

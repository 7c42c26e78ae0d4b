namespace Engine;

/// <summary>The elements that every program has.</summary>
internal sealed class EngineRecipes : IRecipes
{
    public void AddTo(RecipeBook book)
    {
        book.Add("Object");
        book.Add("Scene");
        book.Add("Window").With<UIPanel>();
        book.Add("Panel").With<UIPanel>();
        book.Add("Widget").With<UIWidget>();
        book.Add("Sprite").With<UISprite>();
        book.Add("Label").With<UILabel>();
        book.Add("Picture").With<PictureWidget>();
        book.Add("Grid").With<Grid>();
        book.Add("Table").With<Table>();
        book.Add("Camera").With<Camera>();
    }
}

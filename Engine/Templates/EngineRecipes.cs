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
        book.Add("Sprite").With<UISprite>().Completed(TakeNaturalSize);
        book.Add("Label").With<UILabel>();
        book.Add("Picture").With<PictureWidget>();
        book.Add("Grid").With<Grid>();
        book.Add("Table").With<Table>();
        book.Add("Camera").With<Camera>();
    }

    private static void TakeNaturalSize(SceneObject item, Func<string, bool> wrote)
    {
        var sprite = item.Get<UISprite>()!;
        if (sprite.Atlas is not { } atlas || atlas.Find(sprite.SpriteName) is not (>= 0 and var id)) return;
        if (!wrote("width")) sprite.Width = (int)MathF.Round(atlas[id].Size.X);
        if (!wrote("height")) sprite.Height = (int)MathF.Round(atlas[id].Size.Y);
    }
}

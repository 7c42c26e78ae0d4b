namespace Larkmoor.UI;

/// <summary>A picture with words in it, drawn for one language. Its atlas is loaded when it is first shown.</summary>
public class LocalizedAtlasSprite(string id, string collectionName, string spriteName) : LocalizedItem(id)
{
    public string CollectionName = collectionName, SpriteName = spriteName;

    /// <summary>The sprite that was added last.</summary>
    public SceneSprite? Sprite;

    public SpriteCollection? SpriteCollection
    {
        get => field ??= DynamicResourcesManager.Instance.LoadCollectionByName(CollectionName);
        set;
    }

    /// <summary>The objects that show it.</summary>
    public SceneObjectUsers Sprites { get; } = new();

    public void UseSprite(SceneObject user) => Sprites.Add(user);

    /// <summary>Gives an object a sprite with the picture.</summary>
    public SceneSprite? AddSpriteToObject(SceneObject obj)
    {
        if (SpriteCollection is not { } atlas || atlas.Find(SpriteName) < 0)
        {
            Log.Error("Name is not exist in collection!");
            return Sprite;
        }
        Sprite = obj.Add<SceneSprite>();
        SwitchCollectionAndSprite(Sprite);
        return Sprite;
    }

    /// <summary>Has a sprite show the picture.</summary>
    public void SwitchCollectionAndSprite(SceneSprite sprite)
    {
        if (SpriteCollection is { } atlas) sprite.Show(atlas, SpriteName);
        UseSprite(sprite.SceneObject);
    }

    /// <summary>The atlas itself goes once no sprite shows it, as any other does.</summary>
    public override void CleanUp()
    {
        if (!Sprites.Any()) SpriteCollection = null;
    }
}

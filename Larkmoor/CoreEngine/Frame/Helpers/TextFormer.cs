namespace Larkmoor.Frame;

/// <summary>Breaks dotted texts into lines, and puts things on whole pixels, where they look sharp.</summary>
public static class TextFormer
{
    /// <summary>What sums of floats may be off a whole pixel without counting as beside it.</summary>
    private const float Hair = 0.001f;

    /// <summary>Wraps a text whose parts are separated by dots to the width of a box. A line ends with its dot.</summary>
    public static void CreateTextFromColliderToLink(BitmapText textMesh, Collider collider)
    {
        if (collider is not BoxCollider box) return;
        var lines = new List<string>();
        var line = "";
        var wordsOnLine = 0;
        foreach (var word in textMesh.Text.Split('.'))
        {
            var longer = wordsOnLine == 0 ? word : $"{line}.{word}";
            if (!Fits(longer) && wordsOnLine > 0)
            {
                lines.Add(line + ".");
                (longer, wordsOnLine) = (word, 0);
            }
            if (Fits(longer))
            {
                (line, wordsOnLine) = (longer, wordsOnLine + 1);
                continue;
            }
            Log.Error($"Object: {textMesh.SceneObject.Name} Word: {word} is a very big! Please change word or change font : {textMesh.Font?.Font?.Name}");
            (line, wordsOnLine) = ("", 0);
        }
        if (line.Length > 0) lines.Add(line);
        textMesh.Text = string.Join('\n', lines);
        textMesh.MaxCharacters = textMesh.Text.Length + 1;
        textMesh.Commit();

        bool Fits(string text) => textMesh.EstimateWidth(text) <= box.Size.X;
    }

    /// <summary>The nearest place to the lower right that lies on a whole pixel of the camera.</summary>
    public static Vector3 CorrectPosition(SceneObject? obj, Camera? camera, Vector3 pos)
    {
        if (!camera.Exists || !camera.Orthographic && camera.Transform.Position.Z == pos.Z) return pos;
        if (!obj.Exists || obj.Get<Renderer>() is null) return pos;
        var pixels = ViewHelper.returnPixelsFromUnitsInDepthPrecise(camera, pos.ToVector2(), pos.Z);
        return ViewHelper.returnUnitsFromPixelsInDepth(camera, new Vector2(MathF.Ceiling(pixels.X - Hair), MathF.Floor(pixels.Y + Hair)), pos.Z);
    }

    public static Vector3 CorrectTextPosition(BitmapText? textMesh, Camera? camera, Vector3 pos) => CorrectPosition(textMesh?.SceneObject, camera, pos);
    public static Vector3 CorrectSpritePosition(SceneSprite? sprite, Camera? camera, Vector3 pos) => CorrectPosition(sprite?.SceneObject, camera, pos);

    /// <summary>Puts the sprites and texts of a whole tree, inactive ones included, on whole pixels of their cameras.</summary>
    public static void CorrectObjectRec(SceneObject root, bool sprites = true, bool texts = true)
    {
        var camera = sprites && root.Sprite() is { } sprite ? sprite.ViewCamera : texts ? root.Text()?.ViewCamera : null;
        if (camera.Exists) root.Transform.Position = CorrectPosition(root, camera, root.Transform.Position);
        for (var i = 0; i < root.Transform.ChildCount; i++) CorrectObjectRec(root.Transform[i].SceneObject, sprites, texts);
    }

    public static void CorrectObjectsInactiveRec(SceneObject root, bool sprites, bool texts) => CorrectObjectRec(root, sprites, texts);

    public static void CorrectScene(bool sprites, bool texts)
    {
        foreach (var root in ActiveRoots()) CorrectObjectRec(root, sprites, texts);
    }

    /// <summary>Corrects what the layer of the world holds.</summary>
    public static void CorrectSceneLayer(bool sprites, bool texts)
    {
        if (InstancesManager.SceneLayersManager.SceneLayer is { } layer && layer.Exists && layer.Transform.Parent is null)
            CorrectObjectRec(layer.SceneObject, sprites, texts);
    }

    /// <summary>Gives all sprites, or else texts, their natural size on whole pixels.</summary>
    public static void MakeScenePixelPerfect(bool sprites, bool texts) => MakeScenePixelPerfect(sprites, texts, _ => true);

    /// <param name="inside">Only what this camera shows.</param>
    public static void MakeScenePixelPerfect(bool sprites, bool texts, Camera inside) => MakeScenePixelPerfect(sprites, texts, camera => camera == inside);

    public static void MakeRound(Table table)
    {
        Round(table.Transform);
        MakeRound(table.ChildList);
    }

    public static void MakeRound(Grid grid)
    {
        Round(grid.Transform);
        MakeRound(grid.ChildList);
    }

    public static void MakeRound(List<Transform> transforms)
    {
        foreach (var transform in transforms) Round(transform);
    }

    /// <summary>Rounds the place in the parent to whole units, halves to the even one.</summary>
    /// <param name="z">Rounds z, too.</param>
    public static void Round(Transform transform, bool z = false) => transform.LocalPosition = transform.LocalPosition.Round(z);
    public static void Round(SceneObject obj) => Round(obj.Transform);

    private static void MakeScenePixelPerfect(bool sprites, bool texts, Predicate<Camera?> counts)
    {
        foreach (var root in ActiveRoots()) Visit(root);

        void Visit(SceneObject obj)
        {
            if (sprites && obj.Sprite() is { } sprite)
            {
                if (counts(sprite.ViewCamera)) sprite.MakePixelPerfect();
            }
            else if (texts && obj.Text() is { } text && counts(text.ViewCamera))
            {
                text.MakePixelPerfect();
                text.Commit();
            }
            for (var i = 0; i < obj.Transform.ChildCount; i++) Visit(obj.Transform[i].SceneObject);
        }
    }

    private static IEnumerable<SceneObject> ActiveRoots()
    {
        var all = new List<Transform>();
        Scenes.AllOf(all);
        return all.Where(t => t.Parent is null).Select(t => t.SceneObject);
    }
}

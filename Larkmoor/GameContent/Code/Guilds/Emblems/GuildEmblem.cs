/*
 * Holds a guild's emblem as a few indexes, lets them be stepped, set, drawn by chance or exchanged
 * as JSON, and draws the result. GuildEmblem owns the data and raises OnUpdateView after a change
 * made through its methods. GuildEmblemUIRenderer, on the same object, subscribes when created and
 * turns the indexes into sprite names, colours and texture offsets for its own material. The
 * indexes count from 0 and must stay below the matching count constants.
 */
using Newtonsoft.Json;

namespace Larkmoor.Guilds;

/// <summary>What an emblem is put together of, by numbers.</summary>
public sealed class GuildEmblemData
{
    /// <summary>
    /// The second colour starts at 1 so that a new emblem has two different colours. The field
    /// names are also the JSON names, so renaming one breaks texts already written.
    /// </summary>
    public int Background, FillPattern, FillColor1, FillColor2 = 1, Layer1;
}

/// <summary>A guild's emblem. Guilds carry it as a text.</summary>
public sealed class GuildEmblem : MonoBehaviourEx
{
    public const int BackgroundsCount_Shield_Mask = 10, FillPatternsCount_Texture = 12, FillColorsCount = 7, Layer1Count_Shape = 13;

    /// <summary>
    /// Must have exactly FillColorsCount entries, since the colour indexes are limited by that
    /// constant and used here unchecked.
    /// </summary>
    public static readonly Color[] Colors = [new(1, 0, 0), new(1, 0.5f, 0), new(1, 0.92156863f, 0.015686275f), new(0, 1, 0), new(0.5f, 1, 1), new(0, 0, 1), new(1, 0, 1)];

    private GuildEmblemData data = new();

    public event Action<GuildEmblemData>? OnUpdateView;

    /// <summary>
    /// This is the live object, which the setters change in place, while GenerateRandom and
    /// LoadFromJson replace it. Writing to it directly raises no event.
    /// </summary>
    public GuildEmblemData Data => data;

    /// <summary>
    /// Sprite names count from 1 with two digits: index 0 gives "GuildEmblemShield01" and index 9
    /// "GuildEmblemShield10".
    /// </summary>
    public static string GetBackgroundName(int i) => $"GuildEmblemShield{i + 1:00}";
    public static string GetMaskName(int i) => $"GuildEmblemMask{i + 1:00}";
    public static string GetFillPatternName(int i) => $"GuildEmblemTexture{i + 1:00}";
    public static string GetLayer1Name(int i) => $"GuildEmblemShape{i + 1:00}";

    protected override void WhenStarted() => UpdateView();

    public void UpdateView() => OnUpdateView?.Invoke(data);

    public void GenerateRandom()
    {
        data = GenerateRandomData();
        UpdateView();
    }

    /// <summary>Draws an emblem by chance, of two different colours.</summary>
    public static GuildEmblemData GenerateRandomData()
    {
        var made = new GuildEmblemData
        {
            Background = Chance.Range(0, BackgroundsCount_Shield_Mask), FillPattern = Chance.Range(0, FillPatternsCount_Texture), FillColor1 = Chance.Range(0, FillColorsCount),
            FillColor2 = Chance.Range(0, FillColorsCount), Layer1 = Chance.Range(0, Layer1Count_Shape),
        };
        while (made.FillColor2 == made.FillColor1) made.FillColor2 = Chance.Range(0, FillColorsCount);
        return made;
    }

    public static string GenerateRandomJson() => JsonConvert.SerializeObject(GenerateRandomData());
    public string SaveToJson() => JsonConvert.SerializeObject(data);

    /// <summary>Others have written it: what is no emblem changes nothing, and no number leads anywhere else.</summary>
    public void LoadFromJson(string? text)
    {
        if (string.IsNullOrEmpty(text)) return;
        try
        {
            // Assigned only once reading has succeeded, so a JsonException leaves the former
            // emblem in place; a null result becomes the default emblem.
            data = Stored.Outside.Read<GuildEmblemData>(text) ?? new();
        }
        catch (JsonException e)
        {
            Log.Info($"Failed to read an emblem: {e.Message}");
            return;
        }
        // Numbers out of range move to the nearest valid index, so a background of 25 becomes 9
        // and -3 becomes 0. The view is updated only after all five are limited.
        data.Background = Math.Clamp(data.Background, 0, BackgroundsCount_Shield_Mask - 1);
        data.FillPattern = Math.Clamp(data.FillPattern, 0, FillPatternsCount_Texture - 1);
        data.FillColor1 = Math.Clamp(data.FillColor1, 0, FillColorsCount - 1);
        data.FillColor2 = Math.Clamp(data.FillColor2, 0, FillColorsCount - 1);
        data.Layer1 = Math.Clamp(data.Layer1, 0, Layer1Count_Shape - 1);
        UpdateView();
    }

    public void SetBackground(int i) => Set(ref data.Background, i);
    public void SetFillPattern(int i) => Set(ref data.FillPattern, i);
    public void SetFillColor1(int i) => Set(ref data.FillColor1, i);
    public void SetFillColor2(int i) => Set(ref data.FillColor2, i);
    public void SetLayer1(int i) => Set(ref data.Layer1, i);

    public void NextBackground() => Step(ref data.Background, 1, BackgroundsCount_Shield_Mask);
    public void PrevBackground() => Step(ref data.Background, -1, BackgroundsCount_Shield_Mask);
    public void NextFillPatern() => Step(ref data.FillPattern, 1, FillPatternsCount_Texture);
    public void PrevFillPatern() => Step(ref data.FillPattern, -1, FillPatternsCount_Texture);
    public void NextColor1() => Step(ref data.FillColor1, 1, FillColorsCount);
    public void PrevColor1() => Step(ref data.FillColor1, -1, FillColorsCount);
    public void NextColor2() => Step(ref data.FillColor2, 1, FillColorsCount);
    public void PrevColor2() => Step(ref data.FillColor2, -1, FillColorsCount);
    public void NextLayer1() => Step(ref data.Layer1, 1, Layer1Count_Shape);
    public void PrevLayer1() => Step(ref data.Layer1, -1, Layer1Count_Shape);

    /// <summary>
    /// Goes round at both ends: with a count of 10, 0 stepped by -1 gives 9 % 10 = 9, and 9 stepped
    /// by 1 gives 20 % 10 = 0. Adding count keeps the remainder from being negative.
    /// </summary>
    private void Step(ref int value, int by, int count) => Set(ref value, (value + by + count) % count);

    /// <summary>
    /// Stores the index unchecked, so callers of the public setters must keep to the range.
    /// </summary>
    private void Set(ref int value, int to)
    {
        value = to;
        UpdateView();
    }
}

/// <summary>
/// Draws the emblem on the same object. Shield, mask and pattern lie in one texture, and the shader is told how far it is from one to the others.
/// </summary>
public sealed class GuildEmblemUIRenderer : UISprite
{
    private static readonly int offsets = Shader.Property("_SpritesOffset"), firstColor = Shader.Property("_Color1"), secondColor = Shader.Property("_Color2");

    /// <summary>The thing on the shield.</summary>
    public UISprite? layer1;

    private Material? own;
    private GuildEmblem? emblem;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        emblem = this.Get<GuildEmblem>();
        if (emblem is not null) emblem.OnUpdateView += Show;
    }

    private void Show(GuildEmblemData data)
    {
        // Set before Definition is read below, which has to describe the new shield.
        SpriteName = GuildEmblem.GetBackgroundName(data.Background);
        layer1?.SpriteName = GuildEmblem.GetLayer1Name(data.Layer1);
        if (Atlas?.Real() is not { } atlas || Definition is not { } shield) return;
        var (from, mask, pattern) = (Origin(shield), Origin(Sprite(GuildEmblem.GetMaskName(data.Background))), Origin(Sprite(GuildEmblem.GetFillPatternName(data.FillPattern))));
        // Made once and reused. A copy is needed because the colours and offsets set below would
        // otherwise reach everything drawn with the shield's shared material.
        own ??= new Material(shield.Material) { Shader = Shader.Find("Emblem")! };
        own.MainTexture = shield.Material.MainTexture;
        // The first two parts lead from the shield to its mask, the last two from the shield to
        // the pattern.
        own.Set(offsets, new Vector4(mask - from, pattern.X - from.X, pattern.Y - from.Y));
        own.Set(firstColor, GuildEmblem.Colors[data.FillColor1]);
        own.Set(secondColor, GuildEmblem.Colors[data.FillColor2]);
        Material = own;

        SpriteDefinition Sprite(string name) => atlas[atlas.Find(name)];
    }

    /// <summary>Where the sprite's whole rectangle begins in the texture: its empty rims are not kept there.</summary>
    private static Vector2 Origin(SpriteDefinition sprite)
    {
        // Texture distance per unit of sprite size, from two opposite corners.
        var share = (sprite.TexCoords[2] - sprite.TexCoords[0]) / (sprite.Corners[2] - sprite.Corners[0]);
        // Steps back over the cut rim. If the whole sprite begins at X -50, its kept part at -40
        // with texture X 0.5, and share is 0.001, the origin is 0.5 - 10 * 0.001 = 0.49. Without
        // this, differently trimmed sprites would not line up.
        return sprite.TexCoords[0] - (sprite.Corners[0] - (sprite.Offset - sprite.Size / 2)) * share;
    }

    protected override void WhenDestroyed()
    {
        if (emblem is not null) emblem.OnUpdateView -= Show;
        // The material belongs to this renderer alone, so it has to be destroyed along with it.
        own?.DestroyNow();
        base.WhenDestroyed();
    }
}

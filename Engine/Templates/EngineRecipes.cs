/*
 * Fills the recipe book with the named elements that templates can build on, from bare objects to
 * bars and scroll areas. ComponentRegistry creates the class when it announces this assembly and
 * calls AddTo, which ties components, child parts and hooks to each name. The hooks are the
 * private methods below: those given to Prepared wire up the object and its parts, while those
 * given to Completed also ask, through wrote, which properties were given, and derive only sizes
 * left open.
 */
namespace Engine;

/// <summary>The elements that every program has.</summary>
internal sealed class EngineRecipes : IRecipes
{
    /// <summary>Height of a bar's track that its fill leaves free: the rims above and below.</summary>
    private const int TwoRims = 6;

    public void AddTo(RecipeBook book)
    {
        book.Add("Object");
        book.Add("Scene");
        book.Add("Camera").With<Camera>();
        book.Add("SceneSprite").With<SceneSprite>();
        book.Add("SlicedSprite").With<SlicedSprite>();
        book.Add("TiledSprite").With<TiledSprite>();
        book.Add("ClippedSprite").With<ClippedSprite>();
        book.Add("SceneText").With<SceneText>();
        book.Add("Figure").With<SkeletonFigure>();
        book.Add("Particles").With<ParticleSystem>();

        book.Add("Window").With<UIPanel>();
        book.Add("Panel").With<UIPanel>();
        book.Add("Widget").With<UIWidget>().WithOnDemand<ActionTrigger>(MakeTappable);
        book.Add("Sprite").With<UISprite>().WithOnDemand<ActionTrigger>(MakeTappable).Completed(TakeNaturalSize);
        book.Add("Label").With<UILabel>().WithOnDemand<ActionTrigger>(MakeTappable).Completed(FollowText);
        book.Add("Picture").With<PictureWidget>().WithOnDemand<ActionTrigger>(MakeTappable);
        book.Add("Grid").With<Grid>();
        book.Add("Table").With<Table>();

        // Both serve as parts of the controls below, so their entries have to be made before this
        // line.
        var (sprite, label) = (book["Sprite"], book["Label"]);
        book.Add("Button", "Sprite").With<Button>().WithPart("label", label).WithPart("sign", sprite, PartUse.Styled).Prepared(MakeTappable);
        book.Add("Toggle", "Sprite").With<Toggle>().WithPart("mark", sprite, PartUse.Always).WithPart("label", label).Prepared(MakeTappable)
            .Prepared(o => o.Get<Toggle>()!.Mark = Part(o, "Mark"));
        book.Add("Input", "Sprite").With<TextInput>().WithPart("label", label, PartUse.Always).Prepared(MakeTappable)
            .Prepared(o => o.Get<TextInput>()!.Label = (UILabel?)Part(o, "Label"));
        book.Add("Progress", "Sprite").With<ProgressBar>().WithPart("fill", sprite, PartUse.Always).Prepared(TakeBarParts).Completed(FitFill);
        book.Add("Slider", "Sprite").With<Slider>().WithPart("fill", sprite, PartUse.Always).WithPart("thumb", sprite, PartUse.Always)
            .Prepared(MakeTappable).Prepared(TakeBarParts).Completed(FitFill);
        book.Add("ScrollBar", "Sprite").With<ScrollBar>().WithPart("thumb", sprite, PartUse.Always).Prepared(MakeTappable).Prepared(TakeBarParts);
        book.Add("Scroll").With<UIPanel>().With<BoxCollider>().With<ScrollView>().Prepared(o => o.Get<UIPanel>()!.Clipping = ClipMode.Area);
    }

    private static UIWidget? Part(SceneObject item, string name) => item.Child(name)?.Get<UIWidget>();

    /// <summary>
    /// Also serves Slider and ScrollBar, which must therefore be found as a ProgressBar. A part
    /// that the recipe lacks, such as the thumb of a plain progress bar, comes back as null.
    /// </summary>
    private static void TakeBarParts(SceneObject item) => (item.Get<ProgressBar>()!.Fill, item.Get<ProgressBar>()!.Thumb) = (Part(item, "Fill"), Part(item, "Thumb"));

    /// <summary>The fill lies as far inside the track at its ends as it does above and below, and never closer than its rim.</summary>
    private static void FitFill(SceneObject item, Func<string, bool> wrote)
    {
        var (bar, track) = (item.Get<ProgressBar>()!, item.Get<UISprite>()!);
        // A sprite of the Filled kind keeps its size, as does a bar without a fill.
        if (bar.Fill is not { } fill || fill is UISprite { Kind: SpriteKind.Filled }) return;
        // Relies on the order of BarDirection: the values before BottomToTop are the horizontal
        // ones.
        if (bar.Direction < BarDirection.BottomToTop)
        {
            fill.Height = Math.Min(fill.Height, track.Height - TwoRims);
            // A track of 200 by 20 with a fill 30 high gives a height of 14 and a width of 200 -
            // 20 + 14 = 194, which leaves 3 on every side if the fill is centred.
            fill.Width = track.Width - track.Height + fill.Height;
        }
        else
        {
            fill.Width = Math.Min(fill.Width, track.Width - TwoRims);
            fill.Height = track.Height - track.Width + fill.Width;
        }
    }

    /// <summary>A label without a size of its own has that of its text.</summary>
    private static void FollowText(SceneObject item, Func<string, bool> wrote)
    {
        var label = item.Get<UILabel>()!;
        // A given height, a vertical anchor or an explicit overflow already settles the matter, so
        // the label is left alone.
        if (wrote("overflow") || wrote("height") || label.AnchoredVertically) return;
        // With the width settled only the height may follow the text; otherwise both do.
        label.Overflow = wrote("width") || label.AnchoredHorizontally ? Overflow.ResizeHeight : Overflow.ResizeFreely;
    }

    /// <summary>
    /// Needs a UIWidget on the object, as the last line reads it without a check; the controls get
    /// theirs from the Sprite recipe.
    /// </summary>
    private static void MakeTappable(SceneObject item)
    {
        item.Need<BoxCollider>();
        item.Need<ScrollDrag>();  // in a list it lets the list be dragged
        item.Get<UIWidget>()!.FitCollider = true;
    }

    private static void TakeNaturalSize(SceneObject item, Func<string, bool> wrote)
    {
        var sprite = item.Get<UISprite>()!;
        // Without an atlas, or with a name that it does not hold, there is no natural size and the
        // present one stays.
        if (sprite.Atlas is not { } atlas || atlas.Find(sprite.SpriteName) is not (>= 0 and var id)) return;
        // Each side is decided by itself: with only the width written, the height still comes from
        // the picture, without keeping its proportions.
        if (!wrote("width")) sprite.Width = (int)MathF.Round(atlas[id].Size.X);
        if (!wrote("height")) sprite.Height = (int)MathF.Round(atlas[id].Size.Y);
    }
}

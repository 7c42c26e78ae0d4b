/*
 * Joins a row of places.tsv with the thing on the map whose picture it names. MapMaker calls Read,
 * then Check, and later takes the Drafts for its collection and the template element from
 * Describe. Both of these build sprite names from the same endings, "-light" and "-misty", and
 * must agree on them. The template's name decides the kind: a sector can be selected, a wonder has
 * extra parts for its building site, and mist is added to either if the row gives it a size.
 */
using System.Numerics;
using Engine;

namespace ContentBuilder;

/// <summary>A place with a name, as <c>Content/map/places.tsv</c> describes it.</summary>
sealed record MapPlace(Table.Row Row, MapThing Thing)
{
    /// <summary>Before the town lie mist, unless something passes before it, and, before all, plates.</summary>
    float MistDepth => Row.Number("mist depth") ?? 85;
    /// <summary>
    /// Less than the usual mist depth of 85 and than MapThing.NearestDepth, so plates come before
    /// all things of the map.
    /// </summary>
    const float PlateDepth = 55;
    const float MedallionPicture = 28, MedallionPixels = 32;

    bool IsSector => Row["template"].EndsWith("Sector");
    bool IsWonder => Row["template"] == "Wonder";
    float? Mist => Row.Number("mist");

    /// <summary>Its picture, which stands on its middle, and what is shown in front of it at times.</summary>
    public IEnumerable<SpriteDraft> Drafts
    {
        get
        {
            // Describe sets the place by the middle of the picture, not by its foot, so the draft
            // has to stand there too.
            var picture = Thing.Draft with { StandsOn = Thing.Draft.Size / 2 };
            yield return picture;
            if (IsSector)
            {
                // The light reaches beyond the picture on each side, hence twice the reach; it is
                // drawn with a quarter of the pixels each way.
                var size = picture.Size + new Vector2(2 * SpriteDraft.LightReach);
                yield return picture with { Name = picture.Name + "-light", Look = SpriteLook.Light, Size = size, Pixels = size / 4, StandsOn = size / 2 };
            }
            if (Mist is not null) yield return picture with { Name = picture.Name + "-misty", Look = SpriteLook.Misty, Pixels = picture.Size / 2 };
            yield return new(Row["medallion"], null, Row["medallion"], new(MedallionPicture), new(MedallionPixels), null);
        }
    }

    public static List<MapPlace> Read(Table table, List<MapThing> things, Pictures pictures) => [.. table.Rows.Select(row =>
    {
        if (!pictures.Has(row["medallion"])) throw new ContentException(ProblemCode.UnknownReference, row.At("medallion"), $"there is no picture {row["medallion"]}");
        var thing = things.Find(t => t.Draft.Name == row["picture"]);
        return new MapPlace(row, thing ?? throw new ContentException(ProblemCode.UnknownReference, row.At("picture"), $"no {row["picture"]} stands on the map"));
    })];

    /// <summary>What can be entered or built bears the name of its model.</summary>
    public void Check(ContentBuild build)
    {
        // Other templates have no hive: the empty name matches no file, and the check ends.
        var hive = IsSector ? "town/Map.yaml" : IsWonder ? "town/Miracles.yaml" : "";
        if (build.Files.FirstOrDefault(f => f.Name == hive) is not { } file) return;
        // The namespace is needed because the property Thing of this record hides the class.
        var names = ContentBuilder.Thing.Read(file, new()).Children.ConvertAll(thing => thing.Name);
        if (!names.Contains(Row["name"])) build.Problems.Add(ProblemCode.UnknownReference, Row.At("name"), $"{hive} has no {Row["name"]}{Nearest.Hint(Row["name"], names)}");
    }

    /// <summary>Puts the template of its kind in its place.</summary>
    public TemplateElement Describe(string file)
    {
        var (picture, anchor) = (Thing.Draft, Thing.Draft.Anchor ?? Thing.Draft.Size / 2);
        // For a picture of 200 by 100 with its anchor at (100, 90) this is (0, -40): the foot is
        // 40 below the middle. Subtracting it from the thing's place gives the middle.
        var ground = new Vector2(anchor.X - picture.Size.X / 2, picture.Size.Y / 2 - anchor.Y);  // from the middle of the picture
        // "plate" counts downwards from the foot and "aside" to the right; an empty cell leaves
        // the plate at the foot.
        var plate = ground + new Vector2(Row.Number("aside") ?? 0, -Row.Number("plate") ?? 0);
        // Parts give their depth relative to the place, so the place's depth is taken off again:
        // at depth 1000 the plate gets -945, which adds up to 55.
        var depth = MapThing.DepthOf(Thing.Place.Y);
        var place = new TemplateElement("include", Row.In(file))
            .Say("src", $"Map/{Row["template"]}").Say("name", $"{Row["name"]}").Say(IsWonder ? "vision.spriteName" : "spriteName", $"{picture.Name}")
            .At(Thing.Place - ground, depth).At(plate, PlateDepth - depth, "label.").Say("label.picture.spriteName", $"{Row["medallion"]}");
        if (Row["class"] != "") place.Say("class", $"{Row["class"]}");
        if (IsWonder)
        {
            // The middle of the upper edge, seen from the picture's middle. The arrow is one step
            // before the building; the present lies at 57, just behind the plates.
            var roof = new Vector2(0, picture.Size.Y / 2);
            place.Say("site.spriteName", $"{Row["name"]}").At(ground, 0, "site.").At(roof, -1, "arrow.").At(roof, PlateDepth + 2 - depth, "present.");
            place.Say("glitter.area", $"{picture.Size.X * 0.8f} {picture.Size.Y * 0.7f}").Say("dust.area", $"{picture.Size.X * 0.8f} {picture.Size.Y * 0.5f}").Say("sparks.area", $"{picture.Size.X * 0.6f} {picture.Size.Y * 0.5f}");
        }
        if (IsSector) place.Say("selection.spriteName", $"{picture.Name}-light");
        // The rest is only for places with mist; the number is also the scale of the clouds.
        if (Mist is not { } size) return place;
        // Both parts get the same veil and clouds.
        foreach (var part in (string[])["mist", "parting"])
            place.Say($"{part}.veil.spriteName", $"{picture.Name}-misty").Say($"{part}.veil.z", $"{-0.2f}")
                .At(ground, MistDepth - depth, $"{part}.clouds.").Say($"{part}.clouds.scale", $"{size}");
        return place.At(plate, PlateDepth - depth, "mist.plate.");
    }
}

/*
 * Makes hopping figures from the enemies in NPC.yaml that have a drawing under walkers. For each,
 * Plan adds a draft facing right and a mirrored one with eight poses each, a clip that arranges
 * these sixteen sprites into 64 frames, and three templates for the map, the fight and the
 * portrait. SpriteOf names the sprites for drafts, clips and templates alike, which holds them
 * together. The drafts go into one collection, the clips into one record.
 */
using System.Numerics;
using Engine;

namespace ContentBuilder;

/// <summary>
/// Lets the monsters of <c>Content/town/NPC.yaml</c> hop through the town. Each is drawn once, looking to the right; its 64 frames, eight for each direction, show that
/// stretched, lifted and mirrored. A monster's template is called like it, with "_map" behind.
/// </summary>
public sealed class MonsterMaker : IMaker
{
    const string Hive = "town/NPC.yaml", Drawings = "walkers", Collection = "monsters", Clips = "Map/Monsters", Template = "Map/Monster", Fighter = "MiniGames/Fighter", Portrait = "Map/MonsterPortrait";
    const int Directions = 8, Frames = 8;
    /// <summary>
    /// The foot is a share of the height: 78 * 460 / 480 puts it 74.75 below the upper edge.
    /// </summary>
    const float Size = 78, Foot = 460f / 480, HopHeight = 11;

    public void Plan(ContentBuild build)
    {
        if (build.Files.FirstOrDefault(f => f.Name == Hive) is not { } hive) return;
        var pictures = build.Pictures;
        var drafts = new List<SpriteDraft>();
        var clips = new TemplateElement("clips", new(hive.Name, 1, 1));
        foreach (var monster in Thing.Read(hive, new()).All)  // its mistakes are reported by those who need all of it
        {
            // An enemy without a drawing is passed over without a problem, and gets none of the
            // three templates either.
            if (monster.Text("Type") != "Enemy" || build.Files.FirstOrDefault(f => f.Name == $"{Drawings}/{monster.Name}.svg") is not { } drawing) continue;
            var source = new SourcePlace(hive.Name, monster.Place.Line, monster.Place.Column);
            // The draft's name ends in False or True; the sprites that clips refer to are named by
            // its poses.
            foreach (var mirrored in (bool[])[false, true])
                drafts.Add(new($"{monster.Name}{mirrored}", drawing, "", new(Size), new(Size), null)
                {
                    IsMirrored = mirrored,
                    StandsOn = new(Size / 2, Size * Foot),
                    Poses = [.. Enumerable.Range(0, Frames).Select(i => Pose(SpriteOf(monster, mirrored, i), i))],
                });
            clips.Children.Add(ClipOf(monster, source));
            build.Templates[$"{monster.Name}_scene"] = new TemplateElement("include", source) { RootOf = 1 }.Say("src", $"{Fighter}").Say("data", $"Skeletons/{monster.Name}");
            build.Templates[$"{monster.Name}_gui"] = new TemplateElement("include", source) { RootOf = 1 }.Say("src", $"{Portrait}").Say("skeletonDataAsset", $"Skeletons/{monster.Name}");
            build.Templates[$"{monster.Name}_map"] = new TemplateElement("include", source) { RootOf = 1 }
                .Say("src", $"{Template}").Say("name", $"{monster.Name}").Say("spriteName", $"{SpriteOf(monster, false, 0)}");
        }
        // Without a drawn monster there is neither a collection nor a record of clips.
        if (drafts.Count == 0) return;
        CollectionMaker.Plan(build, Collection, true, drafts, [hive], pictures);
        var record = new TemplateElement("SpriteClips", clips.Place) { RootOf = 1 };
        record.Children.Add(clips);
        build.Records[Clips] = record;
    }

    /// <summary>
    /// Frames count from 0 in the code but from 1 in names: frame 0 to the right ends in
    /// "-right-1".
    /// </summary>
    static string SpriteOf(Thing monster, bool mirrored, int frame) => $"{monster.Name}-{(mirrored ? "left" : "right")}-{frame + 1}";

    /// <summary>It crouches, leaps, and lands.</summary>
    static SpritePose Pose(string name, int frame)
    {
        // Half a sine wave over frames 1 to 7: 0 at frame 1, 1 at frame 4 and about 0 at frame 7.
        // Frame 0 would give -0.5, which Max lifts to the ground.
        var height = MathF.Max(0, MathF.Sin((frame - 1) * MathF.PI / (Frames - 2)));
        // The first and last frames are squashed to 1.1 wide and 0.9 high. Frame 1 is stretched to
        // 0.93 by 1.07, and at the top of the hop the figure has its own shape.
        var stretch = frame is 0 or Frames - 1 ? -0.1f : 0.07f * (1 - height);
        return new(name, new(1 - stretch, 1 + stretch), height * HopHeight);
    }

    /// <summary>Directions go round from straight down, by the right and the top.</summary>
    static TemplateElement ClipOf(Thing monster, SourcePlace source)
    {
        var frames = new TemplateElement("frames", source);
        // The order is what tells directions apart: a frame's index is direction * 8 + frame, so
        // direction 2, frame 3 is item 19. Directions 1 to 3 look right; 0 and 4 to 7 use the
        // mirrored sprites.
        for (var direction = 0; direction < Directions; direction++)
            for (var frame = 0; frame < Frames; frame++)
                frames.Children.Add(new TemplateElement("item", source)
                    .Say("collection", $"{CollectionMaker.Prefix}{Collection}").Say("sprite", $"{SpriteOf(monster, direction is 0 or > 3, frame)}"));
        var clip = new TemplateElement("item", source).Say("name", $"{monster.Name}").Say("framesPerSecond", $"{14}");
        clip.Children.Add(frames);
        return clip;
    }
}

/*
 * Plays whole rounds with simulated clicks and checks that they end in the complete window. Each
 * test furnishes the Attic, calls Begin with its settings and then starts a mode with Play, in
 * that order. FindAll wins a round by tapping whatever is active until the window exists. Rounds
 * with morphs get two tests of their own, one for things that overlap and one for clicks on things
 * that are faded out.
 */
using static Larkmoor.HiddenObject.SceneAndGUIModifier;

namespace Larkmoor.Tests;

/// <summary>Every kind of search can be won with the mouse.</summary>
public sealed class KindTests : RoundTest
{
    /// <summary>
    /// Classic, Pairs or Differences heads each row of Kinds; the other modifiers are only added to
    /// one of these three.
    /// </summary>
    private const SceneModifier Classic = SceneModifier.HOClassicGame, Mirror = SceneModifier.HOMirrorGame, Upset = SceneModifier.HOVerticalMirrorGame,
        Night = SceneModifier.HONightGame, Fog = SceneModifier.HOWanderingFogGame, Pairs = SceneModifier.HOPairGame, Differences = SceneModifier.HODiffGame, Morphs = SceneModifier.HOMorphGame;

    /// <summary>
    /// Each row is one round: scene modifiers first, then the list modifiers that go with them.
    /// Pairs and Differences come with list modes of their own, so a new row must keep the two
    /// sides matched.
    /// </summary>
    public static TheoryData<SceneModifier[], GUIModifier[]> Kinds => new()
    {
        { [Classic], [GUIModifier.TextMode] }, { [Classic, Fog], [GUIModifier.TextMixMode] }, { [Classic, Mirror, Fog], [GUIModifier.TextCrazyLetterMode] },
        { [Classic, Mirror], [GUIModifier.TextRightLeft] }, { [Classic, Upset], [GUIModifier.TextUpDown] }, { [Classic, Night], [GUIModifier.TextOneWord] },
        { [Classic, Night, Mirror], [GUIModifier.PictureMode] }, { [Classic, Night, Upset], [GUIModifier.PictureOneWord] },
        { [Classic], [GUIModifier.TextCrazyLetterMode, GUIModifier.RedReward] }, { [Classic], [GUIModifier.PictureMode, GUIModifier.RedReward] },
        { [Classic, Morphs], [GUIModifier.TextMode] }, { [Classic, Morphs, Mirror], [GUIModifier.PictureMode] },
        { [Pairs], [GUIModifier.TextHOPairMode] }, { [Pairs, Mirror, Night], [GUIModifier.PictureHOPairMode] }, { [Pairs], [GUIModifier.TextHOPairMode, GUIModifier.RedReward] },
        { [Differences], [GUIModifier.TextDiffMode] }, { [Differences, Mirror, Night], [GUIModifier.TextDiffMode] }, { [Differences, Upset], [GUIModifier.TextDiffMode] },
    };

    /// <summary>Each thing has two places, and no two lie near one another.</summary>
    private static Thing[] Twins(int count) => [.. Scattered(count).SelectMany(static (thing, i) => new[] { thing with { Name = thing.Name + 1, X = i % 5 * 60 - 120, Y = i / 5 * 60 - 60 }, thing with { Name = thing.Name + 2, X = i % 5 * 60 - 120, Y = i / 5 * 60 + 120 } })];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void EveryKindCanBeWon(SceneModifier[] scene, GUIModifier[] lists)
    {
        // Fifteen names become thirty things in five columns, 60 apart. For i = 7 the first place
        // is (0, 0) and the second (0, 180). First places end at y = 60 and second ones begin at y
        // = 120, so the two blocks do not meet.
        Furnish("Attic", Twins(15));
        // The settings text starts with a comma because it is a fragment and not an object of its
        // own. The short morph times keep rounds with morphs within the waits of FindAll.
        Begin(settings: """, "SkillLevels": [{ "ItemsCount": 12 }], "MorphShowTime": 1, "MorphCrossfadeTime": 0.5""", more: ("Settings.HOWanderingFogSettings", """{ "$type": "Fog" }"""));
        Play(mode: new SceneAndGUIModifier { sceneModifiers = [.. scene], guiModifiers = [.. lists] });
        Host.Step(5);
        while (InstancesManager.WindowsManager.IsNonInitialWindowsExist)  // each kind explains itself
        {
            Host.Press(KeyCode.Escape);
            Host.Step(60);
        }
        // Counted before the search, so that the number of collected things can be compared with
        // it once the round is won.
        var played = Game.HOVisualObjectsWithOrder!.Count;
        // Twelve are asked for by ItemsCount; a kind may settle for fewer, but not for less than
        // eight.
        Assert.InRange(played, 8, 12);
        FindAll();
        Assert.IsType<HOCompleteWindowViewController>(Session.CompleteWindow);
        Assert.Equal(played, Game.CollectedHOCount);
    }

    /// <summary>What would cover sought things waits elsewhere; here its partner would have to wait, too.</summary>
    [Fact]
    public void MorphsThatOverlapCanBeWon()
    {
        // Ten things and these two make exactly the twelve of ItemsCount, so there is no spare to
        // draw in place of the two that lie close together.
        Furnish("Attic", [.. Scattered(10), new("sheet", 0, -100, 900), new("curtain", 30, -60, 950)]);
        Begin(settings: """, "SkillLevels": [{ "ItemsCount": 12 }], "MorphShowTime": 1, "MorphCrossfadeTime": 0.5""");
        // With morphs marked as explained, no window has to be closed before FindAll begins to
        // tap.
        Player.SceneModifierInfoWasShown.Add(Morphs);
        // One lucky round would prove little, so five are won in a row, each started from home.
        for (var round = 0; round < 5; round++)
        {
            Play(mode: new SceneAndGUIModifier { sceneModifiers = [Classic, Morphs], guiModifiers = [GUIModifier.TextMode] });
            FindAll();
            Assert.IsType<HOCompleteWindowViewController>(Session.CompleteWindow);
            GoHome();
        }
    }

    /// <summary>A click on the empty place finds nothing, also when the next two join the search.</summary>
    [Fact]
    public void WhatIsAwayIsNotFound()
    {
        Furnish("Attic", Scattered(8));
        // A show time of 60 keeps the morphs from changing places during the few steps of a pass,
        // so what is away stays away while it is clicked.
        Begin(settings: """, "SkillLevels": [{ "ItemsCount": 8 }], "MorphShowTime": 60, "MorphCrossfadeTime": 0.5""");
        Player.SceneModifierInfoWasShown.Add(Morphs);
        Play(mode: new SceneAndGUIModifier { sceneModifiers = [Classic, Morphs], guiModifiers = [GUIModifier.TextMode] });
        // One find counts for two collected things, so the expected count runs 0, 2, 4, 6 and four
        // finds end the round.
        for (var found = 0; found < 8; found += 2)
        {
            // A sprite with alpha 0 is still in the list and has a position, which is turned into
            // a screen point and clicked there.
            foreach (var away in Game.HOVisualObjectsWithOrder!.Where(static thing => thing.Sprite!.Color.A == 0))
                Host.Mouse.Click(InstancesManager.SceneLayersManager.SceneCamera!.WorldToScreen(away.Transform.Position).ToVector2());
            Host.Step(5);
            Assert.Equal(found, Game.CollectedHOCount);
            Find(Assert.Single(Game.HOActiveObjects));
            // Gives the next two time to join before their alpha is looked at.
            Host.Step(30);
        }
        Assert.IsType<HOCompleteWindowViewController>(Session.CompleteWindow);
    }

    /// <summary>
    /// Stops at the complete window or after 60 passes, so a round that gets stuck fails in the
    /// caller's assertion instead of running on.
    /// </summary>
    private void FindAll()
    {
        for (var clicks = 0; !Session.CompleteWindow.Exists && clicks < 60; clicks++)
        {
            // Taps wait until the game is playable and no drops are left. The window is part of
            // the condition because after the last find the game need not become playable again.
            Host.StepUntil(static () => Game.Playable && !DropController.Instance.AreDropsExist() || Session.CompleteWindow.Exists, 600);
            if (Game.HOActiveObjects.FirstOrDefault() is not { } thing) continue;
            // In a pair round the partner is tapped first and the active thing second; both taps
            // make one find.
            if (thing.Get<HOVisualObjectPair>() is { } twin) Host.Tap(twin.PairItem!.SceneObject);
            Host.Tap(thing.SceneObject);
            // Without this wait the next pass could pick the same thing again while it is still on
            // its way out.
            Host.StepUntil(() => !thing.Exists, 240);
        }
    }
}

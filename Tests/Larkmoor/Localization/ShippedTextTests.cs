/*
 * Checks the game's own texts against the places that use them: templates, string literals in the
 * compiled game, quests and pictures. The constructor creates the managers without starting the
 * game, which is enough to have the current language loaded. The two scans collect their findings
 * in a list and compare only at the end, so one failing run names them all.
 */
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using Larkmoor.Demos;

namespace Larkmoor.Tests;

/// <summary>The texts that the game comes with.</summary>
public sealed class ShippedTextTests : GameTest
{
    public ShippedTextTests() : base(start: false) => InstancesManager.CreateInstanceManager();

    private static LocalizationData Texts => InstancesManager.LocalizationManager!.CurLocalization!;

    /// <summary>A text takes its style along: where a template asks for another one, it would get what its author never saw.</summary>
    [Fact]
    public void TextsLookAsTheirTemplatesSay()
    {
        var wrong = new List<string>();
        foreach (var path in Assets.Names)
        {
            // Names of assets that are not scene objects load as null here and are skipped.
            if (Assets.Load<SceneObject>(path) is not { } template) continue;
            using var found = Pooled<GUILocalization>.Take();
            // Inactive objects are included, because what is hidden in a template may be shown
            // later.
            template.AllBelow(found.List, inactive: true);
            foreach (var localization in found.List)
            {
                // The text of an input appears in the label that it refers to, any other in the
                // label on the same object.
                var label = localization.Target is TextInput input ? input.Label! : localization.Get<UILabel>()!;
                var style = Texts.GetItem<LocalizedString>(localization.ID)?.style as LocalizedStyle;
                // A text without a style yields a null font here, so a label that has a font is
                // reported too.
                if (style?.LocFont?.LoadFont() != label.Font || style!.size != label.FontSize)
                    wrong.Add($"{path}: {localization.ID} is written in {style?.LocFont?.fontName} {style?.size}, {label.SceneObject.Name} in {label.Font?.Name} {label.FontSize}");
            }
        }
        Assert.Empty(wrong);
    }

    /// <summary>Every id that stands in the game's code; those that end in a sign are only beginnings.</summary>
    [Fact]
    public void TextsThatTheCodeNamesExist()
    {
        // Reads the literals from the compiled assembly, so an id is found wherever in the code it
        // stands.
        using var file = new PEReader(File.OpenRead(typeof(GameEntry).Assembly.Location));
        var metadata = file.GetMetadataReader();
        var missing = new List<string>();
        // Entry 0 of this heap is the empty one, so the walk starts at 1 and ends with a nil
        // handle. The pattern wants at least one character after "ID_Text_": "ID_Text_Yes" is
        // looked up, while "ID_Text_Month_" is passed over because the rest is added when the game
        // runs.
        for (var handle = MetadataTokens.UserStringHandle(1); !handle.IsNil; handle = metadata.GetNextHandle(handle))
            if (metadata.GetUserString(handle) is ['I', 'D', '_', 'T', 'e', 'x', 't', '_', .., not ('_' or '.')] id && !Texts.ContainsKey(id)) missing.Add(id);
        Assert.Empty(missing);
    }

    /// <summary>Neither friends nor other computers are promised to a game that has its host for itself.</summary>
    [Fact]
    public void WhatTakesASharedHostIsPromisedOnlyThere()
    {
        var instead = Texts.GetItemsIDs<LocalizedString>(includeShared: true, static id => id.EndsWith(LocalizationData.PlaysAlone));
        // Assert.All passes on an empty list, so without this line a changed ending would go
        // unnoticed.
        Assert.NotEmpty(instead);
        // While the host is not shared, asking for the plain id already gives the text of its
        // counterpart with the ending.
        Assert.All(instead, static id => Assert.Equal(Read(id), Read(id[..^LocalizationData.PlaysAlone.Length])));
        Assert.DoesNotContain(Tips(), static tip => tip.Contains("any other computer"));
        // Changes the state that the lookups depend on, so the checks for playing alone have to
        // come before it. Tips draws anew at each use and therefore sees the change.
        ShareHost();
        Assert.All(instead, static id => Assert.NotEqual(Read(id), Read(id[..^LocalizationData.PlaysAlone.Length])));
        Assert.Contains(Tips(), static tip => tip.Contains("any other computer"));

        static string Read(string id) => LocalizationManager.GetLocalizedString(id, true);
        static IEnumerable<string> Tips() => Enumerable.Range(0, 200).Select(static _ => StartUpProgressViewController.GetTip());
    }

    /// <summary>
    /// These ids are put together from the name of a quest. The expected words are English, so the
    /// test depends on the language that it runs in.
    /// </summary>
    [Theory]
    [InlineData("OnlyTheOutlines", "Search: The Reading Room")]
    [InlineData("RollUp", "Win: Mahjong")]
    public void QuestsAskToSearchRoomsAndToWinBooths(string quest, string expected) =>
        Assert.Equal(expected, LocalizationManager.GetLocalizedString($"ID_Text_Storyline.{quest}_CompleteHOCondition_0", true));

    /// <summary>
    /// An id that ends in the name of a sprite never stands whole in the code, so the scan of
    /// literals cannot vouch for it.
    /// </summary>
    [Fact]
    public void ThingsThatMayBeHiddenHaveNames() =>
        Assert.All(SamplePicture.All, p => Assert.True(Texts.ContainsKey($"ID_Text_Picture_{p.Sprite}"), p.Name));
}

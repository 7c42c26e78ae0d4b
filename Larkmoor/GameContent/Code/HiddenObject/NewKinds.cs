using Larkmoor.Models;
using GUIModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.GUIModifier;
using SceneModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.SceneModifier;

namespace Larkmoor.HiddenObject;

/// <summary>Newcomers meet the kinds of search one at a time: where chance brings one that they do not know, it brings nothing else.</summary>
public static class NewKinds
{
    /// <summary>The last level at which that holds.</summary>
    private const int LastLevel = 10;

    /// <summary>A drawn mode, or only what is new of it.</summary>
    public static SceneAndGUIModifier Alone(SceneAndGUIModifier drawn, PlayerInfoModel player, int playersLevel)
    {
        if (playersLevel > LastLevel) return drawn;
        var rooms = drawn.sceneModifiers.FindAll(static room => room != SceneModifier.HOClassicGame);
        var lists = drawn.guiModifiers.FindAll(static list => list is not (GUIModifier.TextMode or GUIModifier.TextDiffMode or GUIModifier.TextHOPairMode));
        if (rooms.Count + lists.Count < 2) return drawn;
        foreach (var room in rooms.Except(player.SceneModifierInfoWasShown)) return Only(room);
        foreach (var list in lists.Except(player.GUIModifierInfoWasShown)) return Only(list);
        return drawn;
    }

    private static SceneAndGUIModifier Only(SceneModifier room) => room switch
    {
        SceneModifier.HODiffGame => HOConstructor.CreateDiffGame().SceneAndGUIModifiers,
        SceneModifier.HOPairGame => HOConstructor.CreatHOPairGame().SceneAndGUIModifiers,
        _ => HOConstructor.CreateClassicGame().SceneAndGUIModifiers.Add(room),
    };

    private static SceneAndGUIModifier Only(GUIModifier list)
    {
        if (list == GUIModifier.PictureHOPairMode) return HOConstructor.CreatHOPicturePairGame().SceneAndGUIModifiers;
        var game = HOConstructor.CreateClassicGame();
        game.ClearModes();
        return game.SceneAndGUIModifiers.Add(list);
    }
}

/*
 * Starts rounds through the developers' constructor window instead of the map. Search is one full
 * visit: Begin sets the switches, picks the place and launches, then one thing is found and
 * Visit.Lose ends the round. Begin can also be called alone by a derived chapter, which then has
 * to end the round itself.
 */
using Engine;
using Larkmoor.Prepared;
using Larkmoor.Utilities;

namespace Tour.Chapters;

/// <summary>Every kind of search, begun from the developers' constructor; some things are found, and the way out is taken.</summary>
internal class Searches : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 9, Energy = 90 };

    protected override void Play()
    {
        PlayerController.Instance.PlayerInfo.SceneModifierInfoWasShown.Clear();  // rooms explain themselves
        Search("ReadingRoom", "silhouettes", "pictureMode");
        Search("BakeryAtDawn", "pairs", "hoPair", "mirror");
        Search("OldWard", "differences", "diffMode");
        Search("ParkFountain", "morphs and red names", "morph", "redReward");
        Search("HarbourMarket", "fog", "pictureMode", "wanderingFog");
        Search("CostumeRoom", "upside down, one shape at a time", "pictureMode", "hoPictureOneWord", "verticalMirror");
    }

    /// <summary>Begins a round, reads what is explained, and shows it before and after a find.</summary>
    protected void Search(string place, string name, params ReadOnlySpan<string> switches)
    {
        Begin(place, switches);
        See(name);
        Visit.FindOne();
        Player.Wait(0.4f);
        Player.Snap($"{name}, found");
        Visit.Lose();
    }

    /// <summary>
    /// Without switches the round starts with the constructor's own settings. The tab is pressed
    /// only when the cheats are not in the scene yet, so the method can be called again with them
    /// open.
    /// </summary>
    protected void Begin(string place, params ReadOnlySpan<string> switches)
    {
        if (Scenes.Find("MapCheats") is null) CheatController.Instance.OnTabPress();
        Player.Click("the constructor", static () => Scenes.Find("MapCheats")!.GetBelow<Button>()!.SceneObject, static () => Sight.Front is HOConstructorWindowViewController);
        var window = Await<HOConstructorWindowViewController>();
        foreach (var name in switches)
        {
            // A switch is known by the name of its scene object. An unknown name stops the chapter
            // here and says which one it was, and the click below counts only when the toggle is
            // on.
            var wanted = Sight.AllIn<Toggle>(window).Find(toggle => toggle.SceneObject.Name == name) ?? throw new Stuck($"There is no switch {name}.");
            Player.Click(name, () => wanted.SceneObject, () => wanted.Value);
        }
        // The place is chosen by calling its handler, not with the mouse, so its line need not be
        // in sight; the name has to match exactly.
        Sight.AllIn<LocationsListItem>(window).Find(item => item.location!.Name == place)!.OnClicked();
        Player.Press(window, nameof(window.OnLauchClicked));
        Until("the round", static () => Sight.Round is { Playable: true } && Sight.Calm);
        Visit.Read();
    }
}

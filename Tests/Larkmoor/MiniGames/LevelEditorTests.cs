/*
 * Drives the two level editors through their windows and checks what reaches the disk and what
 * reaches the game. Each test opens an editor with F1 and a button, changes the layout through the
 * editor's Instance, then saves, loads or presses Play. DesignFiles.Root is static and points to a
 * temporary folder from the constructor on, so it has to be set before an editor writes. Dispose
 * removes that folder.
 */
using Larkmoor.MiniGames.Flasks;
using Larkmoor.MiniGames.Mahjong;

namespace Larkmoor.Tests;

/// <summary>Boards and flasks are drawn, saved, loaded and played; the checkout is a folder of the test's own.</summary>
public sealed class LevelEditorTests : VisitTest
{
    private readonly string root = Directory.CreateTempSubdirectory("larkmoor-design-").FullName;

    public LevelEditorTests() => DesignFiles.Root = root;

    private string FileOf(string name) => Path.Combine(root, "Content", "data", name + ".json");
    /// <summary>
    /// First throws when no editor window is visible, so a note can be read only while the editor
    /// is open.
    /// </summary>
    private static string Note => ((LevelEditorWindow)InstancesManager.WindowsManager.VisibleViews.First(static view => view is LevelEditorWindow)).Note!.Text;

    private void Open(string button, string scene)
    {
        Host.Press(KeyCode.F1);
        Host.Step(30);
        Host.Tap(Scenes.Find(button)!);
        Arrive(scene);
        Host.Step(60);
    }

    [Fact]
    public void ABoardIsDrawnSavedAndPlayed()
    {
        Open("mahjong", "MahjongLevelEditor");
        var editor = LevelEditor.Instance!;
        Host.Tap(editor.table!);
        Assert.Single(editor.Layout.Tiles);
        editor.Clear();
        editor.AddTile(0, 0, 0);
        editor.AddTile(1, 1, 0);  // it would overlap
        editor.AddTile(4, 0, 0);
        editor.Save("Two");
        // Saving centres the board and orders its tiles: the tile from column 4 is now at 2 and
        // comes first, the one from column 0 is left of the middle.
        Assert.Equal([1, -1], editor.Layout.Tiles.ConvertAll(static tile => Math.Sign(tile.X)));
        Assert.True(editor.RemoveTile(2, 0, 0));
        Assert.True(Math.Abs(editor.board!.SceneObject.Child("Tile(Clone)")!.Transform.LocalPosition.X + 1.5f * 30.5f) < 1);

        // Resolved from the Layouts folder, this path would end in Content, still below root, so
        // the file search further down would find it.
        editor.Save("../../x");
        editor.Load("Nowhere");
        Assert.Contains("'Nowhere'", Note);
        // A failed load leaves the layout as it was, with the one tile that RemoveTile left.
        Assert.Single(editor.Layout.Tiles);
        Assert.Equal([FileOf("Layouts/Two")], Directory.GetFiles(root, "*", SearchOption.AllDirectories));
        editor.Load("Two");
        Assert.Equal(2, editor.Layout.Tiles.Count);
        Host.Tap(Scenes.Find("Play")!);
        Arrive("Mahjong");
        Assert.Equal(2, ((MahjongGame)UniversalController.Instance.Game!).Layout.Tiles.Count);
        InstancesManager.LevelsManager!.GoTo("MahjongLevelEditor");
        Arrive("MahjongLevelEditor");
        // The scene was left and entered again, so Instance is read anew; the board that was
        // played is still there.
        Assert.Equal(2, LevelEditor.Instance!.Layout.Tiles.Count);
    }

    [Fact]
    public void FlasksAreFilledSavedAndPlayed()
    {
        Open("flasks", "FlasksLevelEditor");
        var editor = FlasksLevelEditor.Instance!;
        var flask = editor.FlaskVisions[0];
        flask.OnBallClickR(3);
        Assert.Equal(11, editor.Layout.Flasks[0].Balls[3]);
        // The ball in slot 3 has empty slots beneath it, and a flask with such a gap is not
        // written.
        editor.Save("Gap", false);
        Assert.False(File.Exists(FileOf("MiniGames/Flasks/FlasksLayouts/Gap")));
        flask.OnBallClick(3);
        // With i from 0 to 3, i / 2 picks flask 0, 0, 1, 1 and i % 2 slot 0, 1, 0, 1, so two
        // flasks get two balls each.
        for (var i = 0; i < 4; i++) editor.FlaskVisions[i / 2].OnBallClick(i % 2);
        // The new flask goes between the two filled ones, which gives the counts 2, 0, 2, 0 that
        // are expected in the game.
        editor.InsertFlask(1);
        editor.Save("Pair", false);
        editor.RemoveFlask(0);
        Assert.Null(editor.Load("../Pair"));
        Assert.Equal(3, editor.Layout.Flasks.Count);
        Assert.Equal("Pair", editor.Load("Pair")!.Name);
        Host.Tap(Scenes.Find("Play")!);
        Arrive("FlasksGame");
        Assert.Equal([2, 0, 2, 0], ((FlasksGame)UniversalController.Instance.Game!).FlaskVisions.Select(static vision => vision.Balls.Count));
    }

    /// <summary>The old file and the work stay, and whoever would lose it by playing is warned.</summary>
    [Fact]
    public void WhatCannotBeWrittenIsTold()
    {
        Open("mahjong", "MahjongLevelEditor");
        var editor = LevelEditor.Instance!;
        editor.Clear();
        editor.AddTile(0, 0, 0);
        editor.Save("One");
        var old = File.ReadAllText(FileOf("Layouts/One"));
        // A folder that already has the name makes writing the file fail, both for the named board
        // and for the scratch one that Play needs.
        foreach (var name in (string[])["One", LevelEditorWindow.Scratch]) Directory.CreateDirectory(FileOf($"Layouts/{name}") + ".new");  // where the new file would be written
        editor.AddTile(4, 0, 0);
        editor.Save("One");
        Assert.StartsWith("One could not be written", Note);
        Assert.Equal((2, old), (editor.Layout.Tiles.Count, File.ReadAllText(FileOf("Layouts/One"))));
        // The first press warns and stays in the editor, the second goes on to the game with the
        // unsaved board.
        Host.Tap(Scenes.Find("Play")!);
        Host.Step(60);
        Assert.Equal("MahjongLevelEditor", Scenes.ActiveName);
        Host.Tap(Scenes.Find("Play")!);
        Arrive("Mahjong");
        Assert.Equal(2, TakeErrors().Count);
    }

    public override void Dispose()
    {
        base.Dispose();
        // The folder goes last, after the visit that used it has ended, and recursively, since a
        // folder with saved files could not be deleted otherwise.
        Directory.Delete(root, recursive: true);
    }
}

/*
 * Checks how a game state hands out models, saves what the player changed and reads it back, using
 * a small state with its own design data. Start either initialises that state or loads it from the
 * test file, so a second Start in a test acts as a restart. Design data stay in the static tree
 * and changes go to the dynamic one, which is what a save carries. The last tests cover damaged
 * saves, overtaken loading and reading the version out of a foreign save.
 */
using Newtonsoft.Json;

namespace Larkmoor.Tests;

public sealed class GameStateTests() : GameTest(start: false)
{
    private static string FilePath => Path.Combine(App.PersistentFolder, "test.sav");

    /// <summary>Design data of two diaries that link to each other, a place and the player's inventory.</summary>
    [JsonObject(MemberSerialization.OptIn)]
    private sealed class State : CurrentGameState
    {
        /// <summary>
        /// Completes at once whether or not async is asked for, so Start can check the state
        /// directly after the call.
        /// </summary>
        protected override void LoadStaticData(bool async, Action<bool> onComplete)
        {
            StaticDataRoot = new DataNode("StaticRoot");
            // The two links form a circle, which the models handed out must follow without ending
            // up at the design data.
            foreach (var (name, next) in new[] { ("A", "Diaries.B"), ("B", "Diaries.A") })
                StaticDataRoot.AddNode("Diaries", new Diary(name, name) { Next = SimpleModelLinkCache.Create<Diary>(next) });
            StaticDataRoot.AddNode("Places", new LocationModel { Name = "Attic" });
            StaticDataRoot.AddNode("Inventory", new InventoryModel());
            onComplete(true);
        }
    }

    private static State Start()
    {
        // The previous state has to go first so that the new one can become the current one. The
        // file on the disk stays and decides which way is taken below.
        CurrentGameState.Dispose();
        var state = new State();
        if (File.Exists(FilePath)) state.LoadFromFile(FilePath, async: false, Assert.True);
        else state.Init(async: false, Assert.True);
        Assert.True(state.IsCurrent);
        return state;
    }

    [Fact]
    public void ModelsAreHandedOutByTheirKind()
    {
        var state = Start();
        var a = state.GetModel<Diary>("Diaries.A")!;
        Assert.Same(a, state.GetModel("Diaries.A"));
        // A diary is handed out as a copy, and the same copy each time; a place, further down, is
        // the design object itself.
        Assert.NotSame(a, state.StaticDataRoot!.Find("Diaries.A"));
        // From A to B and back must lead to the same copy, not to a second one or to the original.
        Assert.Same(a, a.Next!.Model!.Next!.Model);
        Assert.Same(state.StaticDataRoot.Find("Places.Attic"), state.GetModel("Places.Attic"));
        Assert.Null(state.GetModel<ItemModel>("Places.Attic"));
        // A group is a node too, but it is no model and is not handed out.
        Assert.Null(state.GetModel("Diaries"));
        Assert.Null(state.GetModel("Nowhere"));
        Assert.Equal(["A", "B"], state.GetAllModelsInGroup<Diary>("Diaries").Select(d => d.Name));
    }

    [Fact]
    public void WhatThePlayerChangesIsThereAgain()
    {
        var state = Start();
        state.GetModel<Diary>("Diaries.A")!.Text = "changed";
        // Only asked for and never changed, so it must not get into the save. The inventory below
        // is saved although it was not changed either.
        state.GetModel("Diaries.B");
        state.GetModel<LocationModel>("Places.Attic")!.HOData.Points = 7;
        state.GetModel("Inventory.Inventory");
        state.GenericDataStorage.AddData("Flag", new GenericData<bool>(true));
        Assert.True(state.SaveToFile(FilePath));
        // 78 DA is the start of a zlib stream, so the file is compressed.
        Assert.Equal([0x78, 0xDA], File.ReadAllBytes(FilePath)[..2]);
        Assert.Same(state.DynamicDataRoot.Find("Diaries.A"), state.GetModel("Diaries.A"));
        Assert.Null(state.DynamicDataRoot.Find("Diaries.B"));
        Assert.NotNull(state.DynamicDataRoot.Find("Inventory.Inventory"));

        state.GetModel<Diary>("Diaries.A")!.Text = "changed again";
        // Puts the change into the dynamic tree but not into the file. It therefore outlives
        // PurgeCache, while the restart below finds the earlier text again.
        state.Save();
        state.PurgeCache();
        Assert.Equal("changed again", state.GetModel<Diary>("Diaries.A")!.Text);

        state = Start();
        // After loading, the generic data are held outside the tree, and the next Save puts them
        // back in.
        Assert.Null(state.DynamicDataRoot.GetNode(GenericDataStorageModel.ModelName));
        Assert.Equal("changed", state.GetModel<Diary>("Diaries.A")!.Text);
        Assert.Equal(7, state.GetModel<LocationModel>("Places.Attic")!.HOData.Points);
        Assert.True(state.GenericDataStorage.GetData<GenericData<bool>>("Flag")!.Data);
        state.Save();
        Assert.NotNull(state.DynamicDataRoot.GetNode(GenericDataStorageModel.ModelName));
    }

    [Fact]
    public void DesignDataInAnOldSaveAreDroppedWhenAskedFor()
    {
        var state = Start();
        state.DynamicDataRoot.AddNode("Places", new LocationModel { Name = "Attic", neededLevel = 99 });
        state.SaveToFile(FilePath);
        state = Start();
        Assert.NotNull(state.DynamicDataRoot.Find("Places.Attic"));
        // The design value 1 wins over the saved 99. The outdated entry survives loading and is
        // removed when the model is asked for.
        Assert.Equal(1, state.GetModel<LocationModel>("Places.Attic")!.neededLevel);
        Assert.Null(state.DynamicDataRoot.Find("Places.Attic"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OlderFormsAreReadAndRewritten(bool binary)
    {
        var state = Start();
        state.GetModel<Diary>("Diaries.A")!.Text = "old form";
        state.Save();
        // Replaces the file with the same state uncompressed, as BSON or as plain JSON.
        if (binary) File.WriteAllBytes(FilePath, Serialization.SerializeBSON(state));
        else File.WriteAllText(FilePath, Serialization.Serialize(state));
        Assert.Equal("old form", Start().GetModel<Diary>("Diaries.A")!.Text);
        // Nothing was saved since, so loading itself must have rewritten the file in the
        // compressed form.
        Assert.Equal([0x78, 0xDA], File.ReadAllBytes(FilePath)[..2]);
        TakeErrors();  // of trying the other form first
    }

    /// <summary>
    /// Goes from an empty file over noise, cut-off JSON and an object without a tree to type names
    /// of system classes, at the root and nested inside. The text only names the case in the test's
    /// output.
    /// </summary>
    public static TheoryData<string, byte[]> Rubbish => new()
    {
        { "nothing", [] },
        { "noise", [1, 2, 3, 4, 5] },
        { "no JSON", Zip.Compress("{ \"dynamicDataRoot\": { \"name\"") },
        { "no state", Zip.Compress("{}") },
        { "a class of the system", Zip.Compress("""{ "dynamicDataRoot": { "$type": "System.Diagnostics.Process, System.Diagnostics.Process" } }""") },
        { "a class of the system inside", Zip.Compress("""{ "dynamicDataRoot": { "nestedData": { "x": { "$type": "System.IO.FileInfo" } } } }""") },
    };

    [Theory]
    [MemberData(nameof(Rubbish))]
    public void RubbishIsNoSaveAndStaysAsItWas(string _, byte[] content)
    {
        File.WriteAllBytes(FilePath, content);
        // Starts as true so that the test also fails if the callback is never called.
        var result = true;
        new State().LoadFromFile(FilePath, async: false, loaded => result = loaded);
        Assert.False(result);
        Assert.False(CurrentGameState.IsExist);
        // A file that cannot be loaded is neither rewritten nor deleted.
        Assert.Equal(content, File.ReadAllBytes(FilePath));
        TakeErrors();
    }

    [Fact]
    public void ALoadingThatAReloadHasOvertakenChangesNothing()
    {
        InstancesManager.CreateInstanceManager();
        CurrentGameState.Dispose();
        // Disposed of before it can finish, so its callback must never run, not even with false.
        new LarkmoorCGS().Init(async: true, _ => Assert.Fail());
        CurrentGameState.Dispose();
        var state = new LarkmoorCGS();
        state.Init(async: true, Assert.True);
        Assert.True(Host.StepUntil(() => state.IsCurrent, 100_000));
        // Gives the first loading time to arrive late; the second state must still be the current
        // one.
        Host.Step(100);
        Assert.True(state.IsCurrent);
    }

    [Fact]
    public void ForeignSavesAreLookedAtWithoutTouchingTheGame()
    {
        InstancesManager.CreateInstanceManager();
        // Made before the foreign save is read, because a link keeps the first model it gets. It
        // must still be free for this game's model afterwards.
        var link = SimpleModelLinkCache.Create<LocationModel>("Locations.OldWard");
        var player = PlayerController.Instance.PlayerInfo;
        player.Coins = 5;
        CurrentGameState.Instance.Save();
        var save = Zip.Compress(Serialization.Serialize(CurrentGameState.Instance));
        // The save holds 5 coins and the running game 6, so a mix-up in either direction would
        // show.
        player.Coins = 6;

        var version = LarkmoorCGS.GetVersionFromData(save)!;
        Assert.Equal((9, 5, 10, 100), (version.GetValue("format"), version.GetValue("coins"), version.GetValue("crystals"), version.GetValue("energy")));
        Assert.Equal(6, player.Coins);
        link.SetLinkedModel(CurrentGameState.Instance.GetModel("Locations.OldWard"));
        Assert.NotNull(link.Model);

        // Bytes that are not compressed, an empty text and a tree without any models all give null
        // instead of throwing.
        Assert.Null(LarkmoorCGS.GetVersionFromData([1, 2, 3]));
        Assert.Null(LarkmoorCGS.GetVersionFromData(Zip.Compress("")));
        Assert.Null(LarkmoorCGS.GetVersionFromData(Zip.Compress("""{ "dynamicDataRoot": { "name": "DynamicRoot" } }""")));
    }
}

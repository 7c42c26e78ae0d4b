/*
 * Checks the tree of named nodes the game state is built from, without starting a game. The tests
 * cover looking up and replacing nodes by dotted path, copying a node from its stored image,
 * attaching data under a node's path, and the shared links between models. The last one covers the
 * bridge to the model picker, which counts its connections.
 */
namespace Larkmoor.Tests;

public sealed class DataNodeTests() : GameTest(start: false)
{
    /// <summary>
    /// The test framework makes a new instance for each test, so no test sees another's nodes.
    /// </summary>
    private readonly DataNode root = new("Root");

    [Fact]
    public void NodesAreFoundByPathAndGroupsAreMadeOnTheWay()
    {
        var cat = root.AddNode("Animals.Pets", new Diary("Cat"))!;
        // The root's own name is not part of a path.
        Assert.Equal("Animals.Pets.Cat", cat.GetFullPath());
        Assert.Equal("ID_Text_Animals.Pets.Cat", cat.GetDefaultLocalizationID());
        // A name that already carries the prefix is used as it is, not prefixed twice.
        Assert.Equal("ID_Text_Own", new Diary("ID_Text_Own").GetDefaultLocalizationID());
        Assert.Equal("Cat", DataNode.GetDataNodeNameFromPath(cat.GetFullPath()));
        Assert.Same(root, cat.GetRoot());
        Assert.Null(root.GetRoot());
        Assert.Same(cat, root.Find<Diary>("Animals.Pets.Cat"));
        // The four fail in different ways: no path, an empty part, a missing group, and a step
        // below a node without children.
        foreach (var path in new[] { "", "Animals..Cat", "Animals.Wild.Cat", "Animals.Pets.Cat.Kitten" }) Assert.Null(root.Find(path));

        // A name that is taken is never overwritten by adding: the path form returns the node
        // already there, the direct form returns null.
        Assert.Same(cat, root.AddNode("Animals.Pets", new Diary("Cat")));
        Assert.Null(cat.Parent!.AddNode(new Diary("Cat")));
        Assert.Same(cat, root.Find("Animals.Pets.Cat"));

        var second = new Diary("Cat");
        root.SetNode("Animals.Pets.Cat", second);
        Assert.Same(second, root.Find("Animals.Pets.Cat"));
        // A node that replaces another is found by path but has no Parent, whereas one set at a
        // free path, like the dog below, gets its new group.
        Assert.Null(second.Parent);
        var dog = root.SetNode("Animals.Guards.Dog", new Diary("Dog"))!;
        Assert.Equal("Guards", dog.Parent!.Name);

        dog.Name = "Wolf";
        // Brings the lookup in line with the changed name; it must go deep because the node lies
        // two groups below the root.
        root.Sync(deepSync: true);
        Assert.Same(dog, root.Find("Animals.Guards.Wolf"));
        root.RemoveNode("Animals.Guards.Wolf");
        Assert.Null(dog.Parent);
        Assert.Null(root.Find("Animals.Guards.Wolf"));
    }

    [Fact]
    public void CopiesComeFromTheImageAndChangesAreFoundAgainstIt()
    {
        var diary = new Diary("Diary", "old");
        root.AddNode(diary);
        // CreateClone works from the stored image, and there is none until OnDeserialized has run
        // on the tree.
        Assert.Null(diary.CreateClone());
        root.OnDeserialized();
        Assert.Equal(0, root.GetSingleImageSize());
        Assert.True(diary.Compare());

        diary.Text = "new";
        Assert.Equal("old", ((Diary)diary.CreateClone()!).Text);
        // Clone takes the present text, while CreateClone still gives the one in the image.
        var copy = (Diary)diary.Clone()!;
        Assert.Equal(("new", "Diary", true), (copy.Text, copy.GetFullPath(), copy.wasCloned));
        Assert.Equal("old", ((Diary)diary.CreateClone()!).Text);
        Assert.Equal("Other", diary.CloneNode("Other")!.Name);

        Assert.False(diary.Compare());
        diary.Text = "old";
        // Once a change has been found, restoring the old text does not make the node count as
        // unchanged again.
        Assert.False(diary.Compare());
        Assert.True(new ItemModel().Compare());
        Assert.False(new InventoryModel().Compare());
    }

    [Fact]
    public void AttachmentsFollowThePath()
    {
        var storage = new DynamicAttachmentsStorageModel();
        var diary = new Diary("Diary");
        // Without a storage nothing can be attached, so the result is null even though the factory
        // could make a model.
        Assert.Null(diary.GetSafeDynamicModelData("Mark", () => new Diary()));
        diary.DynamicAttachmentsStorage = storage;

        diary.AddDynamicModel("Mark", "text");
        diary.AddDynamicModel("Mark", "ignored");
        Assert.Equal("text", diary.GetDynamicModelData<string>("Mark"));
        Assert.Null(diary.GetDynamicModelData<Diary>("Mark"));
        // The entry is a string and does not fit the wanted type, so the factory's model takes its
        // place; after that no factory is needed.
        var mark = diary.GetSafeDynamicModelData("Mark", () => new GenericData<int>(3))!;
        Assert.Same(mark, diary.GetSafeDynamicModelData<GenericData<int>>("Mark", null));

        var asked = 0;
        Assert.Null(diary.GetSafeDynamicModelData<Diary>("None", () => { asked++; return null; }));
        // A factory that returns null is asked a second time before the call gives up.
        Assert.Equal(2, asked);

        diary.RemoveDynamicModelData("Mark");
        // Removing the last attachment also removes the model's own entry from the storage.
        Assert.Empty(storage.DynamicAttachments.Data);
        Assert.Null(diary.AttachedDynamicData);
    }

    /// <summary>As with quests, whose model can be handed out twice.</summary>
    [Fact]
    public void CopiesOfAModelShareTheirAttachments()
    {
        var storage = new DynamicAttachmentsStorageModel();
        GenericData<int> Counter(Diary copy) => copy.GetSafeDynamicModelData("Counter", static () => new GenericData<int>(0))!;
        // Both have the same path and so the same entry in the storage. The count of 3 set through
        // one and raised through the other gives 4.
        var copies = new[] { new Diary("Diary"), new Diary("Diary") };
        foreach (var copy in copies)
        {
            copy.DynamicAttachmentsStorage = storage;
            Assert.Null(copy.AttachedDynamicData);
        }
        Counter(copies[0]).Data = 3;
        Counter(copies[1]).Data++;
        Assert.Equal(4, ((GenericData<int>)storage.GetAttachmentForModel("Diary")!["Counter"]).Data);
        copies[1].RemoveDynamicModelData("Counter");
        Assert.Null(copies[0].GetDynamicModelData<GenericData<int>>("Counter"));
    }

    [Fact]
    public void LinksToAModelAreSharedAndKeepWhatTheyGotFirst()
    {
        var link = SimpleModelLinkCache.Create<Diary>("A.B");
        Assert.Same(link, SimpleModelLinkCache.Create<Diary>("A.B"));
        Assert.Equal("A.B", SimpleModelLinkCache.Create<ItemModel>("A.B").GetLinkPath());

        var again = link.Clone();
        // The first model given counts even if it is of the wrong type: Model stays null and the
        // diary after it is ignored. The clone was made before and still takes its own.
        link.SetLinkedModel(new ItemModel());
        link.SetLinkedModel(new Diary());
        Assert.Null(link.Model);
        again.SetLinkedModel(new Diary());
        Assert.NotNull(again.Model);
        SimpleModelLinkCache.Dispose();
        // Links are cached by type and path until Dispose, after which the same path gives a new
        // one.
        Assert.NotSame(link, SimpleModelLinkCache.Create<Diary>("A.B"));
    }

    [Fact]
    public void ModelPickersAreConnectedAsOftenAsTheyAreNeeded()
    {
        var chosen = "";
        FindNodeWindowBridge.Connect((paths, onSelect) => onSelect(paths[^1]));
        // The first handler stays in use and this one must never run. Two connections need two
        // disconnections, so B is still chosen, and C no longer reaches anyone.
        FindNodeWindowBridge.Connect((_, _) => Assert.Fail());
        FindNodeWindowBridge.Disconnect();
        FindNodeWindowBridge.Show(["A", "B"], path => chosen = path);
        FindNodeWindowBridge.Disconnect();
        FindNodeWindowBridge.Show(["C"], path => chosen = path);
        Assert.Equal("B", chosen);
    }
}

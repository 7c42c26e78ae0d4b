/*
 * Writes small XML templates, styles and scenes, loads them, and checks either the objects built
 * or the problems reported. Write puts the text into a temporary folder; Load links it with
 * TemplateFolder, sends it through bytes and lets TemplateBuilder make the objects; LoadGood also
 * demands that nothing was reported. Both stages append to the shared problems list. The test
 * class is itself the ITemplateContent that answers look-ups of assets and listed names, and
 * Elements describes the tags Caption, Knob and BigKnob that the XML uses.
 */
namespace Engine.Tests.Templates;

/// <summary>Templates written into a folder of their own, with a few components to fill.</summary>
public class TemplateTests : EngineTest, ITemplateContent
{
    public enum Tool { Lens, Lamp }

    /// <summary>
    /// A plain class, not a component: its values come from the item elements of a list, and a
    /// field that is not written keeps its default, so Type falls back to Lens.
    /// </summary>
    public class Tab
    {
        public Tool Type;
        public Knob? Button;
        public List<int> Prices = [];
    }

    /// <summary>
    /// Offers one member for each kind of value the templates must fill. The first letters differ
    /// in case on purpose of the checks: title reaches Title and Width reaches width, while TITLE
    /// is refused.
    /// </summary>
    public class Book : SceneComponent
    {
        public string Title = "";
        public float width;
        public bool Wide;
        public Color Cover;
        public Knob? first;
        public List<Knob> Knobs = [];
        public SceneObject[] pages = [];
        public List<Tab> tabs = [];
        public Vector2 Size;
        public AnchorEdge Edge;
        public SceneObject? RowTemplate;
        public Book? Other;
        public Font? Font;
        public Tool? Chosen;
        /// <summary>
        /// The list name ties the value to ITemplateContent.Names("texts"), so an id missing from
        /// that set is reported.
        /// </summary>
        [ListedName("texts")] public string TextId = "";

        /// <summary>
        /// Open adds 1 and Turn adds the number of the knob handed in, so the total tells which
        /// bound methods ran.
        /// </summary>
        public int Opened;
        public void Open() => Opened++;
        public void Turn(Knob by) => Opened += by.Number;
        /// <summary>
        /// Being private, it must not be found when a click names it.
        /// </summary>
        private void Hidden() { }
    }

    public class Knob : SceneComponent
    {
        public int Number;
        /// <summary>
        /// Shares its name with Book.width, so an element carrying both components has to say which
        /// one it means. When it is not written, the Knob recipe works it out from Number.
        /// </summary>
        public int width;
        public ActionList Clicks = new();
    }

    public class Caption : SceneComponent
    {
        public string Text = "";
        public int Size;
    }

    public class Tooltip : SceneComponent
    {
        public string Hint = "";
    }

    private class Elements : IRecipes
    {
        public void AddTo(RecipeBook book)
        {
            // The Tooltip is added, and the tag set, when an attribute asks for one of its
            // members, as caption.hint does; a caption without it has neither.
            book.Add("Caption").With<Caption>().WithOnDemand<Tooltip>(o => o.Tag = "has tooltip");
            // Caption must be in the book before it is looked up here as a part. Prepared runs
            // before styles and attributes, so a written number replaces the 1. Completed runs
            // after them and sets width to ten times the final number, 50 for a number of 5,
            // unless width was written.
            book.Add("Knob").With<Knob>().WithPart("caption", book["Caption"]).Prepared(o => o.Get<Knob>()!.Number = 1)
                .Completed((o, wrote) => { if (!wrote("width")) o.Get<Knob>()!.width = o.Get<Knob>()!.Number * 10; });
            // Builds on the Knob recipe, so it keeps the caption part and the width rule and adds
            // the doubled scale.
            book.Add("BigKnob", "Knob").Prepared(o => o.Transform.LocalScale *= 2);
        }
    }

    /// <summary>
    /// The test framework makes a new instance for each test case, so each gets its own folder,
    /// problem list and row.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory().FullName;
    private readonly List<TemplateProblem> problems = [];
    private readonly SceneObject row = new("Row");

    public TemplateTests() => ComponentRegistry.Announce(typeof(TemplateTests).Assembly);

    /// <summary>
    /// The base class cleans up first, while the folder, which may hold a mounted bundle, still
    /// exists.
    /// </summary>
    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// Knows a single asset, the row, under one key as an address and another as a name, and only
    /// when a SceneObject is asked for. A Font wanted under the same name is therefore not found.
    /// </summary>
    bool ITemplateContent.Find(Type type, string name, bool byAddress, out EngineObject? asset) =>
        (asset = type == typeof(SceneObject) && name == (byAddress ? "row" : "Rows/Row") ? row : null) is not null;
    /// <summary>
    /// Source of the suggestion when a template name is misspelt: Rows/Rov leads to Rows/Row.
    /// </summary>
    IEnumerable<string> ITemplateContent.AssetNames => ["Rows/Row"];
    IReadOnlySet<string>? ITemplateContent.Names(string list) => list == "texts" ? new HashSet<string> { "ID_Text_Yes", "ID_Text_No" } : null;
    IReadOnlySet<string>? ITemplateContent.SpritesOf(SpriteCollection collection) => null;

    private void Write(string file, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, file))!);
        File.WriteAllText(Path.Combine(folder, file), text);
    }

    /// <summary>Loads a template the way a program does: through the compiled form.</summary>
    private SceneObject? Load(string path)
    {
        // Link gives null when it cannot produce a template, and then nothing is built. Both
        // stages report into the same list, so a test need not know which of them noticed a
        // mistake.
        var linked = new TemplateFolder(folder, problems.Add).Link(path);
        return linked is null ? null : new TemplateBuilder(this, problems.Add).Build(TemplateElement.FromBytes(linked.ToBytes()));
    }

    private SceneObject LoadGood(string text)
    {
        Write("templates/Test.xml", text);
        var made = Load("Test");
        // Checked before the object is handed out, so a bad template fails with its problems
        // rather than with a missing object later on.
        Assert.Empty(problems);
        return made!;
    }

    [Fact]
    public void PlacesNamesAndMembersAreSet()
    {
        // A # reference finds an element by id or by name and may point further down the text, as
        // first does with k1. #parent means the object above, and an edge is a target followed by
        // two numbers.
        var book = LoadGood("""
            <Object name="Book" class="Book" tag="T" x="1.5" y="-2" z="0.25" angle="90" scale="0.5" layer="Ignore Raycast" title="Moor &amp; lark" Width="3.5" wide="true"
                cover="#FF000080" size="4 5" Edge="#page 0.5 -16" rowTemplate="Rows/Row" chosen="lamp" textId="ID_Text_No" first="#k1" knobs="#k2 #k1" pages="#page #second">
              <Object id="page" active="false"/>
              <Object name="second"><Knob id="k1" number="7"/></Object>
              <Knob id="k2" enabled="false"><Object name="below" class="Book" edge="#parent 1 2"/></Knob>
            </Object>
            """);

        var b = book.Get<Book>()!;
        // What the builder returns is a template, still dormant; copies made from it are not.
        Assert.True(book.Dormant);
        Assert.Equal(("Book", "T", 2), (book.Name, book.Tag, book.Layer));
        Assert.Equal(new Vector3(1.5f, -2, 0.25f), book.Transform.LocalPosition);
        Assert.Equal(90, book.Transform.LocalAngles.Z, 0.01f);
        Assert.Equal(new Vector3(0.5f), book.Transform.LocalScale);
        Assert.Equal(("Moor & lark", 3.5f, true, new Vector2(4, 5), Tool.Lamp), (b.Title, b.width, b.Wide, b.Size, b.Chosen));
        Assert.Equal("#FF000080", b.Cover.ToString());
        // The element has an id but no name, and the id serves as its name.
        var page = book.Child("page")!;
        Assert.False(page.Active);
        Assert.Equal(2, page.Layer);  // from above
        Assert.Equal(new AnchorEdge(page.Transform, 0.5f, -16), b.Edge);
        Assert.Same(row, b.RowTemplate);
        Assert.Equal(7, b.first!.Number);
        // The order of the references is kept, not that of the elements: k2 is written first in
        // the attribute.
        Assert.Equal([book.Child("k2")!.Get<Knob>()!, b.first], b.Knobs);
        Assert.Equal([page, book.Child("second")!], b.pages);
        Assert.False(b.Knobs[0].Enabled);
        Assert.Equal(b.Knobs[0].Transform, book.Child("k2/below")!.Get<Book>()!.Edge.Target);
    }

    [Fact]
    public void RecordsAndFurtherComponentsAreElements()
    {
        // An element named after a member fills it. Lists of numbers may be item elements or one
        // attribute with spaces, and Component elements add to the object around them instead of
        // making a child.
        var book = LoadGood("""
            <Object class="Book">
              <tabs><item type="Lamp" button="#a"><prices><item>3</item><item>4</item></prices></item><item prices="5 6"/></tabs>
              <Knob id="a"><Component type="Caption" text="t"/><Component type="Tooltip" enabled="false"/></Knob>
            </Object>
            """);

        var (tabs, knob) = (book.Get<Book>()!.tabs, book.Child("a")!);
        Assert.Equal((Tool.Lamp, Tool.Lens), (tabs[0].Type, tabs[1].Type));
        Assert.Same(knob.Get<Knob>(), tabs[0].Button);
        Assert.Equal([3, 4], tabs[0].Prices);
        Assert.Equal([5, 6], tabs[1].Prices);
        Assert.Equal("t", knob.Get<Caption>()!.Text);
        Assert.False(knob.Get<Tooltip>()!.Enabled);
    }

    [Fact]
    public void ElementsMakePartsAndComponentsThatTheirAttributesAskFor()
    {
        // The dark style rests on red and overrides parts of it. The Caption style without a name
        // is the weakest, so its size of 12 loses to both named sizes below.
        Write("styles/all.xml", """
            <Styles>
              <Caption size="12"/>
              <Caption name="loud" size="30"/>
              <Knob name="red" number="5" caption.size="20"/>
              <Knob name="dark" style="red" caption.style="loud" width="9"/>
            </Styles>
            """);
        // Text is no member of Knob, so it goes to the caption part and brings that part into
        // being.
        var all = LoadGood("""
            <Object>
              <Knob name="plain" style="red"/>
              <Knob name="told" style="red" text="Hello" number="6"/>
              <BigKnob name="dark" style="dark" caption.text="Hello" caption.hint="Help"/>
            </Object>
            """);

        var (plain, told, dark) = (all.Child("plain")!, all.Child("told")!, all.Child("dark")!);
        // The red style sets caption.size, but a style alone does not create the part: plain has
        // no child. Its width is 5 * 10, as nobody wrote one.
        Assert.Equal((5, 50, 0), (plain.Get<Knob>()!.Number, plain.Get<Knob>()!.width, plain.Transform.ChildCount));
        Assert.Equal((6, "Hello", 20), (told.Get<Knob>()!.Number, told.Child("Caption")!.Get<Caption>()!.Text, told.Child("Caption")!.Get<Caption>()!.Size));
        Assert.Null(told.Child("Caption")!.Get<Tooltip>());
        // The written width of 9 stops the calculation, and number 5 comes from red through dark.
        // The loud caption style gives 30, beating the 20 that red sets.
        Assert.Equal((9, 5, 30), (dark.Get<Knob>()!.width, dark.Get<Knob>()!.Number, dark.Child("Caption")!.Get<Caption>()!.Size));
        Assert.Equal(("Help", "has tooltip"), (dark.Child("Caption")!.Get<Tooltip>()!.Hint, dark.Child("Caption")!.Tag));
        Assert.Equal(new Vector3(2), dark.Transform.LocalScale);
    }

    [Fact]
    public void IncludedTemplatesKeepTheirIdsAndTakeAttributes()
    {
        Write("templates/Shared/Frame.xml", """
            <Object name="Frame" class="Book" title="frame" first="#close" other="#Frame"><include src="Shared/Close" id="close" number="2"/></Object>
            """);
        Write("templates/Shared/Close.xml", """<Knob name="Close" width="1"><Caption id="sign"/></Knob>""");
        // Attributes on an include override those of the included root. Dotted names lead through
        // the ids of nested files, so frame.close.sign is the caption inside Close.xml, inside
        // Frame.xml.
        var window = LoadGood("""
            <Object class="Book" first="#frame.close" rowTemplate="#frame.close.sign" other="#frame">
              <include src="Shared/Frame" id="frame" name="Cover" title="window" x="5" close.click="Open" close.sign.text="X" rowTemplate="#close"/>
              <Object id="close"/>
            </Object>
            """);

        var (outer, frame) = (window.Get<Book>()!, window.Child("Cover")!.Get<Book>()!);
        // The path uses names: the include's id of close serves for references, while the object
        // keeps the name Close from its own file.
        var close = window.Child("Cover/Close")!.Get<Knob>()!;
        Assert.Equal(("window", 5f), (frame.Title, frame.Transform.LocalPosition.X));
        // The number comes from the include inside Frame.xml, the width from Close.xml and the
        // text from the outermost file.
        Assert.Equal((2, 1, "X"), (close.Number, close.width, close.GetBelow<Caption>()!.Text));
        Assert.Same(close, frame.first);
        Assert.Same(frame, frame.Other);  // by the name it had in its file
        Assert.Same(frame, outer.Other);
        Assert.Same(close, outer.first);
        Assert.Equal("sign", outer.RowTemplate!.Name);
        Assert.Same(window.Child("close"), frame.RowTemplate);  // the includer's id, not the frame's
        // A bare method name binds to the nearest object above that has it, so Open lands on the
        // frame although the outer Book has one too.
        Assert.Same(frame, close.Clicks[0].Target);
    }

    [Fact]
    public void BoundMethodsAndReferencesLeadIntoEachCopy()
    {
        // The knob b calls Open twice with different targets: the bare name finds the inner Book,
        // and #Object reaches the root, which has no name of its own in the text.
        var template = LoadGood("""
            <Object class="Book" first="#a">
              <Knob id="a" number="3" click="Open Turn"/>
              <Object id="inner" class="Book"><Knob id="b" click="Open #Object.Open"/></Object>
            </Object>
            """);
        // The #Object reference has already been resolved without a problem by the time this name
        // is set.
        template.Name = "Object";
        var copies = new[] { SceneObject.Copy(template), SceneObject.Copy(template) };
        var (book, other) = (copies[0].Get<Book>()!, copies[1].Get<Book>()!);
        // Runs Open for 1 and then Turn, which adds the number 3 of the knob passed along.
        book.first!.Clicks.Run(book.first);
        copies[0].Child("inner/b")!.Get<Knob>()!.Clicks.Run(book.first);

        Assert.Same(copies[0].Child("a")!.Get<Knob>(), book.first);
        // The root gets 1 + 3 from the knob a and 1 from #Object.Open of b; the inner book gets
        // the bare Open. The second copy and the template stay at 0, so the calls were redirected
        // into the copy they belong to.
        Assert.Equal((1 + 3 + 1, 1), (book.Opened, copies[0].Child("inner")!.Get<Book>()!.Opened));
        Assert.Equal((0, 0), (other.Opened, template.Get<Book>()!.Opened));
        Assert.False(copies[0].Dormant);
    }

    [Fact]
    public void ScenesAreTemplatesWhoseElementsBecomeRoots()
    {
        // The Shelf refers to a knob under the Desk, so references have to work across the roots
        // of a scene.
        Write("scenes/Room.xml", """
            <Scene>
              <Object name="Shelf" class="Book" first="#knob"/>
              <Object name="Desk"><Knob name="knob" number="4"/></Object>
            </Scene>
            """);
        using (var bundle = new BundleWriter(Path.Combine(folder, "test.bundle"), new string('0', 64)))
        {
            bundle.Add("Scenes/Room", AssetKinds.Template, new TemplateFolder(folder, problems.Add).Link("Scenes/Room")!.ToBytes());
            // The bundle is completed and its writer closed at the end of this block, before the
            // folder is mounted and read.
            bundle.Complete();
        }
        Engine.Assets.MountBundles(folder);

        for (var visit = 0; visit < 2; visit++)
        {
            Scenes.LoadAsync("Room");
            // On the second visit the old Room is still active at first and its name matches
            // already. Its book has Opened at 1, so waiting for 0 makes sure that the newly built
            // room is meant.
            Assert.True(Host.StepUntil(() => Scenes.ActiveName == "Room" && Scenes.Roots[0].Get<Book>()!.Opened == 0, 10));
            Assert.Equal(["Shelf", "Desk"], Scenes.Roots.Select(r => r.Name));
            var shelf = Scenes.Roots[0].Get<Book>()!;
            Assert.Same(Scenes.Roots[1].Child("knob")!.Get<Knob>(), shelf.first);
            shelf.Opened++;  // the next visit finds the room as it was authored
        }
    }

    [Theory]
    [InlineData("<Objekt/>", 1, "there is no element 'Objekt'; did you mean 'Object'?")]
    [InlineData("<Object>\n <Knob/>\n</Objekt>", 3, "")]
    [InlineData("<Object class='Bok'/>", 1, "class: there is no component 'Bok'; did you mean 'Book'?")]
    [InlineData("<Object class='System.IO.FileInfo'/>", 1, "class: there is no component 'System.IO.FileInfo'")]
    [InlineData("<Object>\n <Component/>\n</Object>", 2, "a Component needs a type")]
    [InlineData("<Object>\n <Knob\n  nmuber='1'/>\n</Object>", 3, "Knob has no 'nmuber'; did you mean 'number'?")]
    [InlineData("<Object class='Book' TITLE='x'/>", 1, "Object has no 'TITLE'; did you mean 'title'?")]
    [InlineData("<Knob class='Book' width='3'/>", 1, "Knob and Book both have 'width': write Book.width")]
    [InlineData("<Knob Lamp.width='3'/>", 1, "Knob has no component or part 'Lamp'")]
    [InlineData("<Knob number='3.5'/>", 1, "number: '3.5' is no whole number that fits")]
    [InlineData("<Knob x='left'/>", 1, "x: 'left' is no number")]
    [InlineData("<Object class='Book' wide='yes'/>", 1, "wide: 'yes' is neither true nor false")]
    [InlineData("<Object class='Book' cover='red'/>", 1, "cover: 'red' is no colour like #RRGGBB or #RRGGBBAA")]
    [InlineData("<Object class='Book' chosen='Lems'/>", 1, "chosen: Tool has no 'Lems'; did you mean 'Lens'?")]
    [InlineData("<Object class='Book' size='1'/>", 1, "size: '1' should be 2 numbers")]
    [InlineData("<Object class='Book' first='#knob1'>\n <Knob id='knob2'/></Object>", 1, "first: there is no id 'knob1'; did you mean 'knob2'?")]
    [InlineData("<Object class='Book' first='#a'>\n <Knob name='a'/><Knob name='a'/></Object>", 1, "first: 2 elements are called 'a': give the one that is meant an id")]
    [InlineData("<Object class='Book' first='#a'>\n <Object name='a'/></Object>", 1, "first: '#a' has no Knob")]
    [InlineData("<Object>\n <Knob id='a'/>\n <Knob id='a'/></Object>", 3, "id: another element of this file is called 'a'")]
    [InlineData("<Object class='Book' rowTemplate='Rows/Rov'/>", 1, "rowTemplate: there is no template 'Rows/Rov'; did you mean 'Rows/Row'?")]
    [InlineData("<Object class='Book' other='Rows/Row'/>", 1, "other: the template 'Rows/Row' has no Book")]
    [InlineData("<Object class='Book' font='Rows/Row'/>", 1, "font: 'Rows/Row' is no Font")]
    [InlineData("<Object class='Book' textId='ID_Text_Yess'/>", 1, "textId: the texts have no 'ID_Text_Yess'; did you mean 'ID_Text_Yes'?")]
    [InlineData("<Object class='Book'>\n <Knob click='Opne'/></Object>", 2, "click: neither this object nor one above it has a method 'Opne'; did you mean 'Open'?")]
    [InlineData("<Object class='Book'>\n <Knob click='Hidden'/></Object>", 2, "click: neither this object nor one above it has a method 'Hidden'")]
    [InlineData("<Object class='Book' id='b'>\n <Knob click='#b.Shut'/></Object>", 2, "click: '#b' has no method 'Shut'")]
    [InlineData("<Knob style='rde'/>", 1, "style: Knob has no style 'rde'; did you mean 'red'?")]
    [InlineData("<Object layer='Defalt'/>", 1, "layer: there is no layer 'Defalt'; did you mean 'Default'?")]
    [InlineData("<Object class='Book'>\n <tabs><item typ='Lens'/></tabs></Object>", 2, "Tab has no 'typ'; did you mean 'type'?")]
    [InlineData("<Object class='Book'>\n <tabz/></Object>", 2, "Object has no 'tabz'; did you mean 'tabs'?")]
    [InlineData("<Object class='Book'>\n <tabs><tab/></tabs></Object>", 2, "tabs: a list holds elements named 'item', not 'tab'")]
    [InlineData("<Object>\n <include src='Shared/Frme'/></Object>", 2, "src: there is no template 'Shared/Frme'")]
    [InlineData("<Object>\n <include src='Test'/></Object>", 2, "src: 'Test' includes itself: Test → Test")]
    public void MistakesAreReportedWithTheirPlace(string text, int line, string expected)
    {
        // The style red has to exist so that the misspelt rde gets a suggestion.
        Write("styles/all.xml", "<Styles><Knob name='red'/></Styles>");
        Write("templates/Test.xml", text);
        Load("Test");

        // One mistake must give exactly one problem, with no further ones following from it.
        var problem = Assert.Single(problems);
        Assert.Equal(("templates/Test.xml", line), (problem.Place.File, problem.Place.Line));
        Assert.StartsWith(expected, problem.Text);
    }

    [Fact]
    public void StylesAreCheckedBeforeAnybodyUsesThem()
    {
        Write("styles/all.xml", """
            <Styles>
              <Knob name="red" nmuber="1"/>
              <Knob name="red"/>
              <Knop name="x"/>
              <Caption name="loop" style="loop"/>
            </Styles>
            """);
        new TemplateFolder(folder, problems.Add).CheckStyles(this);

        // No template is loaded, so the check alone must find them. Distinct and Order leave open
        // how many problems a line gives and in which order they arrive.
        Assert.Equal([2, 3, 4, 5], problems.Select(p => p.Place.Line).Distinct().Order());
    }
}

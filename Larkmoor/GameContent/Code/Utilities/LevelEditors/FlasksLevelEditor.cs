/*
 * Edits a layout of the flask game in a scene and stores it through DesignFiles. FlasksLevelEditor
 * owns the layout, and each FlaskVisionLevelEditor writes clicks straight into its Flask, so the
 * layout is up to date without being gathered first. The lists flaskVisions and layout.Flasks run
 * in parallel, one index for the same flask, and whatever inserts or removes must change both. The
 * window with the buttons is created in WhenStarted and reaches the editor through the singleton.
 */
using System.Globalization;
using Larkmoor.MiniGames.Flasks;

namespace Larkmoor.Utilities;

/// <summary>Fills flasks: a click on a place shows the next kind of ball there, one with the right button the last.</summary>
public sealed class FlasksLevelEditor : MonoBehaviourExSingleton<FlasksLevelEditor>
{
    /// <summary>
    /// RefreshLayout adds flasks up to Fewest, and InsertFlask refuses one beyond Most. RemoveFlask
    /// does not look at Fewest and stops only at the last flask.
    /// </summary>
    private const int Fewest = 3, Most = 18, OneRow = 6, width = 100;

    public Transform? singleRow, doubleRowTop, doubleRowBottom;

    /// <summary>A ball of each kind, in their order.</summary>
    public List<SceneObject> flaskBalls = [];
    public FlaskVisionLevelEditor? flaskVisionLevelEditorTemplate;

    private readonly List<FlaskVisionLevelEditor> flaskVisions = [];
    private FlasksGameLayout layout = new();
    private FlasksLevelEditorViewController? levelEditorView;

    public FlasksGameLayout Layout => layout;
    public IReadOnlyList<FlaskVisionLevelEditor> FlaskVisions => flaskVisions;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        instance = this;
    }

    protected override void WhenStarted()
    {
        levelEditorView = InstancesManager.WindowsManager.CreateWindow<FlasksLevelEditorViewController>(new FlasksLevelEditorStarter())?.View;
        levelEditorView?.Show();
        // Takes up the work that KeepWork stored under the scratch name. If there is none, or it
        // has a mistake given the kinds of balls here, the new layout stays.
        if (DesignFiles.Load<FlasksGameLayout>(LoadableResources.FlasksLayoutsPath, LevelEditorWindow.Scratch) is { } last && last.FindMistake(flaskBalls.Count) is null) layout = last;
        RefreshLayout();
    }

    /// <summary>Reads a layout to edit; none, and the present one stays, when that cannot be.</summary>
    public FlasksGameLayout? Load(string name)
    {
        var read = DesignFiles.Load<FlasksGameLayout>(LoadableResources.FlasksLayoutsPath, name);
        if (read is null || read.FindMistake(flaskBalls.Count) is not null)
        {
            levelEditorView?.Say($"There is no layout '{name}' that can be read.");
            return null;
        }
        // Replaced only after the checks, so a failed load leaves the work in hand untouched.
        layout = read;
        RefreshLayout();
        levelEditorView?.Say(name);
        return layout;
    }

    public void RefreshLayout()
    {
        while (layout.Flasks.Count < Fewest) layout.Flasks.Add(new Flask());
        foreach (var flask in flaskVisions) flask.SceneObject.DestroyNow();
        flaskVisions.Clear();
        for (var i = 0; i < layout.Flasks.Count; i++) Show(i);
        RefreshFlasksPositions();
    }

    /// <summary>
    /// Needs the flask to be in layout.Flasks at num already. Flasks behind it move up by one and
    /// keep their old Num until RefreshFlasksPositions is called, which the caller has to do.
    /// </summary>
    private void Show(int num)
    {
        var copy = SceneObject.Copy(flaskVisionLevelEditorTemplate!.SceneObject, SceneObject);
        copy.Active = true;
        flaskVisions.Insert(num, copy.Get<FlaskVisionLevelEditor>()!);
        flaskVisions[num].Init(this, num, layout.Flasks[num]);
        copy.SetSceneLayerRecursively();
    }

    public void RefreshFlasksPositions()
    {
        // The buttons of a flask act by its Num. After an insertion at 2 the former flask 2 is at
        // 3; with its old number its remove button would take away the new one.
        foreach (var (i, flask) in flaskVisions.Index()) flask.Num = i;
        FlasksGameActivator.Place(flaskVisions.ConvertAll(static flask => flask.Transform), OneRow, width, singleRow!, doubleRowTop!, doubleRowBottom!);
    }

    public void InsertFlask(int num)
    {
        if (layout.Flasks.Count == Most)
        {
            levelEditorView?.Say($"There is room for {Most} flasks.");
            return;
        }
        // Goes into the layout before Show, which reads it from there. An index equal to the count
        // is valid and appends, as happens with the insert button of the last flask.
        layout.Flasks.Insert(num, new Flask());
        Show(num);
        RefreshFlasksPositions();
    }

    public void RemoveFlask(int num)
    {
        if (layout.Flasks.Count == 1) return;
        // The call comes from the flask's own button, so its object is destroyed later and not in
        // the middle of its handler.
        flaskVisions[num].SceneObject.DestroyLater();
        flaskVisions.RemoveAt(num);
        layout.Flasks.RemoveAt(num);
        RefreshFlasksPositions();
    }

    /// <summary>False when a ball hangs in the air. A wrong number of balls is told, but may be what is wanted.</summary>
    public bool CheckLayout()
    {
        var (problems, sound) = (new List<string>(), true);
        foreach (var (i, flask) in layout.Flasks.Index())
            for (var slot = 1; slot < Flask.Height; slot++)
                if (flask.Balls[slot] != Flask.Empty && flask.Balls[slot - 1] == Flask.Empty)
                {
                    // Both numbers are told counting from one: a ball in slot 2 above an empty
                    // slot 1 of the first flask is reported as position 3 in flask 1. Only this
                    // kind of problem makes the result false.
                    problems.Add($"Empty ball at {slot + 1} position in {i + 1} flask");
                    sound = false;
                }
        // A kind that does not occur forms no group and is no problem. One that occurs must fill
        // exactly one flask, so enough balls for two flasks are reported as well.
        foreach (var kind in layout.Flasks.SelectMany(static flask => flask.Balls).Where(static ball => ball != Flask.Empty).GroupBy(static ball => ball))
            if (kind.Count() != Flask.Height) problems.Add($"{kind.Count()} balls count is not equal 4!");
        // Solving is tried only when nothing else was found. A failure is told, but does not keep
        // the layout from being saved or played.
        if (problems.Count == 0 && FlasksSolver.Solve(layout) is null) problems.Add("No way was found to sort it.");
        // The log gets all problems, the window only the first three.
        problems.ForEach(Log.Warn);
        levelEditorView?.Say(problems.Count == 0 ? "All is well." : string.Join('\n', problems.Take(3)));
        return sound;
    }

    public void Save(string name, bool randomize)
    {
        if (!CheckLayout()) return;
        // The name and the switch are part of the stored layout, so they are set before saving. If
        // that fails they are put back, and the layout keeps what it had.
        var before = (layout.Name, layout.Randomize);
        (layout.Name, layout.Randomize) = (name, randomize);
        if (DesignFiles.Save(LoadableResources.FlasksLayoutsPath, name, layout) is { } problem)
        {
            (layout.Name, layout.Randomize) = before;
            levelEditorView?.Say(problem);
        }
        else levelEditorView?.Say($"Saved. The next build takes it.\n{levelEditorView.Note!.Text}");
    }
}

/// <summary>A flask whose places can be clicked, with a button that takes it away and one that puts another beside it.</summary>
public sealed class FlaskVisionLevelEditor : MonoBehaviourEx
{
    /// <summary>The places of the flask, from the bottom up.</summary>
    public List<FlaskBallVisionLevelEditor> balls = [];
    public SceneObject? removeButton, insertButton;

    private Flask flask = null!;
    private FlasksLevelEditor flasksLevelEditor = null!;

    public int Num { get; set; }

    /// <summary>
    /// To be called once for each copy, since every call adds handlers to the buttons. The prefab's
    /// balls must not outnumber the places in the flask.
    /// </summary>
    public void Init(FlasksLevelEditor editor, int num, Flask shown)
    {
        (flasksLevelEditor, Num, flask) = (editor, num, shown);
        for (var slot = 0; slot < balls.Count; slot++) balls[slot].Init(this, slot, flask.Balls[slot]);
        // The handlers read the property Num at the click and not the parameter, because the flask
        // may have been renumbered since.
        removeButton!.AddInputSinkIfNeeded().OnDown += _ => editor.RemoveFlask(Num);
        insertButton!.AddInputSinkIfNeeded().OnDown += _ => editor.InsertFlask(Num + 1);
    }

    public List<SceneObject> Kinds => flasksLevelEditor.flaskBalls;

    public void OnBallClick(int slot) => Turn(slot, 1);
    public void OnBallClickR(int slot) => Turn(slot, -1);

    /// <summary>Shows the next or the last kind of ball in a place. An empty place comes between the last kind and the first.</summary>
    private void Turn(int slot, int step)
    {
        var count = Kinds.Count + 1;
        // Adding 1 makes room for the empty place, which is -1 here, and adding count keeps the
        // remainder from going negative. With 3 kinds, count is 4: a step on from 2 gives 8 % 4 -
        // 1 = -1, empty, and a step back from there gives 3 % 4 - 1 = 2.
        flask.Balls[slot] = (flask.Balls[slot] + 1 + step + count) % count - 1;
        balls[slot].Show(flask.Balls[slot]);
    }
}

/// <summary>A place in such a flask, with the number of its kind.</summary>
public sealed class FlaskBallVisionLevelEditor : MonoBehaviourEx
{
    public SceneText? textMesh;

    private SceneObject? flaskBallVision;
    private FlaskVisionLevelEditor flaskVision = null!;

    public void Init(FlaskVisionLevelEditor owner, int num, int kind)
    {
        // Set before Show, which takes the kinds of balls from it.
        flaskVision = owner;
        InputSinkSafe.OnDown += _ => owner.OnBallClick(num);
        InputSinkSafe.OnRDown += _ => owner.OnBallClickR(num);
        Show(kind);
    }

    public void Show(int kind)
    {
        textMesh!.Text = kind.ToString(CultureInfo.InvariantCulture);
        // Hands over the ball shown so far, null at first, and keeps the result for the next
        // change.
        flaskBallVision = FlaskBallVision.Show(SceneObject, flaskBallVision, flaskVision.Kinds, kind);
        SceneObject.SetSceneLayerRecursively();
    }
}

public sealed class FlasksLevelEditorStarter() : WindowStarter<FlasksLevelEditorViewController>("MiniGames/FlasksLevelEditor", "FlasksLevelEditor");

/// <summary>The buttons of the editor.</summary>
public sealed class FlasksLevelEditorViewController : LevelEditorWindow
{
    public Toggle? randomize;

    private static FlasksLevelEditor Editor => FlasksLevelEditor.Instance!;

    /// <summary>
    /// Stores the layout without CheckLayout, so unfinished work is kept too.
    /// </summary>
    protected override string? KeepWork() => DesignFiles.Save(LoadableResources.FlasksLayoutsPath, Scratch, Editor.Layout);

    public void OnSaveClick() => Editor.Save(SaveInput!.Text.Trim(), randomize!.Value);
    public void OnCheckClick() => Editor.CheckLayout();

    public void OnLoadClick()
    {
        if (Editor.Load(LoadInput!.Text.Trim()) is { } read) randomize!.Value = read.Randomize;
    }

    public void OnPlayClick()
    {
        if (!Editor.CheckLayout()) return;
        // The trial gets a layout of its own, made by writing and reading the present one, so
        // moves in the game do not change what is being edited.
        var copy = Serialization.DeSerializeFromData<FlasksGameLayout>(Serialization.Serialize(Editor.Layout));
        // The assignment is handed to Play as a callback, so the game's controller is looked up
        // only when that runs, not at the click.
        Play(MiniGames.MiniGameType.Flasks, () => (FlasksGameController.Instance!.Info.Trial, FlasksGameController.Instance.Info.DarkMode) = (copy, false));
    }
}

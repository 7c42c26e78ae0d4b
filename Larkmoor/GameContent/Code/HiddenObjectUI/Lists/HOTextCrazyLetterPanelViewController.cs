using System.Globalization;
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>Names lose their letters one by one: each tips over and falls off the page, and a dash takes its place.</summary>
public sealed class HOTextCrazyLetterPanelViewController : HOTextPanelViewController
{
    private const float timeBetweenErase = 2, ReplaceSeconds = 2, DashSeconds = 0.6f;

    /// <summary>What is left of a name at least: so many letters, and such a share of them.</summary>
    private const int FewestLetters = 3;
    private const float SmallestShare = 0.25f;

    /// <summary>How far above its foot a letter tips over, as a share of its height.</summary>
    private const float TippingHeight = 0.18f;

    /// <summary>The label that is copied for every letter.</summary>
    public UILabel? TemplateCrazyLetter;

    /// <summary>The letter that falls, and the animation that moves it.</summary>
    public SceneObject? FallingLetter;
    public ClipPlayer? TemplateAnimation;
    public UILabel? FallingLetterLabel;

    /// <summary>An unseen label that tells where a name would break into two lines.</summary>
    public UILabel? fakeLabel;

    /// <summary>The room for one name.</summary>
    public UIWidget? labelSize;

    private readonly Dictionary<int, Table> CrazyLetters = [];
    private readonly Dictionary<int, (int Start, int Left)> Comparison = [];
    private readonly Dictionary<int, List<UILabel>> ExistingLetters = [];
    private UILabel? lastReplacedLetter;
    private Table? lastTableWithReplacedLetter;
    private Transform? oldParent;
    private BaseGame? game;
    private bool inAnim, inPause;
    private int parentNum;

    public override void OnShown()
    {
        DropNextLater();
        base.OnShown();
        for (var i = 0; i < PanelLayer.HOPlayableObjects.Count; i++)
        {
            CrazyLetters[i] = Controls[i].Get<Table>()!;
            Comparison[i] = (0, 0);
        }
        InitPanelLayer();  // the names are written only now that there are tables for them
        oldParent = FallingLetter!.Transform.Parent;
        PanelLayer.OnChangeOneItem += EndFallWithName;
        game = UniversalController.Instance.Game;
        if (game is not null) game.OnTimerFinished += PauseDropping;
    }

    public override bool ShouldShowInfoMessage()
    {
        var due = IsMetFirst(SceneAndGUIModifier.GUIModifier.TextCrazyLetterMode);
        if (due) CancelCall(EraseOneLetter);
        return due;
    }

    public override void HideInfoMessage()
    {
        base.HideInfoMessage();
        DropNextLater();
    }

    public override void SetAlpha(HOObject thing, float alpha, float time)
    {
        if (thing.VisualObject is { ObjectInPickUpProcess: true } || !ExistingLetters.ContainsKey(PanelLayer.GetIndex(thing))) return;
        var table = CrazyLetters[PanelLayer.GetIndex(thing)].Transform;
        for (var i = 0; i < table.ChildCount; i++)
            if (table[i].SceneObject.UIWidget() is { } letter) Tweeners.TweenUIWidgetAlpha(letter, alpha, time);
    }

    /// <summary>The clip calls it when the letter is out of sight.</summary>
    public void EndOfAnimation()
    {
        inAnim = false;
        FallingLetter!.Transform.SetParent(oldParent, keepWorld: false);
        FallingLetterLabel!.SceneObject.Active = false;
        TemplateAnimation!.Rewind();
        TemplateAnimation.Stop();
        TemplateAnimation.Transform.Reset();
        FallingLetter.Transform.Reset();
        if (!inPause) DropNextLater();
    }

    protected override void HandleOnChangeOneText(int slot, HOObject? thing)
    {
        if (thing is null)
        {
            HideCell(slot);
            if (Comparison.TryGetValue(slot, out var letters)) Comparison[slot] = letters with { Left = 0 };
            return;
        }
        if (!CrazyLetters.TryGetValue(slot, out var table)) return;
        CreateWord(slot, table, thing.GetLocalizationName());
        Comparison[slot] = (ExistingLetters[slot].Count, ExistingLetters[slot].Count);
    }

    protected override float WidthShown(UIWidget control) => WidgetMath.Relative(control.Transform.Parent!, control.SceneObject).Size.X;

    protected override void WhenDestroyed()
    {
        PanelLayer.OnChangeOneItem -= EndFallWithName;
        if (game is not null)
        {
            game.OnTimerFinished -= PauseDropping;
            game.OnChangeTimerText -= ResumeDropping;
        }
        base.WhenDestroyed();
    }

    /// <summary>Writes a name letter by letter, in two rows where it is long.</summary>
    private void CreateWord(int slot, Table table, string text)
    {
        for (var i = table.Transform.ChildCount - 1; i >= 0; i--) table.Transform[i].SceneObject.DestroyNow();
        fakeLabel!.Text = Markup.Escape(text);
        var letters = new List<UILabel>();
        var firstRow = fakeLabel.ProcessedText.IndexOf('\n');
        var breaksAt = -1;
        for (var i = 0; i < text.Length;)
        {
            if (i == firstRow) breaksAt = letters.Count;
            var sign = StringInfo.GetNextTextElement(text, i);
            i += sign.Length;
            var letter = SceneObject.Copy(TemplateCrazyLetter!.SceneObject, table.SceneObject).Get<UILabel>()!;
            (letter.SceneObject.Name, letter.SceneObject.Active, letter.Text) = (sign, true, sign);
            if (char.IsWhiteSpace(sign, 0)) (letter.Overflow, letter.Width) = (Overflow.Clamp, letter.FontSize / 3);
            letter.Transform.LocalPosition = Vector3.Zero;
            letters.Add(letter);
        }
        table.Columns = breaksAt < 0 ? 0 : Math.Max(breaksAt + 1, letters.Count - breaksAt - 1);
        ExistingLetters[slot] = letters;
        RepositionLetters(table);
    }

    /// <summary>Sets the letters side by side, and makes them as small as the name's room wants them.</summary>
    private void RepositionLetters(Table table)
    {
        var cell = table.Transform.Parent!;
        var scale = cell.LocalScale;
        cell.LocalScale = table.Transform.LocalScale = Vector3.One;
        for (var i = 0; i < table.Transform.ChildCount; i++) table.Transform[i].SceneObject.UIWidget()?.MakePixelPerfect();
        table.Reposition();
        var size = WidgetMath.Relative(table.Transform, table.SceneObject).Size;
        var fitting = MathF.Min(1, MathF.Min(labelSize!.Width / size.X, labelSize.Height / size.Y));
        table.Transform.LocalScale = new Vector3(fitting);
        cell.LocalScale = scale;
    }

    private void EraseOneLetter()
    {
        var slots = Comparison.Where(static c => c.Value.Left >= FewestLetters && c.Value.Left > SmallestShare * c.Value.Start).Select(static c => c.Key).ToList();
        if (slots.Count == 0) return;
        parentNum = Randomizer.GetRandomElement(slots);
        var letters = ExistingLetters[parentNum];
        var letter = letters[Randomizer.GetRandValue(0, letters.Count)];
        SetUpAnimation(CrazyLetters[parentNum], letter);
        letters.Remove(letter);
        Comparison[parentNum] = Comparison[parentNum] with { Left = letters.Count };
    }

    /// <summary>Lets a copy of the letter fall from its place.</summary>
    private void SetUpAnimation(Table table, UILabel letter)
    {
        (lastReplacedLetter, lastTableWithReplacedLetter) = (letter, table);
        Tweens.AfterSeconds(SceneObject, ReplaceSeconds, RepaceLetter);
        var box = WidgetMath.Relative(letter.Transform, letter.SceneObject);
        var falling = FallingLetter!.Transform;
        falling.SetParent(letter.Transform, keepWorld: false);
        falling.LocalPosition = box.Min + new Vector3(0, TippingHeight * box.Size.Y, 0);
        TemplateAnimation!.Transform.LocalPosition = Vector3.Zero;
        falling.SetParent(table.Transform.Parent, keepWorld: true);
        (falling.LocalScale, falling.LocalRotation) = (Vector3.One, Quaternion.Identity);
        var copy = FallingLetterLabel!;
        copy.SceneObject.Active = true;
        copy.Transform.LocalScale = table.Transform.LocalScale;
        (copy.Text, copy.FontSize, copy.Color) = (letter.Text, letter.FontSize, letter.Color);
        copy.Transform.Position = letter.Transform.Position;
        falling.UpdateChildWidgetsParents();
        letter.SceneObject.Active = false;
        (letter.Overflow, letter.Text) = (Overflow.ResizeFreely, "-");
        TemplateAnimation.Play("Fall");
        inAnim = true;
    }

    /// <summary>Shows a dash where the letter was, unless the name has gone meanwhile.</summary>
    private void RepaceLetter()
    {
        if (!lastReplacedLetter.Exists) return;
        lastReplacedLetter.SceneObject.Active = true;
        Tweeners.TweenUIWidgetAlpha(lastReplacedLetter, 0, 1, DashSeconds);
        RepositionLetters(lastTableWithReplacedLetter!);
    }

    private void EndFallWithName(int slot, HOObject? thing)
    {
        if (inAnim && slot == parentNum) EndOfAnimation();
    }

    private void PauseDropping()
    {
        inPause = true;
        CancelCall(EraseOneLetter);
        game!.OnChangeTimerText -= ResumeDropping;
        game.OnChangeTimerText += ResumeDropping;
    }

    /// <summary>Lets letters fall again, since the clock runs again: time was added.</summary>
    private void ResumeDropping(Timer clock, string text)
    {
        game!.OnChangeTimerText -= ResumeDropping;
        inPause = false;
        DropNextLater();
    }

    private void DropNextLater()
    {
        CancelCall(EraseOneLetter);
        CallLater(EraseOneLetter, timeBetweenErase);
    }
}

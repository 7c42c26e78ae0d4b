namespace Larkmoor.MiniGames.Words;

/// <summary>A row of letters: two that are clicked change places, one that is dragged makes the others move up.</summary>
public sealed class Word : MonoBehaviourEx
{
    public enum StateType { Idle = 0, Select = 1, Swap = 2, Drag = 3, Completed = 4 }

    public const int letterSizeX = 76, wordSizeY = 100, wordsMaxCount = 5;

    /// <summary>What happens to the row; raised with its number.</summary>
    public event Action<int>? OnClick, OnSelected, OnCompleted;

    public SceneObject? letterPrefab;

    /// <summary>What the letters stand on.</summary>
    public SceneSprite? ledge;

    private readonly List<Letter> letters = [];
    private List<string> wordsDB = [];
    private int letterIndex1, letterIndex2, hintLetter1, hintLetter2;
    private bool isHintTwoLetters;

    public StateType State { get; private set; }
    public int WordIndex { get; private set; }

    /// <summary>The word that was muddled.</summary>
    public new string Text { get; private set; } = "";

    /// <summary>In the order of the word; each knows its place in the row.</summary>
    public IReadOnlyList<Letter> Letters => letters;

    private static WordsGame? Game => WordsGameController.Instance?.Activator?.Game;

    public void Init(string word, int wordIndex, int wordsCount, List<string> database)
    {
        (Text, WordIndex, wordsDB) = (word, wordIndex, database);
        SceneObject.Name = $"Word{wordIndex}";
        Transform.LocalPosition = new Vector3((word.Length - 1) * letterSizeX * -0.5f, wordsCount * wordSizeY * 0.5f - wordIndex * wordSizeY - wordSizeY / 2, 0);
        ledge!.SpriteName = $"ledge-{word.Length}";
        ledge.Transform.LocalPosition = ledge.Transform.LocalPosition with { X = (word.Length - 1) * letterSizeX / 2f };
        for (var i = 0; i < word.Length; i++)
        {
            var copy = SceneObject.Copy(letterPrefab!, SceneObject);
            copy.Name = $"Letter{i}";
            copy.Active = true;
            var letter = copy.Get<Letter>()!;
            letter.Init(word[i], i, wordIndex, word.Length - 1);
            letter.OnClick += OnLetterClick;
            letter.OnSwapFinished += _ => EndMove(StateType.Swap);
            letter.OnDragStarted += OnLetterDragStarted;
            letter.OnDragIndexChanged += OnLetterDragIndexChanged;
            letter.OnDragFinished += _ => EndMove(StateType.Drag);
            letters.Add(letter);
        }
        letterPrefab!.Active = false;
        for (var i = 0; i < letters.Count || IsCompleted(); i++)
        {
            var (a, b) = (letters[Randomizer.GetRandValue(0, letters.Count)], letters[Randomizer.GetRandValue(0, letters.Count)]);
            (a.Index, b.Index) = (b.Index, a.Index);
        }
    }

    public string GetCurrentWord()
    {
        Span<char> row = stackalloc char[letters.Count];
        foreach (var letter in letters) row[letter.Index] = letter.Sign;
        return new string(row);
    }

    public bool IsCompleted() => GetCurrentWord() is var now && (now == Text || wordsDB.BinarySearch(now, StringComparer.Ordinal) >= 0);

    private void EndMove(StateType ended)
    {
        if (State != ended) return;
        if (IsCompleted()) Complete();
        else State = StateType.Idle;
    }

    public void Complete()
    {
        if (State == StateType.Completed) return;
        State = StateType.Completed;
        HideHintTwoLetters();
        foreach (var letter in letters) letter.SetCompleted();
        WordsGame.Play("WordFinded");
        Guard.Each(OnCompleted, WordIndex);
    }

    private void OnLetterClick(int k)
    {
        if (Game is not { TakesTaps: true }) return;
        Guard.Each(OnClick, WordIndex);
        if (State == StateType.Select)
        {
            if (k == letterIndex1)
            {
                ResetSelection();
                return;
            }
            letterIndex2 = k;
            Swap();
        }
        else if (State == StateType.Idle)
        {
            (State, letterIndex1) = (StateType.Select, k);
            letters[k].SetWordSelection(true);
            Guard.Each(OnSelected, WordIndex);
        }
    }

    public void ResetSelection()
    {
        if (State != StateType.Select) return;
        letters[letterIndex1].SetWordSelection(false);
        State = StateType.Idle;
    }

    /// <summary>Exchanges the two chosen letters. Whatever else moves is put at its place at once.</summary>
    private void Swap()
    {
        State = StateType.Swap;
        foreach (var letter in letters) letter.Snap();
        letters[letterIndex1].Swap(letters[letterIndex2]);
        WordsGame.Play("SwapLetters");
    }

    private void OnLetterDragStarted(int k)
    {
        ResetSelection();
        foreach (var letter in letters)
            if (letter.StartIndex != k) letter.Snap();
        State = StateType.Drag;
        Guard.Each(OnClick, WordIndex);
        Guard.Each(OnSelected, WordIndex);
    }

    /// <summary>Moves the other letters up: they close the gap behind a dragged one, and open one where it is now.</summary>
    private void OnLetterDragIndexChanged(Letter dragged, int to)
    {
        var from = dragged.Index;
        foreach (var letter in letters)
            if (letter != dragged && letter.Index >= Math.Min(from, to) && letter.Index <= Math.Max(from, to)) letter.AutoDragAnimation(letter.Index + Math.Sign(from - to));
    }

    public List<int> GetWrongLetters()
    {
        var now = GetCurrentWord();
        return [.. Enumerable.Range(0, now.Length).Where(i => now[i] != Text[i])];
    }

    /// <summary>Two letters of which one would come to its place.</summary>
    private (int, int)? FindSwap()
    {
        var (wrong, now) = (GetWrongLetters(), GetCurrentWord());
        foreach (var i in wrong)
            foreach (var j in wrong)
                if (i != j && Text[i] == now[j]) return (letters.FindIndex(letter => letter.Index == i), letters.FindIndex(letter => letter.Index == j));
        return null;
    }

    public void ShowHintTwoLetters()
    {
        HideHintTwoLetters();
        ResetSelection();
        if (FindSwap() is not var (first, second)) return;
        (hintLetter1, hintLetter2, isHintTwoLetters) = (first, second, true);
        letters[first].ShowHintSprite();
        letters[second].ShowHintSprite();
    }

    public void HideHintTwoLetters()
    {
        if (!isHintTwoLetters) return;
        isHintTwoLetters = false;
        letters[hintLetter1].HideHintSprite();
        letters[hintLetter2].HideHintSprite();
    }

    public void SwapTwoLettersHint()
    {
        ResetSelection();
        if (FindSwap() is not var (first, second)) return;
        (letterIndex1, letterIndex2) = (first, second);
        Swap();
    }

    public void CompleteWordHint()
    {
        foreach (var letter in letters) letter.Index = letter.StartIndex;
        Complete();
    }

    /// <summary>Sweeps the row away; tells how long that takes.</summary>
    public float HideAnimation()
    {
        Tweens.Alpha(ledge!, 0, 0.5f).DelaySeconds(0.5f);
        return letters.Max(static letter => letter.HideAnimation());
    }

    protected override void WhenDestroyed()
    {
        OnClick = OnSelected = OnCompleted = null;
        base.WhenDestroyed();
    }
}

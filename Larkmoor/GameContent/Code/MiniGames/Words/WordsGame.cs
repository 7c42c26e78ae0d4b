/*
 * Runs the round in which rows of letters are sorted into words. WordsGameActivator builds the
 * game, whose constructor draws the words and makes one Word for each row. Rows report back
 * through events: a click restarts the wait for a hint, a selection clears the other rows, and a
 * finished row is counted, announced and, if it is the last, wins the game. WordsGameScoreLayer
 * listens to that announcement, while the two hint tools call back into the game through their
 * manager.
 */
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Newtonsoft.Json;

namespace Larkmoor.MiniGames.Words;

/// <summary>Rows of muddled letters are put in order. Any word of the list finishes a row.</summary>
public sealed class WordsGame : MiniGame
{
    /// <summary>The finished row's own word.</summary>
    public event Action<string>? OnWordCompleted;

    private readonly WordsGameActivator activator;
    private readonly WordsGameSettings commonSettings;
    private readonly WordsGameInfo info;
    /// <summary>
    /// Filled in row order, so the row number that a Word sends with its events is also its index
    /// here.
    /// </summary>
    private readonly List<Word> words = [];
    private int wordsCompleted;
    /// <summary>
    /// Seconds since HideHintTwoLetters last ran; nothing else sets it back to zero.
    /// </summary>
    private float showHintTime;
    /// <summary>
    /// The row whose two letters glow; null means that no hint is shown, and only then does
    /// OnUpdate start one.
    /// </summary>
    private Word? hintWord;

    public WordsGame(WordsGameActivator activator)
    {
        this.activator = activator;
        var controller = WordsGameController.Instance!;
        (info, commonSettings) = (controller.Info, controller.Settings!);
        UniversalController.Instance.Game = this;
        var settings = commonSettings.CurrentLevelSettings;
        var wordsDB = controller.Info.Trial ?? WordsList.Load();
        // A word needs two different letters, since "aaa" cannot be muddled. Ordinal order makes
        // an index mean the same word in each culture, and the new list keeps the removals below
        // away from Trial.
        wordsDB = [.. wordsDB.Where(word => word.Length >= settings.MinLetters && word.Length <= settings.MaxLetters && word.AsSpan().ContainsAnyExcept(word[0])).Order(StringComparer.Ordinal)];
        if (wordsDB.Count == 0)
        {
            // Leaves the game without rows and without a score layer.
            GiveUp($"There are no words of {settings.MinLetters} to {settings.MaxLetters} letters.");
            return;
        }
        Surround(new WordsGameScoreLayer(this));
        var drawn = new List<string>();
        // A drawn entry is taken out, so it cannot come twice. If only 2 words fit and WordsCount
        // is 3, the game has 2 rows.
        while (drawn.Count < settings.WordsCount && wordsDB.Count > 0)
        {
            var i = Randomizer.GetRandValue(0, wordsDB.Count);
            drawn.Add(wordsDB[i]);
            wordsDB.RemoveAt(i);
        }
        // Rows are made after the whole draw, because each one is told how many rows there are and
        // gets the list without the drawn words; its own word comes as text.
        for (var row = 0; row < drawn.Count; row++) CreateWord(drawn[row], row, drawn.Count, wordsDB);
        // Comes after the rows are made, so that their copies are included.
        activator.SceneObject.SetSceneLayerRecursively();
    }

    public override MiniGameType MiniGameType => MiniGameType.Words;
    public IReadOnlyList<Word> Words => words;

    /// <summary>Letters can be moved.</summary>
    public override bool TakesTaps => base.TakesTaps && hintManager is { IsProcess: false };

    /// <summary>Letters that change places may finish the last row.</summary>
    public override bool InAnimation => base.InAnimation || words.Exists(static word => word.State is Word.StateType.Swap or Word.StateType.Drag);

    public override void Start()
    {
        // A game that has left Init is not started again.
        if (state != MiniGameState.Init) return;
        base.Start();
        InstancesManager.BatteryManager.CurProfile = BatteryManager.EnergyProfiles.Normal;
    }

    protected internal override HOHint? CreateTool(string path, HOHintManager manager) => path switch
    {
        TwoLettersHint.Path => new TwoLettersHint(manager),
        CompleteWordHint.Path => new CompleteWordHint(manager),
        _ => null,
    };

    private void CreateWord(string text, int row, int rows, List<string> wordsDB)
    {
        var copy = SceneObject.Copy(activator.wordPrefab!, activator.rows!.SceneObject);
        // Switched on whatever state the prefab is in, as CreateGame turns the prefab off.
        copy.Active = true;
        var word = copy.Get<Word>()!;
        // The handlers are attached after Init, so an event raised inside it does not reach the
        // game.
        word.Init(text, row, rows, wordsDB);
        word.OnClick += _ => HideHintTwoLetters();
        word.OnSelected += ResetOthers;
        word.OnCompleted += CompleteRow;
        words.Add(word);
    }

    private void ResetOthers(int row)
    {
        foreach (var word in words)
            if (word.WordIndex != row) word.ResetSelection();
    }

    /// <summary>
    /// Relies on each row reporting just once, as every call counts towards the win.
    /// </summary>
    private void CompleteRow(int row)
    {
        wordsCompleted++;
        info.ItemsCount++;
        // Listeners run before GameWin, so the last word is scored while the game is still on.
        Guard.Each(OnWordCompleted, words[row].Text);
        // Max calls HideAnimation on every row and passes the largest result on to GameWin.
        if (wordsCompleted == words.Count) GameWin(words.Max(static word => word.HideAnimation()));
    }

    /// <summary>Shows two letters that can change places to a player who has done nothing for a while.</summary>
    public void OnUpdate()
    {
        // While no hint is shown, a touch beside the letters does not restart the wait; a click on
        // a word does.
        if (hintWord is not null && InstancesManager.InputManager.IsTouchDown()) HideHintTwoLetters();
        showHintTime += Clock.Delta;
        // The time also grows while the game is not playable, so a hint that is due by then
        // appears as soon as it is.
        if (showHintTime >= commonSettings.ShowHintTime && hintWord is null && Playable) ShowHintTwoLetters();
    }

    /// <summary>
    /// Only Completed rows are left out, so a row whose letters are just moving can be drawn too.
    /// Callers take null as nothing to do.
    /// </summary>
    private Word? DrawUnfinished() => Randomizer.GetRandomElement(words.FindAll(static word => word.State != Word.StateType.Completed));

    public void ShowHintTwoLetters()
    {
        if (DrawUnfinished() is not { } word) return;
        hintWord = word;
        ResetOthers(word.WordIndex);
        word.ShowHintTwoLetters();
    }

    /// <summary>
    /// Also called on clicks when no hint is shown; then it only restarts the wait.
    /// </summary>
    public void HideHintTwoLetters()
    {
        hintWord?.HideHintTwoLetters();
        (hintWord, showHintTime) = (null, 0);
    }

    /// <summary>
    /// Draws a row of its own, which need not be the one that glows.
    /// </summary>
    public void SwapTwoLettersHint() => DrawUnfinished()?.SwapTwoLettersHint();
    public void CompleteWord() => DrawUnfinished()?.CompleteWordHint();

    internal static void Play(string sound) => InstancesManager.AudioManager?.PlaySoundInGroup("Effects", sound);

    public override void Dispose()
    {
        // Listeners are dropped last, so they still hear what the base class may raise while it
        // ends.
        base.Dispose();
        OnWordCompleted = null;
    }
}

/// <summary>The scene of the words' booth, the bookstall.</summary>
public sealed class WordsGameActivator : MiniGameActivator<WordsGame>
{
    public SceneObject? wordPrefab;

    /// <summary>Holds all rows, around its middle.</summary>
    public Transform? rows;

    protected override void CreateGame()
    {
        WordsGameController.Instance!.InitGameActivator(this);
        game = new WordsGame(this);
        // Only after the constructor has copied the prefab, which is a pattern and not a row to
        // play.
        wordPrefab!.Active = false;
    }

    protected override void EachFrame()
    {
        base.EachFrame();
        game?.OnUpdate();
    }
}

/// <summary>The words of the player's language, or the English ones.</summary>
public static class WordsList
{
    private const string Prefix = LoadableResources.MGWordsDictionary + "words_";

    public static List<string> Load()
    {
        var language = InstancesManager.LocalizationManager?.CurLocalization?.LanguageCode ?? "";
        // For "de" it tries words_de, then words_en. If neither loads, the list is empty and the
        // game gives up.
        return Split((LoadableResources.Load<TextAsset>(Prefix + language) ?? LoadableResources.Load<TextAsset>(Prefix + "en"))?.Text ?? "");
    }

    /// <summary>One in each line, however lines end.</summary>
    public static List<string> Split(string text) => [.. text.Split(['\n', '\r'], StringSplitOptions.RemoveEmptyEntries)];
}

[TypeTag("Words")]
public sealed class WordsGameSettings() : MiniGameSettings("WordsSettings")
{
    public const string Path = "Settings.WordsSettings";

    [JsonProperty] public List<LevelSettings> Settings = [];

    // For each letter of a finished row.
    [JsonProperty("scorePerLetter")] public int ScorePerLetter;
    [JsonProperty("bonusTime")] public float BonusTime;

    /// <summary>Seconds without a move until two letters glow.</summary>
    [JsonProperty("showHintTime")] public float ShowHintTime = 8;

    /// <summary>
    /// Looked up at each reading; the game reads it once, so a round keeps one level throughout.
    /// </summary>
    public LevelSettings CurrentLevelSettings => ForStars(Settings);

    /// <summary>
    /// A third level with 0 rows is reported as Settings[2].WordsCount.
    /// </summary>
    public override IEnumerable<(string, string)> FindMistakes() =>
        from entry in Settings.Index() where entry.Item.WordsCount is < 1 or > Word.wordsMaxCount
        select ($"{nameof(Settings)}[{entry.Index}].{nameof(LevelSettings.WordsCount)}", $"there is room for 1 to {Word.wordsMaxCount} rows");

    public sealed class LevelSettings
    {
        /// <summary>
        /// Both letter bounds are included: 3 and 4 admit words of three and of four letters.
        /// </summary>
        public int WordsCount = 3, MinLetters = 3, MaxLetters = 4;
    }
}

[TypeTag("WordsRound")]
public sealed class WordsGameInfo : MiniGameInfo
{
    /// <summary>For tests: another list.</summary>
    [JsonIgnore] internal List<string>? Trial;
}

public sealed class WordsGameController : MiniGameController<WordsGame, WordsGameInfo, WordsGameSettings, WordsGameActivator, WordsGameController>
{
    public override MiniGameType MiniGameType => MiniGameType.Words;
    public override string SettingsPath => WordsGameSettings.Path;
}

public sealed class WordsGameScoreLayer : MiniGameScoreLayer
{
    public WordsGameScoreLayer(WordsGame game)
    {
        var settings = WordsGameController.Instance!.Settings!;
        // With 10 points and 0.5 bonus time for a letter, a word of four letters brings 40 points
        // and 2 of bonus time.
        game.OnWordCompleted += word => AddScore(word.Length * settings.ScorePerLetter, word.Length * settings.BonusTime);
    }
}

/// <summary>Puts one letter where it belongs.</summary>
public sealed class TwoLettersHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.WordsTools.TwoLetters";
    public const float CooldownTime = 0.5f;

    public override void StartHint(Action finish)
    {
        ((WordsGame)hintManager!.Game).SwapTwoLettersHint();
        // The letters have changed already; the hint is only reported as finished after the
        // cooldown.
        Tweens.AfterSeconds(MiniGameControllerFactory.Current?.BaseActivator?.SceneObject, CooldownTime, finish);
    }

    public override void FinishHint() { }
    public override void Dispose() { }
}

/// <summary>Finishes a row.</summary>
public sealed class CompleteWordHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.WordsTools.CompleteWord";

    public override void StartHint(Action finish)
    {
        ((WordsGame)hintManager!.Game).CompleteWord();
        // Reported at once, without the cooldown that TwoLettersHint has.
        finish();
    }

    public override void FinishHint() { }
    public override void Dispose() { }
}

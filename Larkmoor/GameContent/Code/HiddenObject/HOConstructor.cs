/*
 * Each kind of hidden-object round wraps one SceneAndGUIModifier and edits its scene modifiers and
 * its list modifiers so that they go together. A Create method starts a new mode and fills it
 * through Init, while Parse, morph rounds aside, wraps an existing mode and adds nothing to it.
 * Callers then add or remove anomalies, ask which ones can still be added, and read the result
 * from SceneAndGUIModifiers. Single edits can leave a mode incomplete, so Validate checks the
 * whole afterwards and mends what it can. ClassicGame, DiffGame and HOPairGame override the steps
 * in which their rules differ.
 */
using GUIModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.GUIModifier;
using SceneModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.SceneModifier;

namespace Larkmoor.HiddenObject;

/// <summary>Puts the modes of hidden-object rounds together, so that only what goes together comes together.</summary>
public static class HOConstructor
{
    /// <summary>What can be odd about a round; each stands for one modifier.</summary>
    public enum Anomaly
    {
        /// <summary>
        /// None maps to no modifier, so IsHereAnomaly is false for it and GetAllAnomalies leaves it
        /// out.
        /// </summary>
        None = 0, Night = 1, Mirror = 2, TextMix = 3, TextCrazy = 4, WanderingFog = 5, TextUpDown = 6, TextRightLeft = 7, TextOneWord = 8,
        RedReward = 9, PictureOneWord = 10, VerticalMirror = 11,
    }

    // In the order in which they are offered.
    private static readonly Anomaly[] sceneAnomalies = [Anomaly.Night, Anomaly.WanderingFog, Anomaly.Mirror, Anomaly.VerticalMirror];
    /// <summary>
    /// Limits only what is offered: AddAnomaly does not consult it, so a direct call can still give
    /// a pair game the vertical mirror.
    /// </summary>
    private static readonly Anomaly[] pairAnomalies = [Anomaly.WanderingFog, Anomaly.Mirror, Anomaly.Night];
    /// <summary>
    /// Also decides which anomalies replace the list of names. A new one needs an entry in
    /// GUIModifierOf as well, or AddAnomaly fails on the missing value, and one in RemoveOddLists,
    /// or it outlives ClearModes.
    /// </summary>
    private static readonly Anomaly[] textAnomalies = [Anomaly.TextCrazy, Anomaly.TextMix, Anomaly.TextUpDown, Anomaly.TextRightLeft, Anomaly.TextOneWord];

    private static SceneModifier? SceneModifierOf(Anomaly anomaly) => anomaly switch
    {
        Anomaly.Night => SceneModifier.HONightGame,
        Anomaly.Mirror => SceneModifier.HOMirrorGame,
        Anomaly.WanderingFog => SceneModifier.HOWanderingFogGame,
        Anomaly.VerticalMirror => SceneModifier.HOVerticalMirrorGame,
        _ => null,
    };

    /// <summary>
    /// Covers the anomalies that SceneModifierOf answers with null, except None; no anomaly has a
    /// modifier in both.
    /// </summary>
    private static GUIModifier? GUIModifierOf(Anomaly anomaly) => anomaly switch
    {
        Anomaly.TextMix => GUIModifier.TextMixMode,
        Anomaly.TextCrazy => GUIModifier.TextCrazyLetterMode,
        Anomaly.TextUpDown => GUIModifier.TextUpDown,
        Anomaly.TextRightLeft => GUIModifier.TextRightLeft,
        Anomaly.TextOneWord => GUIModifier.TextOneWord,
        Anomaly.RedReward => GUIModifier.RedReward,
        Anomaly.PictureOneWord => GUIModifier.PictureOneWord,
        _ => null,
    };

    private static bool IsText(Anomaly anomaly) => textAnomalies.Contains(anomaly);

    public static ClassicGame CreateClassicGame() => Made(new ClassicGame());
    public static DiffGame CreateDiffGame() => Made(new DiffGame());

    /// <summary>
    /// Init adds only the scene modifier of a pair game. The list has to be chosen after it, since
    /// Validate returns false for a pair game without one.
    /// </summary>
    public static HOPairGame CreatHOPairGame()
    {
        var game = Made(new HOPairGame());
        game.SetTextHOPairMode();
        return game;
    }

    public static HOPairGame CreatHOPicturePairGame()
    {
        var game = Made(new HOPairGame());
        game.SetPictureHOPairMode();
        return game;
    }

    /// <summary>
    /// Init returns the base type, so the argument is handed back instead and callers keep the
    /// concrete game with its own methods.
    /// </summary>
    private static T Made<T>(T game) where T : Game
    {
        game.Init();
        return game;
    }

    /// <summary>
    /// The game that a mode belongs to; none when there is no such game. It edits the given mode itself, except that a morph round becomes a new
    /// classic one.
    /// </summary>
    public static Game? Parse(SceneAndGUIModifier? mode) => mode?.sceneModifiers switch
    {
        null => null,
        var scene when scene.Contains(SceneModifier.HOClassicGame) => new ClassicGame { SceneAndGUIModifiers = mode },
        var scene when scene.Contains(SceneModifier.HODiffGame) => new DiffGame { SceneAndGUIModifiers = mode },
        var scene when scene.Contains(SceneModifier.HOMorphGame) => CreateClassicGame(),
        var scene when scene.Contains(SceneModifier.HOPairGame) => new HOPairGame { SceneAndGUIModifiers = mode },
        _ => null,
    };

    /// <summary>Edits the mode that it holds.</summary>
    public class Game
    {
        protected SceneAndGUIModifier sceneAndGUIModifiers = new();

        /// <summary>
        /// Setting it swaps the whole mode without Init or Validate, which is how Parse takes over
        /// an existing one.
        /// </summary>
        public SceneAndGUIModifier SceneAndGUIModifiers { get => sceneAndGUIModifiers; set => sceneAndGUIModifiers = value; }

        protected bool Has(SceneModifier modifier) => sceneAndGUIModifiers.sceneModifiers.Contains(modifier);
        protected bool Has(GUIModifier modifier) => sceneAndGUIModifiers.guiModifiers.Contains(modifier);

        protected void Append(SceneModifier modifier)
        {
            if (!Has(modifier)) sceneAndGUIModifiers.Add(modifier);
        }

        /// <summary>
        /// Keeps each modifier single. ClassicGame.Validate matches the exact shape of the list,
        /// and a doubled RedReward would no longer count as a lone one.
        /// </summary>
        protected void Append(GUIModifier modifier)
        {
            if (!Has(modifier)) sceneAndGUIModifiers.Add(modifier);
        }

        protected void Remove(params ReadOnlySpan<GUIModifier> modifiers)
        {
            foreach (var modifier in modifiers) sceneAndGUIModifiers.Remove(modifier);
        }

        /// <summary>The one-word and the letter games; pictures and plain names are no anomalies of the list.</summary>
        protected void RemoveOddLists() => Remove(GUIModifier.TextMixMode, GUIModifier.TextCrazyLetterMode, GUIModifier.TextUpDown, GUIModifier.TextRightLeft,
            GUIModifier.TextOneWord, GUIModifier.PictureOneWord);

        public virtual Game Init() => this;

        /// <summary>
        /// Only scene anomalies take effect here. DiffGame and HOPairGame do not override this, so
        /// a text anomaly given to them changes nothing.
        /// </summary>
        public virtual Game AddAnomaly(Anomaly anomaly)
        {
            if (SceneModifierOf(anomaly) is { } modifier) Append(modifier);
            return this;
        }

        public virtual Game RemoveAnomaly(Anomaly anomaly)
        {
            if (SceneModifierOf(anomaly) is { } modifier) sceneAndGUIModifiers.Remove(modifier);
            return this;
        }

        public virtual bool IsHereAnomaly() => GetAllAnomalies().Count > 0;

        /// <summary>
        /// An anomaly is looked up as a scene modifier first and as a list modifier otherwise; one
        /// with neither is never here.
        /// </summary>
        public virtual bool IsHereAnomaly(Anomaly anomaly) =>
            SceneModifierOf(anomaly) is { } scene ? Has(scene) : GUIModifierOf(anomaly) is { } gui && Has(gui);

        /// <summary>What can still be added.</summary>
        public virtual List<Anomaly> GetSupportedAnomaly() => [.. sceneAnomalies.Where(a => !IsHereAnomaly(a))];
        public virtual List<Anomaly> GetAllAnomalies() => [.. Enum.GetValues<Anomaly>().Where(IsHereAnomaly)];

        public virtual bool IsPictureModeHere() => Has(GUIModifier.PictureMode) || Has(GUIModifier.PictureOneWord);
        public virtual bool IsTextModeHere() => Has(GUIModifier.TextMode);
        public virtual Game SetPictureMode() => this;
        public virtual Game SetTextMode() => this;

        /// <summary>Mends the mode where it can; false when it was not sound.</summary>
        public virtual bool Validate()
        {
            // Fog and night exclude each other, and fog stays. The result is true even then, so it
            // does not tell that Night was dropped.
            if (IsHereAnomaly(Anomaly.WanderingFog) && IsHereAnomaly(Anomaly.Night)) RemoveAnomaly(Anomaly.Night);
            return true;
        }

        /// <summary>Leaves no list of names or pictures.</summary>
        public virtual void ClearModes() { }
    }

    /// <summary>Things are sought by a list, which may be odd in one way.</summary>
    public sealed class ClassicGame : Game
    {
        public override Game Init()
        {
            Append(SceneModifier.HOClassicGame);
            return SetTextMode();
        }

        /// <summary>
        /// RedReward goes too, so whoever wants to keep it has to append it again, as Validate
        /// does.
        /// </summary>
        public override void ClearModes()
        {
            Remove(GUIModifier.PictureMode, GUIModifier.TextMode, GUIModifier.RedReward);
            RemoveOddLists();
        }

        public override Game SetPictureMode() => Set(GUIModifier.PictureMode);
        public override Game SetTextMode() => Set(GUIModifier.TextMode);

        private ClassicGame Set(GUIModifier list)
        {
            ClearModes();
            Append(list);
            return this;
        }

        /// <summary>
        /// An odd list stands in place of TextMode, so a mode with only TextMixMode is still a text
        /// round.
        /// </summary>
        public override bool IsTextModeHere() => Has(GUIModifier.TextMode) || textAnomalies.Any(IsHereAnomaly);

        public override Game AddAnomaly(Anomaly anomaly)
        {
            base.AddAnomaly(anomaly);
            // Has to come before the check for PictureMode: Set clears that mode, so [PictureMode]
            // becomes [PictureOneWord] instead of returning early.
            if (anomaly == Anomaly.PictureOneWord) Set(GUIModifier.PictureOneWord);
            if (Has(GUIModifier.PictureMode)) return this;
            // Replaces the list and the reward with it: [TextMode, RedReward] and TextMix give
            // [TextMixMode].
            if (IsText(anomaly)) Set(GUIModifierOf(anomaly)!.Value);
            else if (anomaly == Anomaly.RedReward)
            {
                // The one-word pictures and the reward do not go together. [PictureOneWord]
                // becomes [RedReward], and Validate later puts TextMode before it.
                Remove(GUIModifier.PictureOneWord);
                Append(GUIModifier.RedReward);
            }
            return this;
        }

        /// <summary>
        /// May leave no list at all: [TextMixMode] without TextMix is empty until Validate sets
        /// TextMode and returns false.
        /// </summary>
        public override Game RemoveAnomaly(Anomaly anomaly)
        {
            base.RemoveAnomaly(anomaly);
            if (GUIModifierOf(anomaly) is not { } modifier) return this;
            var isOneWord = Has(GUIModifier.PictureOneWord) || Has(GUIModifier.TextOneWord);
            // Beside PictureMode only RedReward can be removed, and only when no one-word list is
            // there.
            if (!Has(GUIModifier.PictureMode) || anomaly == Anomaly.RedReward && !isOneWord) Remove(modifier);
            return this;
        }

        public override List<Anomaly> GetSupportedAnomaly()
        {
            Anomaly[] lists = IsPictureModeHere() ? [Anomaly.PictureOneWord, Anomaly.RedReward] : [.. textAnomalies, Anomaly.RedReward];
            // One odd list or reward uses up the choice, after which only scene anomalies are
            // offered. With [TextMixMode] none of the text anomalies comes back, nor does
            // RedReward.
            return lists.Any(IsHereAnomaly) ? base.GetSupportedAnomaly() : [.. base.GetSupportedAnomaly(), .. lists];
        }

        public override bool Validate()
        {
            base.Validate();
            if (!Has(SceneModifier.HOClassicGame)) return false;
            // This is the mode's own list, so inserting and removing below changes the mode, and
            // the calls to Remove and Set show in it.
            var lists = sceneAndGUIModifiers.guiModifiers;
            // The reward needs a list beside it: [RedReward] becomes [TextMode, RedReward].
            if (lists is [GUIModifier.RedReward]) lists.Insert(0, GUIModifier.TextMode);
            // [RedReward, TextMixMode] becomes [TextMixMode, RedReward].
            if (lists is [GUIModifier.RedReward, ..])  // the list itself is made before the panel beside it
            {
                lists.RemoveAt(0);
                lists.Add(GUIModifier.RedReward);
            }
            if (Has(GUIModifier.PictureMode)) Remove(GUIModifier.PictureOneWord);
            // Plain pictures take the place of the one-word ones: [PictureOneWord, RedReward]
            // becomes [PictureMode, RedReward].
            if (Has(GUIModifier.PictureOneWord) && Has(GUIModifier.RedReward))
            {
                Remove(GUIModifier.PictureOneWord);
                lists.Insert(0, GUIModifier.PictureMode);
            }
            if (IsPictureModeHere())
            {
                if (!IsTextModeHere()) return true;
                // Pictures win over names, and the reward is lost: [PictureMode, TextMode,
                // RedReward] becomes [PictureMode].
                SetPictureMode();
                return false;
            }

            var odd = textAnomalies.Count(IsHereAnomaly) + (Has(GUIModifier.RedReward) ? 1 : 0);
            if (!Has(GUIModifier.TextMode))
            {
                // Without TextMode one odd list is enough. [TextMixMode, TextCrazyLetterMode]
                // counts 2 and is refused as it stands, while a mode with no list gets TextMode.
                if (odd == 1) return true;
                if (!IsTextModeHere()) SetTextMode();
                return false;
            }
            var redReward = Has(GUIModifier.RedReward);
            // The reward itself counts as 1, so beside TextMode it allows one odd list more:
            // [TextMode, TextMixMode, RedReward] counts 2 and passes.
            if (odd == 0 || redReward && odd < 3) return true;
            // [TextMode, TextMixMode] counts 1 without a reward and falls back to [TextMode]. Set
            // clears RedReward, hence the earlier note of it.
            SetTextMode();
            if (redReward) Append(GUIModifier.RedReward);
            return false;
        }
    }

    /// <summary>Two halves show the same room, but for some things.</summary>
    public sealed class DiffGame : Game
    {
        public override Game Init()
        {
            SetDiffMode();
            SetTextDiffMode();
            return this;
        }

        public void SetDiffMode() => Append(SceneModifier.HODiffGame);
        public void SetTextDiffMode() => Append(GUIModifier.TextDiffMode);
        public override bool IsPictureModeHere() => false;
        /// <summary>
        /// Does not depend on the mode; the inherited SetTextMode and SetPictureMode change nothing
        /// here either.
        /// </summary>
        public override bool IsTextModeHere() => true;

        public override bool Validate()
        {
            base.Validate();
            // Comes before the check, so these are gone even when the result is false.
            Remove(GUIModifier.TextMode, GUIModifier.PictureMode, GUIModifier.RedReward);
            sceneAndGUIModifiers.Remove(SceneModifier.HOWanderingFogGame);
            if (!Has(SceneModifier.HODiffGame) || !Has(GUIModifier.TextDiffMode)) return false;
            RemoveOddLists();
            return true;
        }
    }

    /// <summary>Everything is there twice.</summary>
    public sealed class HOPairGame : Game
    {
        public override Game Init()
        {
            SetHOPairMode();
            return this;
        }

        public void SetHOPairMode() => Append(SceneModifier.HOPairGame);
        public void SetTextHOPairMode() => Set(GUIModifier.TextHOPairMode);
        public void SetPictureHOPairMode() => Set(GUIModifier.PictureHOPairMode);

        /// <summary>
        /// Clears both pair lists first, so that names and pictures are never set together.
        /// </summary>
        private HOPairGame Set(GUIModifier list)
        {
            ClearModes();
            Append(list);
            return this;
        }

        public override void ClearModes()
        {
            Remove(GUIModifier.PictureMode, GUIModifier.TextMode, GUIModifier.RedReward, GUIModifier.PictureHOPairMode, GUIModifier.TextHOPairMode);
            RemoveOddLists();
        }

        public override Game SetTextMode() => Set(GUIModifier.TextHOPairMode);
        public override Game SetPictureMode() => Set(GUIModifier.PictureHOPairMode);
        public override bool IsPictureModeHere() => Has(GUIModifier.PictureHOPairMode);
        public override bool IsTextModeHere() => Has(GUIModifier.TextHOPairMode);

        /// <summary>Upside down, pairs would be too hard.</summary>
        public override List<Anomaly> GetSupportedAnomaly() => [.. pairAnomalies.Where(a => !IsHereAnomaly(a))];

        public override bool Validate()
        {
            base.Validate();
            Remove(GUIModifier.TextMode, GUIModifier.PictureMode);
            // A missing pair list is not made up for: the caller gets false and has to choose
            // names or pictures itself.
            if (!Has(SceneModifier.HOPairGame) || !IsPictureModeHere() && !IsTextModeHere()) return false;
            RemoveOddLists();
            return true;
        }
    }
}

/*
 * Draws a random mode for a location's next round and cuts a saved mode down to what is allowed
 * now. GenerateHO picks the kind of game, then how a classic or pair game lists its things, then
 * perhaps an odd scene; each step writes into the same game object, whose modifiers are returned.
 * ModifyHO goes the other way: it parses a finished mode, takes out what global modifiers or too
 * few stars forbid, and validates the rest. Both measure stars with Allows, but drawing reads
 * settingsModel while ModifyHO uses the settings passed to it.
 */
using Larkmoor.Models;
using Newtonsoft.Json;
using Anomaly = Larkmoor.HiddenObject.HOConstructor.Anomaly;

namespace Larkmoor.HiddenObject;

/// <content>Draws the modes of rounds, and keeps to what a player may meet.</content>
public sealed partial class HOSettingsModel
{
    /// <summary>Whether a location with so many stars may be odd in this way.</summary>
    private bool Allows(Anomaly anomaly, HOSkillLevel level) => level.Stars >= AnomaliesRestrictions.GetValueOrDefault(anomaly);

    /// <summary>The weights by which a location's next mode is drawn.</summary>
    public sealed class HOModeConstructionSettings
    {
        /// <summary>
        /// Taken out when either text anomalies or all anomalies are switched off. PictureOneWord
        /// is in the other list, so it survives when only text anomalies are off.
        /// </summary>
        private static readonly Anomaly[] oddTexts = [Anomaly.TextMix, Anomaly.TextCrazy, Anomaly.TextUpDown, Anomaly.TextRightLeft, Anomaly.TextOneWord];
        private static readonly Anomaly[] oddScenes = [Anomaly.Mirror, Anomaly.Night, Anomaly.WanderingFog, Anomaly.PictureOneWord, Anomaly.VerticalMirror];

        // Night alone and morphing pairs are never drawn.
        public float Classic = 0.34f, Diff = 0.33f, HOPairs = 0.33f;
        public float Picture = 0.5f;
        public float Anomalies = 0.5f, Night = 0.5f, Mirror = 0.5f, VerticalMirror = 0.5f, NightMirror = 0.5f, NightVerticalMirror = 0.5f;
        public float Fog = 0.5f, Morph = 0.5f, PictureOneWord = 0.5f, MirrorFog = 0.5f;
        public float TextAnomaly = 0.5f, TextMix = 0.5f, TextCrazy = 0.5f, TextRightLeft = 0.5f, TextUpDown = 0.5f, TextOneWord = 0.5f;
        /// <summary>
        /// Points back to the owner of the star limits and is kept out of the JSON, so it has to be
        /// set before GenerateHO is called.
        /// </summary>
        [JsonIgnore] public HOSettingsModel? settingsModel;

        /// <summary>Anomalies that come together, and how much speaks for them. While one is drawn, its value is the running total.</summary>
        private sealed class AnomalyRandomItem(float value, params List<Anomaly> anomalies)
        {
            public readonly List<Anomaly> anomalies = anomalies;
            /// <summary>
            /// AddOne overwrites the weight with a running total, so candidates must be built anew
            /// for each draw.
            /// </summary>
            public float Value = value;
        }

        private static float Roll() => Randomizer.GetRandValue(0f, 1f);

        /// <summary>A new mode for a location that is so well known.</summary>
        public SceneAndGUIModifier GenerateHO(HOSkillLevel level)
        {
            var game = DrawGame(level);
            // A difference game gets no list choice here, and a pair game that misses the roll
            // keeps the list it was created with.
            if (game is HOConstructor.ClassicGame) DrawList(game, level);
            else if (game is HOConstructor.HOPairGame && Roll() < Picture) game.SetPictureMode();
            if (Roll() < Anomalies) DrawScene(game, level);
            return game.SceneAndGUIModifiers;
        }

        /// <summary>
        /// One roll is held against growing sums: with the defaults, below 0.34 is classic, below
        /// 0.67 difference, below 1 pairs. A roll of 0.5 without the stars for a difference game
        /// falls through to the pair test, and becomes classic only if that fails too.
        /// </summary>
        private HOConstructor.Game DrawGame(HOSkillLevel level)
        {
            var roll = Roll();
            if (roll < Classic) return HOConstructor.CreateClassicGame();
            if (roll < Classic + Diff && level.Stars >= settingsModel!.DiffModeRestriction) return HOConstructor.CreateDiffGame();
            if (roll < Classic + Diff + HOPairs && level.Stars >= settingsModel!.HOPairModeRestriction) return HOConstructor.CreatHOPairGame();
            return HOConstructor.CreateClassicGame();
        }

        private void DrawList(HOConstructor.Game game, HOSkillLevel level)
        {
            if (Roll() < Picture)
            {
                game.SetPictureMode();
                if (Roll() < PictureOneWord && settingsModel!.Allows(Anomaly.PictureOneWord, level)) game.AddAnomaly(Anomaly.PictureOneWord);
                return;
            }
            game.SetTextMode();
            if (Roll() >= TextAnomaly) return;
            AddOne(game, level, new(TextMix, Anomaly.TextMix), new(TextCrazy, Anomaly.TextCrazy), new(TextRightLeft, Anomaly.TextRightLeft),
                new(TextUpDown, Anomaly.TextUpDown), new(TextOneWord, Anomaly.TextOneWord));
        }

        private void DrawScene(HOConstructor.Game game, HOSkillLevel level)
        {
            List<AnomalyRandomItem> candidates =
            [
                new(Mirror, Anomaly.Mirror), new(VerticalMirror, Anomaly.VerticalMirror),
                new(NightMirror, Anomaly.Night, Anomaly.Mirror), new(NightVerticalMirror, Anomaly.Night, Anomaly.VerticalMirror),
            ];
            // Fog is offered to classic games only; the mirrors and their night forms are open to
            // all three kinds.
            if (game is HOConstructor.ClassicGame) candidates.AddRange([new(Fog, Anomaly.WanderingFog), new(MirrorFog, Anomaly.Mirror, Anomaly.WanderingFog)]);
            AddOne(game, level, candidates);
        }

        /// <summary>Adds one of those that the stars allow, by their weights.</summary>
        private void AddOne(HOConstructor.Game game, HOSkillLevel level, params List<AnomalyRandomItem> candidates)
        {
            // A combination needs the stars for all of its parts. What is dropped leaves its share
            // to the others, since the total is summed afterwards.
            candidates.RemoveAll(c => !c.anomalies.TrueForAll(a => settingsModel!.Allows(a, level)));
            var total = 0f;
            // Three weights of 0.5 become 0.5, 1 and 1.5; a roll of 0.7 then takes the second, the
            // first whose total lies above it. With no candidates left nothing is found, and the
            // game stays as it is.
            foreach (var candidate in candidates) candidate.Value = total += candidate.Value;
            var roll = Randomizer.GetRandValue(0, total);
            if (candidates.Find(c => c.Value > roll) is { } chosen)
                foreach (var anomaly in chosen.anomalies) game.AddAnomaly(anomaly);
        }

        /// <summary>A saved mode as the player's amulets and the location's stars allow it.</summary>
        public SceneAndGUIModifier? ModifyHO(SceneAndGUIModifier? mode, HOSettingsModel settings, HOSkillLevel level)
        {
            if (mode is null) return null;
            // The two forced modes return before any star limit is tested, and silhouettes win if
            // both are on.
            if (GlobalModifiers.AllHOIsInSilhuettesMode) return HOConstructor.CreateClassicGame().SetPictureMode().SceneAndGUIModifiers;
            if (GlobalModifiers.AllHOIsInDifferenceMode) return HOConstructor.CreateDiffGame().SceneAndGUIModifiers;
            var game = HOConstructor.Parse(mode) ?? HOConstructor.CreateClassicGame();
            if (GlobalModifiers.AllHOWithoutTextAnomalies || GlobalModifiers.AllHOWithoutAnomalies)
                foreach (var anomaly in oddTexts) game.RemoveAnomaly(anomaly);
            if (GlobalModifiers.AllHOWithoutAnomalies)
                foreach (var anomaly in oddScenes) game.RemoveAnomaly(anomaly);
            // The result must be assigned, because Restrict may hand back a new classic game
            // instead of the one it was given.
            game = Restrict(game, settings, level);
            game.Validate();
            return game.SceneAndGUIModifiers;
        }

        private static HOConstructor.Game Restrict(HOConstructor.Game game, HOSettingsModel settings, HOSkillLevel level)
        {
            if (game is HOConstructor.HOPairGame && level.Stars < settings.HOPairModeRestriction ||
                game is HOConstructor.DiffGame && (level.Stars < settings.DiffModeRestriction || GlobalModifiers.DisableHODiffMode))
            {
                // Read before the game is replaced, so that a mirrored pair game, for example,
                // passes its mirror on to the classic one.
                var anomalies = game.GetAllAnomalies();
                game = HOConstructor.CreateClassicGame();
                foreach (var anomaly in anomalies) game.AddAnomaly(anomaly);
                game.Validate();
            }
            if (game.IsPictureModeHere() && level.Stars < settings.PictureModeRestriction) game.SetTextMode();
            if (GlobalModifiers.DisableHOVerticalMirrorMode) game.RemoveAnomaly(Anomaly.VerticalMirror);
            if (GlobalModifiers.DisableHONightMode) game.RemoveAnomaly(Anomaly.Night);
            if (GlobalModifiers.DisableHOOneWordMode)
            {
                // The list kind is set again after the removal, so a one-word text round goes back
                // to text and a one-word picture round to pictures.
                if (game.IsHereAnomaly(Anomaly.TextOneWord)) game.RemoveAnomaly(Anomaly.TextOneWord).SetTextMode();
                if (game.IsHereAnomaly(Anomaly.PictureOneWord)) game.RemoveAnomaly(Anomaly.PictureOneWord).SetPictureMode();
            }
            // Comes last so that anomalies carried over from a replaced game are tested too. Each
            // is judged alone: night with mirror may lose one and keep the other. An anomaly with
            // no entry in the restrictions needs 0 stars.
            foreach (var anomaly in Enum.GetValues<Anomaly>())
                if (game.IsHereAnomaly(anomaly) && !settings.Allows(anomaly, level)) game.RemoveAnomaly(anomaly);
            return game;
        }
    }
}

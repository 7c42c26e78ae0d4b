/*
 * Compares rooms, monsters and awards among the given models and yields a mistake for each gap as
 * the caller enumerates, with Missing looking awards up by a path built from the subject's name.
 */
using Larkmoor.BackEnd;
using Larkmoor.Models;

namespace Larkmoor.Utilities;

/// <summary>Every room and every monster has its award, and no star asks for more than the town has.</summary>
internal static class AwardRules
{
    internal static IEnumerable<DesignMistake> FindMistakes(IReadOnlyCollection<DataNode> models)
    {
        var awards = models.OfType<AchievementsSettingsBaseModel>().ToDictionary(static award => award.GetFullPath());
        // Models without a single award give no mistakes, rather than one for each room and
        // monster.
        if (awards.Count == 0) yield break;
        var places = models.OfType<LocationModel>().ToList();
        foreach (var room in places.Where(static place => place.GameType == GameType.HO))
            if (Missing(room, AchievementTypes.LocationCompleted) is { } mistake) yield return mistake;
        foreach (var monster in models.OfType<NPCModel>().Where(static npc => npc.Type == NPCModel.NPCType.Enemy))
            if (Missing(monster, AchievementTypes.MonsterKilled) is { } mistake) yield return mistake;
        // Places of every game type count here, not just rooms, and a star may ask for exactly as
        // many: with 40 places, 40 passes and 41 is reported.
        foreach (var award in awards.Values.Where(static award => award.Type == AchievementTypes.LocationUnlocked))
            foreach (var (i, star) in award.AchieveStars.Index())
                if (star.AchieveValue > places.Count)
                    yield return new(award.GetFullPath(), $"{nameof(award.AchieveStars)}[{i}].{nameof(star.AchieveValue)}", $"nobody can open {star.AchieveValue} places: there are {places.Count}");

        // The game finds an award by its name.
        DesignMistake? Missing(DataNode subject, AchievementTypes type)
        {
            var path = $"{AchievementsController.AchievementsGroup}.{type}.{subject.Name}";
            // An award that is there but disabled counts as missing.
            return awards.GetValueOrDefault(path) is { Enabled: true } ? null : new(subject.GetFullPath(), "", $"there is no award {path}");
        }
    }
}

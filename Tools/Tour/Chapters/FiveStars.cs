/*
 * Plays two booths at the points of the fifth skill level, each through the same path: enter, let
 * the time run out, restart from the window of the lost round, and win. Play without arguments
 * only picks the booths; the overload does the work.
 */
using Larkmoor;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>Mahjong and flasks at their hardest: lost on time, begun again at once, and won.</summary>
internal sealed class FiveStars : Chapter
{
    private const int Stars = 5;
    private const float Longest = 1000;

    internal override PreparedPlayer Who => new() { Level = 16 };

    protected override void Play()
    {
        foreach (var booth in (MiniGameType[])[MiniGameType.Mahjong, MiniGameType.Flasks]) Play(booth);
    }

    private void Play(MiniGameType booth)
    {
        var place = CurrentGameState.Instance.GetModel<LocationModel>($"Locations.{booth}")!;
        // The points are set before the booth is entered, so that the round starts from them.
        place.HOData.Points = UniversalController.Instance.HOSettings.SkillLevels[Stars].Points;
        Visit.Enter(place);
        // The wait ends at the window; Longest is only its limit.
        Hurry(Longest, static () => Sight.Front is TimeIsUpViewController);
        See<TimeIsUpViewController>($"{booth}, time is up");
        Press<TimeIsUpViewController>(nameof(TimeIsUpViewController.OnBackButton));
        var lost = See<HOFailWindowViewController>($"{booth} lost");
        Player.Press(lost, nameof(lost.OnRestartClick));
        // An empty front shows that the lost round's window is gone, and Playable that the new
        // round can be won.
        Until("another try", static () => Sight.Calm && Sight.Front is null && UniversalController.Instance.Game is { Playable: true });
        See($"{booth} once more");
        Visit.WinAny();
    }
}

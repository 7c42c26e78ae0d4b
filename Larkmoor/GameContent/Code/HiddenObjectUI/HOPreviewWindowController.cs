namespace Larkmoor;

/// <summary>What a player sees of a place before going in.</summary>
public static class HOPreviewWindowController
{
    /// <summary>How far mastery points have come from the last star to the next.</summary>
    public static float StarFilling(int points)
    {
        var settings = UniversalController.Instance.HOSettings;
        var (low, high) = (settings.GetLowSkillPoints(points), settings.GetHighSkillPoints(points));
        return low == high ? 1 : (points - low) / (float)(high - low);
    }
}

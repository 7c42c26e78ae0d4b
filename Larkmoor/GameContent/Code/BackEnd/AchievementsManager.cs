namespace Larkmoor.BackEnd;

/// <remarks>Stand-in: the platform's achievements are not told.</remarks>
public sealed class AchievementsManager : ICoreManager
{
    public bool Init() => true;
}

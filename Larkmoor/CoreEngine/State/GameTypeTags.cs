namespace Larkmoor;

/// <summary>The words by which saves and design data name classes. They stay valid for ever.</summary>
internal static class GameTypeTags
{
    internal static void Register() { }
}

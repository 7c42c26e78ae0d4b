namespace Larkmoor.Tests;

/// <summary>The texts that the game comes with, in other languages.</summary>
public sealed class TranslationTests : GameTest
{
    public TranslationTests() : base(start: false, language: "de") => InstancesManager.CreateInstanceManager();

    /// <summary>What a language lacks stays with the texts that all share. The build says it only once.</summary>
    [Fact]
    public void AllIsSaidInGerman()
    {
        var missing = InstancesManager.LocalizationManager!.CurLocalization!.SharedLocalization!.LocalizedItems.Where(static item => item.Value is LocalizedString).Select(static item => item.Key).ToList();
        Assert.True(missing.Count == 0, $"Not in German: {string.Join(", ", missing)}");
    }
}

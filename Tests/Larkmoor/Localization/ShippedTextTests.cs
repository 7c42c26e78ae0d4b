namespace Larkmoor.Tests;

/// <summary>The texts that the game comes with.</summary>
public sealed class ShippedTextTests : GameTest
{
    public ShippedTextTests() : base(start: false) => InstancesManager.CreateInstanceManager();

    private static LocalizationData Texts => InstancesManager.LocalizationManager!.CurLocalization!;

    /// <summary>A text takes its style along: where a template asks for another one, it would get what its author never saw.</summary>
    [Fact]
    public void TextsLookAsTheirTemplatesSay()
    {
        var wrong = new List<string>();
        foreach (var path in Assets.Names)
        {
            if (Assets.Load<SceneObject>(path) is not { } template) continue;
            using var found = Pooled<GUILocalization>.Take();
            template.AllBelow(found.List, inactive: true);
            foreach (var localization in found.List)
            {
                var label = localization.Target is TextInput input ? input.Label! : localization.Get<UILabel>()!;
                var style = Texts.GetItem<LocalizedString>(localization.ID)?.style as LocalizedStyle;
                if (style?.LocFont?.LoadFont() != label.Font || style!.size != label.FontSize)
                    wrong.Add($"{path}: {localization.ID} is written in {style?.LocFont?.fontName} {style?.size}, {label.SceneObject.Name} in {label.Font?.Name} {label.FontSize}");
            }
        }
        Assert.Empty(wrong);
    }

    [Fact]
    public void ThingsThatMayBeHiddenHaveNames() =>
        Assert.All(SamplePicture.All, p => Assert.True(Texts.ContainsKey($"ID_Text_Picture_{p.Sprite}"), p.Name));
}

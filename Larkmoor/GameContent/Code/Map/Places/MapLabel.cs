namespace Larkmoor.Map;

/// <summary>The name plate of something on the map: a bar as long as its words, and a medallion where it begins.</summary>
public sealed class MapLabel : MonoBehaviourEx
{
    /// <summary>Plates lie before all of the town.</summary>
    public const float MapUIZPos = 55;

    private const string StyleId = "ID_Style_Map_LocationLabel";
    private const float Margin = 18, MinWidth = 25, MinHeight = 30, MedallionOverlap = 14;

    public SlicedSprite? LabelBackground;
    public SceneText? ForegroundText;
    public SceneObject? Medallion;

    /// <summary>What it says; whoever makes a plate for a place of the game tells it by <see cref="Init"/> instead.</summary>
    public string locID = "";

    public void Init(MapSector sector) => Init($"ID_Text_Map.{sector.SectorName}");

    public void Init(string id)
    {
        locID = id;
        Transform.Position = Transform.Position with { Z = MapUIZPos };
        var text = ForegroundText!.SceneObject;
        var mounter = text.Get<SceneStyleTextMounter>() ?? text.Add<SceneStyleTextMounter>();
        mounter.OnLocalized += Localized;
        mounter.ID = StyleId;
    }

    protected override void WhenStarted()
    {
        if (locID != "") Init(locID);
    }

    private void Localized(SceneStyleTextMounter mounter)
    {
        mounter.OnLocalized -= Localized;
        ForegroundText!.Text = LocalizationManager.GetLocalizedString(locID, true);
        var (text, scale) = (ForegroundText.Bounds.Size, LabelBackground!.Scale);
        var size = new Vector2(MathF.Max(text.X + Margin, MinWidth), MathF.Max(text.Y, MinHeight));
        LabelBackground.Size = size / scale.ToVector2();
        if (Medallion.Exists) Medallion.Transform.LocalPosition = Medallion.Transform.LocalPosition with { X = -size.X / 2 - MedallionOverlap };
        if (this.GetBelow<BoxCollider>() is { } box)
            (box.Center, box.Size) = (new Vector3(-MedallionOverlap, 0, 0), new Vector3(size + new Vector2(2 * MedallionOverlap, MedallionOverlap), 1));
    }
}

namespace Tour.Chapters;

/// <summary>The Lantern Fair's board: booths that are open, that want a higher level, and that are still shuttered.</summary>
internal sealed class Fair : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 9 };

    protected override void Play()
    {
        var place = MapController.Instance.GetSector("GamingHouse")!;
        Player.Approach(place.SceneObject);
        Player.Click("the fair", () => place.SceneObject, static () => Sight.Window<GameHouseViewController>() is not null);
        See<GameHouseViewController>("the fair");
        Close<GameHouseViewController>();
    }
}

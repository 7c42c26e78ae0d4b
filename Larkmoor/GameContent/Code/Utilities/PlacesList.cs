/*
 * Lists the hidden object places of all sectors with their stars and energy price, and starts the
 * one whose row is clicked. Init gathers the places and fills the choice of text modes;
 * WhenStarted then sizes the list, so it needs Init to have run. A row passes its place up to
 * PlacesList.Open, which checks the energy, mounts the place and launches the scene.
 */
using GUIModifier = Larkmoor.SceneAndGUIModifier.GUIModifier;
using SceneModifier = Larkmoor.SceneAndGUIModifier.SceneModifier;

namespace Larkmoor;

public sealed class PlacesListStarter : IWindowStarter
{
    public string GetGroup() => "Developer";
    public string GetName() => "Places";
    public void SetupModels(ViewController view) { }
}

/// <summary>Opens the places to search, as long as the map has no buildings to enter. Developers choose what the list of names is like.</summary>
public sealed class PlacesList : LMViewController
{
    private static readonly GUIModifier[] kinds =
        [GUIModifier.TextMode, GUIModifier.TextMixMode, GUIModifier.TextCrazyLetterMode, GUIModifier.TextUpDown, GUIModifier.TextRightLeft, GUIModifier.TextOneWord];

    public RowList? Places;
    public ChoiceList? Kind;

    private List<LocationModel> places = [];

    public override void Init()
    {
        base.Init();
        places = [.. MapController.Instance.Sectors.SelectMany(static sector => sector.LocationModels).Select(static link => link.Model!).Where(static place => place.GameType == GameType.HO)];
        Kind!.Add("As it comes");
        foreach (var kind in kinds) Kind.Add(kind.ToString(), kind);
        Kind.Choose(0, notify: false);
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        // Subscribed before Count is set, so that the first rows are filled too.
        Places!.RowShown += (row, i) => row.Get<PlaceRow>()!.Show(places[i]);
        Places.Count = places.Count;
    }

    internal void Open(LocationModel place)
    {
        var (session, player) = (UniversalController.Instance, PlayerController.Instance.PlayerInfo);
        var price = UniversalController.GetLocationEnergyCost(place);
        // Having exactly the price is enough: 20 energy pays for a place that costs 20 and leaves
        // 0.
        if (player.Energy < price)
        {
            MessageBox.ShowMessageBox(this, "ID_Text_MessageNotEnoughEnergy");
            return;
        }
        session.MountLocationAndSectorModelByLocationModel(place);
        // The first choice, "As it comes", was added without data, so it fails this test and the
        // session's modifier is left alone.
        if (Kind!.ChosenData is GUIModifier kind) session.HOSceneAndGUIModifier = new SceneAndGUIModifier(SceneModifier.HOClassicGame).Add(kind);
        // Paid only once the launch has succeeded; a refused launch costs nothing.
        if (session.LaunchScene(false)) player.Energy -= price;
    }
}

public sealed class PlaceRow : SceneComponent
{
    public UISprite? Picture;
    public UILabel? Title, Note, Value;

    private LocationModel? place;

    internal void Show(LocationModel shown)
    {
        // Kept for the click: a row that is shown again for another place opens the latest one.
        place = shown;
        (Picture!.Atlas, Picture.SpriteName) = (DynamicResourcesManager.Instance.LoadCollectionByName("GUI_Locations"), place.Name);
        (Title!.Text, Note!.Text) = (TownEntry.NameOf(place), new string('★', place.GetCurrentSkillLevel().Stars));
        Value!.Text = UniversalController.GetLocationEnergyCost(place).ToString();
    }

    public void OnRowClick() => this.GetUpwards<PlacesList>()!.Open(place!);
}

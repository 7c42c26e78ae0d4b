/*
 * Lays out a row of cards and stands between them and the game. Init copies the prefab once for
 * each card and passes the cards' events on as its own, so the game listens to the view alone. The
 * game's take and use events show and hide the crayon's instruction. Fit scales the whole row,
 * first at the end of Init, as it needs the number of cards, and then whenever the window changes.
 */
using Larkmoor.Tutorials;

namespace Larkmoor.MiniGames.Bingo;

/// <summary>Says what to do with the crayon. Escape pauses the game, as if it were not there.</summary>
public sealed class CrayonMessage : TutorialMessageWindow
{
    public override bool IsRemark => true;
}

/// <summary>The cards in a row, as large as the window and the booth allow.</summary>
public sealed class BingoView : MonoBehaviourEx
{
    private const float ViewHeight = 768, Booth = 1230, cardSizeX = 374, Gap = 18, Largest = 0.98f;

    public event Action<Card>? OnCardFigureFound;
    public event Action<CardCell>? OnCellClicked, OnCellSelected;

    public SceneObject? cardPrefab;

    private readonly List<Card> cards = [];
    private CrayonMessage? tutorialView;
    private BingoGame? game;

    public IReadOnlyList<Card> Cards => cards;

    /// <summary>The cards that have no full line yet.</summary>
    public List<Card> GetActiveCards() => cards.FindAll(static card => !card.IsFigureFound);

    public void Init(int cardsCount, BingoGame of)
    {
        game = of;
        for (var i = 0; i < cardsCount; i++)
        {
            var copy = SceneObject.Copy(cardPrefab!, SceneObject);
            copy.Name = $"Card{i}";
            copy.Active = true;
            // Centres the row on the view: two cards lie at -187 and 187, three at -374, 0 and
            // 374.
            copy.Transform.LocalPosition = new Vector3((i - (cardsCount - 1) / 2f) * cardSizeX, 0, 0);
            var card = copy.Get<Card>()!;
            card.Init();
            card.OnFigureFound += found => Guard.Each(OnCardFigureFound, found);
            card.OnCellClicked += cell => Guard.Each(OnCellClicked, cell);
            card.OnCellSelected += cell => Guard.Each(OnCellSelected, cell);
            cards.Add(card);
        }
        SceneObject.SetSceneLayerRecursively();
        game.OnTakeMarkNumberHint += ShowInstruction;
        game.OnUseMarkNumberHint += HideInstruction;
        Fit();
        // WhenDestroyed takes this handler off again, or Fit would still be called for a destroyed
        // view.
        Screen.Resized += Fit;
    }

    private void Fit()
    {
        var width = MathF.Min(ViewHeight * Screen.Width / Screen.Height, Booth);
        // A card's step of 374 includes the gap, so the last gap is taken off the row. With a
        // width of 1230, four cards get 1221 / 1478, about 0.83, while three would get 1.1 and are
        // held at 0.98.
        var size = MathF.Min(Largest, (width - Gap / 2) / (cards.Count * cardSizeX - Gap));
        Transform.LocalScale = new Vector3(size, size, 1);
    }

    private void ShowInstruction()
    {
        tutorialView = InstancesManager.WindowsManager.CreateWindow<CrayonMessage>(new TutorialMessageStarter("BingoTargetTutorialMessageWindow", "ID_Text_BingoGameMarkNumberHint"))?.View;
        if (tutorialView is null) return;
        // It lies over the page with the game's rule, wherever that is.
        var (box, page) = (tutorialView.Message!.Transform.Parent!, game!.MainPanelViewController!.View!.GetBelow<GamePage>());
        // Dividing by the parent's scale turns the page's overall scale into a local one; the box
        // keeps its own depth.
        if (page is not null) (box.Position, box.LocalScale) = (page.Transform.Position with { Z = box.Position.Z }, page.Transform.Scale / box.Parent!.Scale);
        tutorialView.Show();
    }

    private void HideInstruction()
    {
        // This also runs when the view is destroyed, with or without an open message.
        if (tutorialView.Exists) tutorialView.Close();
        tutorialView = null;
    }

    protected override void WhenDestroyed()
    {
        Screen.Resized -= Fit;
        HideInstruction();
        base.WhenDestroyed();
    }
}

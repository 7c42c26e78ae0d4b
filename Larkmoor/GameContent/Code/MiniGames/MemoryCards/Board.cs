namespace Larkmoor.MiniGames.MemoryCards;

/// <summary>
/// One round's cards: in a template the places, in the game the cards that were dealt. Two are turned at a time, and it tells whether they match.
/// </summary>
public sealed class Board : MonoBehaviourEx
{
    public enum StateType { ShowAnimation = 0, Idle = 1, Select = 2, OpenPairHint = 3 }

    /// <summary>The number of different faces that cards can have.</summary>
    public const int MaxCardId = 24;
    private const float HideRest = 0.25f;

    public event Action<Card>? OnCardClick, OnCardOpen;
    public event Action? OnMatch, OnMismatch, OnShowAnimationFinished;

    /// <summary>The rows from above, a sign for each place: x for a card, a dot for a gap.</summary>
    public string slots = "";

    /// <summary>The distance from one place to the next.</summary>
    public Vector2 cell = new(108, 120);
    public Vector3 Offset;

    /// <summary>How often the player may miss for each pair.</summary>
    public float PlayerHealthMultipler = 5;

    private readonly List<Card> cards = [];
    private Card? selectedCard1, selectedCard2;

    /// <summary>Cards that the tool is still turning.</summary>
    private int hintCardsCount;

    public StateType State { get; private set; }
    public IReadOnlyList<Card> Cards => cards;
    public Card? SelectedCard => selectedCard1;

    private string[] Rows => slots.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
    public int CountX => Rows.Select(static row => row.Length).DefaultIfEmpty().Max();
    public int CountY => Rows.Length;
    public int MatchCount => slots.Count(static sign => sign == 'x') / 2;

    /// <summary>Deals pairs out of so many faces.</summary>
    public void Create(Card cardTemplate, int numCards)
    {
        var (rows, columns) = (Rows, CountX);
        for (var row = 0; row < rows.Length; row++)
            for (var column = 0; column < rows[row].Length; column++)
            {
                if (rows[row][column] != 'x') continue;
                var card = SceneObject.Copy(cardTemplate.SceneObject, SceneObject).Get<Card>()!;
                card.SceneObject.Active = true;
                card.Place = (column, rows.Length - row);
                card.Transform.LocalPosition = new Vector3((column - (columns - 1) / 2f) * cell.X, ((rows.Length - 1) / 2f - row) * cell.Y, 0);
                cards.Add(card);
            }
        Randomizer.RandomizeList(cards);
        var faces = Enumerable.Range(1, numCards).ToList();
        Randomizer.RandomizeList(faces);
        for (var i = 0; i < cards.Count; i++)
        {
            cards[i].Init(this, faces[i / 2]);
            cards[i].OnClick += card => Guard.Each(OnCardClick, card);
            cards[i].OnOpen += CardOpened;
        }
    }

    protected override void WhenStarted() => ShowAnimation();

    public void ShowAnimation()
    {
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "Appearance");
        Tweens.AfterSeconds(SceneObject, Longest(static card => card.ShowAnimation()), () =>
        {
            State = StateType.Idle;
            Guard.Each(OnShowAnimationFinished);
        });
    }

    public void HideAnimation(Action onCompleted)
    {
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "Disappearance");
        Tweens.AfterSeconds(SceneObject, Longest(static card => card.HideAnimation()) + HideRest, onCompleted);
    }

    private float Longest(Func<Card, float> animate) => cards.Select(animate).DefaultIfEmpty().Max();

    private void CardOpened(Card card)
    {
        Guard.Each(OnCardOpen, card);
        switch (State)
        {
            case StateType.Idle:
                selectedCard1 = card;
                State = StateType.Select;
                break;
            case StateType.Select:
                selectedCard2 = card;
                State = StateType.Idle;
                CheckMatch();
                break;
            case StateType.OpenPairHint when !card.IsHinted:  // turned just before the tool was taken
                card.Close(immediate: false);
                break;
            case StateType.OpenPairHint when --hintCardsCount == 0:
                State = StateType.Idle;
                CheckMatch();
                break;
        }
    }

    private void CheckMatch()
    {
        var (first, second) = (selectedCard1!, selectedCard2!);
        selectedCard1 = selectedCard2 = null;
        if (first == second) first.Close(immediate: false);
        else if (first.Id == second.Id)
        {
            first.Match();
            second.Match();
            Match();
        }
        else
        {
            first.Close(immediate: false);
            second.Close(immediate: false);
            Mismatch();
        }
    }

    public void Match() => Guard.Each(OnMatch);
    public void Mismatch() => Guard.Each(OnMismatch);

    /// <summary>Turns the partner of the open card, or else a whole pair.</summary>
    public void UseOpenPairHint()
    {
        if (State is not (StateType.Idle or StateType.Select)) return;
        var first = State == StateType.Select ? selectedCard1 : cards.Find(static card => card.IsClosing) ?? cards.Find(static card => card.State == Card.StateType.OpenAnimation);
        if (first is null || cards.Find(card => card != first && card.Id == first.Id) is not { } partner) return;
        hintCardsCount = State == StateType.Select ? 1 : 2;
        (selectedCard1, selectedCard2, State) = (first, partner, StateType.OpenPairHint);
        if (hintCardsCount == 2) first.OpenCardHint();
        partner.OpenCardHint();
    }

    /// <summary>Closes the cards that the player has turned, since a tool is about to show all.</summary>
    public void StartShowAllHint()
    {
        selectedCard1?.Close(immediate: true);
        selectedCard2?.Close(immediate: true);
        selectedCard1 = selectedCard2 = null;
        State = StateType.Idle;
        foreach (var card in cards)
            if (card.State != Card.StateType.Matched) card.OpenAnimation(showActiveSprite: false, completeEvent: false);
    }

    public void StopShowAllHint()
    {
        foreach (var card in cards)
            if (card.State is not (Card.StateType.Matched or Card.StateType.HideAnimation)) card.CloseAnimation();
    }

    /// <summary>For the lesson: the card that is being tapped becomes the partner of the selected one.</summary>
    public void SetTutorMatch(Card selectedCard, Card card)
    {
        if (selectedCard.Id != card.Id) Exchange(selectedCard, card, other => other.Id == selectedCard.Id);
    }

    /// <summary>For the lesson: it becomes any other card.</summary>
    public void SetTutorMismatch(Card selectedCard, Card card)
    {
        if (selectedCard.Id == card.Id) Exchange(selectedCard, card, other => other.Id != selectedCard.Id);
    }

    private void Exchange(Card selectedCard, Card card, Predicate<Card> suits) =>
        cards.Find(other => suits(other) && other != selectedCard && other is { IsHinted: false, State: Card.StateType.Closed })?.Swap(card);

    protected override void WhenDestroyed()
    {
        Tweens.Cancel(SceneObject);
        OnCardClick = OnCardOpen = null;
        OnMatch = OnMismatch = OnShowAnimationFinished = null;
        base.WhenDestroyed();
    }
}

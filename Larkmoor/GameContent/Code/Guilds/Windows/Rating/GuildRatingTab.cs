/*
 * Shows the guild rating in two parts: a strip with one line for each entry of Prizes, and a paged
 * list for the places after them. One loader feeds both: the container calls InitFunc for the
 * records near the view, and InitFunc sends positions below Places to the strip. Init has to build
 * the strip before the list, as Places is the number of its lines. The player's own place and a
 * search by name both arrive as a position with the guilds around it, which scrolls the strip or
 * makes the container jump. DeInit closes both requests and stores the own position, from which
 * RatingGuildLine shows a rise or fall.
 */
using Larkmoor.Models;
using Larkmoor.Services;

namespace Larkmoor.Guilds;

/// <summary>All guilds by rating: above those on the places with prizes, below all others.</summary>
public sealed class GuildRatingTab : GuildTab
{
    private const int SeenAbove = 3;
    private const float ScrollSeconds = 1;

    public ScrollView? topScroll, bottomScroll;
    public Grid? topGrid;
    public RatingGuildLine? topTemplate;
    public LoadableScrollContainer? container;
    public SceneObject? separator, topButton, findButton, findPanel, goButton;
    public TextInput? findInput;

    private readonly List<RatingGuildLine> topRatingLines = [];
    private object? placeRequest, findRequest;
    /// <summary>
    /// ourGuildPos counts from 0 and is also 0 while no row of the player's guild has been filled.
    /// </summary>
    private int scrollTween = -1, ourGuildPos;
    /// <summary>
    /// topScrolled is set by the first scroll of the strip and holds back the automatic ones after
    /// it. DeInit leaves the Moves callback in place, so listening keeps a second Init from adding
    /// it again.
    /// </summary>
    private bool topScrolled, listening;
    private (Vector2 Center, Vector2 Size)? lowerArea;

    /// <summary>What the guilds on the first places win: in the running tournament, else in the last one.</summary>
    internal static List<List<InventoryModel.Item>> Prizes => QuestSetController.Instance is var tournaments && tournaments.CurrentQuestSet is { } running ? running.GuildRewards
        : tournaments.GetPreviousQuestSetRewards(TimeService.CurSystemTimeUTC);

    private int Places => topRatingLines.Count;

    public override void Init()
    {
        findInput!.Placeholder = LocalizationManager.GetLocalizedString("ID_Text_GuildWindow_FindGuildInRating", true);
        OnHideFindPanelClick();
        separator!.Active = topButton!.Active = topScrolled = false;
        MakeTopLines(Prizes.Count);
        ShowList();
        if (Guilds.CurrentGuildName.Length > 0) placeRequest = Guilds.GetMyGuildRatingLeaderboard(OnOwnPlace, null);
        if (!listening) bottomScroll!.Moves.Add(OnDragFinished);  // by wheel and bar, too
        listening = true;
    }

    private void MakeTopLines(int places)
    {
        topTemplate!.SceneObject.Active = true;
        for (var i = 0; i < places; i++)
        {
            var line = SceneObject.Copy(topTemplate.SceneObject, topGrid!.SceneObject);
            line.Active = true;
            topRatingLines.Add(line.Get<RatingGuildLine>()!);
        }
        topTemplate.SceneObject.Active = false;
        topGrid!.Reposition();
        // The content is empty until guilds arrive; InitFunc lets it grow as lines are filled.
        MeasureTop(0);
        topScroll!.ResetPosition();
        foreach (var line in topRatingLines) line.SceneObject.Active = false;  // until its guild is known

        // Without prizes the whole page is one list.
        var panel = bottomScroll!.Panel;
        // The first measures are kept, because a later Init would otherwise enlarge an area that
        // is already enlarged. With a strip 300 high and no prizes, the centre moves up by 150 and
        // the height grows by 300, so the lower edge stays where it was.
        lowerArea ??= (panel.ClipCenter, panel.ClipSize);
        var (center, size) = lowerArea.Value;
        var more = places == 0 ? topScroll.Panel.ClipSize.Y : 0;
        (panel.ClipCenter, panel.ClipSize) = (center + new Vector2(0, more / 2), size + new Vector2(0, more));
    }

    private void MeasureTop(int lines)
    {
        var (size, height) = (topScroll!.Panel.ClipSize, lines * topGrid!.CellHeight);
        // Y is the lower edge. Four lines of 80 in a strip 300 high reach from 150 down to -170,
        // so the upper edge stays at half the strip's height however many lines there are.
        topScroll.ContentArea = new Rect(-size.X / 2, size.Y / 2 - height, size.X, height);
        topScroll.UpdateScrollBars();
    }

    private void ShowList() => container!.Init<RatingGuildLine, GuildRow>(Guilds.GetGuildRating, InitFunc, null, Places, GuildsController.ChunkSize);

    private void InitFunc(int position, RatingGuildLine line, GuildRow guild)
    {
        separator!.Active = Places > 0;
        var isTop = position < Places;
        // The container makes a row for the first places too. It is hidden here, and as it may
        // come back from the pool for a lower place, it has to be switched on again then.
        line.SceneObject.Active = !isTop;
        (isTop ? topRatingLines[position] : line).Init(guild, position);
        if (isTop) MeasureTop(topRatingLines.FindLastIndex(static shown => shown.SceneObject.Active) + 1);
        if (isTop && !topScrolled && Guilds.CurrentGuildData is null) ScrollTopToPos(0);
        if (guild.GroupID == Guilds.CurrentGuildID) ourGuildPos = position;
    }

    /// <summary>The upper row to begin with, so that a place shows with two above it.</summary>
    internal static int FirstShown(int position, int places) => Math.Clamp(position - 2, 0, Math.Max(places - SeenAbove, 0));

    public static bool IsPlayerPosition(GuildRow guild) => guild.GroupID == GuildsController.Instance.CurrentGuildID;
    public bool IsFindGuildPosition(GuildRow guild) => guild.GroupName.Trim().Equals(findInput!.Text.Trim(), StringComparison.OrdinalIgnoreCase);

    private void OnOwnPlace(int position, List<GuildRow> around)
    {
        // Both numbers count from 0, so with 10 places position 9 is still in the strip and 10 is
        // the first in the list. A strip that has already been scrolled, by a search for instance,
        // is left where it is.
        if (position >= Places) JumpTo(position, around, IsPlayerPosition);
        else if (!topScrolled) ScrollTopToPos(FirstShown(position, Places));
    }

    private void JumpTo(int position, List<GuildRow> around, Predicate<GuildRow> isWanted)
    {
        // The wanted guild is in the lower list, so the strip goes back to its first place.
        if (Places > 0) ScrollTopToPos(0);
        container!.SetPlayerPosition<RatingGuildLine, GuildRow>(position, around, isWanted);
        topButton!.Active = !container.IsScrollAtTop;
    }

    public void ScrollTopToPos(int n)
    {
        topScrolled = true;
        // A tween still running would pull the strip towards its old goal at the same time.
        StopTween(ref scrollTween, callOnComplete: false);
        PlayTween(ref scrollTween, () => Tweens.Value(SceneObject, topScroll!.Panel.ClipOffset.Y, -topGrid!.CellHeight * n, ScrollSeconds,
            y => topScroll.MoveRelative(new Vector3(0, topScroll.Panel.ClipOffset.Y - y, 0))).Ease(Easing.InOutSine));
    }

    public void OnDragFinished() => topButton!.Active = !container!.IsScrollAtTop;

    public void OnTopButtonClick()
    {
        // After a jump the loaded rows may begin far down the rating, so the list is emptied and
        // loaded again from the first place.
        container!.DeInit();
        ShowList();
        topButton!.Active = false;
    }

    public void OnShowFindPanelClick() => (findPanel!.Active, findButton!.Active) = (true, false);

    public void OnHideFindPanelClick()
    {
        (findPanel!.Active, findButton!.Active) = (false, true);
        // Brings the go button in line with the text that is still in the field.
        OnFindGuildNameChanged();
    }

    public void OnFindGuildNameChanged() => goButton!.Active = findInput!.Text.Length > 0;

    public void OnFindButtonClick()
    {
        if (findInput!.Text.Length == 0) return;
        // Only the latest search may move the view, so the one before it is cancelled.
        GlobalHandles.CloseHandle(findRequest);
        // The list shows this same object while it loads a page; here both answers have to hide
        // it.
        container!.loadingObject!.Active = true;
        findRequest = Guilds.GetGuildRatingByName(findInput.Text, (position, around) =>
        {
            container.loadingObject.Active = false;
            if (position < Places) ScrollTopToPos(FirstShown(position, Places));
            else
            {
                JumpTo(position, around, IsFindGuildPosition);
                OnHideFindPanelClick();
            }
        }, _ =>
        {
            container.loadingObject.Active = false;
            MessageBox.ShowMessageBox(Book, "ID_Text_GuildWindow_Rating_NotFound");
        });
    }

    public override void DeInit(bool destroy)
    {
        // The answers would scroll the strip and fill the list, so they are cancelled before
        // either is taken apart.
        GlobalHandles.CloseHandle(placeRequest);
        GlobalHandles.CloseHandle(findRequest);
        StopTween(ref scrollTween, callOnComplete: false);
        if (!destroy)
        {
            // Stops the list before the strip's lines are destroyed, so that no late page is
            // written into them.
            container!.DeInit();
            foreach (var line in topRatingLines) line.SceneObject.DestroyNow();
        }
        topRatingLines.Clear();
        // A 0 isn't stored, since RatingGuildLine reads it as no earlier place.
        if (ourGuildPos != 0 && GuildsController.IsExists) Guilds.GuildSavedData.PrevPosition = ourGuildPos;
        ourGuildPos = 0;
    }
}

/// <summary>A guild in the rating.</summary>
public sealed class RatingGuildLine : PoolMonoBehaviourEx
{
    /// <summary>The look of each place from the first on; all further ones look like the last.</summary>
    private static readonly (string Cup, string Border, Color Ground)[] looks =
    [
        ("Cup3", "GuildWreath3", new(0.99609375f, 0.83984375f, 0.2578125f, 0.4375f)), ("Cup2", "GuildWreath2", new(0.390625f, 0.515625f, 0.5625f, 0.4375f)),
        ("Cup1", "GuildWreath1", new(0.72265625f, 0.484375f, 0.16015625f, 0.4375f)), ("Cup4", "GuildWreath4", new(0.1796875f, 0.6171875f, 0.640625f, 0.4375f)),
    ];

    public UILabel? nameLabel, numLabel, pointsLabel, upLabel, downLabel;
    public GuildEmblem? emblem;
    public SceneObject? playerBackground, regularBackground, upGroup, downGroup;

    // Of the places with prizes.
    public UISprite? cup, border, ground;
    public Grid? prizeGrid;
    public Economy.ItemsListTemplate? prizeTemplate;

    private readonly List<SceneObject> prizeCells = [];
    /// <summary>
    /// Kept for the click, which opens the popup for whichever guild the line shows at the time.
    /// </summary>
    private GuildRow guildRow = new();

    /// <summary>
    /// Serves both the strip's lines and the list's pooled rows, so everything that differs between
    /// guilds is set anew. The position counts from 0 and is shown one higher.
    /// </summary>
    public void Init(GuildRow guild, int num)
    {
        guildRow = guild;
        SceneObject.Active = true;
        (nameLabel!.Text, numLabel!.Text, pointsLabel!.Text) = (guild.GroupName, (num + 1).ToText(), guild.Rating.ToText());
        guild.ShowEmblem(emblem!);
        var guilds = GuildsController.Instance;
        var isOwn = guild.GroupID == guilds.CurrentGuildID;
        (playerBackground!.Active, regularBackground!.Active) = (isOwn, !isOwn);
        // Smaller positions are better: from 7 to 4 gives 3 and the up group, from 4 to 6 gives -2
        // and the down group with a 2. Other guilds, and an own guild without a stored place, get
        // 0 and neither group.
        var risen = isOwn && guilds.GuildSavedData.PrevPosition is not 0 and var before ? before - num : 0;
        (upGroup!.Active, downGroup!.Active) = (risen > 0, risen < 0);
        upLabel!.Text = downLabel!.Text = Math.Abs(risen).ToText();
        // Only lines with a prize grid go on to the cup, the colours and the prizes.
        if (prizeGrid is null) return;
        var look = looks[Math.Min(num, looks.Length - 1)];
        (cup!.SpriteName, border!.SpriteName, ground!.Color) = (look.Cup, look.Border, look.Ground);
        // Prizes is read afresh here and may have fewer entries than when the lines were made; a
        // place beyond its end shows none.
        ShowPrizes(GuildRatingTab.Prizes.ElementAtOrDefault(num) ?? []);
    }

    private void ShowPrizes(List<InventoryModel.Item> prizes)
    {
        ClearPrizes();
        prizeTemplate!.SceneObject.Active = true;
        foreach (var prize in prizes)
        {
            // A prize may carry only a name, which is looked up; one without a known model gets no
            // cell.
            if ((prize.Model ?? CurrentGameState.Instance.GetModel<ItemModel>(prize.ItemName)) is not { } item) continue;
            var cell = SceneObject.Copy(prizeTemplate.SceneObject, prizeGrid!.SceneObject);
            cell.Get<Economy.ItemsListTemplate>()!.Init(null, item, prize.Count, true, this.GetUpwards<ViewController>(), null, true, true, false);
            prizeCells.Add(cell);
        }
        prizeTemplate.SceneObject.Active = false;
        prizeGrid!.Reposition();
    }

    private void ClearPrizes()
    {
        foreach (var cell in prizeCells) cell.DestroyNow();
        prizeCells.Clear();
    }

    public void OnRatingLineClick() => GuildPopupStarter.Show(guildRow, this);

    public override void OnPush()
    {
        // The next use of this row may be for another guild, so its cells don't go into the pool
        // with it.
        ClearPrizes();
        base.OnPush();
    }
}

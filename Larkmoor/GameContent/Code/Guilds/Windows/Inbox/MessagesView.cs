namespace Larkmoor.Guilds;

/// <param name="messages">The stored list itself: what is taken from it is gone.</param>
public sealed class MessagesWindowStarter(List<GuildMessage>? messages = null) : WindowStarter<MessagesView>("Messages", "MessagesWindow")
{
    protected override void SetUp(MessagesView view) => view.Messages = messages ?? [];
}

/// <summary>The inbox.</summary>
public sealed class MessagesView : LMViewController
{
    // A line for each kind.
    public KickGuildMessageLine? kickGuildMessageLineTemplate;
    public InviteGuildMessageLine? inviteGuildMessageLineTemplate;
    public TournamentEndMessageLine? tournamentEndMessageLine;
    public TournamentStartMessageLine? tournamentStartMessageLine;
    public PromocodeGuildMessageLine? promocodeGuildMessageLine;
    public AcceptJoinGuildRequestMessageLine? acceptJoinGuildRequestMessageLine;
    public NewsMessageLine? newsMessageLine;
    public LeaderboardTopMessageLine? leaderboardTopMessageLine;
    public FriendRequestMessageLine? friendRequestMessageLine;

    /// <summary>The lines above, of which only copies are seen.</summary>
    public SceneObject? templates;
    public Table? table;
    public ScrollView? scrollView;
    public SceneObject? noMessagesLabel;

    [NotAuthored] public List<GuildMessage> Messages = [];

    private List<MessageLine> messageLines = [];

    public override void Init()
    {
        base.Init();
        ShowLines();
        templates!.Active = false;
        OnActualSizeInit += OnSizeKnown;
        Analytics.SendEvent("MessagesOpen", ("MessageType", Messages.Count > 0 ? Messages[0].GetType().Name : "None"));
        GuildsController.Instance.OnMessagesChanged += Renew;
        GuildsController.Instance.CheckMessages(null, null);  // the last time may have been hours ago
    }

    /// <summary>Gives each letter a line. One that has a line keeps it: its question may be open.</summary>
    private void ShowLines()
    {
        var former = messageLines;
        messageLines = [];
        foreach (var message in Messages)
        {
            if ((former.Find(line => line.Message == message) ?? MakeLine(message)) is not { } line) continue;
            line.Transform.SiblingIndex = messageLines.Count;
            messageLines.Add(line);
        }
        foreach (var line in former.Except(messageLines)) Drop(line);
        noMessagesLabel!.Active = messageLines.Count == 0;
        scrollView!.SceneObject.Active = messageLines.Count > 0;
    }

    private MessageLine? MakeLine(GuildMessage message)
    {
        if (TemplateFor(message) is not { } template) return null;
        var line = SceneObject.Copy(template.SceneObject, table!.SceneObject).Get<MessageLine>()!;
        line.SceneObject.Active = true;
        line.OnMessageRemoved += Remove;
        line.Init(this, message);
        return line;
    }

    private static void Drop(MessageLine line)
    {
        line.SceneObject.Active = false;
        line.SceneObject.DestroyLater();
    }

    /// <summary>Follows the stored list, as far down as the player has read.</summary>
    private void Renew()
    {
        GuildsController.Instance.GetMessages();  // they are seen now
        ShowLines();
        Tweens.AfterFrames(SceneObject, 1, Arrange);  // new lines know by then how high they are
    }

    private void Arrange()
    {
        foreach (var line in messageLines) line.Reposition();
        table!.Reposition();
        scrollView!.RestrictWithinBounds(true);
        scrollView.UpdateScrollBars();
    }

    private void OnSizeKnown(ViewController window)
    {
        OnActualSizeInit -= OnSizeKnown;
        Arrange();
        scrollView!.ResetPosition();
    }

    private MessageLine? TemplateFor(GuildMessage message) => message switch
    {
        KickGuildMessage => kickGuildMessageLineTemplate,
        InviteGuildMessage => inviteGuildMessageLineTemplate,
        TournamentEndGuildMessage => tournamentEndMessageLine,
        TournamentStartGuildMessage => tournamentStartMessageLine,
        PromocodeGuildMessage => promocodeGuildMessageLine,
        // Whoever is no longer at the guild's head keeps the request, in case that changes.
        JoinRequestGuildMessage when GuildsController.Instance.IsLeader || GuildsController.Instance.IsCoLeader => acceptJoinGuildRequestMessageLine,
        NewsGuildMessage { TextForPlayer: not null } => newsMessageLine,
        LeaderboardTopMessage => leaderboardTopMessageLine,
        FriendRequestMessage => friendRequestMessageLine,
        _ => null,
    };

    private void Remove(MessageLine line)
    {
        messageLines.Remove(line);
        Messages.Remove(line.Message);
        InstancesManager.SaveSoon();
        Drop(line);
        Arrange();
        if (messageLines.Count == 0) Close();
    }

    protected override void WhenDestroyed()
    {
        if (GuildsController.IsExists) GuildsController.Instance.OnMessagesChanged -= Renew;
        base.WhenDestroyed();
    }
}

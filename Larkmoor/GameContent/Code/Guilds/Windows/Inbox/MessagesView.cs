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

    private readonly List<MessageLine> messageLines = [];

    public override void Init()
    {
        base.Init();
        foreach (var message in Messages)
        {
            if (TemplateFor(message) is not { } template) continue;
            var line = SceneObject.Copy(template.SceneObject, table!.SceneObject).Get<MessageLine>()!;
            line.SceneObject.Active = true;
            line.OnMessageRemoved += Remove;
            messageLines.Add(line);
            line.Init(this, message);
        }
        templates!.Active = false;
        noMessagesLabel!.Active = messageLines.Count == 0;
        scrollView!.SceneObject.Active = messageLines.Count > 0;
        OnActualSizeInit += OnSizeKnown;
        Analytics.SendEvent("MessagesOpen", ("MessageType", Messages.Count > 0 ? Messages[0].GetType().Name : "None"));
    }

    private void OnSizeKnown(ViewController window)
    {
        OnActualSizeInit -= OnSizeKnown;
        foreach (var line in messageLines) line.Reposition();
        table!.Reposition();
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
        line.SceneObject.Active = false;
        line.SceneObject.DestroyLater();
        table!.Reposition();
        scrollView!.RestrictWithinBounds(true);
        scrollView.UpdateScrollBars();
        if (messageLines.Count == 0) Close();
    }
}

/*
 * Asks for the player's guild on Init and, depending on the answer, offers the two ways or has the
 * book show the own guild. The click handlers leave this tab and open the create or join tab,
 * which DeInit closes again.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Guilds;

/// <summary>Where somebody without a guild founds or joins one. Who has one is led on.</summary>
public sealed class GuildInitTab : GuildTab
{
    public GuildJoinTab? joinTab;
    public CreateGuildTab? createTab;

    /// <summary>The two ways.</summary>
    public SceneObject? choice;

    /// <summary>
    /// Handle of the running guild request, kept so that DeInit can close it.
    /// </summary>
    private object? request;

    public override void Init()
    {
        // Hidden until the answer shows that there is no guild; an empty name means that.
        choice!.Active = false;
        InputHelper.ShowActivityView(this);
        request = Guilds.GetMyGuild(OnGuild, _ =>
        {
            InputHelper.HideActivityView(this);
            if (Book is { } book) GuildView.Fail(book);
        });
    }

    private void OnGuild(string name)
    {
        InputHelper.HideActivityView(this);
        if (Book is not { CurrentTab: (int)GuildView.GuildCategories.Start } book) return;  // it has turned already
        if (name.Length == 0) choice!.Active = true;
        else book.ShowOwnGuild();
    }

    /// <summary>The player has badges enough for a chest that is still closed.</summary>
    public static bool UnOpenedBadgesChestsExist() => GuildsController.Instance.CurrentGuildData is not null && BadgesProgress.HasReadyBadgeLevel();

    public void OnCreateGuildClick()
    {
        // Has to come first: Leave runs DeInit, which switches both inner tabs off and would close
        // the one just opened.
        Leave();
        createTab!.SceneObject.Active = true;
        createTab.InitForCreate();
        Analytics.SendEvent("GuildWindow:GuildCreate");
    }

    public void OnJoinGuildClick()
    {
        Leave();
        joinTab!.SceneObject.Active = true;
        joinTab.Init();
        Analytics.SendEvent("GuildWindow:GuildJoin");
    }

    private void Leave()
    {
        SceneObject.Active = false;
        DeInit(false);
    }

    public override void DeInit(bool destroy)
    {
        // A request that is still running has not reached the callbacks that hide the view, so it
        // is hidden here.
        if (GlobalHandles.IsHandleActive(request)) InputHelper.HideActivityView(this);
        GlobalHandles.CloseHandle(request);
        if (destroy) return;
        if (joinTab!.SceneObject.Active) joinTab.DeInit(false);
        joinTab.SceneObject.Active = createTab!.SceneObject.Active = false;
    }
}

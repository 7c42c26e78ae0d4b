/*
 * Shows the best guild's name on a plate under the banner, once guilds can be asked for it.
 * WhenStarted clears the plate, then calls Request at once or leaves it to OnGuildsInit; the
 * answer reaches ShowName later. A failed request or an answer without a guild leaves the plate as
 * hidden as it was.
 */
using Larkmoor.Economy;
using Larkmoor.Guilds;

namespace Larkmoor.Map;

/// <summary>A banner with the town's crest, and below it the name of the best guild.</summary>
public sealed class MapTopGuildBanner : MonoBehaviourEx
{
    private const float Margin = 40;

    /// <summary>Hidden while there is no name.</summary>
    public SlicedSprite? LabelBackground;
    public SceneText? ForegroundText;

    /// <summary>
    /// Stays null until Request has run, so WhenDestroyed may pass null on.
    /// </summary>
    private object? handler;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        SceneObject.Need<LevelLock>().Init(GameController.Instance.GameSettings!.GuildsButtonMinLevel);
    }

    protected override void WhenStarted()
    {
        InputSinkSafe.OnUp += OnTap;
        ShowName("");
        if (GuildsController.Instance.Inited) Request();
        else GuildsController.Instance.OnGuildsInit += Request;
    }

    private void Request() => handler = GuildsController.Instance.GetTopGuild(guild =>
    {
        if (guild is not null) ShowName(guild.GroupName);
    }, static error => Log.Warn($"Failed to get top guild on map: {error}"));

    /// <summary>Writes a guild's name on the banner, as its members have typed it.</summary>
    public void ShowName(string name)
    {
        ForegroundText!.Text = name;
        LabelBackground!.SceneObject.Active = name.Length > 0;
        if (name.Length == 0) return;
        var size = LabelBackground.Size;
        // The plate widens for a long name: at a scale of 1, one 180 wide becomes 240 for a text
        // of 200, but stays 180 for a text of 100.
        LabelBackground.Size = new Vector2(MathF.Max(size.X, ForegroundText.Bounds.Size.X + Margin), size.Y) / LabelBackground.Scale.ToVector2();
    }

    private static void OnTap(SceneObject sender) => GuildStarter.ShowWindow(GuildView.GuildCategories.Rating);

    protected override void WhenDestroyed()
    {
        // Taking Request off is harmless even when it was never attached.
        if (GuildsController.IsExists) GuildsController.Instance.OnGuildsInit -= Request;
        GlobalHandles.CloseHandle(handler);
        base.WhenDestroyed();
    }
}

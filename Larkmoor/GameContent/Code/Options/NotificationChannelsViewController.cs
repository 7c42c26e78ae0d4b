/*
 * Lists the kinds of notices with a switch for each. Init copies the template row once per channel
 * and then hides the template; a switch writes to its channel at once, and the preferences are
 * saved when the window is hidden.
 */
using Larkmoor.BackEnd;

namespace Larkmoor.Options;

public sealed class NotificationChannelsStarter() : WindowStarter<NotificationChannelsViewController>("Options", "NotificationChannelsWindow");

/// <summary>Which kinds of notices the player wants.</summary>
public sealed class NotificationChannelsViewController : LMViewController
{
    public Grid? list;

    /// <summary>Copied for each kind.</summary>
    public SceneObject? row;

    public override void Init()
    {
        base.Init();
        foreach (var channel in NotificationChannel.All)
        {
            var shown = SceneObject.Copy(row!, list!.SceneObject);
            shown.Active = true;
            shown.Name = channel.Id;
            shown.Child("Name")!.Get<UILabel>()!.Text = LocalizationManager.GetLocalizedString(channel.NameId, true);
            shown.Child("Description")!.Get<UILabel>()!.Text = LocalizationManager.GetLocalizedString(channel.DescriptionId, true);
            var toggle = shown.GetBelow<Toggle>()!;
            toggle.Set(channel.IsOn, notify: false);
            // The lambda captures the channel and toggle of this turn of the loop, so each row
            // changes its own channel.
            toggle.Changes.Add(() => channel.IsOn = toggle.Value);
        }
        row!.Active = false;
        list!.Reposition();
    }

    public override void OnHidden()
    {
        base.OnHidden();
        Preferences.Save();
    }
}

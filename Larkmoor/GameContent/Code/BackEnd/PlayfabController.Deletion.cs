using Larkmoor.Services;

namespace Larkmoor.BackEnd;

/// <content>How a player's account ends.</content>
public sealed partial class PlayfabController
{
    /// <summary>
    /// Deletes the account with all that is linked to it, then the saves on this device. When it fails, account and saves are still there. After a
    /// success nothing is saved until the game has been loaded anew.
    /// </summary>
    public void DeleteProfile(Action<bool> onComplete)
    {
        if (!Logged)
        {
            onComplete(false);
            return;
        }
        DeletePlayerAccount(deleted =>
        {
            if (!deleted)
            {
                onComplete(false);
                return;
            }
            playfabLogin.Forget();
            googlePlayLogin.Forget();
            InstancesManager.ShouldSave = false;
            InstancesManager.PlayersManager.DeleteSaves();
            DisplayName = "";
            onComplete(true);
        });
    }

    /// <summary>Takes the game services and the e-mail login off the account.</summary>
    public void UnlinkServices(Action<bool> onComplete)
    {
        OnAppleAccountUnLinked += OnApple;
        appleLogin.UnlinkApple();

        void OnApple(bool result)
        {
            OnAppleAccountUnLinked -= OnApple;
            if (!result)
            {
                onComplete(false);
                return;
            }
            OnGoogleAccountUnLinked += OnGoogle;
            googlePlayLogin.UnlinkGoogle();
        }

        void OnGoogle(bool result)
        {
            OnGoogleAccountUnLinked -= OnGoogle;
            if (!result)
            {
                onComplete(false);
                return;
            }
            OnPlayfabCredentialsUnLinked += OnEmail;
            playfabLogin.Unlink();
        }

        // The logout may give the account its device back; what follows must not overtake that.
        void OnEmail(bool result)
        {
            OnPlayfabCredentialsUnLinked -= OnEmail;
            onComplete(result);
        }
    }

    public void DeletePlayerAccount(Action<bool> onComplete) => ServiceClient.Ask(new DeletePlayer(), _ =>
    {
        Log.Info("Player account deleted");
        onComplete(true);
    }, error =>
    {
        Log.Info($"Failed to delete player account:{error.Report}");
        onComplete(false);
    });
}

using Larkmoor.Services;
using Larkmoor.StartUp;

namespace Larkmoor.BackEnd;

/// <content>
/// A device opens the game that began on it, and its id never gets into another account. So whoever logs in here to play another game finds back by logging
/// out, and leaves nothing behind that would let this device in there.
/// </content>
public sealed partial class PlayfabController
{
    /// <summary>
    /// Whose game began on this device. Older versions did not note it, and let the game account take the device's place: until the device has got in again,
    /// that one tells. Empty when nothing does.
    /// </summary>
    internal string Home => deviceLogin.Account.Length > 0 ? deviceLogin.Account : googlePlayLogin.Account;

    /// <summary>Lets the device into the account, if that began here. The player may be about to lose every other way in.</summary>
    /// <param name="onEnd">Hears whether it began here.</param>
    internal void OpenByDevice(Action<bool> onEnd, Action onFailed)
    {
        if (Home.Length > 0 && Home != playFabID)
        {
            onEnd(false);
            return;
        }
        // Without a note the back end tells: it refuses where the device has another game, or the account another device.
        BaseLogin.LinkDeviceID((linked, code) =>
        {
            if (instance != this) return;
            if (linked) deviceLogin.Account = playFabID;
            if (linked || (BackEndCode)code is BackEndCode.IdentityTaken or BackEndCode.AlreadyLinked) onEnd(linked);
            else onFailed();
        }, force: deviceLogin.Account.Length > 0);
    }

    /// <summary>Before another game is played here: this one's save goes up, the device can open it again, and the account is free for other devices.</summary>
    /// <param name="onEnd">Hears whether all of that has succeeded. Otherwise this game goes on.</param>
    internal void LeaveAccount(Action<bool> onEnd)
    {
        InputHelper.ShowActivityView(this);
        InstancesManager.Save(false);
        if (LastUpload.IsNeeded) InstancesManager.ExecuteCoroutine(LastUpload.Send(LastUpload.Patience, OnSent));
        else OnSent(true);

        void OnSent(bool sent)
        {
            if (instance != this) return;
            if (sent) OpenByDevice(_ => LeaveDevice(End), () => End(false));
            else End(false);
        }

        void End(bool left)
        {
            if (instance != this) return;
            InputHelper.HideActivityView(this);
            onEnd(left);
        }
    }

    /// <summary>Goes on with the account that was left for a login, which has failed or led back to it.</summary>
    internal void TakeAccountBack()
    {
        if (Logged && !loginInProgress && !LarkmoorGameSettings.Loading) CheckDeviceID(static (_, _) => { }, null);
    }
}

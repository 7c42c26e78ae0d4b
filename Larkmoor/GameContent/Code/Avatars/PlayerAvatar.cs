/*
 * Finds, shares and frees the picture of one player. GetImage asks PlayFab for the hash that the
 * player has published, then takes the picture from the cache or downloads it, and OnImageLoaded
 * stores it or a default face and tells the waiting listeners. Whoever shows the picture registers
 * through UseImage, and CleanUp frees it once no keeper is left. The hash outlives the picture, so
 * a later request can skip the question to the server.
 */
using System.Globalization;
using Larkmoor.BackEnd;

namespace Larkmoor.Avatars;

public sealed partial class AvatarsController
{
    /// <summary>One player's picture: asked for once, shown by many, freed with the last who shows it.</summary>
    public sealed class PlayerAvatar(string playerID, AvatarsCache? cache)
    {
        private const double HashHours = 2;

        private readonly List<SceneObject> referencesKeepers = [];
        private Texture? avatar;
        /// <summary>
        /// A default face belongs to the controller and is shared between players, so isDefault
        /// keeps it from being destroyed here. hashIsPlayerID stays true until a valid published
        /// hash has arrived.
        /// </summary>
        private bool isDefault, hashIsPlayerID = true, loading;
        private string hash = "";
        private DateTime hashRetrieveTime = DateTime.MinValue;

        private event Action<PlayerAvatar, bool>? OnAvatarLoaded;

        public PlayerAvatar(string playerID) : this(playerID, null) { }

        public string PlayerID => playerID;
        public Texture? Avatar => avatar;

        public void GetImage(Action<PlayerAvatar, bool> onLoaded) => GetImage(false, onLoaded);

        /// <param name="fromServerOnly">The own picture, too, is the one that others see.</param>
        public void GetImage(bool fromServerOnly, Action<PlayerAvatar, bool> onLoaded)
        {
            var server = PlayfabController.Instance;
            if (!fromServerOnly && playerID == server.PlayFabID && !avatar.Exists) avatar = LoadSmallAvatarTexture();
            // Added before any exit, since every path below answers through the whole list; while
            // a request is loading, joining the list is enough.
            OnAvatarLoaded += onLoaded;
            if (!Extensions.CheckInternet())
            {
                OnImageLoaded(null);
                return;
            }
            if (loading) return;
            if (avatar.Exists)
            {
                Announce(true);
                return;
            }
            loading = true;
            if (Moments.Since(ref hashRetrieveTime) >= TimeSpan.FromHours(HashHours))
            {
                // Stamped when the request goes out, so a failed one is not repeated within
                // HashHours either.
                hashRetrieveTime = TimeService.CurSystemTimeDT;
                server.GetUserData(playerID, [AvatarTag], (_, records) =>
                {
                    if (records.Values.TryGetValue(AvatarTag, out var published)) LoadAvatarFromHash(published);
                    else OnImageLoaded(null);
                }, _ => OnImageLoaded(null));
            }
            else if (!hashIsPlayerID && hash.Length > 0) LoadAvatarFromHash(hash);
            else OnImageLoaded(null);
        }

        /// <summary>Notes who shows the picture.</summary>
        public Texture? UseImage(SceneObject? target)
        {
            // Each keeper is listed once, so a single ReleaseImage is enough. Without a target
            // nothing holds the picture, and the next CleanUp may free it.
            if (avatar.Exists && target.Exists && !referencesKeepers.Contains(target)) referencesKeepers.Add(target);
            return avatar;
        }

        public void ReleaseImage(SceneObject host)
        {
            if (referencesKeepers.Remove(host)) CleanUp(false);
        }

        public void CleanUp(bool force)
        {
            // Those still waiting are dropped and not called; a download under way still stores
            // its picture.
            OnAvatarLoaded = null;
            referencesKeepers.RemoveAll(keeper => force || !keeper.Exists);
            if (!avatar.Exists || referencesKeepers.Count > 0) return;
            if (!isDefault) avatar.DestroyLater();
            (avatar, isDefault) = (null, false);
        }

        private void LoadAvatarFromHash(string avatarHash)
        {
            if (!IsHash(avatarHash))
            {
                OnImageLoaded(null);
                return;
            }
            (hash, hashIsPlayerID) = (avatarHash, false);
            if (cache?.GetAvatar(hash) is { } known) OnImageLoaded(known);
            else AzureManager.Instance.GetAvatarFromHash(hash, OnImageLoaded);
        }

        private void OnImageLoaded(Texture? texture)
        {
            if (avatar.Exists && avatar != texture && !isDefault) avatar.DestroyLater();
            (avatar, isDefault, loading) = (texture, texture is null, false);
            if (texture is null) avatar = Instance.defaultAvatars[DefaultIndex(playerID)];
            else if (!hashIsPlayerID) cache?.AddAvatar(texture, hash);
            // Success means that there is a texture to show, and a default face counts.
            Announce(avatar.Exists);
        }

        private void Announce(bool success)
        {
            var listeners = OnAvatarLoaded;
            // Emptied before the calls, so a listener that asks again from its callback joins a
            // new list.
            OnAvatarLoaded = null;
            Guard.Each(listeners, this, success);
        }
    }

    /// <summary>The number of the face for a player without a picture: always the same for the same player.</summary>
    internal static int DefaultIndex(string playerID)
    {
        // Reads the ID as hexadecimal, then as decimal, then only its first six characters as
        // decimal, and falls back to 0. "1A" gives 26, and 26 % 6 picks index 2; sixteen times "F"
        // reads as -1, fails the other attempts and ends at 0.
        if (!long.TryParse(playerID, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var number) || number == -1)
            if (!long.TryParse(playerID, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out number) || number == -1)
                number = int.TryParse(playerID.AsSpan(0, Math.Min(playerID.Length, 6)), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var start) ? start : 0;
        // The remainder is taken first, because Math.Abs would throw on long.MinValue; what it
        // gets here lies between -5 and 5.
        return (int)Math.Abs(number % DefaultLetters.Length);
    }
}

/*
 * Follows a rescue from the first meeting to the thanks. A second player, Ann, joins the host and
 * adds this player by invite code, so that a friend walks the map; then time is hurried until the
 * monster attacks her. The player asks to help, fights the culprit by a game of cards and returns
 * to a friend who is free. Friend is the shared probe by which the waits notice her arrival, her
 * trouble and her release.
 */
using Engine;
using Larkmoor.MiniGames.MemoryCards;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>A monster catches a friend in the street, and the player fights it off.</summary>
internal sealed class Rescue : Chapter
{
    private const float HuntSeconds = 600;

    internal override PreparedPlayer Who => new() { Level = 9, Coins = 1000, Monsters = ["NPC.Enemies.Fairy.Fairy_Moss"], Items = { ["Items.Weapon.Poison"] = 5 } };

    /// <summary>
    /// Searched anew on every read, and null until a friend has FullLoaded at 2; so the waits can
    /// poll it.
    /// </summary>
    private static FriendCitizen? Friend => MapController.Instance.FriendCitizens.Find(static friend => friend.FullLoaded == 2);

    protected override void Play()
    {
        using var ann = OtherPlayer.Join(Services.Games.ServicesAddress, "Ann", 7);
        string? code = null;
        // The code comes through a callback, so the wait below has to see it before Ann can use
        // it.
        PlayfabController.Instance.friends.GetInviteCode((_, own) => code = own);
        Until("the own code", () => code is not null);
        ann.AddByCode(code!);
        // The cache is dropped after Ann has added the player and before the citizens are made, or
        // an older list of friends could be used.
        PlayfabController.Instance.friends.ResetFriendsCache();
        FriendCitizensGenerator.Instance.Init();
        Until("the friend", static () => Friend is not null);
        if (!Hurry(HuntSeconds, static () => Friend is { UnderAttack: true })) throw new InvalidOperationException("The monster catches nobody.");

        var badge = Friend!.GetBelow<FriendCitizenAvatar>()!.inputSink!.SceneObject;
        Player.Approach(badge);
        See("a friend in trouble");
        Player.Click("the friend", () => badge, static () => Sight.Window<FriendCitizenWindowView>() is not null);
        See<FriendCitizenWindowView>("help is wanted");
        Press<FriendCitizenWindowView>(nameof(FriendCitizenWindowView.OnSaveFriendClick));
        See<NPCWindowView>("the culprit");
        Press<NPCWindowView>(nameof(NPCWindowView.OnAttackManualButtonClick));
        Until("the cards", static () => Sight.Calm && UniversalController.Instance.Game is MemoryCardsGame { Playable: true });
        // The body is empty because TurnCards does the move itself and tells by its result whether
        // to go on.
        while (Visit.TurnCards()) { }
        Close<BoughtWindowViewController>();
        Until("a free friend", static () => MapController.Instance.Monsters.Count == 0 && Friend is { UnderAttack: false });
        Player.Approach(Friend!.GetBelow<FriendCitizenAvatar>()!.inputSink!.SceneObject);
        See("free again");
    }
}

namespace Larkmoor.Map;

/// <content>While a monster holds the friend, the time until the present stands still.</content>
public sealed partial class FriendCitizen
{
    private Monster? chaser;

    /// <summary>The monster that is after it.</summary>
    public Monster? Chaser
    {
        get => chaser;
        set
        {
            chaser = value;
            if (value.Exists)
            {
                if (value.InFightingWithVictim) StartFightWithMonster();
                return;
            }
            UnderAttack = false;
            CorrectSpawnTime();
            giftTimer?.UnPause();
            badge?.timeLabel?.SceneObject.Active = giftTimer is not null;
        }
    }

    /// <summary>Saved with the friend: a monster holds it.</summary>
    public bool UnderAttack
    {
        get => FriendDataForCitizen?.UnderAttack == true;
        set => FriendDataForCitizen?.UnderAttack = value;
    }

    private bool IsHeld => chaser is { Exists: true, InFightingWithVictim: true };

    public void StartFightWithMonster()
    {
        if (FriendDataForCitizen is not { } record) return;
        if (Moments.Passed(ref record.LastAttackTime) < Moments.Passed(ref record.LastSpawnTime)) record.LastAttackTime = TimeService.CurSystemTime;
        if (!UnderAttack) Analytics.SendEvent("UnderAttack", ("Action", "Caught"), ("MonsterName", chaser?.Model?.Name ?? ""));
        UnderAttack = true;
        giftTimer?.Pause();
        badge?.timeLabel?.SceneObject.Active = false;
    }

    /// <summary>Gives a friend back the time that a monster's attack took.</summary>
    public void CorrectSpawnTime()
    {
        if (FriendDataForCitizen is not { } record || Moments.Passed(ref record.LastSpawnTime) >= record.LastAttackTime) return;
        record.LastSpawnTime += Moments.Since(ref record.LastAttackTime);
        record.LastAttackTime = 0;
    }
}

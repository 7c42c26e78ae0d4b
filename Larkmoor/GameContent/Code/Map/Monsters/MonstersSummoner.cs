/*
 * Ties summoning to the player's level and answers taps on the ring. On creation the level is
 * checked once: if it reaches MinLevel, summoning is enabled without animation, otherwise
 * LevelChanged waits for the event, enables it with animation and stops listening. Taps read only
 * SummoningEnabled on the player's model, so they work the same whichever way it was set.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>The ring of mossy stones through which monsters come when they are called. It sleeps until the player has reached its level.</summary>
public sealed class MonstersSummoner : MonoBehaviourEx
{
    private const float WakeSeconds = 1;

    public int MinLevel = 9;
    public MapLabel? label;

    /// <summary>Seen once the ring is awake.</summary>
    public SceneObject? portal;

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        InputSinkSafe.OnUp += _ => OnTap();
        portal?.Active = false;
        if (Player.Level >= MinLevel) EnableSummoning(animated: false);
        else Player.OnLevelChanged += LevelChanged;
    }

    protected override void WhenStarted() => label?.Init("ID_Text_Map.Portal");

    private void LevelChanged()
    {
        if (Player.Level < MinLevel) return;
        Player.OnLevelChanged -= LevelChanged;
        EnableSummoning(animated: true);
    }

    private void EnableSummoning(bool animated)
    {
        Player.SummoningEnabled = true;
        // The flag is already set here, so summoning works even when no portal is assigned; only
        // the visuals are skipped.
        if (portal is null) return;
        portal.Active = true;
        if (!animated) return;
        portal.Transform.LocalScale = new Vector3(0, 0, 1);
        Tweens.Scale(portal, Vector3.One, WakeSeconds).Ease(Easing.OutBack);
    }

    private static void OnTap()
    {
        if (Player.SummoningEnabled) MonsterSummonWindowStarter.ShowSummonWindow(null, null);
        else MessageBox.ShowMessageBox(null, "ID_Text_Summon_Nobody");
    }

    protected override void WhenDestroyed()
    {
        // Player is reached through the controller, so that must still exist. Removing a handler
        // that has already gone does nothing.
        if (PlayerController.IsExists) Player.OnLevelChanged -= LevelChanged;
        base.WhenDestroyed();
    }
}

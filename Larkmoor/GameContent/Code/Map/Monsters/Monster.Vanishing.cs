using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <content>After a won battle it whirls away from the street, and leaves what it carried.</content>
public sealed partial class Monster
{
    private const float VanishDelay = 1, FadeSeconds = 1;

    private MonsterHideEffect? hideEffect;
    private AssetLoad<SceneObject>? hideEffectLoad;

    private void LoadHideEffect()
    {
        hideEffectLoad = Assets.FromAddress<SceneObject>(LoadableResources.MonsterHideEffect);
        hideEffectLoad.Completed += load =>
        {
            if (load is not { Valid: true, Result: { } template } || !this.Exists) return;
            var effect = SceneObject.Copy(template, SceneObject);
            effect.SetSceneLayerRecursively();
            effect.Active = false;
            hideEffect = effect.Get<MonsterHideEffect>();
        };
    }

    private void Attack()
    {
        boxCollider?.Enabled = false;
        StartRoutine(Leave());
    }

    /// <summary>Moves the camera to the beaten monster, behind the cover while the town still opens, and has it vanish.</summary>
    private IEnumerator<Wait> Leave()
    {
        if (LevelsManager.IsLevelLoading && MapController.ItemToFind is null)
        {
            yield return Wait.NextFrame;
            Lead.To(Transform);
            while (LevelsManager.IsLevelLoading) yield return Wait.NextFrame;
        }
        yield return Wait.Seconds(VanishDelay);
        Vanish();
    }

    private void Vanish()
    {
        FreeVictim();
        Pause();
        MonsterInfo?.Hide();
        if (Sprite is { } sprite) Tweens.Value(SceneObject, 1f, 0f, FadeSeconds, alpha => sprite.SetAlpha(alpha, false));
        if (hideEffect is { } effect) effect.Play(Kill);
        else Kill();
    }

    /// <summary>Shows the reward and pays it when that window closes. If the game ends before, the monster is still there to pay.</summary>
    private void Kill()
    {
        if (DropReward(model!, Data!, onlyShow: true) is { } window) window.OnWindowClosed += _ =>
        {
            window.Drop(true);
            Pay();
        };
        else Pay();
    }

    private void Pay()
    {
        if (RoadCampaignOrchestra.IsRoadMode(Data)) RoadCampaignOrchestra.Win();  // the game was ended before it came back to the road
        NPCGenerator.Instance.KillMonster(model!);
        if (this.Exists) RemoveImmediate();
        GameController.Instance.Notify(model, GameController.EventType.MonsterKilled);
        PlayerController.Instance.PlayerInfo.MonstersNum++;
        InstancesManager.SaveSoon();
    }

    /// <summary>Shows what a beaten monster leaves.</summary>
    /// <param name="onlyShow">Whoever opens the window gives it.</param>
    public static BoughtWindowViewController? DropReward(NPCModel monster, NPCData.NPCState state, bool onlyShow)
    {
        List<InventoryModel.Item> rewards =
        [
            new(PlayerController.XPResource, (int)MathF.Round(monster.ExperienceReward * GlobalModifiers.MonsterXPReward)),
            new(PlayerController.CoinsResource, (int)MathF.Round(monster.CoinsReward * GlobalModifiers.MonsterCoinsReward)),
            .. state.DropList is { } drops ? drops.ConvertAll(static drop => new InventoryModel.Item(drop.Type, drop.Count))
                : monster.GetAllRewardsAndUse(state).ConvertAll(static item => new InventoryModel.Item(item.ItemName, 1)),
        ];
        var window = InstancesManager.WindowsManager.CreateWindow<BoughtWindowViewController>(new BoughtWindowStarter(rewards, ResourceAnalytics.ItemType.NPC, noDrop: true, onlyShow))?.View;
        window?.Show();
        return window;
    }
}

/// <summary>A portal opens, and whoever stood there is gone. Without one it is a puff.</summary>
public sealed class MonsterHideEffect : MonoBehaviourEx
{
    public SceneObject? portal;

    /// <summary>Seconds until the portal opens, and until all is over.</summary>
    public float portalDelay = 0.3f, completeDelay = 1.6f;

    public void Play(Action completed)
    {
        SceneObject.Active = true;
        portal?.Active = false;
        InstancesManager.BatteryManager.AcquireResources(completeDelay);
        Tweens.AfterSeconds(SceneObject, portalDelay, () =>
        {
            if (portal is null) return;
            portal.Active = true;
            InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "MonsterDeath");
        });
        Tweens.AfterSeconds(SceneObject, completeDelay, () =>
        {
            SceneObject.Active = false;
            completed();
        });
    }
}

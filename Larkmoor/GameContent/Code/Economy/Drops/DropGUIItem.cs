using Larkmoor.BackEnd;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>
/// The icon of a reward: it pops up, bounces to its place, waits for a moment or a tap, and flies to where the reward belongs. Its kinds know where
/// that is and what the player gets.
/// </summary>
public abstract class DropGUIItem : MonoBehaviourEx
{
    protected const float flyTime = 1, showTime = 0.5f, hideTime = 0.5f, idleTime = 1;
    private const float Smallest = 0.25f, TextRise = 35, TextTime = 2, PulseSize = 0.15f, PulseTime = 0.3f;

    protected UILabel? information;
    protected UIWidget? myDestination;
    protected UISprite? sprite;
    protected bool isFlying;

    /// <summary>Whether the icon has nothing to give the player, since it has done so or is only for show.</summary>
    protected bool noApply;

    private UIFollowObject? followObject;
    private Vector3 sourcePosition;
    private int waitingCallToFly = -1;
    private bool sentOff, named;

    [NotAuthored] public DropData Data = new();

    internal bool HasPicture => sprite is not null;
    protected ItemModel? Model => CurrentGameState.Instance.GetModel<ItemModel>(Data.Name);
    protected static MainInterfaceViewController? Interface => MainInterfaceViewController.Instance is { Exists: true } shown ? shown : null;
    protected static HOScoreProgressPadController? ScorePad => HOScoreProgressPadController.Instance is { Exists: true } shown ? shown : null;

    protected virtual float dropIdleTime => idleTime;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (SceneObject.Child("DropSprite") is not { } picture) return;
        (sprite, followObject, information) = (picture.Get<UISprite>(), picture.Get<UIFollowObject>(), picture.Child("Label")?.Get<UILabel>());
        picture.Get<ActionTrigger>()?.Presses.Add(() => OnPress(picture, true));
        sprite!.Alpha = 0;
        if (information is not null) information.Alpha = 0;
    }

    /// <summary>False when this scene has no place for the reward.</summary>
    public virtual bool InitDrop(DropData data, Camera? mainCamera, SceneObject? FollowToObject, Vector3 srcPosition)
    {
        (Data, sourcePosition) = (data, srcPosition);
        if (!IsTargetExists()) return false;
        ShowAmount();
        SceneObject.Name = data.ToString();
        (followObject!.mainCamera, followObject.attach, followObject.offset, followObject.checkDistance) = (mainCamera, FollowToObject, srcPosition, false);
        followObject.Enabled = true;
        UIFollowObjectSorter.Unregister(followObject);
        if (Model is { } model) (sprite!.Atlas, sprite.SpriteName) = (model.Atlas, model.SpriteName);
        if (ScorePad is not null && Interface is null) HideInformation();
        return true;
    }

    internal void ShowAmount()
    {
        if (information is null) return;
        var name = Model is { } model ? LocalizationManager.GetLocalizedString(model.GetDefaultLocalizationID()) : "";
        information.Text = Data.Count > 1 ? $"{name} +{Data.Count.ToText()}" : name;
    }

    protected void HideInformation()
    {
        if (information is not null) information.SceneObject.Active = false;
    }

    public abstract bool IsTargetExists();

    /// <summary>Chooses where to fly.</summary>
    protected abstract void InitDestination();

    /// <summary>Gives the player what has arrived.</summary>
    protected abstract void Give();

    public virtual void Show()
    {
        var own = sprite!.Transform.LocalScale;
        Tweens.Value(SceneObject, sourcePosition, (Vector3)Data.Position, showTime, place => followObject!.offset = place).Ease(Easing.OutBounce).OnDone(OnShown);
        Tweens.Value(SceneObject, own * Smallest, own, showTime, size => sprite.Transform.LocalScale = size).Ease(Easing.OutBack);
        Tweens.Value(SceneObject, 0f, 1f, showTime / 2, Fade);
        Play("drop_loot");
    }

    private void Fade(float alpha) => sprite!.Alpha = alpha;

    protected virtual void OnShown()
    {
        if (sentOff) return;
        ShowInfo();
        waitingCallToFly = Tweens.AfterSeconds(SceneObject, dropIdleTime, FlyToDestination).Id;
    }

    /// <summary>Shows what has come in words, which stay where they are when the picture leaves.</summary>
    protected virtual void ShowInfo()
    {
        if (information is not { SceneObject.ActiveInScene: true }) return;
        information.Transform.SetParent(Transform, keepWorld: true);
        information.ParentHasChangedWithChilds();
        MakeRoomForName(information);
        Tweens.Alpha(information, 1, 0.1f).Ease(Easing.InQuart);
    }

    /// <summary>Moves a reward's name below those of others that are shown at the same time.</summary>
    private void MakeRoomForName(UILabel name)
    {
        named = true;
        var others = DropController.Instance.DropGUIItems;
        for (var i = 0; i < others.Count && others.Exists(other => other != this && other is { named: true, information: { Exists: true } shown } && Overlap(name, shown)); i++)
            name.Transform.Position -= new Vector3(0, name.PrintedSize.Y, 0);
    }

    private static bool Overlap(UILabel one, UILabel other)
    {
        var (apart, room) = (Vector3.Abs(one.Transform.Position - other.Transform.Position), (one.PrintedSize + other.PrintedSize) / 2);
        return apart.X < room.X && apart.Y < room.Y - 1;
    }

    public virtual void OnPress(SceneObject go, bool pressed)
    {
        if (pressed) FlyToDestination();
    }

    /// <summary>Sends the icon home, once, even if a tap comes while it still bounces.</summary>
    public virtual void FlyToDestination()
    {
        if (sentOff) return;
        sentOff = true;
        if (waitingCallToFly != -1) Tweens.Cancel(waitingCallToFly);
        Tweens.Cancel(SceneObject);
        Fade(1);
        followObject!.DestroyNow();
        if (sprite!.Get<BoxCollider>() is { } collider) collider.Enabled = false;
        InitDestination();
        isFlying = true;
        AnimateInfo();
        AnimateFlying();
        Play("resourses_take_1");
    }

    protected virtual void AnimateInfo()
    {
        if (information is not { SceneObject.ActiveInScene: true }) return;
        Tweens.MoveLocal(information.SceneObject, Axis.Y, information.Transform.LocalPosition.Y + TextRise, TextTime);
        Tweens.Alpha(information, 0, TextTime).Ease(Easing.InQuart);
    }

    protected virtual void AnimateFlying() => Fly(1);

    /// <summary>The picture follows its target wherever that goes; if it vanishes, to where it was.</summary>
    /// <param name="size">The share of the target's size that the picture takes on; 0 keeps its own.</param>
    protected void Fly(float size)
    {
        if (!myDestination.Exists)
        {
            FinishFly();
            return;
        }
        var (target, picture) = (myDestination, sprite!);
        var (start, end, height, endHeight, ratio) = (picture.Transform.Position, CentreOf(target), picture.Height, (int)(target.Height * size), (float)picture.Width / picture.Height);
        picture.Transform.LocalScale = Vector3.One;
        if (target.Panel is { } above && this.Get<UIPanel>() is { } own) own.Depth = above.Depth + 1;
        Tweens.Value(SceneObject, 0f, 1f, flyTime, share =>
        {
            if (target.Exists) end = CentreOf(target);
            picture.Transform.Position = Vector3.Lerp(start, end, share);
            if (size == 0) return;
            picture.Height = (int)(height + (endHeight - height) * share);
            picture.Width = (int)(picture.Height * ratio);
        }).Ease(Easing.OutExpo).OnDone(FinishFly);
    }

    private static Vector3 CentreOf(UIWidget widget) =>
        widget.Transform.PointToWorld(new Vector3((new Vector2(0.5f) - widget.PivotOffset) * widget.LocalSize, 0));

    protected void FadeOut(float delay) => Tweens.Value(SceneObject, 1f, 0f, hideTime, Fade).Ease(Easing.OutExpo).DelaySeconds(delay);

    protected virtual void FinishFly()
    {
        isFlying = false;
        ApplyDrop();
        PlaySound();
        if (myDestination.Exists) Pulse(myDestination.Transform);
        Tweens.Value(SceneObject, sprite!.Alpha, 0f, hideTime, Fade).OnDone(OnHidden);
    }

    /// <summary>Has the thing that a reward has reached swell for a moment.</summary>
    private static void Pulse(Transform target) =>
        Tweens.Value(target.SceneObject, 0f, MathF.PI, PulseTime, angle => target.LocalScale = Vector3.One * (1 + PulseSize * MathF.Sin(angle)));

    protected virtual void PlaySound() => Play("reward_entered_counter");
    protected static void Play(string sound) => InstancesManager.AudioManager?.PlaySoundInGroup("Effects", sound);

    /// <summary>Pays, unless this was done or the player has it already.</summary>
    public virtual void ApplyDrop()
    {
        if (noApply) return;
        noApply = true;
        if (!DropController.Instance.Take(Data)) return;
        if (PlayerController.GetResourceByItem(Data.Name) is not ItemModel.PriceType.None and var currency)
            Analytics.CurrencyAccrual(currency.ToString(), Data.Count, Data.ResourceOrigin, Data.ResourceOrigin is
                ResourceAnalytics.ItemType.PromoCode or ResourceAnalytics.ItemType.SmartOffer or ResourceAnalytics.ItemType.SpecialOfferQuest);
        Give();
    }

    protected virtual void OnHidden() => DropController.Instance.RemoveDrop(this);
}

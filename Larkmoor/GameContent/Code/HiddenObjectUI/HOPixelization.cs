/*
 * Fades a small picture in above a cell of the list and keeps it in step with what the cell stands
 * for. AddPixelization hangs a copy of the template on the cell, and WhenStarted then subscribes
 * to the game's changes and loads the first picture. Show and Hide only fade the aid, while
 * SetPicture alone decides what it displays.
 */
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>Shows the picture of what a cell of the list names, for as long as the cell is held.</summary>
public sealed class HOPixelization : UITouchArea
{
    private const int LongSide = 90, AidDepth = 9;
    private const float Above = 95, FadeSeconds = 0.25f;

    public UISprite? Picture;

    private SceneObject? parentObject;
    private HOObject? currentHOObject;
    private int fade = -1;

    private static HOGame? Game => UniversalController.Instance.Game as HOGame;

    /// <summary>Gives a cell the aid.</summary>
    public static void AddPixelization(SceneObject go)
    {
        // The aid goes on the parent of the given object; without a parent or a template nothing
        // is added.
        if (go.Transform.Parent?.SceneObject is not { } cell || LoadableResources.LoadEffect(LoadableResources.HOPixelization) is not { } template) return;
        var touched = cell.Need<HOPixelization>();
        var aid = SceneObject.Copy(template, cell);
        (aid.Transform.LocalPosition, aid.Transform.LocalScale) = (new Vector3(0, Above, 0), Vector3.One);
        // WhenStarted relies on Picture, so it has to be set before that runs.
        touched.Picture = aid.Child("Picture")!.Get<UISprite>();
        (aid.Get<UIWidget>()!.Depth, aid.Get<UIWidget>()!.Alpha) = (AidDepth, 0);
        touched.Picture!.Depth = AidDepth + 1;
    }

    protected override void WhenStarted()
    {
        if (this.Get<Collider>() is null)
        {
            SceneObject.Add<BoxCollider>();
            UIWidget?.FitCollider = true;
        }
        parentObject = Picture!.Transform.Parent!.SceneObject;
        if (Game is not { } game) return;
        game.OnObjectChangedObject += FollowObject;
        // GetTarget is called when the two frames have passed, so it sees the list as it stands
        // then.
        Tweens.AfterFrames(SceneObject, 2, () => SetPicture(GetTarget()));
    }

    /// <summary>A cell's name ends in its number. In pair rounds each cell stands for two things.</summary>
    private HOObject? GetTarget()
    {
        // Only the last character counts: a name ending in 3 gives cell 3, or target 6 in a pair
        // round. Without a digit it is cell 0.
        var last = SceneObject.Name[^1];
        var cell = char.IsAsciiDigit(last) ? last - '0' : 0;
        return Game?.GetTargetObject(HOController.Plays(SceneAndGUIModifier.SceneModifier.HOPairGame) ? 2 * cell : cell);
    }

    private void SetPicture(HOObject? thing)
    {
        // With nothing new to show, the old picture and currentHOObject both stay, so the field
        // always matches the sprite on display.
        if (thing is null || thing == currentHOObject || thing.VisualObject?.Sprite is not { } shown) return;
        currentHOObject = thing;
        (Picture!.Atlas, Picture.SpriteName) = (shown.Collection, shown.SpriteName);
        Picture.MakePixelPerfect();
        // A 180 by 60 sprite has a shrink of 0.5 and becomes 90 by 30. A 60 by 40 one has 1.5 and
        // keeps its size, as pictures are never enlarged.
        var shrink = (float)LongSide / Math.Max(Picture.Width, Picture.Height);
        if (shrink < 1) (Picture.Width, Picture.Height) = ((int)MathF.Round(Picture.Width * shrink), (int)MathF.Round(Picture.Height * shrink));
        HOVisualObject.VerifyAndFlipHorizontal(Picture);
    }

    private void FollowObject(HOObject found, HOObject? next)
    {
        // Changes in other cells are told apart by the thing found. When nothing follows, the last
        // picture stays.
        if (next is not null && found == currentHOObject) SetPicture(next);
    }

    public override void Show()
    {
        // A thing already being picked up needs no aid.
        if (GetTarget() is { VisualObject.ObjectInPickUpProcess: true }) return;
        parentObject!.Active = true;
        FadeTo(1, Easing.InCubic);
    }

    public override void Hide() => FadeTo(0, Easing.OutCubic);

    private void FadeTo(float alpha, Easing easing)
    {
        // Cancels the running fade, so that a quick press and release don't leave two tweens
        // pulling at one alpha.
        Tweens.Cancel(fade);
        if (parentObject?.Get<UIWidget>() is { } aid) fade = Tweens.Alpha(aid, alpha, FadeSeconds).Ease(easing).Id;
    }

    protected override void WhenDestroyed()
    {
        if (Game is { } game) game.OnObjectChangedObject -= FollowObject;
        base.WhenDestroyed();
    }
}

using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>
/// A rating in stars, which count from 1: one row, or groups of which only the one that is being filled shows. Each star is a sprite in an object
/// of its own, which is hidden with it.
/// </summary>
public sealed class StarsWidget : MonoBehaviourEx
{
    private const float Grown = 1.3f, GrowSeconds = 0.2f, ShrinkSeconds = 0.5f;

    public List<SceneObject> Stars = [];

    /// <summary>What shines behind a full star, in the same order; some may have none.</summary>
    public List<SceneObject?> Glows = [];
    public List<GameObjectList> StarsCollections = [];

    private Table? table;
    private int overallStarsCount;

    /// <summary>As last given to <see cref="SetMaxStars"/>.</summary>
    public int MaxStars { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        table = this.Get<Table>();
        overallStarsCount = Stars.Count + StarsCollections.Sum(static group => group.List.Count);
    }

    /// <summary>Takes the stars after the one at this place, counted from 0, away for good. So one more remains than the count says.</summary>
    public void SetMaxStars(int count)
    {
        MaxStars = count;
        for (var i = Stars.Count - 1; i > count && i >= 0; i--)
        {
            SetVisible(Stars[i], false);
            Stars.RemoveAt(i);
        }
        var place = 0;
        foreach (var group in StarsCollections)
            foreach (var star in group.List)
                if (place++ > count) SetVisible(star, false);
        table?.Reposition();
    }

    /// <summary>What mastery points have brought so far. A star is there in full from the moment that it is earned.</summary>
    public void ShowStarsForPoints(int points) => ShowStars(UniversalController.Instance.GetSkillLevel(points).Stars);

    public void ShowStars(int count) => ShowStars(count, 1);

    /// <summary>Does nothing when there are not so many.</summary>
    /// <param name="lastStarValue">Whatever is above 0 makes the last star of a row full.</param>
    public void ShowStars(int count, float lastStarValue)
    {
        if (count > overallStarsCount) return;
        for (var star = 1; star <= Stars.Count; star++) SetStarValue(star, star < count ? 1 : 0, false);
        if (Stars.Count > 0) SetStarValue(count, lastStarValue, false);

        var (before, found) = (0, false);
        foreach (var group in StarsCollections)
        {
            var shown = !found && before + group.List.Count >= count;
            for (var i = 0; i < group.List.Count; i++)
            {
                if (shown) SetStarValue(before + i + 1, before + i < count ? 1 : 0, false);
                else SetVisible(group.List[i], false);
            }
            (before, found) = (before + group.List.Count, found || shown);
        }
        table?.Reposition();
    }

    /// <param name="value">How much of it is filled, from 0 to 1.</param>
    /// <param name="animation">The value is a step on the way; without, a star is either full or empty.</param>
    public void SetStarValue(int star, float value, bool animation)
    {
        if (!animation) value = value > 0 ? 1 : 0;
        foreach (var item in Numbered(star))
        {
            SetVisible(item, true);
            Fill(item, value);
            if (star <= Glows.Count) Glows[star - 1]?.Active = value >= 1;
        }
    }

    /// <summary>Lets a star that was earned jump. Nobody hears of the end when there is no such star.</summary>
    public void AnimateComplete(int star, Action? onComplete)
    {
        foreach (var item in Numbered(star))
            Tweens.Scale(item, new Vector3(Grown), GrowSeconds).OnDone(() =>
                Tweens.Scale(item, Vector3.One, ShrinkSeconds).Ease(Easing.OutBounce).OnDone(() => onComplete?.Invoke()));
    }

    /// <summary>The star of the row, and that of the groups.</summary>
    private IEnumerable<SceneObject> Numbered(int star)
    {
        if (star < 1) yield break;
        if (star <= Stars.Count) yield return Stars[star - 1];
        if (StarsCollections.SelectMany(static group => group.List).ElementAtOrDefault(star - 1) is { } grouped) yield return grouped;
    }

    private static void Fill(SceneObject star, float value)
    {
        if (star.UISprite() is { } widget) widget.FillAmount = value;
        else star.Get<ClippedSprite>()?.Clip = new Rect(0, 0, 1, value);
    }

    private static void SetVisible(SceneObject star, bool visible) => star.Transform.Parent?.SceneObject.Active = visible;

    public sealed class GameObjectList
    {
        public List<SceneObject> List = [];
    }
}

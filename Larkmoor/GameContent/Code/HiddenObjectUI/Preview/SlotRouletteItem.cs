/*
 * Builds a column of sprites once, raises it so that its lowest picture stands in view, and lets
 * it slide down until the top picture stands there. Init comes first, since it puts the starting
 * picture on the reel and finds its ends; each spin then fills the cells, writes the result into
 * First and starts the tween. Stop lifts the reel back and swaps the end pictures, so the next
 * spin starts from the last result.
 */
using System.Globalization;

namespace Larkmoor.HiddenObjectUI;

/// <summary>A reel of pictures that stops at a reward.</summary>
public sealed class SlotRouletteItem : MonoBehaviourEx
{
    private const string Fallback = "SecretChest";
    private const float SpinSeconds = 2, Stagger = 0.125f;

    public Grid? MovedObject;
    public SceneObject? TemplateSprite;

    /// <summary>How many pictures pass.</summary>
    public int HowMuchObjectIsUsed = 11;

    [NotAuthored] public Vector3 FirstMovedObjectPosition, LastMovedObjectPosition;
    [NotAuthored] public UISprite? First, Last;

    public bool IsPlaying { get; private set; }

    /// <summary>
    /// Read anew on each use, so cells added later are included.
    /// </summary>
    private IEnumerable<UISprite> Cells => MovedObject!.ChildList.Select(static child => child.SceneObject.Get<UISprite>()!);

    /// <param name="fromUnclock">The reel already holds its first picture, and shows it.</param>
    public void Init(string spriteName, bool fromUnclock)
    {
        if (!fromUnclock) TemplateSprite!.Transform.SetParent(MovedObject!.Transform, false);
        FindEnds();
        (Last!.SceneObject.Name, Last.SpriteName, Last.Alpha) = ("0", spriteName, fromUnclock ? 1 : 0);
    }

    /// <summary>
    /// Goes by height. While the reel holds a single picture, First and Last are the same sprite.
    /// </summary>
    private void FindEnds()
    {
        First = Cells.MaxBy(static cell => cell.Transform.LocalPosition.Y);
        Last = Cells.MinBy(static cell => cell.Transform.LocalPosition.Y);
    }

    private void SpinningInit(bool free)
    {
        // Built once only. After a spin the reel rests in its raised place, which would be
        // mistaken here for the lower one.
        if (MovedObject!.ChildList.Count > 1) return;
        for (var i = 1; i < HowMuchObjectIsUsed; i++)
        {
            var cell = SceneObject.Copy(TemplateSprite!, MovedObject.SceneObject).Get<UISprite>()!;
            cell.SceneObject.Name = i.ToString(CultureInfo.InvariantCulture);
            cell.MakePixelPerfect();
            cell.Alpha = 1;
            cell.Transform.LocalPosition = cell.Transform.LocalPosition with { Z = 0 };
        }
        MovedObject.Reposition();
        FindEnds();
        FirstMovedObjectPosition = MovedObject.Transform.LocalPosition;
        // With 11 pictures the reel is raised by 10 cell heights, which brings the lowest to where
        // the top one stood.
        LastMovedObjectPosition = FirstMovedObjectPosition + new Vector3(0, MovedObject.CellHeight * (HowMuchObjectIsUsed - 1), 0);
        MovedObject.Transform.LocalPosition = LastMovedObjectPosition;
        (First!.Alpha, Last!.Alpha) = (1, free ? 0 : 1);
    }

    /// <summary>Runs from what is shown to the picture named; the others pass by.</summary>
    public void Spinning(List<string> items, string spriteName, int number) => Spin(items, spriteName, number, false);

    /// <summary>The same, but the reel begins with the picture at which it ends.</summary>
    public void FreeSpinning(List<string> items, string spriteName, int number) => Spin(items, spriteName, number, true);

    private void Spin(List<string> items, string spriteName, int number, bool free)
    {
        SpinningInit(free);
        // This adds to the caller's own list.
        if (items.Count == 0) items.Add(Fallback);
        // Must be read before the loop below, which overwrites the picture in Last too.
        var kept = free ? spriteName : Last!.SpriteName;
        foreach (var cell in Cells) cell.SpriteName = Randomizer.GetRandomElement(items)!;
        (First!.SpriteName, Last!.SpriteName) = (spriteName, kept);
        IsPlaying = true;
        // Reels with higher numbers start later: number 2 waits 0.25 seconds. IsPlaying is already
        // true during that wait.
        Tweens.MoveLocal(MovedObject!.SceneObject, FirstMovedObjectPosition, SpinSeconds).Ease(Easing.InOutCirc).DelaySeconds(number * Stagger).OnDone(Stop);
    }

    private void Stop()
    {
        IsPlaying = false;
        // The jump back goes unseen because the pictures at the two ends change places with it.
        MovedObject!.Transform.LocalPosition = LastMovedObjectPosition;
        (First!.SpriteName, Last!.SpriteName) = (Last.SpriteName, First.SpriteName);
        First.Alpha = Last.Alpha = 1;
    }
}

/*
 * Rebuilds a row of dots for a given number of pages and marks the open one. Init must come before
 * SetActivePage, which ignores pages that have no dot. The dots themselves only fade between two
 * strengths.
 */
namespace Larkmoor.Economy;

/// <summary>Tells by dots and in words which of several pages is open.</summary>
public sealed class Paginator : MonoBehaviourEx
{
    public PageDot? itemTemplate;
    public Grid? grid;
    public UILabel? pageNumber;

    private readonly List<PageDot> items = [];
    private int activePage = -1;

    /// <summary>Makes a dot for each page, unless there is only one.</summary>
    public void Init(int pageCount)
    {
        DeInit();
        itemTemplate!.SceneObject.Active = false;
        pageNumber?.Text = "";
        // With one page or none the whole object is hidden and no dots exist, so SetActivePage
        // then does nothing.
        SceneObject.Active = pageCount > 1;
        if (pageCount <= 1) return;
        for (var i = 0; i < pageCount; i++) CreatePage(i);
        grid!.Reposition();
    }

    private void CreatePage(int pageNumber)
    {
        var dot = SceneObject.Copy(itemTemplate!.SceneObject, grid!.SceneObject);
        (dot.Active, dot.Name) = (true, $"page{pageNumber}");
        (dot.Transform.LocalScale, dot.Transform.LocalPosition) = (Vector3.One, Vector3.Zero);
        items.Add(dot.Get<PageDot>()!);
    }

    public void DeInit()
    {
        foreach (var dot in items) dot.SceneObject.DestroyNow();
        items.Clear();
        // Forgetting the open page makes the next SetActivePage count as a first one, without
        // sound.
        activePage = -1;
    }

    public void SetActivePage(int page)
    {
        // Scrolling reports the same page repeatedly, and the window passes -1 when no page is
        // centred; both end here.
        if (page == activePage || page < 0 || page >= items.Count) return;
        if (activePage >= 0)
        {
            items[activePage].SetActive(false);
            InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "page_turn");
        }
        items[page].SetActive(true);
        activePage = page;
        // Pages count from 0 but read from 1: index 0 of 3 gives 1 and 3.
        pageNumber?.Text = LocalizationManager.Fill("ID_Text_InventoryWindow_Page", page + 1, items.Count);
    }
}

public class PageDot : MonoBehaviourEx
{
    protected const float FadeSeconds = 0.5f;

    public UISprite? page;

    public virtual void SetActive(bool active) => FadeTo(active ? 1 : 0.5f);

    protected void FadeTo(float alpha)
    {
        // Ends a fade still running, so that two don't pull at the same alpha when pages turn
        // quickly.
        Tweens.Cancel(page!.SceneObject);
        Tweens.Alpha(page, alpha, FadeSeconds);
    }
}

/// <summary>A dot that fills: what it lies on stays.</summary>
public sealed class InventoryPageDot : PageDot
{
    public override void SetActive(bool active) => FadeTo(active ? 1 : 0);
}

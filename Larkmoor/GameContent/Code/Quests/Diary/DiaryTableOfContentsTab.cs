/*
 * Lists the chapters found by DiaryContentProvider as lines copied from a template, with a lock
 * beneath them. A click on a line passes its number through the tab to DiaryView, which opens that
 * chapter; the lock passes the number of chapters, which stands for the page of those to come. The
 * lines are built at the first Init, and later calls just show the tab again.
 */
namespace Larkmoor.Quests;

/// <summary>The diary's chapters, and a lock for those to come.</summary>
public sealed class DiaryTableOfContentsTab : MonoBehaviourEx
{
    public DiaryHeading? headingTemplate;
    public Table? headingsTable;
    public SceneObject? lockTransform;
    public ScrollView? scrollView;

    private bool inited;
    private int maxNum;

    public void Init()
    {
        SceneObject.Active = true;
        if (inited) return;
        inited = true;
        var chapters = DiaryContentProvider.Instance.GetHeadingsList();
        maxNum = chapters.Count;
        headingTemplate!.SceneObject.Active = true;
        for (var i = 0; i < maxNum; i++) SceneObject.Copy(headingTemplate.SceneObject, headingsTable!.SceneObject).Get<DiaryHeading>()!.Init(this, chapters[i], i);
        headingTemplate.SceneObject.Active = false;
        lockTransform!.Name = "Z_Lock";  // below all others
        headingsTable!.Reposition();
        scrollView?.ResetPosition();
    }

    public void OnHeadingClick(int num) => this.GetUpwards<DiaryView>()!.OpenHeading(num);
    public void OnLockClick() => OnHeadingClick(maxNum);
    public void DeInit() => SceneObject.Active = false;
}

/// <summary>A chapter's line in the contents.</summary>
public sealed class DiaryHeading : MonoBehaviourEx
{
    public UILabel? label;

    private int num;
    private DiaryTableOfContentsTab? tab;

    public void Init(DiaryTableOfContentsTab contents, QuestsChainModel chain, int place)
    {
        (tab, num) = (contents, place);
        // Two digits keep the names in chapter order when sorted as text: 02 comes before 10.
        SceneObject.Name = $"{place:00}_{chain.Name}";
        // TitleOf reads the first quest's name, so the chapter must have one; GetHeadingsList
        // leaves out chapters without quests.
        label!.Text = TitleOf(chain);
    }

    /// <summary>The title of a chapter, which is that of its first quest.</summary>
    public static string TitleOf(QuestsChainModel chain) => LocalizationManager.GetLocalizedStringUseID($"{QuestModel.Storyline}.{chain.SortedQuestsNames[0]}");

    public void OnHeadingClick() => tab!.OnHeadingClick(num);
}

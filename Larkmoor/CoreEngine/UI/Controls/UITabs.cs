namespace Larkmoor.UI;

/// <summary>A strip of tabs, one of which is active and shows its page.</summary>
public sealed class UITabs : MonoBehaviourEx
{
    /// <summary>In the order in which they are seen.</summary>
    public List<UITabItem> tabs = [];

    public void Init()
    {
        foreach (var tab in tabs) tab.Init(this);
    }

    /// <summary>Opens a tab without closing any other, as a window does with its first one.</summary>
    public void SelectTab(int index)
    {
        if (index >= 0 && index < tabs.Count) tabs[index].IsActive = true;
    }

    public void OnTabSelected(UITabItem item)
    {
        foreach (var tab in tabs) tab.IsActive = tab == item;
    }
}

/// <summary>One of the <see cref="UITabs"/>. While it is active, it lies over what else is tucked under its strip.</summary>
public sealed class UITabItem : MonoBehaviourEx, IClicked, IPressed
{
    /// <summary>Shown while the tab is active.</summary>
    public SceneObject? content;
    public Color inActiveColor = new(0.5f, 0.5f, 0.5f), pressedColor = new(0.5f, 0.5f, 0.5f);
    public int depthOffset = 2;

    private const string Paper = "tab-active";

    private readonly List<UIWidget> widgets = [];
    private string restSprite = "";
    private bool isActive;
    private UITabs? parent;

    public bool IsActive
    {
        get => isActive;
        set
        {
            if (value == isActive) return;
            isActive = value;
            Toggle();
        }
    }

    public void Init(UITabs parent)
    {
        this.parent = parent;
        if (restSprite.Length == 0) restSprite = UISprite!.SpriteName;
        widgets.Clear();
        this.AllBelow(widgets, inactive: true);
        content?.Active = false;
        ShowColor(inActiveColor);
    }

    public void Toggle()
    {
        foreach (var widget in widgets) widget.Depth += isActive ? depthOffset : -depthOffset;
        content?.Active = isActive;
        UISprite!.SpriteName = isActive ? Paper : restSprite;
        ShowColor(RestColor);
    }

    public void OnClick()
    {
        if (!isActive) parent?.OnTabSelected(this);
    }

    public void OnPress(bool isPressed) => ShowColor(!isPressed ? RestColor : isActive ? pressedColor : Color.White);

    private Color RestColor => isActive ? Color.White : inActiveColor;

    private void ShowColor(Color color)
    {
        foreach (var widget in widgets)
            if (widget is UILabel name) TabName.Show(name, isActive);
            else widget.Color = color;
    }
}

using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The list of a round, as names.</summary>
public class HOTextPanelWindowStarter(HOGame game) : IWindowStarter
{
    public HOGame HOGame => game;

    public virtual string GetGroup() => "HO/TextPanels";
    public virtual string GetName() => "TextPanel";
    public virtual void SetupModels(ViewController view)
    {
        var panel = (HOPanelViewController)view;
        panel.PanelLayer.Init(game, panel);
    }
}

/// <summary>Names whose letters are shuffled.</summary>
public sealed class HOTextMixPanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game)
{
    public override string GetName() => "TextMixPanel";
}

/// <summary>Names that run backwards.</summary>
public sealed class HOTextRightLeftPanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game)
{
    public override string GetName() => "TextRightLeftPanel";
}

/// <summary>Names that stand on their heads.</summary>
public sealed class HOTextUpDownPanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game)
{
    public override string GetName() => "TextUpDownPanel";
}

/// <summary>Names that lose their letters.</summary>
public sealed class HOTextCrazyLetterPanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game)
{
    public override string GetName() => "TextCrazyLetterPanel";
}

/// <summary>One name at a time.</summary>
public sealed class HOTextOneWordPanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game)
{
    public override string GetName() => "TextOneWordPanel";
}

/// <summary>What found things fly in.</summary>
public sealed class HOFlyingHOWindowStarter(HOGame? game) : IWindowStarter
{
    public HOGame? HOGame => game;

    public string GetGroup() => "HO";
    public string GetName() => "FlyingPanel";
    public void SetupModels(ViewController view) { }
}

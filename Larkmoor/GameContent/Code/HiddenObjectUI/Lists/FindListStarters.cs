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

/// <summary>Silhouettes in place of names.</summary>
public class HOPicturePanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game)
{
    public override string GetGroup() => "HO/PicturePanels";
    public override string GetName() => "PicturePanel";
}

/// <summary>One silhouette at a time.</summary>
public sealed class HOPictureOneWordPanelWindowStarter(HOGame game) : HOPicturePanelWindowStarter(game)
{
    public override string GetName() => "PictureOneWordPanel";
}

/// <summary>A name for two things.</summary>
public sealed class HOPairTextPanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game)
{
    public override string GetGroup() => "HO/HOPair";
    public override string GetName() => "HOPairTextPanel";
}

/// <summary>A silhouette for two things.</summary>
public sealed class HOPairPicturePanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game)
{
    public override string GetGroup() => "HO/HOPair";
    public override string GetName() => "HOPairPicturePanel";
}

/// <summary>How many differences were found.</summary>
public sealed class HODiffTextPanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game)
{
    public override string GetGroup() => "HO";
    public override string GetName() => "DiffTextPanel";
}

/// <summary>Stands beside a list, one of whose names is red.</summary>
public sealed class HORedRewardPanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game)
{
    public override string GetName() => "HORedRewardPanel";
    public override void SetupModels(ViewController view) { }
}

/// <summary>What found things fly in.</summary>
public sealed class HOFlyingHOWindowStarter(HOGame? game) : IWindowStarter
{
    public HOGame? HOGame => game;

    public string GetGroup() => "HO";
    public string GetName() => "FlyingPanel";
    public void SetupModels(ViewController view) { }
}

using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The list of a round, as names.</summary>
public class HOTextPanelWindowStarter(HOGame game, string name = "TextPanel", string group = "HO/TextPanels") : WindowStarter<HOPanelViewController>(group, name)
{
    public HOGame HOGame => game;

    protected override void SetUp(HOPanelViewController view) => view.PanelLayer.Init(game, view);
}

/// <summary>Names whose letters are shuffled.</summary>
public sealed class HOTextMixPanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game, "TextMixPanel");

/// <summary>Names that run backwards.</summary>
public sealed class HOTextRightLeftPanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game, "TextRightLeftPanel");

/// <summary>Names that stand on their heads.</summary>
public sealed class HOTextUpDownPanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game, "TextUpDownPanel");

/// <summary>Names that lose their letters.</summary>
public sealed class HOTextCrazyLetterPanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game, "TextCrazyLetterPanel");

/// <summary>One name at a time.</summary>
public sealed class HOTextOneWordPanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game, "TextOneWordPanel");

/// <summary>Silhouettes in place of names.</summary>
public class HOPicturePanelWindowStarter(HOGame game, string name = "PicturePanel") : HOTextPanelWindowStarter(game, name, "HO/PicturePanels");

/// <summary>One silhouette at a time.</summary>
public sealed class HOPictureOneWordPanelWindowStarter(HOGame game) : HOPicturePanelWindowStarter(game, "PictureOneWordPanel");

/// <summary>A name for two things.</summary>
public sealed class HOPairTextPanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game, "HOPairTextPanel", "HO/HOPair");

/// <summary>A silhouette for two things.</summary>
public sealed class HOPairPicturePanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game, "HOPairPicturePanel", "HO/HOPair");

/// <summary>How many differences were found.</summary>
public sealed class HODiffTextPanelWindowStarter(HOGame game) : HOTextPanelWindowStarter(game, "DiffTextPanel", "HO");

/// <summary>Stands beside a list, one of whose names is red.</summary>
public sealed class HORedRewardPanelWindowStarter(HOGame game) : WindowStarter<HORedRewardPanelWindowViewController>("HO/TextPanels", "HORedRewardPanel")
{
    public HOGame HOGame => game;
}

/// <summary>What found things fly in.</summary>
public sealed class HOFlyingHOWindowStarter(HOGame? game) : WindowStarter<HOFlyingHOViewController>("HO", "FlyingPanel")
{
    public HOGame? HOGame => game;
}

namespace Larkmoor.UI;

/// <summary>The window behind <see cref="MessageBox"/>. It outlives scene changes, and nothing but an action closes it.</summary>
public class MessageBoxViewController : LMViewController
{
    /// <summary>The button that the back key stands for.</summary>
    public enum BackButtonActionSource { None = 0, First = 1, Second = 2, Close = 3 }

    /// <summary>What an action gets: the box, and room for the caller's own data.</summary>
    public sealed class MessageBoxBag
    {
        public MessageBoxViewController MessageBox = null!;
        public List<object> Baggage = [];
    }

    public sealed class MessageBoxInformation(string id)
    {
        public string idMessageText = id.Trim();

        /// <summary>Shown as it is, in place of the id's text.</summary>
        public string? messageText;

        /// <summary>Fills the gaps of the id's text. What others have typed, and the names of files, are shown as they are.</summary>
        public object[] Words { init => messageText = LocalizationManager.Fill(idMessageText, [.. value.Select(static word => word is string text ? Markup.Escape(text) : word)]); }

        public string idFirstButtonText = "", idSecondButtonText = "";
        public Action<MessageBoxBag>? OnFirstButtonAction, OnSecondButtonAction;

        /// <summary>Without it there is no close button.</summary>
        public Action<MessageBoxBag>? OnCloseButtonAction;
        public BackButtonActionSource BackButtonAction;
        public bool IgnoreTimeScale, ShowBackground = true;

        /// <summary>Red is for what is gone for good. Otherwise the left button is the thing to do, and the right one says no.</summary>
        public bool UseRedColorForRightButton, UseRedColorForLeftButton;

        /// <summary>The box keeps itself above all other windows.</summary>
        public bool IsTopMost;
        public MessageBoxBag Bag = new();

        public MessageBoxInformation(string id, Action<MessageBoxBag>? OnFirstButton, string idFirstButtonText, BackButtonActionSource backButtonAction)
            : this(id) => (OnFirstButtonAction, this.idFirstButtonText, BackButtonAction) = (OnFirstButton, idFirstButtonText, backButtonAction);

        public MessageBoxInformation(string id, Action<MessageBoxBag>? OnFirstButton, string idFirstButtonText,
            Action<MessageBoxBag>? OnSecondButton, string idSecondButtonText, BackButtonActionSource backButtonAction,
            bool useRedColorForLeft = false, bool useRedColorForRight = false) : this(id, OnFirstButton, idFirstButtonText, backButtonAction)
        {
            (OnSecondButtonAction, this.idSecondButtonText) = (OnSecondButton, idSecondButtonText);
            (UseRedColorForLeftButton, UseRedColorForRightButton) = (useRedColorForLeft, useRedColorForRight);
        }
    }

    /// <summary>What a message is about, told before it is read.</summary>
    public sealed class Topic
    {
        public string Title = "", Picture = "";

        /// <summary>How the ids of its messages begin.</summary>
        public List<string> Messages = [];
    }

    public GUILocalization messageLabel = null!;

    /// <summary>The centre button lies in an object of its own, which is shown with it.</summary>
    public Button ButtonLeft = null!, ButtonRight = null!, ButtonCenter = null!, ButtonClose = null!;
    public GUILocalization buttonCenterLabel = null!, buttonLeftLabel = null!, buttonRightLabel = null!;

    public UISprite? picture;
    public GUILocalization? titleLabel;
    public List<Topic> topics = [];

    /// <summary>The topics of messages that have none of their own: notices, questions and errors.</summary>
    public Topic notice = new(), question = new(), error = new();

    private MessageBoxInformation messageInfo = new("");

    public MessageBoxInformation MessageInfo
    {
        get => messageInfo;
        set
        {
            messageInfo = value;
            value.Bag.MessageBox = this;
        }
    }

    public override void Init()
    {
        DestroyOnLevelEnd = false;
        InputBlockNeeded = true;
        (ignoreTimeScale, ShowBackground) = (messageInfo.IgnoreTimeScale, messageInfo.ShowBackground);
        base.Init();
        if (messageInfo.messageText is { } text)
        {
            messageLabel.Enabled = false;
            messageLabel.UILabel!.Text = text;
        }
        else SetText(messageLabel, messageInfo.idMessageText);
        var first = messageInfo.idFirstButtonText.Length > 0 || messageInfo.OnFirstButtonAction is not null;
        var second = messageInfo.idSecondButtonText.Length > 0 || messageInfo.OnSecondButtonAction is not null;
        ShowTopic(messageInfo.IsTopMost ? error : second ? question : notice);
        TuneButtons(!first ? 0 : second ? 2 : 1);
        if (Parent.Exists && Parent.CachedPanel.Exists && cachedPanel.Exists) cachedPanel.UseSortingOrder = Parent.CachedPanel.UseSortingOrder;
    }

    private void ShowTopic(Topic otherwise)
    {
        var topic = topics.Find(known => known.Messages.Exists(id => messageInfo.idMessageText.StartsWith(id, StringComparison.Ordinal))) ?? otherwise;
        picture?.SpriteName = topic.Picture;
        if (titleLabel is not null) SetText(titleLabel, topic.Title);
    }

    /// <summary>The queue may hold the box back; it keeps to the top once it is there.</summary>
    public override void Show()
    {
        base.Show();
        if (realShow && messageInfo.IsTopMost) HoldsTop = true;
    }

    public override void OnBackgroundClick() { }

    public override void OnBackButton()
    {
        switch (messageInfo.BackButtonAction)
        {
            case BackButtonActionSource.First: OnButtonLeftClicked(); break;
            case BackButtonActionSource.Second: OnButtonRightClicked(); break;
            case BackButtonActionSource.Close: OnButtonCloseClicked(); break;
        }
    }

    public virtual void TuneButtons(int count)
    {
        if (messageInfo.UseRedColorForLeftButton) ButtonRank.Berry.Show(ButtonLeft);
        if (messageInfo.UseRedColorForRightButton) ButtonRank.Berry.Show(ButtonRight);
        Tune(ButtonLeft, buttonLeftLabel, count == 2, messageInfo.idFirstButtonText, OnButtonLeftClicked);
        Tune(ButtonRight, buttonRightLabel, count == 2, messageInfo.idSecondButtonText, OnButtonRightClicked);
        Tune(ButtonCenter, buttonCenterLabel, count == 1, messageInfo.idFirstButtonText, OnButtonCenterClicked);
        if (messageInfo.OnCloseButtonAction is null) ButtonClose.SceneObject.DestroyNow();
        else ButtonClose.Clicks.Add(OnButtonCloseClicked);
    }

    public virtual void OnButtonCenterClicked() => messageInfo.OnFirstButtonAction?.Invoke(messageInfo.Bag);
    public virtual void OnButtonLeftClicked() => messageInfo.OnFirstButtonAction?.Invoke(messageInfo.Bag);
    public virtual void OnButtonRightClicked() => messageInfo.OnSecondButtonAction?.Invoke(messageInfo.Bag);
    public virtual void OnButtonCloseClicked() => messageInfo.OnCloseButtonAction?.Invoke(messageInfo.Bag);

    private static void Tune(Button button, GUILocalization label, bool wanted, string textId, Action clicked)
    {
        if (!wanted)
        {
            button.SceneObject.DestroyNow();
            return;
        }
        button.SceneObject.Active = button.Transform.Parent!.SceneObject.Active = true;
        button.Clicks.Add(clicked);
        if (textId.Length > 0) SetText(label, textId);
    }

    private static void SetText(GUILocalization label, string id)
    {
        label.ID = id;
        label.OnLocalize();
    }
}

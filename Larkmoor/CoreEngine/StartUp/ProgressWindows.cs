
/*
 * Holds the two progress windows of the start, one for the download and one for loading the game.
 * The download window moves between three looks: waiting (spinner only), amounts (bar and labels)
 * and error (text and help). Its owner calls SetDownloadSize before it reports bytes, since the
 * bar is a fraction of that size. The loading window passes its progress straight to its bar and
 * picks a tip once, when it is initialised.
 */
namespace Larkmoor.StartUp;

public sealed class DownloadProgressStarter() : WindowStarter<DownloadProgressViewController>("StartUp", "DownloadProgress");

/// <summary>Shows how much of the game's files has arrived.</summary>
public sealed class DownloadProgressViewController : ViewController
{
    private const float BytesInMegabyte = 1 << 20, SpinnerSeconds = 1.2f;

    public UILabel downloadedBytesLabel = null!, totalBytesLabel = null!, infoLabel = null!;
    public ProgressBar progressBar = null!;

    /// <summary>Turns until the size is known.</summary>
    public SceneObject loading = null!;

    /// <summary>Tells what the player can do, as long as there is an error.</summary>
    public UILabel help = null!;

    /// <summary>
    /// The size stays 0 until SetDownloadSize is called, and the bar stays empty for as long as it
    /// is 0.
    /// </summary>
    private long downloadedBytes, downloadSize;
    private bool showPercentsMode;

    /// <summary>
    /// The division is done in double, since large byte counts lose digits in float. The bar is set
    /// first because the percentage is read back from it. With 1048576 of 4194304 bytes the bar
    /// gets 0.25 and the label 1.00MB, or 25.00% in percent mode. Percentages are cut to whole
    /// numbers, so 56.7 becomes 56.00%.
    /// </summary>
    [NotAuthored]
    public long DownloadedBytes
    {
        get => downloadedBytes;
        set
        {
            downloadedBytes = value;
            progressBar.Value = downloadSize > 0 ? (float)(value / (double)downloadSize) : 0;
            downloadedBytesLabel.Text = showPercentsMode
                ? string.Create(Extensions.Culture, $"{(int)(progressBar.Value * 100):F2}%") : string.Create(Extensions.Culture, $"{value / BytesInMegabyte:F2}MB");
        }
    }

    public override void Init()
    {
        base.Init();
        progressBar.Value = 0;
        // The spinner is set turning once, at 1.2 seconds a round without end; later only its
        // Active flag changes.
        Tweens.Rotate(loading, -Vector3.UnitZ, 360, SpinnerSeconds).Repeat(Tween.Endless);
        ShowWaiting();
    }

    /// <summary>Shows that the host is being asked, whatever has gone wrong before.</summary>
    public void ShowWaiting()
    {
        loading.Active = true;
        help.SceneObject.Active = false;
        ShowAmounts(false);
    }

    public void SetDownloadSize(long size, bool showPercents)
    {
        (downloadSize, showPercentsMode) = (size, showPercents);
        loading.Active = false;
        ShowAmounts(true);
        help.SceneObject.Active = false;
        infoLabel.Text = LocalizationManager.GetLocalizedString("ID_Text_StartUp_Downloading", true);
        totalBytesLabel.Text = string.Create(Extensions.Culture, $"/ {size / BytesInMegabyte:F2}MB");
        // Goes through the property to reset the bar and label too, and so must come after the new
        // size and mode are stored.
        DownloadedBytes = 0;
    }

    public void SetErrorStatus(string text)
    {
        loading.Active = false;
        // The bar and amounts are left as they were: an error halfway keeps the progress in view,
        // while one before the size is known shows only the text and the help.
        infoLabel.SceneObject.Active = help.SceneObject.Active = true;
        // Escaped so that characters in the error text are not taken for label markup.
        infoLabel.Text = Markup.Escape(text);
    }

    /// <summary>
    /// Includes infoLabel, so ShowWaiting also hides the text of an earlier error.
    /// </summary>
    private void ShowAmounts(bool shown) =>
        progressBar.SceneObject.Active = downloadedBytesLabel.SceneObject.Active = totalBytesLabel.SceneObject.Active = infoLabel.SceneObject.Active = shown;
}

public sealed class StartUpProgressStarter() : WindowStarter<StartUpProgressViewController>("StartUp", "StartUpProgress");

/// <summary>Shows how far loading is, and gives the player something to read.</summary>
public sealed class StartUpProgressViewController : ViewController
{
    private const string TipPrefix = "ID_Text_LoadingTip_";

    public UILabel tips = null!;
    public ProgressBar progressBar = null!;

    /// <summary>The window that is open; none when none is.</summary>
    public static StartUpProgressViewController? Instance { get; private set; }

    [NotAuthored]
    public float LoadingProgress
    {
        get;
        // Stores the value and moves the bar in one step, so that reading the property gives what
        // was last set.
        set => progressBar.Value = field = value;
    }

    public override void Init()
    {
        base.Init();
        tips.Text = GetTip();
        Instance = this;
    }

    /// <summary>Any of the tips; empty when there are none.</summary>
    public static string GetTip()
    {
        // Identifiers with the PlaysAlone ending are left out. A missing manager or localization
        // gives an empty list instead of an exception.
        var ids = InstancesManager.LocalizationManager?.CurLocalization?.GetItemsIDs<LocalizedString>(includeShared: true,
            static id => id.StartsWith(TipPrefix, StringComparison.Ordinal) && !id.EndsWith(LocalizationData.PlaysAlone, StringComparison.Ordinal)) ?? [];
        // The empty list is handled first, because a random pick from it would have no valid
        // index.
        return ids.Length == 0 ? "" : LocalizationManager.GetLocalizedString(ids[Randomizer.GetRandValue(0, ids.Length)], true);
    }

    protected override void WhenDestroyed()
    {
        // Clears the reference only if it is still this window, so one destroyed late does not
        // wipe out a successor that has already registered itself.
        if (Instance == this) Instance = null;
        base.WhenDestroyed();
    }
}

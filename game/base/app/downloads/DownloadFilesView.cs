namespace Vantor.UI;

/// <summary>Shows the progress of a download.</summary>
public abstract class DownloadFilesView : Component
{
    public AddressableScriptableReference<RuntimeDownloadFilesScriptable> downloadFilesScriptable = new();

    /// <summary>Called when the download begins. An override must call this method, which shows the view.</summary>
    public virtual void StartDownload() => Object.SetActive(true);

    /// <summary>Called in each frame while the download runs. An override shows the progress.</summary>
    public abstract void UpdatDownloadStatus(DownloadStatus downloadStatus);

    /// <summary>Called when the download has ended or failed. An override must call this method, which hides the view.</summary>
    public virtual void EndDownload() => Object.SetActive(false);

    public static string ConvertBytesToMb(long bytes) => FormatMegabytes(bytes) + " MB";

    protected static string FormatMegabytes(long bytes) => HelperConvertAndFormat.ConvertBytesToMb(bytes).ToString("0", CultureInfo.InvariantCulture);
}

/// <summary>Shows the progress as a bar, for a download that the player waits for.</summary>
public class DownloadFilesBarView : DownloadFilesView
{
    public DownloadFilesBar downloadFilesBar = null!;

    public override void UpdatDownloadStatus(DownloadStatus downloadStatus) => downloadFilesBar.SetDownloadStatus(
        downloadStatus.DownloadedFraction, ConvertBytesToMb(downloadStatus.DownloadedBytes), ConvertBytesToMb(downloadStatus.TotalBytes));
}

/// <summary>Shows the progress as a short text, for a download that runs while the player plays.</summary>
public class DownloadFilesTextView : DownloadFilesView
{
    public Text text = null!;

    public override void UpdatDownloadStatus(DownloadStatus downloadStatus) =>
        text.Content = $"{FormatMegabytes(downloadStatus.DownloadedBytes)}/{FormatMegabytes(downloadStatus.TotalBytes)} MB";
}

/// <summary>A bar that is filled during a download, with the downloaded amount as its text.</summary>
public class DownloadFilesBar : Component
{
    public Text downloadProgressText = null!;

    /// <summary>The filled part of the bar. Its width shows the downloaded fraction.</summary>
    public AnchoredRect fillBar = null!;
    public string currentDownloadFiles = "";
    public string totalDownloadFiles = "";

    /// <summary>The downloaded fraction, from 0 to 1.</summary>
    public float percent;

    public void SetActiveBar(bool enable) => Object.SetActive(enable);

    /// <param name="percent">The downloaded fraction, from 0 to 1.</param>
    /// <param name="current">The downloaded amount, with its unit.</param>
    /// <param name="total">The size of all files, with its unit.</param>
    public void SetDownloadStatus(float percent, string current, string total)
    {
        this.percent = percent;
        currentDownloadFiles = current;
        totalDownloadFiles = total;
    }

    protected override void OnStep()
    {
        downloadProgressText.Content = currentDownloadFiles + "/" + totalDownloadFiles;
        fillBar.AnchorMax = new(percent, 1);
    }
}

namespace Vantor.UI;

/// <summary>Shows the progress of a download.</summary>
public abstract class DownloadFilesView : Component
{
    public AddressableScriptableReference<RuntimeDownloadFilesScriptable> downloadFilesScriptable = new();

    public virtual void StartDownload() => Object.SetActive(true);

    public abstract void UpdatDownloadStatus(DownloadStatus downloadStatus);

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

public class DownloadFilesBar : Component
{
    public Text downloadProgressText = null!;

    /// <summary>The filled part of the bar. Its width shows the downloaded fraction.</summary>
    public AnchoredRect fillBar = null!;
    public string currentDownloadFiles = "";
    public string totalDownloadFiles = "";
    public float percent;

    public void SetActiveBar(bool enable) => Object.SetActive(enable);

    public void SetDownloadStatus(float percent, string current, string total) =>
        (this.percent, currentDownloadFiles, totalDownloadFiles) = (percent, current, total);

    protected override void OnStep()
    {
        downloadProgressText.Content = currentDownloadFiles + "/" + totalDownloadFiles;
        fillBar.AnchorMax = new(percent, 1);
    }
}

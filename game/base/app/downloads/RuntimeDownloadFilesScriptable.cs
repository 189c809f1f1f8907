namespace Vantor.RuntimeData;

/// <summary>Holds the progress of the download of remote assets.</summary>
public class RuntimeDownloadFilesScriptable : RuntimeScriptable<RuntimeDownloadFilesData>
{
    /// <summary>Does nothing, so that the progress of the download is kept when the game restarts. The downloaded files are still there.</summary>
    public override void ResetScriptable() { }
}

public class RuntimeDownloadFilesData
{
    /// <summary>Shows the progress of the files that are downloaded while the player is already playing.</summary>
    public DownloadFilesView? downloadEssentialFilesView;

    /// <summary>How many bytes had to be downloaded when the game started.</summary>
    public long totalDownloadSize;

    /// <summary>True once all files are downloaded, the download has failed or the player has declined it.</summary>
    public bool downloadAllDependencies;

    public DownloadStatus downloadStatus;

    public IWaitCondition WaitDownloadDependencies() => new WaitUntil(() => downloadAllDependencies);
}

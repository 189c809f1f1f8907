namespace Vantor.RuntimeData;

/// <summary>Holds how far the download of the remote assets is.</summary>
public class RuntimeDownloadFilesScriptable : RuntimeScriptable<RuntimeDownloadFilesData>
{
    /// <summary>What has come stays there when the game begins anew.</summary>
    public override void ResetScriptable() { }
}

public class RuntimeDownloadFilesData
{
    /// <summary>Shows what is fetched while the player plays already.</summary>
    public DownloadFilesView? downloadEssentialFilesView;

    /// <summary>Bytes that were missing at the start.</summary>
    public long totalDownloadSize;

    /// <summary>Everything is there, or nothing more will come.</summary>
    public bool downloadAllDependencies;

    public DownloadStatus downloadStatus;

    public IWait WaitDownloadDependencies() => new WaitUntil(() => downloadAllDependencies);
}

using static Vantor.UI.UILoadingScreen;

namespace Vantor.Tutorial;

/// <summary>A tutorial step that waits until all downloads are complete.</summary>
public class DownloadAddressablesTutorialState : TutorialStateBase
{
    /// <summary>The seconds for which the loading screen stays after the last download.</summary>
    const float SecondsAfterDownload = 2;

    static RuntimeDownloadFilesData DownloadData => GameData.Get<RuntimeDownloadFilesScriptable>().Data;

    public override void Enter()
    {
        base.Enter();
        if (DownloadData.downloadAllDependencies)
            End(TriggerNextStateType.Automatic);
        else
            StartRoutine(WaitForDownloads());
    }

    IEnumerator WaitForDownloads()
    {
        HelperCore.StartLoading(LoadingScreenType.CLOUNDS_TRANSITION);
        DownloadData.downloadEssentialFilesView?.StartDownload();
        try
        {
            yield return DownloadData.WaitDownloadDependencies();
            yield return new WaitSeconds(SecondsAfterDownload);
        }
        finally
        {
            // this also runs if the tutorial is stopped during the download
            DownloadData.downloadEssentialFilesView?.EndDownload();
            HelperCore.FinishLoading(LoadingScreenType.CLOUNDS_TRANSITION);
        }

        End(TriggerNextStateType.Automatic);
    }
}

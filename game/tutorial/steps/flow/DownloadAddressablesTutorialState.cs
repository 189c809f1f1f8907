using static Vantor.UI.UILoadingScreen;

namespace Vantor.Tutorial;

/// <summary>A tutorial step that waits until all downloads are complete.</summary>
public class DownloadAddressablesTutorialState : TutorialStateBase
{
    const float SecondsToRead = 2;

    static RuntimeDownloadFilesData Files => DataContainers.Get<RuntimeDownloadFilesScriptable>().Data;

    public override void Enter()
    {
        base.Enter();
        if (Files.downloadAllDependencies)
            End(TriggerNextStateType.Automatic);
        else
            StartRoutine(Wait());
    }

    IEnumerator Wait()
    {
        HelperCore.StartLoading(LoadingScreenType.CLOUNDS_TRANSITION);
        Files.downloadEssentialFilesView?.StartDownload();
        try
        {
            yield return Files.WaitDownloadDependencies();
            yield return new WaitSeconds(SecondsToRead);
        }
        finally
        {
            Files.downloadEssentialFilesView?.EndDownload();
            HelperCore.FinishLoading(LoadingScreenType.CLOUNDS_TRANSITION);
        }
        End(TriggerNextStateType.Automatic);
    }
}

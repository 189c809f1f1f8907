namespace Vantor.SceneLoading;

/// <summary>Shows the progress of several loading operations, one after another.</summary>
public partial class SceneLoadingInfoView : Component
{
    public GroupTransition groupTransition = null!;
    public Text descriptionText = null!;
    public Text progressBarText = null!;
    public FillBar progressBar = null!;

    public Routine ShowProgress(List<SceneLoadingInfoBase> infos) => StartRoutine(DoSceneLoading(infos));

    IEnumerator DoSceneLoading(List<SceneLoadingInfoBase> infos)
    {
        progressBar.ResetBar();
        groupTransition.DoTween(true);
        for (var index = 0; index < infos.Count; index++)
            while (!infos[index].IsLoaded())
            {
                var progress = (infos[index].GetProgressBarValue() + index) / infos.Count;
                descriptionText.Content = infos[index].GetDescription();
                progressBarText.Content = HelperConvertAndFormat.FormatPercent((int)MathF.Round(progress * 100));
                progressBar.SetTargetFillValue(progress);
                yield return WaitEndOfFrame.Instance;
            }

        progressBar.SetTargetFillValue(1);
        groupTransition.DoTween(false);
    }
}

namespace Vantor.SceneLoading;

/// <summary>Shows the progress of several loading operations, one after another.</summary>
public partial class SceneLoadingInfoView : Component
{
    public GroupTransition groupTransition = null!;
    public Text descriptionText = null!;
    public Text progressBarText = null!;
    public FillBar progressBar = null!;

    /// <summary>Shows the progress until all operations have ended. The returned routine ends then, too.</summary>
    public Routine ShowProgress(List<SceneLoadingInfoBase> infos) => StartRoutine(DoSceneLoading(infos));

    IEnumerator DoSceneLoading(List<SceneLoadingInfoBase> infos)
    {
        progressBar.ResetBar();
        groupTransition.Show();

        for (var index = 0; index < infos.Count; index++)
        {
            var info = infos[index];
            while (!info.IsLoaded())
            {
                // each operation fills an equal part of the bar; its own progress goes from 0 to 1
                var totalProgress = (info.GetProgressBarValue() + index) / infos.Count;
                descriptionText.Content = info.GetDescription();
                progressBarText.Content = HelperConvertAndFormat.FormatPercent((int)MathF.Round(totalProgress * 100));
                progressBar.SetTargetFillValue(totalProgress);
                yield return WaitEndOfFrame.Instance;
            }
        }

        progressBar.SetTargetFillValue(1);
        groupTransition.Hide();
    }
}

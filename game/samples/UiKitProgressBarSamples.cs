namespace Vantor.UI.Kit;

/// <summary>The section with progress indicators on the sample page of the interface kit.</summary>
static class UiKitProgressBarSamples
{
    const int SegmentCount = 10, MilestoneCount = 5;
    const float InitialProgress = 0.4f;

    /// <summary>Adds a percentage, all kinds of progress bars, and a slider that changes the progress that they show.</summary>
    public static void Build(SceneObject panel)
    {
        var percentage = panel.AddEmptyText(Theme.TintedNumber);
        var percentageColours = percentage.Object.AddRedToGreenColourScale();
        var redToGreenBar = panel.AddRedToGreenProgressBar();
        var barWithIcon = panel.AddBarWithMovingIcon("flag", Theme.Blue, Theme.BlueBottom);
        var comparisonBars = panel.AddComparisonBars(Theme.Green, Theme.GreenBottom);
        var segmentedBar = panel.AddSegmentedProgressBar(SegmentCount, Theme.Blue, Theme.BlueBottom);
        var milestoneBar = panel.AddProgressBarWithMarks();
        milestoneBar.CreateTrailItems(MilestoneCount, startAtTheTip: false);

        panel.AddSlider(InitialProgress, onChanged: ShowProgress);
        ShowProgress(InitialProgress);

        void ShowProgress(float progress)
        {
            percentage.Content = $"{progress:P0}";
            percentage.Tint = percentageColours.GetColorForValue(progress);

            redToGreenBar.SetTargetFillValue(progress);
            barWithIcon.SetTargetFillValue(progress);
            comparisonBars.fillBar.SetTargetFillValue(progress);
            comparisonBars.underFillBar.SetTargetFillValue(progress);

            // these two bars are filled up to a whole segment or milestone
            segmentedBar.Fill((int)MathF.Round(progress * SegmentCount));
            milestoneBar.SetTrailProgress(MathF.Round(progress * MilestoneCount));
        }
    }
}

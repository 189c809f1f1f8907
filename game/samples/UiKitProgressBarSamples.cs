namespace Vantor.UI.Kit;

/// <summary>The section with progress indicators on the sample page of the interface kit.</summary>
static class UiKitProgressBarSamples
{
    const int StopCount = 5;

    public static void Build(SceneObject panel)
    {
        var number = panel.AddEmptyText(Theme.TintedNumber);
        var colours = number.Object.AddRedToGreenColourScale();
        var colourBar = panel.AddRedToGreenProgressBar();
        var iconBar = panel.AddBarWithMovingIcon("flag", Theme.Blue, Theme.BlueBottom);
        var comparisonBars = panel.AddComparisonBars(Theme.Green, Theme.GreenBottom);
        var count = panel.AddSegmentedProgressBar(StopCount * 2, Theme.Blue, Theme.BlueBottom);
        var stopBar = panel.AddMilestoneProgressBar();
        stopBar.CreateTrailItems(StopCount, startAtTheTip: false);
        panel.AddSlider(0.4f, Show);
        Show(0.4f);

        void Show(float progress)
        {
            number.Content = $"{progress:P0}";
            number.Tint = colours.GetColorForValue(progress);
            foreach (var bar in (FillBar[])[colourBar, iconBar, comparisonBars.fillBar, comparisonBars.underFillBar])
                bar.SetTargetFillValue(progress);
            count.Fill((int)MathF.Round(progress * StopCount * 2));
            stopBar.SetTrailProgress(MathF.Round(progress * StopCount));
        }
    }
}

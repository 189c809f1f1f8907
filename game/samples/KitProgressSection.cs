namespace Vantor.UI.Kit;

/// <summary>The section with progress indicators on the sample page of the interface kit.</summary>
static class KitProgressSection
{
    const int Steps = 5;

    public static void Build(SceneObject panel)
    {
        var number = panel.Text("", Theme.TintedNumber);
        var colours = number.Object.ColoursByValue();
        var colourBar = panel.RedToGreenBar();
        var iconBar = panel.BarWithMovingIcon("flag", Theme.Blue, Theme.BlueBelow);
        var comparisonBars = panel.ComparisonBars(Theme.Green, Theme.GreenBelow);
        var count = panel.CountBar(Steps * 2, Theme.Blue, Theme.BlueBelow);
        var stopBar = panel.Trail();
        stopBar.CreateTrailItems(Steps, startAtTheTip: false);
        panel.Slider(0.4f, Show);
        Show(0.4f);

        void Show(float progress)
        {
            number.Content = $"{progress:P0}";
            number.Tint = colours.GetColorForValue(progress);
            foreach (var bar in (FillBar[])[colourBar, iconBar, comparisonBars.fillBar, comparisonBars.underFillBar])
                bar.SetTargetFillValue(progress);
            count.Fill((int)MathF.Round(progress * Steps * 2));
            stopBar.SetTrailProgress(MathF.Round(progress * Steps));
        }
    }
}

namespace Vantor.UI.Kit;

/// <summary>The section of the kit page with progress indicators.</summary>
static class KitProgressSection
{
    const int Steps = 5;

    public static void Build(SceneObject panel)
    {
        var number = panel.Text("", Theme.TintedNumber);
        var colours = number.Object.ColoursByValue();
        var colourBar = panel.RedToGreenBar();
        var ridden = panel.BarWithMovingIcon("flag", Theme.Blue, Theme.BlueBelow);
        var compared = panel.ComparisonBars(Theme.Green, Theme.GreenBelow);
        var count = panel.CountBar(Steps * 2, Theme.Blue, Theme.BlueBelow);
        var trail = panel.Trail();
        trail.CreateTrailItems(Steps, startAtTheTip: false);
        panel.Slider(0.4f, Show);
        Show(0.4f);

        void Show(float share)
        {
            number.Content = $"{share:P0}";
            number.Tint = colours.GetColorForValue(share);
            foreach (var bar in (FillBar[])[colourBar, ridden, compared.fillBar, compared.underFillBar])
                bar.SetTargetFillValue(share);
            count.Fill((int)MathF.Round(share * Steps * 2));
            trail.SetTrailProgress(MathF.Round(share * Steps));
        }
    }
}

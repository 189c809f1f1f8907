namespace Vantor.Utils;

/// <summary>Makes everything on a canvas smaller on screens with certain aspect ratios.</summary>
public class AutoResolutionResizer : Component
{
    public AspectRatioMultiplier[] aspectRatios = [];
    public Canvas canvasScaler = null!;

    protected override void OnCreated()
    {
        var screen = World.Ui.ScreenSizeInPixels;
        var screenAspectRatio = screen.X / screen.Y;
        var fittingRatio = Array.Find(aspectRatios, ratio => screenAspectRatio <= ratio.minAspectRatio);
        if (fittingRatio is not null)
            canvasScaler.SizeInUnits *= new Vector2(1, fittingRatio.multiplyHeight);
    }

    /// <summary>A factor for the height of the canvas, and the screens on which it is used.</summary>
    public class AspectRatioMultiplier
    {
        /// <summary>The largest aspect ratio (width divided by height) of a screen on which the factor is used.</summary>
        public float minAspectRatio;
        public float multiplyHeight;
    }
}

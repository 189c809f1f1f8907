namespace Vantor.Utils;

/// <summary>Makes everything on a canvas smaller on screens with certain aspect ratios.</summary>
public class AutoResolutionResizer : Component
{
    public AspectRatioMultiplier[] aspectRatios = [];
    public Canvas canvasScaler = null!;

    protected override void OnCreated()
    {
        var screen = World.Ui.ScreenSizeInPixels;
        if (Array.Find(aspectRatios, ratio => ratio.minAspectRatio >= screen.X / screen.Y) is { } fitting)
            canvasScaler.SizeInUnits *= new System.Numerics.Vector2(1, fitting.multiplyHeight);
    }

    /// <summary>The scale factor of the canvas on screens whose aspect ratio (width divided by height) is at most <see cref="minAspectRatio"/>.</summary>
    public class AspectRatioMultiplier
    {
        public float minAspectRatio;
        public float multiplyHeight;
    }
}

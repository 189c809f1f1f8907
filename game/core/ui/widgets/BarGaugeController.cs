namespace Vantor.UI;

/// <summary>Compares two bars that lie on top of each other. While their values differ, a marker shows the value of the back bar.</summary>
public class BarGaugeController : Component
{
    /// <summary>The front bar.</summary>
    public FillBar fillBar = null!;

    /// <summary>The back bar.</summary>
    public FillBar underFillBar = null!;

    /// <summary>The area that the full bar covers.</summary>
    public AnchoredRect barTransform = null!;

    /// <summary>The marker.</summary>
    public SceneObject gauge = null!;

    /// <summary>Shows and hides the marker.</summary>
    public CanvasGroupTransition transition = null!;

    protected override void OnStep()
    {
        var frontValue = fillBar.currentValue;
        var backValue = underFillBar.currentValue;
        transition.DoTween(doEnable: backValue != frontValue);

        var fullBar = barTransform.WorldBounds;
        var backBarEnd = Maths.Lerp(fullBar.Min.X, fullBar.Max.X, Math.Clamp(backValue, 0, 1));
        gauge.Position = gauge.Position with { X = backBarEnd };
    }
}

namespace Vantor.UI;

/// <summary>Compares two bars that lie on top of each other. While their values differ, a marker shows the value of the back bar.</summary>
public class BarGaugeController : Component
{
    public FillBar fillBar = null!;
    public FillBar underFillBar = null!;
    public AnchoredRect barTransform = null!;
    public SceneObject gauge = null!;
    public CanvasGroupTransition transition = null!;

    protected override void OnStep()
    {
        var value = underFillBar.currentValue;
        transition.DoTween(fillBar.currentValue != value);
        var bar = barTransform.WorldBounds;
        gauge.Position = gauge.Position with { X = Maths.Lerp(bar.Min.X, bar.Max.X, Math.Clamp(value, 0, 1)) };
    }
}

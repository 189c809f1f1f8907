namespace Vantor.UI;

/// <summary>Shows a marker at the value of the back bar, as long as the front bar has another value.</summary>
public class BarGaugeController : Component
{
    public FillBar fillBar = null!;
    public FillBar underFillBar = null!;
    public Rect barTransform = null!;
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

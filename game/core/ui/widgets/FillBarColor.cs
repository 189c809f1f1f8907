namespace Vantor;

/// <summary>A bar that changes its colour with its value.</summary>
public class FillBarColor : FillBar
{
    /// <summary>Colours with their values, in ascending order. Colours between them are mixed.</summary>
    public (float Value, Colour Colour)[] gradient = [];
    public Graphic[] graphicsColor = [];

    protected override void SetFillBarValue(float value)
    {
        base.SetFillBarValue(value);
        var colour = Evaluate(value);
        foreach (var graphic in graphicsColor)
            graphic.Tint = colour;
    }

    Colour Evaluate(float value)
    {
        var above = Array.FindIndex(gradient, stop => stop.Value >= value);
        if (above <= 0)
            return gradient.Length == 0 ? Colour.White : gradient[above < 0 ? ^1 : 0].Colour;
        var (low, high) = (gradient[above - 1], gradient[above]);
        return Colour.Lerp(low.Colour, high.Colour, Maths.InverseLerp(low.Value, high.Value, value));
    }
}

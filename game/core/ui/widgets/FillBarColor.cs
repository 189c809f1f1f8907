namespace Vantor;

/// <summary>A bar whose parts take their colour from its value.</summary>
public class FillBarColor : FillBar
{
    /// <summary>Colours and the values at which they stand, in ascending order.</summary>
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

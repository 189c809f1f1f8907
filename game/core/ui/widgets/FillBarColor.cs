namespace Vantor;

/// <summary>A bar that changes its colour with its value.</summary>
public class FillBarColor : FillBar
{
    /// <summary>The bar's colours for certain values, in ascending order of the values. Between two of these values, their colours are mixed.</summary>
    public (float Value, Colour Colour)[] gradient = [];
    public Graphic[] graphicsColor = [];

    protected override void SetFillBarValue(float value)
    {
        base.SetFillBarValue(value);
        var colour = GetColour(value);
        foreach (var graphic in graphicsColor)
            graphic.Tint = colour;
    }

    Colour GetColour(float value)
    {
        if (gradient.Length == 0)
            return Colour.White;

        var upperIndex = Array.FindIndex(gradient, entry => entry.Value >= value);
        var isAboveGradient = upperIndex < 0;
        if (isAboveGradient)
            return gradient[^1].Colour;
        if (upperIndex == 0)
            return gradient[0].Colour;

        var low = gradient[upperIndex - 1];
        var high = gradient[upperIndex];
        return Colour.Lerp(low.Colour, high.Colour, Maths.InverseLerp(low.Value, high.Value, value));
    }
}

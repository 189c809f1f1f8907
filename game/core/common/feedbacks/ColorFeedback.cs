namespace Vantor.Feedbacks;

/// <summary>Gives pictures and lights another colour for a while.</summary>
public class ColorFeedback : BaseFeedback
{
    public Colour targetColor = Colour.White;

    /// <summary>Of the lights.</summary>
    public float targetIntensity;

    public Graphic[] targetImages = [];
    public SunLight[] targetLights = [];

    /// <summary>Pictures that stand in the world.</summary>
    public Graphic[] targetSprites = [];

    readonly Dictionary<Graphic, Colour> originalColors = [];
    readonly Dictionary<SunLight, (Colour Colour, float Intensity)> originalLights = [];

    /// <summary>What is coloured already keeps the colour that it had at first.</summary>
    public override void PlayFeedback()
    {
        foreach (var graphic in (Graphic[])[.. targetImages, .. targetSprites])
        {
            originalColors.TryAdd(graphic, graphic.Tint);
            graphic.Tint = targetColor;
        }
        foreach (var light in targetLights)
        {
            originalLights.TryAdd(light, (light.Colour, light.Intensity));
            light.Colour = targetColor;
            light.Intensity = targetIntensity;
        }
    }

    public override void StopFeedback()
    {
        foreach (var (graphic, colour) in originalColors)
            graphic.Tint = colour;
        foreach (var (light, original) in originalLights)
            (light.Colour, light.Intensity) = original;
        originalColors.Clear();
        originalLights.Clear();
    }
}

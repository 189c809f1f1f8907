namespace Vantor.Feedbacks;

/// <summary>Changes the colour of images and lights until the feedback is stopped.</summary>
public class ColorFeedback : BaseFeedback
{
    public Colour targetColor = Colour.White;

    /// <summary>Intensity of the <see cref="targetLights"/> while their colour is changed.</summary>
    public float targetIntensity;

    public Graphic[] targetImages = [];
    public SunLight[] targetLights = [];

    /// <summary>The images in the 3D world whose colour changes.</summary>
    public Graphic[] targetSprites = [];

    readonly Dictionary<Graphic, Colour> originalColors = [];
    readonly Dictionary<SunLight, (Colour Colour, float Intensity)> originalLights = [];

    /// <summary>Changes the colours of the images and lights, until <see cref="StopFeedback"/> restores them.</summary>
    public override void PlayFeedback()
    {
        foreach (var graphic in targetImages.Concat(targetSprites))
        {
            // if the colour is changed already, TryAdd keeps the original one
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

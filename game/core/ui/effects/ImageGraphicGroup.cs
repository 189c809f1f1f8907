namespace Vantor.UI;

/// <summary>Tints all graphics of an object together, for example when a button is pressed.</summary>
public class ImageGraphicGroup : Component
{
    Dictionary<Graphic, Colour>? childrensMaskable;

    /// <summary>The graphics of the object with their original colours. They are collected at first use.</summary>
    Dictionary<Graphic, Colour> OriginalColours =>
        childrensMaskable ??= Object.GetAllInBranch<Graphic>(withInactive: true).ToDictionary(static graphic => graphic, static graphic => graphic.Tint);

    /// <summary>Fades all graphics to a colour, which is multiplied with their original colours.</summary>
    /// <param name="useAlpha">If false, the transparency of the colour is ignored.</param>
    public void CrossFadeColour(Colour targetColor, float duration, bool ignoreTimeScale, bool useAlpha)
    {
        var factor = useAlpha ? targetColor : targetColor.WithAlpha(1);
        foreach (var (graphic, originalColour) in OriginalColours)
        {
            World.Tweens.Kill(graphic);
            var newColour = originalColour * factor;
            if (duration > 0)
                graphic.TweenTint(newColour, duration, Ease.Linear, unscaled: ignoreTimeScale);
            else
                graphic.Tint = newColour;
        }
    }

    public void SetMaskable(bool maskable)
    {
        var allGraphics = OriginalColours.Keys;
        foreach (var graphic in allGraphics)
            graphic.IsCutByMasks = maskable;
    }
}

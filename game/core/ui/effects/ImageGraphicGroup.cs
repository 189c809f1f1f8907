namespace Vantor.UI;

/// <summary>Tints all graphics of an object together, for example when a button is pressed.</summary>
public class ImageGraphicGroup : Component
{
    // the original colours of the graphics, read at first use; a tint is multiplied with them
    Dictionary<Graphic, Colour>? childrensMaskable;

    Dictionary<Graphic, Colour> OriginalColours =>
        childrensMaskable ??= Object.GetAllInBranch<Graphic>(withInactive: true).ToDictionary(static graphic => graphic, static graphic => graphic.Tint);

    public void CrossFadeColor(Colour targetColor, float duration, bool ignoreTimeScale, bool useAlpha)
    {
        foreach (var (graphic, own) in OriginalColours)
        {
            World.Tweens.Kill(graphic);
            var colour = own * (useAlpha ? targetColor : targetColor.WithAlpha(1));
            if (duration > 0)
                graphic.TweenTint(colour, duration, Ease.Linear, unscaled: ignoreTimeScale);
            else
                graphic.Tint = colour;
        }
    }

    public void SetMaskable(bool maskable)
    {
        foreach (var graphic in OriginalColours.Keys)
            graphic.IsCutByMasks = maskable;
    }
}

namespace Vantor.UI;

/// <summary>Passes a colour on to everything that is seen on an object, so that a button tints all that lies on it.</summary>
public class ImageGraphicGroup : Component
{
    // taken at the first use; the colour that is passed on lies over them like a glass
    Dictionary<Graphic, Colour>? childrensMaskable;

    Dictionary<Graphic, Colour> Graphics =>
        childrensMaskable ??= Object.GetAllInBranch<Graphic>(withInactive: true).ToDictionary(static graphic => graphic, static graphic => graphic.Tint);

    public void CrossFadeColor(Colour targetColor, float duration, bool ignoreTimeScale, bool useAlpha)
    {
        foreach (var (graphic, own) in Graphics)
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
        foreach (var graphic in Graphics.Keys)
            graphic.Maskable = maskable;
    }
}

using Engine;

namespace Vantor.UI;

/// <summary>Passes a colour on to everything that is seen on an object, so that a button tints all that lies on it.</summary>
public class ImageGraphicGroup : Component
{
    List<Graphic>? childrensMaskable;

    List<Graphic> Graphics => childrensMaskable ??= Object.GetAllInBranch<Graphic>(withInactive: true);

    public void CrossFadeColor(Colour targetColor, float duration, bool ignoreTimeScale, bool useAlpha)
    {
        foreach (var graphic in Graphics)
        {
            World.Tweens.Kill(graphic);
            var colour = useAlpha ? targetColor : targetColor.WithAlpha(graphic.Tint.A);
            if (duration > 0)
                graphic.TweenTint(colour, duration, Ease.Linear, unscaled: ignoreTimeScale);
            else
                graphic.Tint = colour;
        }
    }

    public void SetMaskable(bool maskable) => Graphics.ForEach(graphic => graphic.Maskable = maskable);
}

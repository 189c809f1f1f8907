namespace Vantor;

/// <summary>Tints the edges of the screen, for example as a warning. The tinted area grows with the intensity.</summary>
public class Vignette : Component
{
    public CanvasGroup canvasGroup = null!;

    /// <summary>Seconds in which the vignette changes to a new intensity.</summary>
    public float secondsToUpdate;

    /// <summary>Rectangle whose width grows with the vignette's intensity.</summary>
    public AnchoredRect sizeControl = null!;

    public Image[] edgeImages = [];

    public float minIntensityMutiplier;
    public float maxIntensityMutiplier;
    public float defaultWidth;

    protected override void OnEnabled() => defaultWidth = sizeControl.Width;

    /// <param name="isWarning">True for a red vignette, false for a golden one.</param>
    public void SetIntensity(float intensity, bool isWarning = true)
    {
        if (intensity > 0)
            Array.ForEach(edgeImages, shade => shade.Tint = isWarning ? Theme.WarningRed : Theme.GoldLight);
        World.Tweens.Kill(canvasGroup);
        World.Tweens.Kill(sizeControl.Object);
        canvasGroup.TweenAlpha(intensity > 0.001f ? 1 : 0, secondsToUpdate);
        var width = defaultWidth * Maths.Lerp(minIntensityMutiplier, maxIntensityMutiplier, Math.Clamp(intensity, 0, 1));
        sizeControl.TweenSize(sizeControl.SizeDelta + new Vector2(width - sizeControl.Width, 0), secondsToUpdate);
    }
}

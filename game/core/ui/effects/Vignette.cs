namespace Vantor;

/// <summary>Closes in on the screen's edges the more intense a moment is.</summary>
public class Vignette : Component
{
    public CanvasGroup canvasGroup = null!;

    /// <summary>How long each change takes.</summary>
    public float secondsToUpdate;

    /// <summary>Its width grows with the intensity.</summary>
    public Rect sizeControl = null!;

    public Image[] shades = [];

    public float minIntensityMutiplier;
    public float maxIntensityMutiplier;
    public float defaultWidth;

    protected override void OnEnabled() => defaultWidth = sizeControl.Width;

    /// <param name="isWarning">Red; else they shine on the player.</param>
    public void SetIntensity(float intensity, bool isWarning = true)
    {
        if (intensity > 0)
            Array.ForEach(shades, shade => shade.Tint = isWarning ? Theme.Alarm : Theme.GoldLight);
        World.Tweens.Kill(canvasGroup);
        World.Tweens.Kill(sizeControl.Object);
        canvasGroup.TweenAlpha(intensity > 0.001f ? 1 : 0, secondsToUpdate);
        var width = defaultWidth * Maths.Lerp(minIntensityMutiplier, maxIntensityMutiplier, Math.Clamp(intensity, 0, 1));
        sizeControl.TweenSize(sizeControl.SizeDelta + new Vector2(width - sizeControl.Width, 0), secondsToUpdate);
    }
}

namespace Vantor;

/// <summary>Tints the edges of the screen, for example as a warning. The tinted area grows with the intensity.</summary>
public class Vignette : Component
{
    /// <summary>A warm gold that covers little. A paler colour would look like mist in a dark room, and a stronger one would make the room look dirty.</summary>
    static readonly Colour softGold = Colour.FromHex("FFB347").WithAlpha(0.24f);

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

    /// <summary>Lets the vignette grow or shrink slowly to a new intensity.</summary>
    /// <param name="intensity">From 0, which hides the vignette, to 1.</param>
    /// <param name="isWarning">True for a red vignette, false for a golden one.</param>
    public void SetIntensity(float intensity, bool isWarning = true)
    {
        // a vignette that disappears keeps its colour
        if (intensity > 0)
            SetColour(isWarning ? Theme.WarningRed : softGold);

        World.Tweens.Kill(canvasGroup);
        World.Tweens.Kill(sizeControl.Object);

        var isVisible = intensity > 0.001f;
        canvasGroup.TweenAlpha(isVisible ? 1 : 0, secondsToUpdate);

        var widthFactor = Maths.Lerp(minIntensityMutiplier, maxIntensityMutiplier, Math.Clamp(intensity, 0, 1));
        var widthChange = defaultWidth * widthFactor - sizeControl.Width;
        var newSize = sizeControl.SizeDelta + new Vector2(widthChange, 0);
        sizeControl.TweenSize(newSize, secondsToUpdate);
    }

    void SetColour(Colour colour)
    {
        foreach (var image in edgeImages)
            image.Tint = colour;
    }
}

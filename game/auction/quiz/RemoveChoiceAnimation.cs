namespace Vantor.UI;

/// <summary>The animation that shakes and fades out the button of a wrong price in the price quiz.</summary>
public class RemoveChoiceAnimation : Component
{
    const float ShakeSeconds = 0.2f, FadeSeconds = 0.25f;

    public CanvasGroup canvasGroup = null!;

    public async Task TriggerAnimation()
    {
        await Object.TweenPositionShake(ShakeSeconds, maxOffset: new(8, 0, 0), joltsPerSecond: 24);
        await canvasGroup.TweenAlpha(0, FadeSeconds);
        Object.SetActive(false);

        // the next round shows this button again
        canvasGroup.Alpha = 1;
    }
}

namespace Vantor.UI;

/// <summary>The animation that removes a wrong price from the choices of the price quiz. The button is visible again in the next round.</summary>
public class RemoveChoiceAnimation : Component
{
    const float ShakeSeconds = 0.2f, FadeSeconds = 0.25f;

    public CanvasGroup canvasGroup = null!;

    public async Task TriggerAnimation()
    {
        await Object.TweenPositionShake(ShakeSeconds, new(8, 0, 0), 24);
        await canvasGroup.TweenAlpha(0, FadeSeconds);
        Object.SetActive(false);
        canvasGroup.Alpha = 1;
    }
}

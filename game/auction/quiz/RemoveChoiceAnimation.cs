namespace Vantor.UI;

/// <summary>The animation that removes a price from the screen. The price is visible again in the next round.</summary>
public class RemoveChoiceAnimation : Component
{
    const float Shake = 0.2f, Fade = 0.25f;

    public CanvasGroup canvasGroup = null!;

    public async Task TriggerAnimation()
    {
        await Object.TweenShake(Shake, new(8, 0, 0), 24);
        await canvasGroup.TweenAlpha(0, Fade);
        Object.SetActive(false);
        canvasGroup.Alpha = 1;
    }
}

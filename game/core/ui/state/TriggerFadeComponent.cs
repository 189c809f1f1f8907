using static Vantor.UI.UILoadingScreen;

namespace Vantor.Utils;

/// <summary>Provides a method that fades the screen out and in again. Used as the click action of a button.</summary>
public class TriggerFadeComponent : Component
{
    /// <summary>Duration in seconds.</summary>
    public float fadeDuration = 0.2f;

    public void DoFade() => StartRoutine(Fade());

    IEnumerator Fade()
    {
        HelperCore.StartLoading(LoadingScreenType.FADE_TRANSITION);
        try
        {
            yield return new WaitSeconds(fadeDuration);
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.FADE_TRANSITION);
        }
    }
}

using static Vantor.UI.UILoadingScreen;

namespace Vantor.Utils;

/// <summary>Fades the screen out and in when a button calls it.</summary>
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

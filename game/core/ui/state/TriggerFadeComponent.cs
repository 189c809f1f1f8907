using static Vantor.UI.UILoadingScreen;

namespace Vantor.Utils;

/// <summary>Lets a layout bind a short fade to a button.</summary>
public class TriggerFadeComponent : Component
{
    /// <summary>Seconds.</summary>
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

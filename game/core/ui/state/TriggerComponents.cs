using System.Collections;
using Engine;
using Oskel.Events;
using Vantor.Events;
using Vantor.Helper;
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
        EventManager.Instance.DispatchEvent(new TriggerLoadingUI(true, LoadingScreenType.FADE_TRANSITION));
        try
        {
            yield return new WaitSeconds(fadeDuration);
        }
        finally
        {
            EventManager.InstanceOrNone?.DispatchEvent(new TriggerLoadingUI(false, LoadingScreenType.FADE_TRANSITION));
        }
    }
}

/// <summary>Lets a layout bind the way back to the city to a button.</summary>
public class TriggerCityPageComponent : Component
{
    public void TriggerGlobalPageEvent() => HelperCity.GoToCityPage();
}

using static Vantor.UI.UILoadingScreen;

namespace Oskel.UI;

/// <summary>The overlays behind which pages load. They follow with the next frame's events.</summary>
static class PageOverlays
{
    /// <summary>Seconds that the fade takes to cover the screen, or to uncover it.</summary>
    public const float DELAY_FADE_TRANSITION = 0.75f;

    public static void Ask(bool isShow, LoadingScreenType type, int priority) =>
        EventManager.Instance.QueueEvent(new TriggerLoadingUI(isShow, type, priority));

    public static Task Fade(bool isShow)
    {
        Ask(isShow, LoadingScreenType.GATE_TRANSITION, 0);
        return Wait.Seconds(DELAY_FADE_TRANSITION);
    }
}

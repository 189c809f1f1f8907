using static Vantor.UI.UILoadingScreen;

namespace Oskel.UI;

/// <summary>The overlays behind which pages load. They follow with the next frame's events.</summary>
static class PageOverlays
{
    /// <summary>Seconds that the fade takes to cover the screen, or to uncover it.</summary>
    public const float DELAY_FADE_TRANSITION = 0.75f;

    public static void Ask(bool isShow, LoadingScreenType type, int priority) =>
        EventManager.Instance.QueueEvent(new TriggerLoadingUI(isShow, type, priority));

    /// <summary>Ends when the gates have come to rest. Those that were shut already keep nobody waiting.</summary>
    public static Task Fade(bool isShow)
    {
        var shut = isShow ? World.Current.Scenes.Find<UILoadingScreen>()?.SecondsShown(LoadingScreenType.GATE_TRANSITION) ?? 0 : 0;
        Ask(isShow, LoadingScreenType.GATE_TRANSITION, 0);
        return shut < DELAY_FADE_TRANSITION ? Wait.Seconds(DELAY_FADE_TRANSITION - shut) : Task.CompletedTask;
    }
}

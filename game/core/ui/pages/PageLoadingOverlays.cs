using static Vantor.UI.UILoadingScreen;

namespace Oskel.UI;

/// <summary>Shows and hides the loading overlays of pages. They change in the next frame.</summary>
static class PageLoadingOverlays
{
    /// <summary>Seconds that the gates need to cover the screen, or to uncover it.</summary>
    public const float DELAY_FADE_TRANSITION = 0.75f;

    public static void Request(bool isShow, LoadingScreenType type, int priority) =>
        EventManager.Instance.QueueEvent(new TriggerLoadingUI(isShow, type, priority));

    /// <summary>Closes or opens the gates, a loading overlay that slides over the screen, and waits until they stop. If they are already closed, it doesn't
    /// wait.</summary>
    public static Task MoveGates(bool isShow)
    {
        var shut = isShow ? World.Current.Scenes.Find<UILoadingScreen>()?.SecondsShown(LoadingScreenType.GATE_TRANSITION) ?? 0 : 0;
        Request(isShow, LoadingScreenType.GATE_TRANSITION, 0);
        return shut < DELAY_FADE_TRANSITION ? Wait.Seconds(DELAY_FADE_TRANSITION - shut) : Task.CompletedTask;
    }
}

using static Vantor.UI.UILoadingScreen;

namespace Oskel.UI;

/// <summary>Shows and hides the loading overlays of pages. Each change takes effect in the next frame.</summary>
static class PageLoadingOverlays
{
    /// <summary>Seconds to wait until the gates, a loading overlay, have certainly covered or uncovered the screen.</summary>
    public const float DELAY_FADE_TRANSITION = 0.75f;

    /// <param name="sortOrder">If several overlays are shown, the one with the highest number covers the others.</param>
    public static void ShowOrHideOverlay(bool isShown, LoadingScreenType type, int sortOrder) =>
        EventManager.Instance.QueueEvent(new TriggerLoadingUI(isShown, type, sortOrder));

    /// <summary>Closes or opens the gates, a loading overlay that slides over the screen, and waits until they have stopped.
    /// When closing, doesn't wait if the gates are closed already.</summary>
    public static Task CloseOrOpenScreenGates(bool shouldClose)
    {
        var secondsToWait = DELAY_FADE_TRANSITION;
        if (shouldClose)
        {
            // an earlier call may already have closed the gates
            var loadingScreen = World.Current.Scenes.Find<UILoadingScreen>();
            var secondsSinceClosing = loadingScreen?.GetSecondsShown(LoadingScreenType.GATE_TRANSITION) ?? 0;
            secondsToWait -= secondsSinceClosing;
        }

        ShowOrHideOverlay(isShown: shouldClose, LoadingScreenType.GATE_TRANSITION, sortOrder: 0);
        return secondsToWait > 0 ? Wait.Seconds(secondsToWait) : Task.CompletedTask;
    }
}

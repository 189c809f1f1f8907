using static Vantor.UI.UILoadingScreen;

namespace Vantor.Events;

/// <summary>Asks for a loading overlay, or takes one request for it back.</summary>
/// <param name="priority">The overlay's place among its siblings.</param>
/// <param name="forced">With a hide: takes every request back.</param>
public record TriggerLoadingUI(
    bool doShow, LoadingScreenType loadingType, int priority = 0, bool playFeedbacks = true, bool forced = false) : GameEvent;

/// <summary>Forgets the open requests for an overlay; it goes a second later.</summary>
public record TriggerLoadingUIChangeCount(LoadingScreenType loadingType) : GameEvent;

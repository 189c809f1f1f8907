using static Vantor.UI.UILoadingScreen;

namespace Vantor.Events;

/// <summary>Requests a loading overlay, or withdraws one request. The overlay stays until all requests are withdrawn.</summary>
/// <param name="priority">Sibling index of the overlay. An overlay with a higher index lies on top.</param>
/// <param name="forced">If doShow is false, withdraws all requests instead of one.</param>
public record TriggerLoadingUI(
    bool doShow, LoadingScreenType loadingType, int priority = 0, bool playFeedbacks = true, bool forced = false) : GameEvent;

/// <summary>Withdraws all requests for a loading overlay. The overlay disappears within about a second.</summary>
public record TriggerLoadingUIChangeCount(LoadingScreenType loadingType) : GameEvent;

namespace Vantor.UI;

/// <summary>Shows the loading overlays. Several features can request the same overlay. It stays until all of them have withdrawn their request.</summary>
public class UILoadingScreen : Component
{
    /// <summary>Seconds between two checks for overlays that are still visible without a request.</summary>
    const float ORIGINAL_CHECK_DELAY = 1;

    const int MaxRequests = 9999;

    public Dictionary<LoadingScreenType, LoadingScreen> dictionaryLoadingScreen = [];

    /// <summary>Translates the loading text into the player's language. Disabled until OnBackendSegmentationComplete is sent.</summary>
    public Component? loadingTextLocalization;

    readonly Listeners listeners = new();
    readonly List<LoadingScreenType> showingLoadingScreens = [];
    float delayCheckTimer = ORIGINAL_CHECK_DELAY;

    protected override void OnEnabled() => listeners
        .Add<TriggerLoadingUI>(TriggerLoadingScreen)
        .Add<TriggerLoadingUIChangeCount>(TriggerLoadingScreenClearCount)
        .Add<OnBackendSegmentationComplete>(EnableLoadingLocalization);

    protected override void OnDisabled() => listeners.RemoveAll();

    public bool IsShow(LoadingScreenType loadingType) => dictionaryLoadingScreen.GetValueOrDefault(loadingType)?.showCount > 0;

    /// <summary>Returns for how many seconds the overlay has been visible, or 0 if it is hidden.</summary>
    public float GetSecondsShown(LoadingScreenType loadingType) =>
        IsShow(loadingType) ? (float)(World.Time.ScaledSeconds - dictionaryLoadingScreen[loadingType].shownTime) : 0;

    /// <summary>Counts a request for an overlay, or its withdrawal. Shows the overlay while it has requests.</summary>
    public void TriggerLoadingScreen(TriggerLoadingUI command)
    {
        if (command.loadingType == LoadingScreenType.NONE)
            return;

        var screen = dictionaryLoadingScreen[command.loadingType];
        var wasVisible = screen.showCount > 0;
        screen.showCount = GetNewRequestCount(screen.showCount, command);
        var isVisible = screen.showCount > 0;

        screen.baseTransition.DoTween(isVisible);
        screen.baseTransition.Object.SiblingIndex = command.priority;

        if (isVisible != wasVisible)
            ReportChange(screen, isVisible, command);

        // postpones the next call of HideOverlaysWithoutRequests
        delayCheckTimer = ORIGINAL_CHECK_DELAY;
    }

    static int GetNewRequestCount(int requestCount, TriggerLoadingUI command)
    {
        if (command.doShow)
            return Math.Min(requestCount + 1, MaxRequests);
        return command.forced ? 0 : Math.Max(requestCount - 1, 0);
    }

    /// <summary>Plays the sounds and animations of an overlay that has appeared or disappeared, and informs all listeners.</summary>
    void ReportChange(LoadingScreen screen, bool isVisible, TriggerLoadingUI command)
    {
        screen.shownTime = World.Time.ScaledSeconds;
        if (command.playFeedbacks)
        {
            var feedbacks = isVisible ? screen.showFeedbacks : screen.hideFeedbacks;
            feedbacks?.PlayFeedbacks();
        }

        SendVisibleOverlays(command.loadingType, isVisible);
    }

    /// <summary>Adds an overlay to the list of visible ones, or removes it, and sends the new list.</summary>
    void SendVisibleOverlays(LoadingScreenType loadingType, bool isVisible)
    {
        showingLoadingScreens.Remove(loadingType);
        if (isVisible)
            showingLoadingScreens.Add(loadingType);
        Send(new OnLoadingUI(showingLoadingScreens));
    }

    /// <summary>Withdraws all requests for an overlay. The overlay disappears at the next check in <see cref="OnStep"/>.</summary>
    public void TriggerLoadingScreenClearCount(TriggerLoadingUIChangeCount command)
    {
        if (command.loadingType != LoadingScreenType.NONE)
            dictionaryLoadingScreen[command.loadingType].showCount = 0;
    }

    public void EnableLoadingLocalization(OnBackendSegmentationComplete _) => loadingTextLocalization?.Enabled = true;

    protected override void OnStep()
    {
        if (delayCheckTimer > 0)
        {
            delayCheckTimer -= World.Time.DeltaSeconds;
            return;
        }

        delayCheckTimer = ORIGINAL_CHECK_DELAY;
        HideOverlaysWithoutRequests();
    }

    /// <summary>Hides overlays that are still visible, although all requests for them were withdrawn.</summary>
    void HideOverlaysWithoutRequests()
    {
        foreach (var (loadingType, screen) in dictionaryLoadingScreen)
        {
            var mustHide = screen.showCount == 0 && screen.baseTransition.hasEntered;
            if (!mustHide)
                continue;

            screen.baseTransition.SetState(false);
            if (showingLoadingScreens.Contains(loadingType))
                SendVisibleOverlays(loadingType, isVisible: false);
        }
    }

    public enum LoadingScreenType
    {
        NONE = -1,
        FULL_SCREEN = 0,
        MINIMAL = 1,
        INTERN_AUCTION = 2,
        FADE_TRANSITION = 3,
        SCENE_AUCTION = 4,
        VISIT_GALLERY = 5,
        PLAYER_GALLERY = 6,
        GATE_TRANSITION = 7,
        FADE_CONSTRUCTION = 8,
        CLOUNDS_TRANSITION = 9,

        /// <summary>Shows nothing, but blocks touches like the other loading screens.</summary>
        INVISIBLE = 10,
    }

    /// <summary>A loading overlay, and the requests for it.</summary>
    public class LoadingScreen(BaseTransition baseTransition)
    {
        public readonly BaseTransition baseTransition = baseTransition;
        public FeedbacksSystem? showFeedbacks;
        public FeedbacksSystem? hideFeedbacks;

        /// <summary>Number of requests for this overlay that haven't been withdrawn.</summary>
        public int showCount;

        /// <summary>Time at which the overlay appeared, in seconds of the world's clock.</summary>
        public double shownTime;
    }
}

namespace Vantor.UI;

/// <summary>Shows the loading overlays. Several features can request the same overlay. It stays until all of them have withdrawn their request.</summary>
public class UILoadingScreen : Component
{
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

    public void TriggerLoadingScreen(TriggerLoadingUI command)
    {
        if (command.loadingType == LoadingScreenType.NONE)
            return;

        var screen = dictionaryLoadingScreen[command.loadingType];
        var wasVisible = screen.showCount > 0;
        screen.showCount = command switch
        {
            { doShow: true } => Math.Min(screen.showCount + 1, MaxRequests),
            { forced: true } => 0,
            _ => Math.Max(screen.showCount - 1, 0),
        };
        var isVisible = screen.showCount > 0;
        screen.baseTransition.DoTween(isVisible);
        screen.baseTransition.Object.SiblingIndex = command.priority;
        delayCheckTimer = ORIGINAL_CHECK_DELAY;
        if (isVisible == wasVisible)
            return;

        screen.shownTime = World.Time.ScaledSeconds;
        if (command.playFeedbacks)
            (isVisible ? screen.showFeedbacks : screen.hideFeedbacks)?.PlayFeedbacks();
        SendVisibleOverlays(command.loadingType, isVisible);
    }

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
        foreach (var (loadingType, screen) in dictionaryLoadingScreen)
            if (screen is { showCount: 0, baseTransition.hasEntered: true })
            {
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

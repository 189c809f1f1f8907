namespace Vantor;

/// <summary>Restarts the game for a player who returns to the city after a long time. There are two exceptions: during a visit to another city, because a
/// restart would end the visit, which has cost a bus ticket; and while the player edits a gallery room, because unpublished changes would be lost.</summary>
public class IdleTimerResetController : Component
{
    const double MINUTES_AWAY_TO_RESET = 15;

    /// <summary>How many seconds the game's clock may be late before the server is asked for the time.</summary>
    const double MaxClockDelaySeconds = 5;

    readonly Listeners listeners = new();

    DateTimeOffset exitTime;

    /// <summary>The time of the last step in which the game had the focus.</summary>
    DateTimeOffset LastFocusTime
    {
        get => exitTime;
        set => exitTime = value;
    }

    /// <summary>The value of <see cref="GameTime.RealSeconds"/> at <see cref="LastFocusTime"/>.</summary>
    double lastFocusRealSeconds;

    bool isAway, isAdOpen;

    bool IsInCity => World.Scenes.Find(GameSceneNames.City) is not null
        && GameData.Gameplay is { hasEntered: false, isLeavingAuction: false };

    static bool IsEditingGallery => GalleryPageNames.IsEditorPage(GameData.Pages.currentPage);

    static bool IsVisiting => GameData.Player.isVisitingCity;

    protected override void OnCreated()
    {
        LastFocusTime = World.Clock.GetUtcNow();
        lastFocusRealSeconds = World.Time.RealSeconds;
        listeners.Add<OnShowAdStart>(_ => isAdOpen = true).Add<OnShowAdEnd>(_ => isAdOpen = false);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnFocus(bool hasFocus) => isAway = !hasFocus;

    /// <summary>Restarts the game if it has the focus again after a long time. After a shorter time, corrects the game's clock if necessary.</summary>
    protected override void OnStep()
    {
        if (isAway)
            return;

        var now = World.Clock.GetUtcNow();
        var realSeconds = World.Time.RealSeconds;
        var timeWithoutFocus = (now - LastFocusTime).Duration();
        var mustRestart = timeWithoutFocus.TotalMinutes > MINUTES_AWAY_TO_RESET && !IsEditingGallery && !IsVisiting;

        // the restart waits until an open ad has ended, so that the player still gets the reward for the ad
        if (mustRestart && isAdOpen)
            return;

        if (mustRestart)
            RestartIfInCity();
        else
            CorrectClockIfLate(passedSeconds: timeWithoutFocus.TotalSeconds, countedSeconds: realSeconds - lastFocusRealSeconds);

        LastFocusTime = now;
        lastFocusRealSeconds = realSeconds;
    }

    void RestartIfInCity()
    {
        if (HelperCore.IsFeatureEnabled(FeatureToggle.IDLE_TIMER_RESET) && IsInCity)
            CallLater(0.05f, HelperCore.ResetGame);
    }

    /// <summary>Corrects the game's clock if it has counted too few seconds. On some systems, it stands still while the computer is asleep.</summary>
    void CorrectClockIfLate(double passedSeconds, double countedSeconds)
    {
        var delaySeconds = passedSeconds - countedSeconds;
        if (delaySeconds > MaxClockDelaySeconds && IsInCity)
            CorrectClock();
    }

    /// <summary>Sends a request to the server. Its response sets the game's clock to the right time.</summary>
    static void CorrectClock() => CityBuildingRequests.GetCity().Forget();
}

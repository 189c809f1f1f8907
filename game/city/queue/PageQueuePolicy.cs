namespace Vantor.UI;

/// <summary>
/// Decides which pages may open by themselves in the city, depending on what the player has seen since the last return there. Times are in unscaled seconds.
/// </summary>
sealed class PageQueuePolicy
{
    /// <summary>Number of pages that may open by themselves at the start of the game.</summary>
    const int MaxPagesAtStart = 2;

    /// <summary>Seconds that must pass between two pages that the player didn't request.</summary>
    const double SecondsBetweenPages = 600;

    /// <summary>Seconds after the player's return to the city in which no page opens. The player can look around, and rewards can arrive.</summary>
    const double ArrivalSeconds = 2;

    /// <summary>True until the player leaves the city for the first time in this session.</summary>
    public bool isFirstStay;

    /// <summary>True after a reward was shown. The popup of a new season then waits until the player returns to the city again.</summary>
    public bool hasShownReward;

    /// <summary>True after the player has been away from the city. Closing an ordinary page doesn't count as a return.</summary>
    bool hasLeftCity;

    /// <summary>True after the player has tapped something in the city.</summary>
    bool isPlayerBusy;

    /// <summary>True after the result of a season or a league was shown. The next result waits until the player returns to the city again.</summary>
    bool hasShownOutcome;

    /// <summary>True while the page with that result is still open.</summary>
    bool isOutcomeOpen;

    /// <summary>True after a new level was celebrated. News and questions then wait until the player returns again.</summary>
    bool hasCelebratedLevel;

    int pagesLeftAtStart = MaxPagesAtStart, opened;
    double lastOpened, arrived;

    public void StartGame() =>
        (isFirstStay, opened, hasShownOutcome, isOutcomeOpen, hasCelebratedLevel, hasShownReward) = (true, 0, false, false, false, false);

    public void LeaveCity() => hasLeftCity = true;

    /// <summary>Stores the time at which the player arrived in the city.</summary>
    public void ArriveInCity(double now) => arrived = now;

    /// <summary>Updates the state when the city's main page is shown again.</summary>
    public void ReturnToMainPage(double now)
    {
        (isPlayerBusy, hasShownReward, arrived) = (false, false, now);
        (hasShownOutcome, isOutcomeOpen) = (isOutcomeOpen || hasShownOutcome && !hasLeftCity, false);
        hasCelebratedLevel &= !hasLeftCity;
        hasLeftCity = false;
    }

    public void SetPlayerBusy() => (isPlayerBusy, pagesLeftAtStart) = (true, 0);

    public void SetLevelCelebrated() => hasCelebratedLevel = true;

    public void AddOpenedPage(QueuedPageData page, double now)
    {
        if (page.IsMissedResult)
            (hasShownOutcome, isOutcomeOpen) = (true, !page.isPopup);
        hasShownReward |= !page.CanWait;
        (pagesLeftAtStart, lastOpened, opened) = (pagesLeftAtStart - 1, now, opened + 1);
    }

    public bool IsArriving(double now) => now - arrived < ArrivalSeconds;

    public bool CanOpen(QueuedPageData page, double now)
    {
        var hasPauseEnded = now - lastOpened > SecondsBetweenPages;
        // pages that the player didn't request open only after a return to the city, never between two taps
        if (page.IsUnsolicited && (isPlayerBusy || pagesLeftAtStart <= 0 && !hasPauseEnded))
            return false;
        // at the start of the game, mystery boxes and the daily gift come first; other news wait until the player returns to the city
        if (page.CanWait && (hasCelebratedLevel || isFirstStay && opened >= MaxPagesAtStart && !hasPauseEnded))
            return false;
        // after a reward, only the popup of a season waits; the result of a league can't wait, because the league stays closed until the player has seen it
        return !page.IsMissedResult || !hasShownOutcome && !((isPlayerBusy || hasShownReward && page.isPopup) && page.kind == QueuedPageKind.MissedResults);
    }
}

namespace Vantor.UI;

/// <summary>
/// Decides which pages may open by themselves in the city, depending on what the player has seen since the last return there. Times are in unscaled seconds.
/// </summary>
sealed class AutoOpenedPagePolicy
{
    /// <summary>Number of pages that may open by themselves at the start of the game.</summary>
    const int MaxPagesAtStart = 2;

    /// <summary>Seconds that must pass between two pages that the player didn't request.</summary>
    const double SecondsBetweenPages = 600;

    /// <summary>Seconds after the player's return to the city in which no page opens. The player can look around, and rewards can arrive.</summary>
    const double ArrivalSeconds = 2;

    /// <summary>True until the player leaves the city for the first time in this session.</summary>
    public bool isFirstCityStay;

    /// <summary>True after a reward was shown. The popup of a new season then waits until the player returns to the city again.</summary>
    public bool hasShownRewardDuringStay;

    /// <summary>True after the player has been away from the city. Closing an ordinary page doesn't count as a return.</summary>
    bool hasLeftCity;

    /// <summary>True after the player has tapped something in the city.</summary>
    bool isPlayerBusy;

    /// <summary>True after the result of a season or a league was shown. The next result waits until the player returns to the city again.</summary>
    bool hasShownResult;

    /// <summary>True while the page with the result of a season or a league is open.</summary>
    bool isResultOpen;

    /// <summary>True after a new level was celebrated. All pages that aren't important then wait until the player returns to the city again.</summary>
    bool hasCelebratedLevel;

    int pagesLeftAtStart = MaxPagesAtStart, openedPageCount;
    double lastOpeningTime, arrivalTime;

    public void OnGameStarted() =>
        (isFirstCityStay, openedPageCount, hasShownResult, isResultOpen, hasCelebratedLevel, hasShownRewardDuringStay) = (true, 0, false, false, false, false);

    public void OnCityLeft() => hasLeftCity = true;

    /// <summary>Stores the time at which the player arrived in the city.</summary>
    public void OnCityEntered(double secondsSinceGameStart) => arrivalTime = secondsSinceGameStart;

    /// <summary>Updates which pages may open by themselves. Called when the city's main page is shown again.</summary>
    public void OnMainPageShown(double now)
    {
        (isPlayerBusy, hasShownRewardDuringStay, arrivalTime) = (false, false, now);
        (hasShownResult, isResultOpen) = (isResultOpen || hasShownResult && !hasLeftCity, false);
        hasCelebratedLevel &= !hasLeftCity;
        hasLeftCity = false;
    }

    public void SetPlayerBusy() => (isPlayerBusy, pagesLeftAtStart) = (true, 0);

    public void OnLevelCelebrated() => hasCelebratedLevel = true;

    public void OnPageOpened(QueuedPageData page, double now)
    {
        if (page.IsMissedResult)
            (hasShownResult, isResultOpen) = (true, !page.isPopup);
        hasShownRewardDuringStay |= !page.CanWait;
        (pagesLeftAtStart, lastOpeningTime, openedPageCount) = (pagesLeftAtStart - 1, now, openedPageCount + 1);
    }

    public bool HasJustArrived(double now) => now - arrivalTime < ArrivalSeconds;

    public bool CanOpenPage(QueuedPageData page, double now)
    {
        var hasPauseEnded = now - lastOpeningTime > SecondsBetweenPages;
        // pages that the player didn't request open only after a return to the city, never between two taps
        if (page.IsUnsolicited && (isPlayerBusy || pagesLeftAtStart <= 0 && !hasPauseEnded))
            return false;
        // less important pages wait, so that not too many pages open after a level-up or at the start of the game
        if (page.CanWait && (hasCelebratedLevel || isFirstCityStay && openedPageCount >= MaxPagesAtStart && !hasPauseEnded))
            return false;
        // the result of a past season or league waits if it would interrupt the player, or follow another result or reward
        return !page.IsMissedResult || !hasShownResult && !((isPlayerBusy || hasShownRewardDuringStay && page.isPopup) && page.kind == QueuedPageKind.MissedResults);
    }
}

namespace Vantor.UI;

/// <summary>
/// Decides which pages may open by themselves in the city, so that the player doesn't see too many at once. All times are in unscaled seconds.
/// </summary>
sealed class AutoOpenedPagePolicy
{
    /// <summary>Number of pages that may open by themselves at the start of the game.</summary>
    const int MaxPagesAtStart = 2;

    /// <summary>
    /// Seconds that must pass after a page has opened by itself before news or offers may open. The first pages after the start of the game needn't wait.
    /// </summary>
    const double SecondsBetweenPages = 600;

    /// <summary>Seconds after the player's return to the city during which no news or offers open by themselves. The player can look around first.</summary>
    const double ArrivalSeconds = 2;

    /// <summary>True until the player leaves the city for the first time in this session.</summary>
    public bool isFirstCityStay;

    /// <summary>True after a reward was shown. The popup of a new season then waits until the player returns to the city again.</summary>
    public bool hasShownRewardDuringStay;

    /// <summary>True if the player has been in another place, such as an auction, since the city's main page was last opened.</summary>
    bool hasLeftCity;

    /// <summary>True after the player has tapped something in the city.</summary>
    bool isPlayerBusy;

    /// <summary>True after the result of a season or a league was shown. The next result waits until the player returns to the city again.</summary>
    bool hasShownResult;

    /// <summary>True while the page with the result of a season or a league is open.</summary>
    bool isResultOpen;

    /// <summary>
    /// True after the player has reached a new level. News, offers and results of past seasons then open only after the player's next return to the city.
    /// </summary>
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
        isPlayerBusy = false;
        hasShownRewardDuringStay = false;
        arrivalTime = now;
        hasShownResult = isResultOpen || hasShownResult && !hasLeftCity;
        isResultOpen = false;
        hasCelebratedLevel &= !hasLeftCity;
        hasLeftCity = false;
    }

    public void SetPlayerBusy() => (isPlayerBusy, pagesLeftAtStart) = (true, 0);

    public void OnLevelCelebrated() => hasCelebratedLevel = true;

    public void OnPageOpened(QueuedPageData page, double now)
    {
        if (page.IsMissedResult)
        {
            hasShownResult = true;
            isResultOpen = !page.isPopup;
        }

        hasShownRewardDuringStay |= !page.CanWait;
        pagesLeftAtStart = pagesLeftAtStart - 1;
        lastOpeningTime = now;
        openedPageCount = openedPageCount + 1;
    }

    public bool HasJustArrived(double now) => now - arrivalTime < ArrivalSeconds;

    public bool CanOpenPage(QueuedPageData page, double now)
    {
        var hasPauseEnded = now - lastOpeningTime > SecondsBetweenPages;
        // news and offers don't open after the player has tapped something in the city, or too soon after the previous page
        if (page.IsUnsolicited && (isPlayerBusy || pagesLeftAtStart <= 0 && !hasPauseEnded))
            return false;

        // less important pages wait, so that not too many pages open after a level-up or at the start of the game
        if (page.CanWait && (hasCelebratedLevel || isFirstCityStay && openedPageCount >= MaxPagesAtStart && !hasPauseEnded))
            return false;

        // at most one result of a past season or league opens per stay in the city. A page of the kind MissedResults also waits while the player is busy and,
        // if it is a popup, after a reward was shown
        return !page.IsMissedResult || !hasShownResult
            && !((isPlayerBusy || hasShownRewardDuringStay && page.isPopup) && page.kind == QueuedPageKind.MissedResults);
    }
}

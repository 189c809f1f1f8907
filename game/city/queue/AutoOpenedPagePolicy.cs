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

    /// <summary>True after a reward was shown. The popup of a new season then waits until the player returns to the city's main page again.</summary>
    public bool hasShownRewardSinceReturn;

    /// <summary>True if the player has been in another place, such as an auction, since the city's main page was last opened.</summary>
    bool hasLeftCity;

    /// <summary>True after the player has tapped something in the city.</summary>
    bool isPlayerBusy;

    /// <summary>True after a page about a season or a league was shown. The next one waits until the player returns to the city again.</summary>
    bool hasShownSeasonPage;

    /// <summary>True while a page about a season or a league is open in place of the city's main page.</summary>
    bool isSeasonPageOpen;

    /// <summary>
    /// True after the player has reached a new level. News, offers and results of past seasons then open only after the player's next return to the city.
    /// </summary>
    bool hasCelebratedLevel;

    /// <summary>Number of pages that may still open without a pause before them. It is 0 after the player has tapped something in the city.</summary>
    int pagesLeftAtStart = MaxPagesAtStart;

    /// <summary>Number of pages that have opened by themselves since the start of the game.</summary>
    int openedPageCount;
    double lastOpeningTime, arrivalTime;

    /// <summary>Forgets which pages have opened by themselves, because a new session begins.</summary>
    public void OnGameStarted()
    {
        isFirstCityStay = true;
        openedPageCount = 0;
        hasShownSeasonPage = false;
        isSeasonPageOpen = false;
        hasCelebratedLevel = false;
        hasShownRewardSinceReturn = false;
    }

    public void OnCityLeft() => hasLeftCity = true;

    /// <summary>Stores the time at which the player arrived in the city.</summary>
    public void OnCityEntered(double secondsSinceGameStart) => arrivalTime = secondsSinceGameStart;

    /// <summary>Updates which pages may open by themselves. Called when the city's main page is shown again.</summary>
    public void OnMainPageShown(double now)
    {
        isPlayerBusy = false;
        hasShownRewardSinceReturn = false;
        arrivalTime = now;

        // the player can also return from a page inside the city; these values only change after a visit to another place
        if (hasLeftCity)
        {
            hasLeftCity = false;
            hasShownSeasonPage = false;
            hasCelebratedLevel = false;
        }

        // the player returns from a page about a season or a league, so the next one must wait
        if (isSeasonPageOpen)
        {
            isSeasonPageOpen = false;
            hasShownSeasonPage = true;
        }
    }

    /// <summary>Keeps pages from opening by themselves after the player has tapped something in the city.</summary>
    public void SetPlayerBusy()
    {
        isPlayerBusy = true;
        pagesLeftAtStart = 0;
    }

    public void OnLevelUp() => hasCelebratedLevel = true;

    /// <summary>Stores that a page has opened by itself, because other pages must then wait.</summary>
    public void OnPageOpened(QueuedPageData page, double now)
    {
        lastOpeningTime = now;
        pagesLeftAtStart--;
        openedPageCount++;

        // pages that can't wait show something that the player has earned
        if (!page.CanWait)
            hasShownRewardSinceReturn = true;

        if (page.IsAboutSeason)
        {
            hasShownSeasonPage = true;
            // a popup lies over the city's main page, so the player doesn't return there from it
            isSeasonPageOpen = !page.isPopup;
        }
    }

    public bool HasJustArrived(double now) => now - arrivalTime < ArrivalSeconds;

    /// <summary>Returns whether a page may open by itself now.</summary>
    public bool CanOpenPage(QueuedPageData page, double now)
    {
        var hasPauseEnded = now - lastOpeningTime > SecondsBetweenPages;

        // unsolicited pages are news and offers
        if (page.IsUnsolicited && MustNewsWait(hasPauseEnded))
            return false;
        if (page.CanWait && MustLessImportantPagesWait(hasPauseEnded))
            return false;
        if (page.IsAboutSeason && MustSeasonPageWait(page))
            return false;
        return true;
    }

    /// <summary>Returns whether news and offers must wait, because the player is busy or the previous page has opened too short a time ago.</summary>
    bool MustNewsWait(bool hasPauseEnded)
    {
        var isTooSoon = pagesLeftAtStart <= 0 && !hasPauseEnded;
        return isPlayerBusy || isTooSoon;
    }

    /// <summary>Returns whether less important pages must wait, so that not too many pages open after a level-up or at the start of the game.</summary>
    bool MustLessImportantPagesWait(bool hasPauseEnded)
    {
        var hasEnoughPagesAtStart = isFirstCityStay && openedPageCount >= MaxPagesAtStart && !hasPauseEnded;
        return hasCelebratedLevel || hasEnoughPagesAtStart;
    }

    /// <summary>Returns whether a page about a season or league must wait. Only one of them opens per stay in the city.</summary>
    bool MustSeasonPageWait(QueuedPageData page)
    {
        if (hasShownSeasonPage)
            return true;

        // rewards that the player has missed are shown even if the player is busy
        if (page.kind == QueuedPageKind.MissedRewards)
            return false;

        var mustWaitAfterReward = page.isPopup && hasShownRewardSinceReturn;
        return isPlayerBusy || mustWaitAfterReward;
    }
}

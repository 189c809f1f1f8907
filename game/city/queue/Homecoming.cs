namespace Vantor.UI;

/// <summary>
/// Decides which pages may open by themselves in the city, depending on what the player has seen since the last return there. Times are in seconds of unscaled
/// time.
/// </summary>
sealed class Homecoming
{
    /// <summary>Number of pages that may open by themselves at the start of the game.</summary>
    const int MostGreetings = 2;

    /// <summary>Seconds after the last page in which no further unrequested page opens.</summary>
    const double SecondsOfPeace = 600;

    /// <summary>Seconds after the return in which no page opens, so that the player can look around and rewards can arrive.</summary>
    const double SecondsToArrive = 2;

    /// <summary>True until the player leaves the city for the first time in this session.</summary>
    public bool hasJustBegun;

    /// <summary>True after a reward was shown. The popup of a new season then waits for another time.</summary>
    public bool hasGained;

    /// <summary>True after the player has been away from the city. Closing an ordinary page doesn't count as a return.</summary>
    bool hasTravelled;

    /// <summary>True after the player has tapped something in the city.</summary>
    bool isAtWork;

    /// <summary>
    /// The first is true after the result of a season or a league was shown, the second while its page is still open. The next result waits until the
    /// player returns to the city again.
    /// </summary>
    bool hasHeardOutcome, isAtOutcome;

    /// <summary>True after a new level was celebrated. News and questions then wait until the player returns again.</summary>
    bool hasCelebrated;

    int greetingsLeft = MostGreetings, opened;
    double lastOpened, arrived;

    public void Begin() => (hasJustBegun, opened, hasHeardOutcome, isAtOutcome, hasCelebrated, hasGained) = (true, 0, false, false, false, false);

    public void Leave() => hasTravelled = true;

    /// <summary>Stores the time at which the player arrived in the city.</summary>
    public void Arrive(double now) => arrived = now;

    /// <summary>Updates the state when the city's main page is shown again.</summary>
    public void Return(double now)
    {
        (isAtWork, hasGained, arrived) = (false, false, now);
        (hasHeardOutcome, isAtOutcome) = (isAtOutcome || hasHeardOutcome && !hasTravelled, false);
        hasCelebrated &= !hasTravelled;
        hasTravelled = false;
    }

    public void BeginWork() => (isAtWork, greetingsLeft) = (true, 0);

    public void Celebrate() => hasCelebrated = true;

    public void Open(QueuedPageData page, double now)
    {
        if (page.IsOutcome)
            (hasHeardOutcome, isAtOutcome) = (true, !page.isPopup);
        hasGained |= !page.IsNews;
        (greetingsLeft, lastOpened, opened) = (greetingsLeft - 1, now, opened + 1);
    }

    public bool IsArriving(double now) => now - arrived < SecondsToArrive;

    public bool Welcomes(QueuedPageData page, double now)
    {
        var isInPeace = now - lastOpened > SecondsOfPeace;
        // pages that the player didn't request open only after a return to the city, never between two taps
        if (page.IsUnasked && (isAtWork || greetingsLeft <= 0 && !isInPeace))
            return false;
        // at the start of the game, mystery boxes and the daily gift come first; other news wait until the player returns to the city
        if (page.IsNews && (hasCelebrated || hasJustBegun && opened >= MostGreetings && !isInPeace))
            return false;
        // the league stays closed until the player has seen its result, so after a reward only the popup of a season has to wait
        return !page.IsOutcome || !hasHeardOutcome && !((isAtWork || hasGained && page.isPopup) && page.kind == QueueKind.Outcome);
    }
}

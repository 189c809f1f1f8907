namespace Vantor.UI;

/// <summary>What the player has met since he last came home to his town, and so what may still open by itself there. Moments are seconds of the unscaled time.</summary>
sealed class Homecoming
{
    /// <summary>So many windows greet whoever begins to play; later, what nobody asked for waits until the last one is so many seconds ago.</summary>
    const int MostGreetings = 2;
    const double SecondsOfPeace = 600;

    /// <summary>He looks around first, and what he has earned may still be on its way.</summary>
    const double SecondsToArrive = 2;

    /// <summary>He hasn't left his town since the game began.</summary>
    public bool hasJustBegun;

    /// <summary>He was shown what he has gained: a new season waits for another time.</summary>
    public bool hasGained;

    /// <summary>Who only closes his album was never gone, and hears no further news.</summary>
    bool hasTravelled;

    /// <summary>He has touched his town, and is about something there.</summary>
    bool isAtWork;

    /// <summary>The end of a season or a league was told, or he is still there: of another one he hears when he comes home again.</summary>
    bool hasHeardOutcome, isAtOutcome;

    /// <summary>A new level was celebrated: that is enough for once, news and questions wait for the next time.</summary>
    bool hasCelebrated;

    int greetingsLeft = MostGreetings, opened;
    double lastOpened, arrived;

    public void Begin() => (hasJustBegun, opened, hasHeardOutcome, isAtOutcome, hasCelebrated, hasGained) = (true, 0, false, false, false, false);

    public void Leave() => hasTravelled = true;

    /// <summary>The gate has opened before him.</summary>
    public void Arrive(double now) => arrived = now;

    /// <summary>The town's own page stands there again.</summary>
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
        // what he didn't ask for finds him when he comes home, never between two taps
        if (page.IsUnasked && (isAtWork || greetingsLeft <= 0 && !isInPeace))
            return false;
        // boxes and the day's gift greet him; what has come from outside meanwhile waits until he comes home
        if (page.IsNews && (hasCelebrated || hasJustBegun && opened >= MostGreetings && !isInPeace))
            return false;
        // the league is closed to him until he has seen how his week ended, so only a season's popup waits for a gain
        return !page.IsOutcome || !hasHeardOutcome && !((isAtWork || hasGained && page.isPopup) && page.kind == QueueKind.Outcome);
    }
}

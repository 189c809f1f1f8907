namespace Vantor.UI;

/// <summary>The reason why a page opens by itself. It decides when the page may open.</summary>
public enum QueuedPageKind
{
    /// <summary>The page shows something that the player has earned or must know.</summary>
    Important,

    /// <summary>Rewards of a past season that the player hasn't collected.</summary>
    MissedRewards,

    /// <summary>The result of a past league, or the announcement of a new season.
    /// They don't open while the player is busy, because the player can also see them on another day.</summary>
    MissedResults,

    /// <summary>News, offers and questions. They are shown rarely. After a tap on the city, they wait until the player returns to the city again.</summary>
    Unsolicited,
}

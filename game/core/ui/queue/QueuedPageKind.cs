namespace Vantor.UI;

/// <summary>The reason why a page opens by itself. It decides when the page may open.</summary>
public enum QueuedPageKind
{
    /// <summary>The page shows something that the player has earned or must know.</summary>
    Important,

    /// <summary>Rewards from a season that ended while the player was away.</summary>
    MissedRewards,

    /// <summary>Results of a season or league that ended while the player was away.
    /// They don't open while the player is busy, because the player can also see them on another day.</summary>
    MissedResults,

    /// <summary>News, offers and questions. They are shown rarely, and only when the player returns to the city.</summary>
    Unsolicited,
}

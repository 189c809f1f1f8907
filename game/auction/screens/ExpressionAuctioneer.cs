namespace Vantor.UI;

/// <summary>The ways in which the auctioneer speaks. Each has a different speech balloon.</summary>
public enum ExpressionAuctioneer
{
    NONE = -1,
    NEUTRAL = 0,

    /// <summary>Used for "going once".</summary>
    ALERT = 1,

    /// <summary>Used for "going twice".</summary>
    URGENT = 2,
    SOLD = 3,

    /// <summary>Used for the countdown of the inspection.</summary>
    INSPECT = 4,
}

namespace Vantor.UI;

/// <summary>How the auctioneer says something.</summary>
public enum ExpressionAuctioneer
{
    NONE = -1,
    NEUTRAL = 0,

    /// <summary>Going once.</summary>
    ALERT = 1,

    /// <summary>Going twice.</summary>
    URGENT = 2,
    SOLD = 3,

    /// <summary>He counts the time of the inspection.</summary>
    INSPECT = 4,
}

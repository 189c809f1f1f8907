namespace Vantor.Server;

/// <summary>The settings for how much the rivals bid on a storage unit. They are never sent to clients.</summary>
public sealed class RivalBidSettings
{
    public int rivals;
    public RivalBidLimitRange[] highestLimits = [];

    /// <summary>The ranges for the highest amount that a rival bids, for certain types of auctions. All other types use <see cref="highestLimits"/>.</summary>
    public Dictionary<GameplayType, RivalBidLimitRange[]> highestLimitsOf = [];

    /// <summary>One rival has the highest bid limit for a storage unit. The limit of each other rival is that limit, multiplied by a random factor between
    /// these two values.</summary>
    public float otherLimitsMin, otherLimitsMax;

    /// <summary>The range for the opening bid, as factors of the highest amount that a rival would bid.</summary>
    public float openingMin, openingMax;

    /// <summary>A range for the highest amount that a rival bids for a storage unit, and how often this range is used.</summary>
    public sealed class RivalBidLimitRange
    {
        /// <summary>The probability that this range of bids is used for a storage unit, from 0 to 1.</summary>
        public float share;

        /// <summary>The lowest and the highest amount in this range, as factors of the storage unit's value.</summary>
        public float min, max;
    }
}

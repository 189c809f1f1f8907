namespace Vantor.Server;

/// <summary>The settings for how much the rivals bid on a storage unit. They are never sent to clients.</summary>
public sealed class RivalBidSettings
{
    public int rivals;
    public LimitRange[] highestLimits = [];

    /// <summary>The ranges for the highest limit in auctions of certain types. All other types use <see cref="highestLimits"/>.</summary>
    public Dictionary<GameplayType, LimitRange[]> highestLimitsOf = [];

    /// <summary>The range for the limits of all other rivals, as factors of the highest limit.</summary>
    public float otherLimitsMin, otherLimitsMax;

    /// <summary>The range for the opening bid, as factors of the highest limit.</summary>
    public float openingMin, openingMax;

    /// <summary>A range for the limit of the rival who bids most, and how often this range is used.</summary>
    public sealed class LimitRange
    {
        /// <summary>The fraction of all units that use this range, from 0 to 1.</summary>
        public float share;

        /// <summary>The lowest and the highest limit of this range, as factors of the unit's value.</summary>
        public float min, max;
    }
}

namespace Vantor.Server;

/// <summary>The rules for how much the rivals bid on a unit. They are never sent to clients.</summary>
public sealed class RivalBidSettings
{
    /// <summary>A range for the highest rival's limit, and how often it is used.</summary>
    public sealed class LimitRange
    {
        /// <summary>The share of units that use this range.</summary>
        public float share;

        /// <summary>The lowest and the highest limit of this range, as factors of the unit's value.</summary>
        public float min, max;
    }

    public int rivals;
    public LimitRange[] highestLimits = [];

    /// <summary>The ranges for auction types that don't use <see cref="highestLimits"/>.</summary>
    public Dictionary<GameplayType, LimitRange[]> highestLimitsOf = [];

    /// <summary>The range for the other rivals' limits, as factors of the highest limit.</summary>
    public float otherLimitsMin, otherLimitsMax;

    /// <summary>The range for the opening bid, as factors of the highest limit.</summary>
    public float openingMin, openingMax;
}

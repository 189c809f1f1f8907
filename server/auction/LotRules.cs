namespace Vantor.Server;

/// <summary>How the server values a unit for the rivals who bid on it. No client is told.</summary>
public sealed class LotRules
{
    /// <summary>One way to value units.</summary>
    public sealed class Limit
    {
        /// <summary>The share of units that are valued so.</summary>
        public float share;

        /// <summary>The highest limit, in shares of the unit's worth.</summary>
        public float min, max;
    }

    public int rivals;
    public Limit[] highestLimits = [];

    /// <summary>For kinds of auctions that have their own.</summary>
    public Dictionary<GameplayType, Limit[]> highestLimitsOf = [];

    /// <summary>The limits of the others, in shares of the highest one.</summary>
    public float otherLimitsMin, otherLimitsMax;

    /// <summary>Where the bidding opens, in shares of the highest limit.</summary>
    public float openingMin, openingMax;
}

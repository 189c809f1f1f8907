namespace Vantor;

/// <summary>The extra time that players get if an offer ends while they are paying for it or watching an ad for it.</summary>
public static class OfferGracePeriod
{
    /// <summary>How long after the end of an offer the server still lets the player use it.</summary>
    public static readonly TimeSpan Duration = TimeSpan.FromMinutes(3);
}

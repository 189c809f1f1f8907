namespace Vantor;

/// <summary>The extra time that players get if an offer ends while they are paying for it or watching an ad for it.</summary>
public static class OfferGracePeriod
{
    /// <summary>How long the server still accepts an offer after its end. After that, the client doesn't send the request any more.</summary>
    public static readonly TimeSpan Duration = TimeSpan.FromMinutes(3);
}

namespace Vantor;

/// <summary>Gives players some extra time if an offer ends while they are paying for it or watching an ad for it.</summary>
public static class GracePeriod
{
    /// <summary>How long the server still accepts an offer after its end. The client doesn't send requests that come later.</summary>
    public static readonly TimeSpan Duration = TimeSpan.FromMinutes(3);
}

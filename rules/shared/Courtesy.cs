namespace Vantor;

/// <summary>Gives players some extra time if an offer ends while they are paying for it or watching an ad for it.</summary>
public static class Courtesy
{
    /// <summary>How long the server still accepts an offer after its end. The client doesn't send requests that come later.</summary>
    public static readonly TimeSpan Span = TimeSpan.FromMinutes(3);
}

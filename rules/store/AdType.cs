namespace Vantor;

/// <summary>The kinds of ads.</summary>
[TravelsByName]
public enum AdType
{
    NONE = 0,
    INTERSTITIAL = 1,
    OFFER_WALL = 2,
    BANNER = 3,
    VIDEO = 4,
}

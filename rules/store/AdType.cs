namespace Vantor;

[SerializedByName]
public enum AdType
{
    NONE = 0,
    INTERSTITIAL = 1,
    OFFER_WALL = 2,
    BANNER = 3,
    VIDEO = 4,
}

namespace Vantor;

/// <summary>The kinds of auctions. Each has its own rules.</summary>
[SerializedByName(-1)]
public enum GameplayType
{
    NONE = -1,
    CLASSIC = 0,
    GUESS_THE_PRICE = 1,
    SPECIAL = 2,
    DUTCH = 3,
    BID_OR_PASS = 4,
    BIG_5 = 5,
}

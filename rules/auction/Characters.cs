namespace Vantor;

/// <summary>All characters of the game, such as bidders, buyers and mission givers.
/// Their names in lower case are part of asset addresses and text keys.</summary>
[SerializedByName(-1)]
public enum CharacterType
{
    NONE = -1,
    CINDY = 0,
    ZEZUDI = 1,
    ROGER = 2,
    JAVIER = 3,
    GRACE = 4,
    MERCEDES = 5,
    DANIEL = 6,
    CRICKET = 7,
    LIAM = 8,
    MAYA = 9,
    CHRISTIAN = 10,
    KAREN = 11,
    DOZAVEVI = 12,
    DAREZEDIV = 13,
    LEE = 14,
    JARROD = 15,
    CRISTOPHER = 16,
    BOB = 17,
    EDGAR = 18,
    SARAH = 19,
    NED = 20,
    ZAIRE = 21,
    KAITLYN = 22,
    AVA = 23,
}

/// <summary>A rival's way of bidding.</summary>
[SerializedByName(-1)]
public enum CharacterMood
{
    NONE = -1,
    AGGRESSIVE = 0,
    BALANCED = 1,
    CAUTIOUS = 2,
    LENGTH = 3,
}

/// <summary>The facial expressions of a character's portrait.</summary>
[SerializedByName(-1)]
public enum ExpressionType
{
    NONE = -1,
    NEUTRAL = 0,
    HAPPY = 1,
    SAD = 2,
    SURPRISED = 3,
    ANGRY = 4,
    THOUGHTFUL = 5,
    AWFUL = 6,
    KING_OF_THE_AUCTION = 7,
    SLEEPY = 8,
    COLD = 9,
    HOT_1 = 10,
    HOT_2 = 11,
    HOT_3 = 12,
    LENGTH = 13,
}

/// <summary>How much of a character a picture shows: only the face, half of the body, or all of it.</summary>
[SerializedByName(-1)]
public enum CharacterSize
{
    NONE = -1,
    ICON = 0,
    HALF = 1,
    FULL = 2,
}

/// <summary>The moments of an auction at which a bidder reacts.</summary>
[SerializedByName(-1)]
public enum CharacterInteractionType
{
    NONE = -1,
    BID_FIRST_VALUE = 0,
    BID_GOING_TWICE_MY = 1,
    BID_OTHER_BID_TOP_MY = 2,
    BID_WILL_USE_BOOT = 3,
    BID_WIN_AUCTION_UNIT = 4,
    BID_THINK_ABOUT_QUIT = 5,
    BID_OTHERS_BOT_QUIT = 6,
    BID_PLAYER_NOT_BID = 7,
    BID_PLAYER_LOT_BID = 8,
    BID_MADE_PROFIT = 9,
    BID_MADE_LOSS = 10,
    BID_MAKE_BID = 11,
    BID_COLLECT = 12,
    LENGTH = 13,
}

/// <summary>The part of the game in which a character reacts.</summary>
public enum CharacterInteractionSource
{
    AUCTION = 0,
}

/// <summary>What makes a bidder's portrait react.</summary>
[SerializedByName(-1)]
public enum BidderReactionTrigger
{
    NONE = -1,
    BID_OVER_BID = 0,
    GOING_TWICE = 1,
    DUTCH_0 = 2,
    DUTCH_1 = 3,
    DUTCH_2 = 4,
    DUTCH_3 = 5,
    DUTCH_4 = 6,
}

/// <summary>How the player answered in a bid-or-pass auction: with a bid, by passing, or not before the time was up.</summary>
[SerializedByName(-1)]
public enum BidOrPassEndType
{
    NONE = -1,
    PLAYER_BID = 0,
    PASS = 1,
    TIMES_UP = 2,
}

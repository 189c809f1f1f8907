namespace Vantor;

/// <summary>What a week's scoring bonus applies to.</summary>
[TravelsByName(-1)]
public enum LeagueModifier
{
    NONE = -1,
    CATEGORY = 0,
    COLLECTION = 1,
    RARITY = 2,
}

/// <summary>Where a player goes after the week.</summary>
[TravelsByName(-1)]
public enum PlayerLeagueAllocation
{
    NONE = -1,
    STAY = 0,
    UP = 1,
    DOWN = 2,
}

/// <summary>The player's standing in the league that runs.</summary>
[TravelsByName(-1)]
public enum RegisterLeagueStatus
{
    NONE = -1,
    REGISTERING = 0,
    REGISTERED = 1,
    REWARD_READY = 2,
    REWARDED = 3,
}

/// <summary>Where a league is in its week.</summary>
[TravelsByName(-1)]
public enum LeagueStatus
{
    NONE = -1,
    ACTIVE = 0,
    SCHEDULED = 1,
    ENDED = 2,
}

/// <summary>Whether the player waits until he is registered.</summary>
[TravelsByName(-1)]
public enum LeagueRegistrationType
{
    NONE = -1,
    SYNC = 0,
    ASYNC = 1,
}

/// <summary>What the way into the league shows.</summary>
[TravelsByName(-1)]
public enum LeagueState
{
    NONE = -1,
    SCHEDULED = 0,
    JOIN_REGISTRATION = 1,
    REGISTERING = 2,
    REGISTERED = 3,
    REWARD_READY = 4,
    REWARDED = 5,
    MAINTANCE = 6,
}

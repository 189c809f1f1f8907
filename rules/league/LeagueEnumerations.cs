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

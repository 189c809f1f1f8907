namespace Vantor;

/// <summary>The property that an item must have to get the bonus of the week.</summary>
[SerializedByName(-1)]
public enum LeagueModifier
{
    NONE = -1,
    CATEGORY = 0,
    COLLECTION = 1,
    RARITY = 2,
}

/// <summary>Whether a player moves to a higher or lower division after the week.</summary>
[SerializedByName(-1)]
public enum PlayerLeagueAllocation
{
    NONE = -1,
    STAY = 0,
    UP = 1,
    DOWN = 2,
}

/// <summary>How far a player has come in the current week of the league, from registration to the reward.</summary>
[SerializedByName(-1)]
public enum RegisterLeagueStatus
{
    NONE = -1,
    REGISTERING = 0,
    REGISTERED = 1,
    REWARD_READY = 2,
    REWARDED = 3,
}

/// <summary>Whether a league has started or ended.</summary>
[SerializedByName(-1)]
public enum LeagueStatus
{
    NONE = -1,
    ACTIVE = 0,
    SCHEDULED = 1,
    ENDED = 2,
}

/// <summary>How a player registers for the league: waiting until the registration is complete (SYNC), or without waiting (ASYNC).</summary>
[SerializedByName(-1)]
public enum LeagueRegistrationType
{
    NONE = -1,
    SYNC = 0,
    ASYNC = 1,
}

/// <summary>The states of the button that opens the league.</summary>
[SerializedByName(-1)]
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

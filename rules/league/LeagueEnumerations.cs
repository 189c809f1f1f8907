namespace Vantor;

/// <summary>What a week's scoring bonus applies to.</summary>
public enum LeagueModifier
{
    NONE = -1,
    CATEGORY = 0,
    COLLECTION = 1,
    RARITY = 2,
}

/// <summary>Where a player goes after the week.</summary>
public enum PlayerLeagueAllocation
{
    NONE = -1,
    STAY = 0,
    UP = 1,
    DOWN = 2,
}

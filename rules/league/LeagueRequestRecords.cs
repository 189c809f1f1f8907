namespace Vantor;

/// <summary>Registers the player for a week of the league.</summary>
public sealed class RegisterLeagueRequest
{
    public string leagueId = "";
}

/// <summary>Says which item the player has put into one slot of the league page. The client sends a list of these to the server.</summary>
public sealed class LeagueScoreItem
{
    public int slotNumber;

    /// <summary>The id of the item to place in the slot. If it is empty, the slot is cleared.</summary>
    public string playerItemId = "";
}

public class PlayerLeagueResponseBase : GameResponseBase
{
    public PlayerLeagueData? playerLeague;
}

public sealed class PlayerLeagueResponse : PlayerLeagueResponseBase
{
    public LeagueData? league;

    /// <summary>The player's own row in the table of the player's league group.</summary>
    public PlayerLeagueRankingData? playerLeagueScore;
}

public sealed class PlayerLeagueScoreResponse : GameResponseBase
{
    public PlayerLeagueRankingData? playerLeagueScore;
}

public sealed class CollectNetworthRewardRequest
{
    public int milestoneLevel;
}

public sealed class CollectMilestonesResponse : GameResponseBase
{
    public PlayerMilestonesNetworthData? playerMilestones;
}

public sealed class RankingNetworthResponse : GameResponseBase
{
    /// <summary>The ranking data of the player who has sent the request.</summary>
    public PlayerRankingData player = new();
    public List<PlayerRankingData> topPlayers = [];
}

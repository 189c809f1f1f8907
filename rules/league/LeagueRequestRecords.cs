namespace Vantor;

/// <summary>Joins the league of a week.</summary>
public sealed class RegisterLeagueRequest
{
    public string leagueId = "";
}

/// <summary>What is to stand on a plinth.</summary>
public sealed class LeagueScoreItem
{
    public int slotNumber;

    /// <summary>Empty for nothing.</summary>
    public string playerItemId = "";
}

public class PlayerLeagueResponseBase : GameResponseBase
{
    public PlayerLeagueData? playerLeague;
}

public sealed class PlayerLeagueResponse : PlayerLeagueResponseBase
{
    public LeagueData? league;

    /// <summary>The player's own line of the table.</summary>
    public PlayerLeagueRankingData? playerLeagueScore;
}

public sealed class PlayerLeagueScoreResponse : GameResponseBase
{
    public PlayerLeagueRankingData? playerLeagueScore;
}

public sealed class CollectMilestonesRequest
{
    public int milestoneLevel;
}

public sealed class CollectMilestonesResponse : GameResponseBase
{
    public PlayerMilestonesNetworthData? playerMilestones;
}

public sealed class RankingNetworthResponse : GameResponseBase
{
    /// <summary>Who asks.</summary>
    public PlayerRankingData player = new();
    public List<PlayerRankingData> topPlayers = [];
}

namespace Vantor;

/// <summary>One row in the ranking of all players by net worth.</summary>
public class PlayerRankingData
{
    /// <summary>The player's position in the ranking, starting at 1. The client calculates it.</summary>
    public int rankingPosition;
    public bool isCurrentPlayer;
    public string id = "";
    public string username = "";
    public int avatarIndex;
    public long? networth;
    public int level;
    public NetworthBreakdown? networthBreakdown;
}

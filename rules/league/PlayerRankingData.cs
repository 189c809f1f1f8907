namespace Vantor;

/// <summary>One player in the ranking by net worth.</summary>
public class PlayerRankingData
{
    /// <summary>From 1; counted on the client.</summary>
    public int rankingPosition;
    public bool isCurrentPlayer;
    public string id = "";
    public string username = "";
    public int avatarIndex;
    public long? networth;
    public int level;
    public NetworthBreakdown? networthBreakdown;
}

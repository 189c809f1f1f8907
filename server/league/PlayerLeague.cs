namespace Vantor.Server;

/// <summary>What the server knows of a player in the league. The finds that he shows are nowhere else.</summary>
[PlayerRecord("PlayerLeague")]
public sealed class PlayerLeague
{
    /// <summary>The group in which he plays, or whose prizes wait for him.</summary>
    public string groupId = "";
    public string leagueId = "";
    public DateTime registered;

    /// <summary>The division in which he plays, or will play next; 0 for who was never there.</summary>
    public int divisionOrder;
    public List<SlotLeagueData> shown = [];

    /// <summary>Those of his last group who went the same way.</summary>
    public List<string> acquaintances = [];
}

public sealed record LeagueJoined(int DivisionOrder) : Fact;

public sealed record LeagueItemsShown(int Count, int Score) : Fact;

public sealed record LeagueEnded(int DivisionOrder, int Position, PlayerLeagueAllocation Allocation) : Fact;

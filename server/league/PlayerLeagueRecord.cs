namespace Vantor.Server;

/// <summary>A player's state in the league. Items that the player shows there are no longer in the storage.</summary>
[PlayerRecord("PlayerLeague")]
public sealed class PlayerLeagueRecord
{
    /// <summary>The id of the player's group, until its reward is collected. Empty if there is none.</summary>
    public string groupId = "";
    public string leagueId = "";
    public DateTime registered;

    /// <summary>The number of the player's division, from 1; 0 if the player has never joined the league.</summary>
    public int divisionOrder;
    public List<SlotLeagueData> shown = [];

    /// <summary>The ids of made-up players who were promoted, demoted or kept in their division together with the player after the last league week.
    /// Some of them are in the player's next league group again.</summary>
    public List<string> acquaintances = [];
}

public sealed record LeagueJoinedEvent(int DivisionOrder) : PlayerEvent;

public sealed record LeagueItemsExhibitedEvent(int ItemCount, int Score) : PlayerEvent;

public sealed record LeagueRewardCollectedEvent(int DivisionOrder, int Position, PlayerLeagueAllocation Allocation) : PlayerEvent;

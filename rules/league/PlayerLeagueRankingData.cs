namespace Vantor.RuntimeData;

/// <summary>One row in the table of a league group: a player with the score and position.</summary>
public class PlayerLeagueRankingData
{
    public string userId = "";
    public string groupId = "";
    public PlayerInfoBaseData playerInfo = new();
    public int score;

    /// <summary>The player's position in the league group, starting at 1.</summary>
    public int position;
    public PlayerLeagueAllocation nextAllocation = PlayerLeagueAllocation.NONE;
    public DateTime lastUpdated;

    /// <summary>The items with which the player takes part in the league.</summary>
    public List<SlotLeagueData> items = [];

    public PlayerLeagueRankingData() { }

    public PlayerLeagueRankingData(PlayerInfoBaseData info) => playerInfo = info;

    public List<RuntimeItemData> GetItems() => [.. items.Select(static slot => slot.item).OfType<RuntimeItemData>()];

    public SlotLeagueData? GetSlot(int slotNumber) => items.Find(slot => slot.slotNumber == slotNumber);
}

namespace Vantor.RuntimeData;

/// <summary>One player in the table of a group.</summary>
public class PlayerLeagueRankingData
{
    public string userId = "";
    public string groupId = "";
    public PlayerInfoBaseData playerInfo = new();
    public int score;

    /// <summary>From 1.</summary>
    public int position;
    public PlayerLeagueAllocation nextAllocation = PlayerLeagueAllocation.NONE;
    public DateTime lastUpdated;

    /// <summary>What he shows.</summary>
    public List<SlotLeagueData> items = [];

    public PlayerLeagueRankingData() { }

    public PlayerLeagueRankingData(PlayerInfoBaseData info) => playerInfo = info;

    public List<RuntimeItemData> GetItems() => [.. items.Select(static slot => slot.item).OfType<RuntimeItemData>()];

    public SlotLeagueData? GetSlot(int slotNumber) => items.Find(slot => slot.slotNumber == slotNumber);
}

namespace Vantor.SettingsData;

/// <summary>All seasons.</summary>
public class SettingsSeasonPassData : BaseData
{
    readonly HashSet<string> relics = [];

    public bool isActive = true;
    public int unlockLevel;

    /// <summary>The store's product that buys the premium rewards of any season.</summary>
    public string premiumGameproductId = "";
    public SeasonPassData[] seasons = [];

    /// <summary>Puts the seasons into their order.</summary>
    public void Initialize()
    {
        seasons = [.. seasons.OrderBy(static season => season.startDate)];
        relics.Clear();
        for (var index = 0; index < seasons.Length; index++)
        {
            seasons[index].Initialize(index + 1);
            foreach (var relic in seasons[index].relicItems)
                relics.Add(relic.itemConfigId);
        }
    }

    public bool IsRelicItem(string itemConfigId) => relics.Contains(itemConfigId);

    public SeasonPassData? GetCurrentSeason(DateTime now) => Array.Find(seasons, season => season.IsRunning(now));

    /// <summary>The season that starts next; none while one runs.</summary>
    public SeasonPassData? GetNextSeason(DateTime now)
    {
        for (var index = 0; index < seasons.Length; index++)
            if (now < seasons[index].startDate && (index == 0 || seasons[index - 1].endDate <= now))
                return seasons[index];
        return null;
    }

    public SeasonPassData? GetSeasonPassById(string seasonId) => Array.FindLast(seasons, season => season.id == seasonId);

    public SeasonStatusType GetSeasonStatus(int playerLevel, DateTime now)
    {
        if (!isActive)
            return SeasonStatusType.DISABLE;
        if (playerLevel < unlockLevel)
            return SeasonStatusType.LOCKED;
        if (GetCurrentSeason(now) is not null)
            return SeasonStatusType.IN_PROGRESS;
        return GetNextSeason(now) is null ? SeasonStatusType.NONE : SeasonStatusType.WAIT_NEXT;
    }
}

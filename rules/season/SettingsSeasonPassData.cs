using System.Collections.Concurrent;
using System.Globalization;

namespace Vantor.SettingsData;

/// <summary>All seasons.</summary>
public class SettingsSeasonPassData : BaseData
{
    readonly HashSet<string> relics = [];

    /// <summary>The seasons around a year, by that year.</summary>
    readonly ConcurrentDictionary<int, SeasonPassData[]> years = [];

    public bool isActive = true;
    public int unlockLevel;

    /// <summary>The seasons are those of one year, and come again in each: "lights" is "lights_2031" in that year.</summary>
    public bool isYearly;

    /// <summary>The store's product that buys the premium rewards of any season.</summary>
    public string premiumGameproductId = "";

    /// <summary>For all seasons that have none of their own.</summary>
    public SeasonPassMilestone[] milestones = [];
    public SeasonPassData[] seasons = [];

    /// <summary>Puts the seasons into their order.</summary>
    public void Initialize()
    {
        seasons = [.. seasons.OrderBy(static season => season.startDate)];
        relics.Clear();
        years.Clear();
        for (var index = 0; index < seasons.Length; index++)
        {
            seasons[index].Initialize(index + 1, milestones);
            foreach (var relic in seasons[index].relicItems)
                relics.Add(relic.itemConfigId);
        }
    }

    /// <summary>Those of a year, of the one before and of the one after: a season may last beyond New Year's Eve.</summary>
    SeasonPassData[] SeasonsAround(int year)
    {
        if (!isYearly || seasons.Length == 0)
            return seasons;
        return years.GetOrAdd(year, static (year, settings) =>
        {
            var first = year - settings.seasons[0].startDate.Year;
            return [.. from next in (int[])[first - 1, first, first + 1] from season in settings.seasons select season.Repeat(next)];
        }, this);
    }

    public bool IsRelicItem(string itemConfigId) => relics.Contains(itemConfigId);

    public SeasonPassData? GetCurrentSeason(DateTime now)
    {
        foreach (var season in SeasonsAround(now.Year))
            if (season.IsRunning(now))
                return season;
        return null;
    }

    /// <summary>The season that starts next; none while one runs.</summary>
    public SeasonPassData? GetNextSeason(DateTime now)
    {
        var all = SeasonsAround(now.Year);
        for (var index = 0; index < all.Length; index++)
            if (now < all[index].startDate && (index == 0 || all[index - 1].endDate <= now))
                return all[index];
        return null;
    }

    public SeasonPassData? GetSeasonPassById(string seasonId)
    {
        var all = seasons;
        if (isYearly)
        {
            if (!int.TryParse(seasonId.AsSpan(seasonId.LastIndexOf('_') + 1), NumberStyles.None, CultureInfo.InvariantCulture, out var year) || year is < 2000 or > 9000)
                return null;
            all = SeasonsAround(year);
        }
        for (var index = all.Length - 1; index >= 0; index--)
            if (all[index].id == seasonId)
                return all[index];
        return null;
    }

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

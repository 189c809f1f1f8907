using System.Collections.Concurrent;
using System.Globalization;

namespace Vantor.SettingsData;

/// <summary>The settings of all seasons.</summary>
public class SettingsSeasonPassData : BaseData
{
    readonly HashSet<string> relics = [];

    /// <summary>Caches the result of <see cref="GetSeasonsAroundYear" /> for each year.</summary>
    readonly ConcurrentDictionary<int, SeasonPassData[]> years = [];

    public bool isActive = true;
    public int unlockLevel;

    /// <summary>True if all seasons are repeated every year. The year is then added to their ids, as in "lights_2031".</summary>
    public bool isYearly;

    /// <summary>The store product with the premium pass. It is the same for all seasons.</summary>
    public string premiumGameproductId = "";

    /// <summary>The default milestones. They apply to each season that has no milestones of its own.</summary>
    public SeasonPassMilestone[] milestones = [];
    public SeasonPassData[] seasons = [];

    /// <summary>Sorts the seasons, and prepares their milestones and relics.</summary>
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

    /// <summary>Returns the seasons of this year, the previous and the next year.
    /// They are needed together, because a season can continue into the next year.</summary>
    SeasonPassData[] GetSeasonsAroundYear(int year)
    {
        if (!isYearly || seasons.Length == 0)
            return seasons;

        return years.GetOrAdd(year, static (year, settings) =>
        {
            var first = year - settings.seasons[0].startDate.Year;
            return [.. from next in (int[])[first - 1, first, first + 1] from season in settings.seasons select season.CopyYearsLater(next)];
        }, this);
    }

    public bool IsRelicItem(string itemConfigId) => relics.Contains(itemConfigId);

    public SeasonPassData? GetCurrentSeason(DateTime now)
    {
        foreach (var season in GetSeasonsAroundYear(now.Year))
            if (season.IsRunning(now))
                return season;
        return null;
    }

    /// <summary>Returns the season that starts next, or null while a season is in progress.</summary>
    public SeasonPassData? GetNextSeason(DateTime now)
    {
        var all = GetSeasonsAroundYear(now.Year);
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
            if (!int.TryParse(seasonId.AsSpan(seasonId.LastIndexOf('_') + 1), NumberStyles.None, CultureInfo.InvariantCulture, out var year)
                || year is < 2000 or > 9000)
                return null;
            all = GetSeasonsAroundYear(year);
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
